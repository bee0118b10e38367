#include "web/jsapi/KxJSHttpAccess.h"

KxJSHttpAccess::KxJSHttpAccess(QNetworkReply* reply, const KxWebViewJSContext& call, int timeout, bool toJson)
    : PageHttpAccess(reply, call.getValue("callback", QString()).toString(), timeout)
    , m_call(call)
    , m_toJson(toJson)
{
    setPage(call.page());
}

void KxJSHttpAccess::notify()
{
    Q_EMIT done(this);
}

#include "moc_KxJSHttpAccess.cpp"
