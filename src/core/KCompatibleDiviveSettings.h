#pragma once

#include "core/KCCDiviveSettings.h"
#include "platform/Settings.h"

// One interface over the suite's settings and the configuration centre, for code that was written for the
// former.
class CORVANE_EXPORT KCompatibleDiviveSettings : public KCCDiviveSettings
{
public:
    // Works on the suite's settings ("Software\Halvane\Divive"), on the given ones, which stay the caller's,
    // or on the configuration centre.
    explicit KCompatibleDiviveSettings(bool useConfigurationCentre = false,
                                       platform::Settings* settings = nullptr);

    void beginGroup(const QString& group);
    void endGroup();
    bool contains(const QString& key) const;

    QVariant value(const QString& key, const QVariant& defaultValue = QVariant(),
                   bool flush = false) const override;
    void setValue(const QString& key, const QVariant& value, bool flush = false) override;
    void remove(const QString& key, bool flush = false) override;
    // Removes the listed keys of the current group.
    void removeAll(const QStringList& keys);

    // The suite's settings take the index and the configuration centre the prefix.
    void setCurrentGroupPerfix(const QString& prefix, int index);
    const QString& currentGroupPerfix() const;
    void setEnableRegKeyEscape(bool enable);

private:
    platform::Settings m_ownSettings;
    platform::Settings* m_settings;
    const bool m_usesConfigurationCentre;
    const QString m_prefix;
};
