#include "web/containers/commonjsapi/KCheckNetworkHelper.h"

#include "platform/download/HeaderLimit.h"
#include "web/bridge/dispatch/PageRequests.h"

namespace corvane {

KCheckNetworkHelper::KCheckNetworkHelper(QObject* parent)
    : QObject(parent)
{
    m_timer.setSingleShot(true);
    connect(&m_timer, &QTimer::timeout, this, [this] { report(false); });
}

KCheckNetworkHelper::~KCheckNetworkHelper()
{
    if (!m_reply)
        return;
    m_reply->disconnect(this);
    m_reply->abort();
    m_reply->deleteLater();
}

void KCheckNetworkHelper::start(QNetworkReply* reply, const QString& callback, int timeout)
{
    m_callback = callback;
    m_reply = reply;
    platform::limitHeaders(*reply);
    // The body isn't needed, and a long one would use up the program's memory.
    constexpr int LargestUnread = 64 << 10;
    reply->setReadBufferSize(LargestUnread);
    const auto end = [this] {
        constexpr int FirstError = 400;
        const int status = m_reply->attribute(QNetworkRequest::HttpStatusCodeAttribute).toInt();
        const bool isFine = m_reply->error() == QNetworkReply::NoError && status < FirstError;
        report(mayRead(m_stranger, *m_reply) ? isFine : status != 0);
    };
    connect(reply, &QNetworkReply::readyRead, this, end);
    connect(reply, &QNetworkReply::finished, this, end);
    if (timeout > 0)
        m_timer.start(timeout);
}

void KCheckNetworkHelper::report(bool ok)
{
    m_timer.stop();
    m_reply->disconnect(this);
    Q_EMIT checkResult(this, ok, m_callback);
}

} // namespace corvane

#include "moc_KCheckNetworkHelper.cpp"
