#pragma once

#include "services/cloud/messages/CloudMessages.h"

#include <QHash>
#include <QJsonObject>
#include <QObject>
#include <QPointer>
#include <QVariantMap>

// Hands the cloud service's answers about configurations to who has asked, unless somebody else is signed in by now. GUI
// thread.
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

    // Nothing happens for an empty id or without a receiver.
    void addCallbackObj(const QString& requestId, QObject* receiver, const QString& slot, const QString& userId);

    static void invokeGetCallback(QObject* receiver, const QString& slot, int code, const QJsonObject& data = {},
                                  const QVariantMap& details = {});
    static void invokeSetCallback(QObject* receiver, const QString& slot, int code, const QVariantMap& details = {});

public Q_SLOTS:
    // The cloud service's client finds them by their names.
    void configGetFinished(bool ok, const QString& requestId, const WelkinConfigResult& result);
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
