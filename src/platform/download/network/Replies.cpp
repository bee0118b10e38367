/*
 * Holds what exchanges and transfers share: preparing requests, estimating upload delays,
 * describing errors for the log and disposing of replies. Redirections are left to the callers.
 */
#include "platform/download/network/Replies.h"

#include "platform/AddressForLog.h"

#include <QNetworkProxy>
#include <QNetworkReply>

#include <algorithm>

namespace {

bool hasProxyWithUser(const QUrl& url)
{
    const QList<QNetworkProxy> proxies = QNetworkProxyFactory::proxyForQuery(QNetworkProxyQuery(url));
    return std::any_of(proxies.begin(), proxies.end(),
                       [](const QNetworkProxy& proxy) { return !proxy.user().isEmpty(); });
}

} // namespace

QNetworkRequest platform::requestWithoutCookies(const QUrl& url)
{
    QNetworkRequest request(url);
    request.setAttribute(QNetworkRequest::RedirectPolicyAttribute, QNetworkRequest::ManualRedirectPolicy);
    request.setAttribute(QNetworkRequest::CookieLoadControlAttribute, QNetworkRequest::Manual);
    request.setAttribute(QNetworkRequest::CookieSaveControlAttribute, QNetworkRequest::Manual);
    // Otherwise Qt wouldn't send the proxy's password either.
    if (url.scheme() != "http" || !hasProxyWithUser(url))
        request.setAttribute(QNetworkRequest::AuthenticationReuseAttribute, QNetworkRequest::Manual);
    return request;
}

// For 1,000,000 bytes this gives 50,000 ms. From 4 MiB on it stays at 209,715 ms, because no more
// than that is assumed to be waiting in the system's buffer.
std::chrono::milliseconds platform::timeToArrive(qint64 bodySize)
{
    constexpr qint64 LargestBuffer = 4 << 20; // of the system, for each connection
    constexpr qint64 BytesPerMillisecond = 20;
    return std::chrono::milliseconds(std::min(bodySize, LargestBuffer) / BytesPerMillisecond);
}

QString platform::errorForLog(const QNetworkReply& reply)
{
    const QString address = reply.url().toString();
    // Replacing an empty string would insert the new text around each character.
    return address.isEmpty() ? reply.errorString()
                             : reply.errorString().replace(address, addressForLog(reply.url()));
}

void platform::dropReply(QPointer<QNetworkReply>& reply, const QObject* owner)
{
    if (!reply)
        return;
    // Disconnected first, because abort() emits finished() and would call the owner's handler
    // again. Deletion is deferred, since this can run inside a signal of the reply. The null
    // pointer tells callers further up to stop.
    reply->disconnect(owner);
    reply->abort();
    reply->deleteLater();
    reply = nullptr;
}
