#pragma once

#include "services/cloud/messages/CloudMessages.h"

#include <QMap>
#include <QObject>
#include <QVariant>

// Tells a program what the cloud service tells everybody. Programs connect by signature, since they don't
// know this class. GUI thread.
class EventObject : public QObject
{
    Q_OBJECT

Q_SIGNALS:
    // The record of the login has changed.
    void LoginStatusChange();
    // Something by its name: "thumbnailChange".
    void signal_notify(const QString& event);
    void signal_notifySyncFileRootPathReady();
    void signal_notifyActionsMapDefault(const QMap<QString, QString>& actions);
    // The same as a QVariantMap.
    void signal_broadcastEx(const QVariant& actions);
    void signal_notifyCompanyConfigChanged(const NotifyCompanyConfigChangedArg& change);
    // The membership of the user, or of the user's company.
    void signal_vipInfoChanged(bool isCompany, const QMap<QString, QString>& information);
    // The service's process has ended.
    void SocketDisConnected();
};
