#pragma once

#include "platform/Export.h"

#include <QObject>

// Whether people are offered to edit documents together, which the remote configuration says, and whether this user does.
// GUI thread.
class CORVANE_EXPORT KCoopSwitch : public QObject
{
    Q_OBJECT

public:
    static KCoopSwitch* instance();

    bool isShowCoopSwitch();
    bool isCurrCoopSwitchEnable();
    // For this program alone; the settings keep what the user has chosen.
    void setCoopSwitch(bool isOn);

Q_SIGNALS:
    // Emitted by programs.
    void notifyCoopSwitchChange(bool isOn);

private Q_SLOTS:
    void onTqlClientCoopEnableCfgChange(qint64 projectId, qint64 moduleId);

private:
    KCoopSwitch();

    // False when no module says anything; the mode stays then.
    bool loadMode();
    bool _getTqlClientCoopEnableCfgData(qint64 moduleId);

    bool m_isOn = false;
    int m_mode = 0; // 0: not offered, 1: on unless the user says otherwise, others: off
    bool m_isModeLoaded = false;
    bool m_isChoiceRead = false;
};
