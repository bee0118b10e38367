#include "web/jsapi/KxJSZarnHttpRequest.h"

#include "services/cloud/CloudClient.h"
#include "services/cloud/KCloudSvrProxy.h"

namespace {

constexpr int UsualTimeout = 15000;

} // namespace

KxJSZarnHttpRequest::KxJSZarnHttpRequest(const Parts& parts)
    : m_parts(parts)
{}

void KxJSZarnHttpRequest::send()
{
    const QStringList texts{
        m_parts.method,
        m_parts.url,
        m_parts.host,
        m_parts.api,
        m_parts.parameters,
        QString::number(m_parts.authenticationType),
        m_parts.data,
        m_parts.contentType,
        m_parts.header,
        QString::number(m_parts.timeout < 1 ? UsualTimeout : m_parts.timeout),
        m_parts.requestKey.isEmpty() ? "jsApiRequest" : m_parts.requestKey,
    };
    KCloudSvrProxy* const cloud = corvane::cloudService();
    // If the request can't be sent, there is no reply.
    if (!cloud ||
        cloud->asyncCall("sendAuthHttpRequestPlus", texts, this, "onAuthHttpRequestPlusCompelete").isEmpty())
        onAuthHttpRequestPlusCompelete(false, QString(), {});
}

void KxJSZarnHttpRequest::onAuthHttpRequestPlusCompelete(bool ok, const QString&,
                                                         const KRpcResponse& response)
{
    m_isSuccess = ok && response.code == 0;
    m_response = response;
    Q_EMIT done(this);
    deleteLater();
}

#include "moc_KxJSZarnHttpRequest.cpp"
