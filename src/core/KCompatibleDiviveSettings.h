#pragma once

#include "core/KCCDiviveSettings.h"
#include "platform/Settings.h"

// A common interface for the suite's settings and the configuration centre, for code that was written for the
// suite's settings.
class CORVANE_EXPORT KCompatibleDiviveSettings : public KCCDiviveSettings
{
public:
    // If useConfigurationCentre is true, uses the configuration centre. Otherwise, uses `settings` or, if
    // that is null, the suite's settings ("Software\Halvane\Divive"). Doesn't take ownership of `settings`.
    explicit KCompatibleDiviveSettings(bool useConfigurationCentre = false,
                                       platform::Settings* settings = nullptr);

    void beginGroup(const QString& group);
    void endGroup();
    bool contains(const QString& key) const;

    QVariant value(const QString& key, const QVariant& defaultValue = QVariant(),
                   bool flush = false) const override;
    void setValue(const QString& key, const QVariant& value, bool flush = false) override;
    void remove(const QString& key, bool flush = false) override;
    // Removes the given keys from the current group.
    void removeAll(const QStringList& keys);

    // Sets the current group. The suite's settings use `index`, and the configuration centre uses `prefix`.
    void setCurrentGroupPerfix(const QString& prefix, int index);
    const QString& currentGroupPerfix() const;
    void setEnableRegKeyEscape(bool enable);

private:
    platform::Settings m_ownSettings;
    platform::Settings* m_settings;
    const bool m_usesConfigurationCentre;
    const QString m_prefix;
};
