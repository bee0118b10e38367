#pragma once

#include "services/domains/ServerParam.h"

#include <QNetworkReply>
#include <QPointer>

// The answer of a server, which comes once: when it is there, or when the time is up. Owned by whoever asked.
class CORVANE_EXPORT KServerReply : public QObject
{
    Q_OBJECT

public:
    // Takes the reply over.
    KServerReply(QNetworkReply* reply, int timeoutSeconds);
    ~KServerReply() override;

    // Null once it is gone.
    QNetworkReply* innerReply() const;
    bool isFinished() const;

Q_SIGNALS:
    // The body is empty unless the server answered with success.
    void requestFinished(const QByteArray& body, const ServerErrorInfo& error);

private Q_SLOTS:
    void onFinished();
    void onTimeOut();

private:
    QPointer<QNetworkReply> m_reply;
    bool m_isHandled = false;
};
