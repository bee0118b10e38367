/*
 * Turns the outcome of one cloud call into a boolean for the page that asked. Both kinds of reply,
 * and the case that no call was made, end in answer(), which publishes the result and disposes of
 * the object.
 */
#include "web/jsapi/CloudAnswer.h"

#include "services/cloud/KRpcResponse.h"
#include "services/cloud/messages/CloudMessages.h"
#include "web/bridge/dispatch/KxWebViewAsynJSObject.h"

#include <json/json.h>

namespace corvane {

CloudAnswer::CloudAnswer(KxWebViewJSApiHandler& handler, const KxWebViewJSContext& call)
    : QObject(&handler)
    , m_handler(handler)
    , m_call(call)
{}

void CloudAnswer::waitFor(const QString& callId)
{
    if (callId.isEmpty())
        answer(false);
}

void CloudAnswer::onResponse(bool ok, const QString&, const KRpcResponse& response)
{
    // The call must have gone through and the service must have returned code 0.
    answer(ok && response.code == 0);
}

void CloudAnswer::onResult(bool ok, const QString&, const vek::zarn::ZarnIpcResult& result)
{
    answer(ok && result.code == 0);
}

void CloudAnswer::answer(bool isDone)
{
    m_call.m_result["result"] = isDone;
    if (KxWebViewAsynJSObject* const page = m_handler.jsObject())
        page->publishResult(m_call);
    // Deletion waits for the event loop, as this can run in a slot while the signal is still being
    // delivered.
    deleteLater();
}

} // namespace corvane

#include "moc_CloudAnswer.cpp"
