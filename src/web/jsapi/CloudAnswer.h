#pragma once

#include "web/bridge/dispatch/KxWebViewJSContext.h"

struct KRpcResponse;
class KxWebViewJSApiHandler;

namespace vek::zarn {
class ZarnIpcResult;
}

namespace corvane {

// Receives the cloud service's reply to one call of a page, reports by "result" whether the service has
// succeeded, and deletes itself. Owned by the handler until then.
class CloudAnswer : public QObject
{
    Q_OBJECT

public:
    CloudAnswer(KxWebViewJSApiHandler& handler, const KxWebViewJSContext& call);

    // Sets the ID of the service's call. If it is empty, there is no call, and the page gets the failure.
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
