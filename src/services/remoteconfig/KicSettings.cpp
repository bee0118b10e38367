/*
 * Forwards switch queries and changes to a SettingsImpl and turns its change notifications into
 * the signal switchChange().
 */
#include "services/remoteconfig/KicSettings.h"

#include "services/remoteconfig/switches/SwitchStore.h"

KicSettings::KicSettings()
    : m_settings(std::make_unique<KIC::SettingsImpl>())
{
    // The function is called on another thread. invokeMethod() therefore queues onSwitchChange()
    // for the thread of this object, which needs a running event loop.
    m_settings->setChangeNotifyDispatch([this] { QMetaObject::invokeMethod(this, "onSwitchChange"); });
}

// Defined here because the unique_ptr can only delete SettingsImpl where its type is complete.
KicSettings::~KicSettings() = default;

bool KicSettings::querySwitch(const QString& name, bool defaultValue)
{
    return m_settings->querySwitch(name, defaultValue);
}

bool KicSettings::querySwitchWithType(const QString& name, const QString& type, bool defaultValue)
{
    return m_settings->querySwitchWithType(name, type, defaultValue);
}

bool KicSettings::setSwitch(const QString& name, bool value)
{
    return m_settings->setSwitch(name, value);
}

bool KicSettings::setSwitch(const QString& name, const QString& type, bool value)
{
    return m_settings->setSwitch(name, type, value);
}

void KicSettings::onSwitchChange()
{
    Q_EMIT switchChange();
}

#include "moc_KicSettings.cpp"
