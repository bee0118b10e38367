#pragma once

#include "platform/Export.h"

#include <QObject>

#include <memory>

namespace KIC {
class SettingsImpl;
}

// Named switches that all programs of this user share; each program is notified of changes. A switch that was
// read before is answered from memory. Thread-safe. A program gets its one object from
// KCoreApplication::getKicWrapper()->settings().
class CORVANE_EXPORT KicSettings : public QObject
{
    Q_OBJECT

public:
    KicSettings();
    ~KicSettings() override;

    bool querySwitch(const QString& name, bool defaultValue);
    // Whether both are on, the feature and its kind.
    bool querySwitchWithType(const QString& name, const QString& type, bool defaultValue);
    // False when it can't be stored.
    bool setSwitch(const QString& name, bool value);
    bool setSwitch(const QString& name, const QString& type, bool value);

Q_SIGNALS:
    // Some program has changed a switch, this one perhaps. Questions get the new answers already.
    void switchChange();

private:
    Q_INVOKABLE void onSwitchChange();

    const std::unique_ptr<KIC::SettingsImpl> m_settings;
};
