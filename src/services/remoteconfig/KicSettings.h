#pragma once

#include "platform/Export.h"

#include <QObject>

#include <memory>

namespace KIC {
class SettingsImpl;
}

// Named switches that all programs of this user share, and hear of when one is flipped. What was asked once is answered from
// memory. From any thread; KicWrapper has the one object of a program.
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
