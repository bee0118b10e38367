#pragma once

#include "web/bridge/dispatch/KxWebViewJSContext.h"

struct KRpcResponse;
class KxWebViewJSApiHandler;

namespace vek::zarn {
class ZarnIpcResult;
}

namespace corvane {

// The receiver of the cloud service's answer to one call of a page. Tells the page by "result" whether the
// service has done what was asked, and deletes itself. The handler owns it until then.
class CloudAnswer : public QObject
{
    Q_OBJECT

public:
    CloudAnswer(KxWebViewJSApiHandler& handler, const KxWebViewJSContext& call);

    // Call with the ID of the service's call. If it is empty, nothing was asked, and the page is told so.
    void waitFor(const QString& callId);

public Q_SLOTS:
    void onResponse(bool ok, const QString& callId, const KRpcResponse& response);
    void onResult(bool ok, const QString& callId, const vek::zarn::ZarnIpcResult& result);

private:
    void answer(bool isDone);

    KxWebViewJSApiHandler& m_handler;
    KxWebViewJSContext m_call;
};

} // namespace corvane
