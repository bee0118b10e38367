#pragma once

#include "services/cloud/messages/CloudMessages.h"

#include <QHash>
#include <QJsonObject>
#include <QObject>
#include <QPointer>
#include <QVariantMap>

// Passes the cloud service's responses about configurations to the receivers that requested them, unless
// another user has signed in meanwhile. GUI thread only.
class KWelkinCallbackWrapper : public QObject
{
    Q_OBJECT

public:
    enum Code {
        NotSignedIn = -3,
        Failed = -7,
        OtherUser = -8,
        TemporaryDevice = -9,
    };

    static KWelkinCallbackWrapper* instance();

    // Registers the receiver of a response. Does nothing if requestId is empty or `receiver` is null.
    void addCallbackObj(const QString& requestId, QObject* receiver, const QString& slot, const QString& userId);

    static void invokeGetCallback(QObject* receiver, const QString& slot, int code, const QJsonObject& data = {},
                                  const QVariantMap& details = {});
    static void invokeSetCallback(QObject* receiver, const QString& slot, int code, const QVariantMap& details = {});

public Q_SLOTS:
    // Called by the cloud service's client, which finds the slot by its name.
    void configGetFinished(bool ok, const QString& requestId, const WelkinConfigResult& result);
    // Called by the cloud service's client, which finds the slot by its name.
    void configSetFinished(bool ok, const QString& requestId, const WelkinConfigResult& result);

private:
    struct CallbackObj
    {
        QPointer<QObject> receiver;
        QString slot;
        QString userId;
    };

    CallbackObj fetchCallbackObj(const QString& requestId);
    static bool userIdCheck(const QString& userId);
    static int codeOf(bool ok, const CallbackObj& callback, const WelkinConfigResult& result);
    static QVariantMap detailsOf(int code, const CallbackObj& callback, const WelkinConfigResult& result);

    QHash<QString, CallbackObj> m_callbacks;
};
