#pragma once

#include "services/domains/appconfig/ServerParam.h"

#include <QNetworkReply>
#include <QPointer>

// A server's response. Emits requestFinished() once, when the response has arrived or the time is up. Owned
// by the caller that sent the request.
class CORVANE_EXPORT KServerReply : public QObject
{
    Q_OBJECT

public:
    // Takes ownership of `reply`.
    KServerReply(QNetworkReply* reply, int timeoutSeconds);
    ~KServerReply() override;

    // Returns null if the reply has been deleted.
    QNetworkReply* innerReply() const;
    bool isFinished() const;

Q_SIGNALS:
    // Emitted once. `body` is empty unless the request succeeded.
    void requestFinished(const QByteArray& body, const ServerErrorInfo& error);

private Q_SLOTS:
    void onFinished();
    void onTimeOut();

private:
    QPointer<QNetworkReply> m_reply;
    bool m_isHandled = false;
};
