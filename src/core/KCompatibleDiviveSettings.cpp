#include "core/KCompatibleDiviveSettings.h"

KCompatibleDiviveSettings::KCompatibleDiviveSettings(bool useConfigurationCentre,
                                                     platform::Settings* settings)
    : m_ownSettings(QSettings::UserScope, "Halvane", "Divive")
    , m_settings(settings ? settings : &m_ownSettings)
    , m_usesConfigurationCentre(useConfigurationCentre)
{}

void KCompatibleDiviveSettings::beginGroup(const QString& group)
{
    if (m_usesConfigurationCentre)
        KCCBaseSettings::beginGroup(group);
    else
        m_settings->beginGroup(group);
}

void KCompatibleDiviveSettings::endGroup()
{
    if (m_usesConfigurationCentre)
        KCCBaseSettings::endGroup();
    else
        m_settings->endGroup();
}

bool KCompatibleDiviveSettings::contains(const QString& key) const
{
    return m_usesConfigurationCentre ? KCCBaseSettings::contains(key) : m_settings->contains(key);
}

QVariant KCompatibleDiviveSettings::value(const QString& key, const QVariant& defaultValue, bool flush) const
{
    return m_usesConfigurationCentre ? KCCBaseSettings::value(key, defaultValue, flush)
                                     : m_settings->value(key, defaultValue);
}

void KCompatibleDiviveSettings::setValue(const QString& key, const QVariant& value, bool flush)
{
    if (m_usesConfigurationCentre)
        KCCBaseSettings::setValue(key, value, flush);
    else
        m_settings->setValue(key, value);
}

void KCompatibleDiviveSettings::remove(const QString& key, bool flush)
{
    if (m_usesConfigurationCentre)
        KCCBaseSettings::remove(key, flush);
    else
        m_settings->remove(key);
}

void KCompatibleDiviveSettings::removeAll(const QStringList& keys)
{
    for (const QString& key : keys) {
        // An empty name would remove the whole group.
        if (!key.isEmpty())
            remove(key);
    }
}

void KCompatibleDiviveSettings::setCurrentGroupPerfix(const QString& prefix, int index)
{
    if (m_usesConfigurationCentre)
        KCCBaseSettings::setCurrentGroupPerfix(prefix);
    else
        m_settings->setArrayIndex(index);
}

const QString& KCompatibleDiviveSettings::currentGroupPerfix() const
{
    return m_usesConfigurationCentre ? KCCBaseSettings::currentGroupPerfix() : m_prefix;
}

void KCompatibleDiviveSettings::setEnableRegKeyEscape(bool enable)
{
    if (m_usesConfigurationCentre)
        KCCBaseSettings::setEnableRegKeyEscape(enable);
}
