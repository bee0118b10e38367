#pragma once

#include "services/cloud/messages/CloudMessages.h"

#include <QMap>
#include <QObject>
#include <QVariant>

// Emits the cloud service's notifications for all programs. Programs connect to the signals by their
// signatures, because they don't know this class. GUI thread only.
class EventObject : public QObject
{
    Q_OBJECT

Q_SIGNALS:
    // Emitted when the record of the signed-in user has changed.
    void LoginStatusChange();
    // Emitted for an event without data, such as "thumbnailChange".
    void signal_notify(const QString& event);
    void signal_notifySyncFileRootPathReady();
    void signal_notifyActionsMapDefault(const QMap<QString, QString>& actions);
    // Emitted with signal_notifyActionsMapDefault(), with the same content as a QVariantMap.
    void signal_broadcastEx(const QVariant& actions);
    void signal_notifyCompanyConfigChanged(const NotifyCompanyConfigChangedArg& change);
    // Emitted when the membership of the user or, if isCompany is true, of the user's company has changed.
    void signal_vipInfoChanged(bool isCompany, const QMap<QString, QString>& information);
    // Emitted when the service's process has ended.
    void SocketDisConnected();
};
