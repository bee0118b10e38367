#pragma once

#include "platform/Export.h"

#include <QObject>

#include <memory>

namespace KIC {
class SettingsImpl;
}

// Named switches that all programs of this user share. Each program is notified of changes and caches
// switches that it has read. Thread-safe. A program gets its only instance from
// KCoreApplication::getKicWrapper()->settings().
class CORVANE_EXPORT KicSettings : public QObject
{
    Q_OBJECT

public:
    KicSettings();
    ~KicSettings() override;

    // Returns whether the switch is on, or defaultValue if it was never set.
    bool querySwitch(const QString& name, bool defaultValue);
    // Returns whether the switches of the feature and of its type are both on.
    bool querySwitchWithType(const QString& name, const QString& type, bool defaultValue);
    // Sets the switch for all programs. Returns false if it can't be stored.
    bool setSwitch(const QString& name, bool value);
    bool setSwitch(const QString& name, const QString& type, bool value);

Q_SIGNALS:
    // Emitted when any program, including this one, has changed a switch. The new value is available already.
    void switchChange();

private:
    Q_INVOKABLE void onSwitchChange();

    const std::unique_ptr<KIC::SettingsImpl> m_settings;
};
