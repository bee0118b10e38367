#pragma once

#include "platform/Export.h"

#include <QMap>
#include <QObject>

// Hears what the cloud service tells all programs. GUI thread.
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
