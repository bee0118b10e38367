#pragma once

#include "platform/Export.h"

#include <QMap>
#include <QObject>

// Receives the notifications that the cloud service sends to all programs. GUI thread only.
class CORVANE_EXPORT ZarnNotifyHandler : public QObject
{
    Q_OBJECT

public:
    ZarnNotifyHandler() = default;

protected:
    virtual void onNotifyActionsMapDefault(const QMap<QString, QString>& actions) = 0;
    virtual void onLoginStatusChanged(bool isLogined) = 0;

    static bool isZarnLogined();

protected Q_SLOTS:
    void slot_notifyActionsMapDefault(const QMap<QString, QString>& actions);
    void slot_loginStatusChanged();
};
