#include "services/domains/appconfig/network/KServerReply.h"

#include <QTimer>

KServerReply::KServerReply(QNetworkReply* reply, int timeoutSeconds)
    : m_reply(reply)
{
    connect(reply, &QNetworkReply::finished, this, &KServerReply::onFinished);
    if (timeoutSeconds > 0)
        QTimer::singleShot(std::chrono::seconds(timeoutSeconds), this, &KServerReply::onTimeOut);
}

KServerReply::~KServerReply()
{
    if (m_reply)
        m_reply->deleteLater();
}

QNetworkReply* KServerReply::innerReply() const
{
    return m_reply;
}

bool KServerReply::isFinished() const
{
    return m_isHandled;
}

void KServerReply::onFinished()
{
    if (m_isHandled || !m_reply)
        return;
    m_isHandled = true;
    const int status = m_reply->attribute(QNetworkRequest::HttpStatusCodeAttribute).toInt();
    const QByteArray body = m_reply->error() == QNetworkReply::NoError ? m_reply->readAll() : QByteArray();
    m_reply->deleteLater();
    // Emitted last, because the receiver may delete this object.
    Q_EMIT requestFinished(body, {status});
}

void KServerReply::onTimeOut()
{
    if (m_isHandled)
        return;
    m_isHandled = true;
    if (m_reply) {
        m_reply->abort();
        m_reply->deleteLater();
        m_reply.clear();
    }
    Q_EMIT requestFinished({}, {});
}

#include "moc_KServerReply.cpp"
