#pragma once

#include "platform/Export.h"

#include <QObject>

// The setting that decides whether this user edits documents together with others. The remote configuration
// determines whether it is offered. GUI thread only.
class CORVANE_EXPORT KCoopSwitch : public QObject
{
    Q_OBJECT

public:
    static KCoopSwitch* instance();

    bool isShowCoopSwitch();
    bool isCurrCoopSwitchEnable();
    // Changes the value for this program only. The user's stored setting doesn't change.
    void setCoopSwitch(bool isOn);

Q_SIGNALS:
    // Emitted by programs when the value has changed.
    void notifyCoopSwitchChange(bool isOn);

private Q_SLOTS:
    void onTqlClientCoopEnableCfgChange(qint64 projectId, qint64 moduleId);

private:
    KCoopSwitch();

    // If no module contains a mode, returns false and leaves the current mode unchanged.
    bool loadMode();
    bool _getTqlClientCoopEnableCfgData(qint64 moduleId);

    bool m_isOn = false;
    int m_mode = 0; // 0: not offered, 1: on by default, others: off
    bool m_isModeLoaded = false;
    bool m_isChoiceRead = false;
};
