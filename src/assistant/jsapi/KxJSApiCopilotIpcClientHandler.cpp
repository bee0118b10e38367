#include "assistant/jsapi/KxJSApiCopilotIpcClientHandler.h"

#include "assistant/KCopilotClientProxy.h"
#include "assistant/jsapi/PageCallback.h"
#include "runtime/FunctionLog.h"
#include "web/bridge/dispatch/PageNamespace.h"

#include <json/json.h>

namespace {

// Available to the suite's own pages only, because the service has the user's chats and costs points.
const corvane::PageNamespace assistantService("common.copilotIpcClient",
                                              corvane::createHandler<KxJSApiCopilotIpcClientHandler>);

const FunctionLog handlerLog("corvane", "KxJSApiCopilotIpcClientHandler::");
constexpr char ResponseSlot[] = "onHandleResponseResult";

void refuse(KxWebViewJSContext& context, const char* message)
{
    context.m_result["errormsg"] = message;
    context.m_result["result"] = false;
    context.m_result["task_id"] = "";
}

} // namespace

KxJSApiCopilotIpcClientHandler::KxJSApiCopilotIpcClientHandler(QObject* parent,
                                                               KxWebViewAsynJSObject* jsObject)
    : KxWebViewJSApiHandler(parent, jsObject)
{}

KxJSApiCopilotIpcClientHandler::~KxJSApiCopilotIpcClientHandler() = default;

KCopilotClientProxy& KxJSApiCopilotIpcClientHandler::proxy()
{
    if (!m_proxy)
        m_proxy = std::make_unique<KCopilotClientProxy>();
    return *m_proxy;
}

void KxJSApiCopilotIpcClientHandler::ipcAsyncCall(KxWebViewJSContext& context)
{
    copilotClientAsyncCall(context);
}

void KxJSApiCopilotIpcClientHandler::getGuideContent(KxWebViewJSContext& context)
{
    copilotClientCall(context, &KCopilotClientProxy::getGuideContent);
}

void KxJSApiCopilotIpcClientHandler::getPromptTplList(KxWebViewJSContext& context)
{
    copilotClientCall(context, &KCopilotClientProxy::getPromptTplList);
}

void KxJSApiCopilotIpcClientHandler::getGuessTplList(KxWebViewJSContext& context)
{
    copilotClientCall(context, &KCopilotClientProxy::getGuessTplList);
}

void KxJSApiCopilotIpcClientHandler::getChatSession(KxWebViewJSContext& context)
{
    copilotClientCall(context, &KCopilotClientProxy::getChatSession);
}

void KxJSApiCopilotIpcClientHandler::sendCompletionMsg(KxWebViewJSContext& context)
{
    copilotClientCall(context, &KCopilotClientProxy::sendCompletionMsg);
}

void KxJSApiCopilotIpcClientHandler::chatMsgComment(KxWebViewJSContext& context)
{
    copilotClientCall(context, &KCopilotClientProxy::chatMsgComment);
}

void KxJSApiCopilotIpcClientHandler::copilotClientCall(KxWebViewJSContext& context, Call call)
{
    const QVariantMap parameters = parseContextArgs(context, false);
    const QString data = parameters["data"].toString();
    if (data.isEmpty() || corvane::PageCallback::of(context).isEmpty())
        return refuse(context, "data or callback are empty");
    const QJsonObject ext = QJsonObject::fromVariantMap(parameters["ext"].toMap());
    answerTask(context, (proxy().*call)(data, this, ResponseSlot, parameters["source"].toString(), ext),
               __func__);
}

void KxJSApiCopilotIpcClientHandler::copilotClientAsyncCall(KxWebViewJSContext& context)
{
    const QVariantMap parameters = parseContextArgs(context, false);
    const QString callMethod = parameters["callMethod"].toString();
    const QString action = parameters["action"].toString();
    const QString data = parameters["data"].toString();
    if (callMethod.isEmpty() || action.isEmpty() || data.isEmpty() ||
        corvane::PageCallback::of(context).isEmpty())
        return refuse(context, "callMethod or action or data or callback are empty");
    const kcopilot::KCopilotIpcArg argument{
        action,
        {{"data", data},
         {"source", parameters["source"].toString()},
         {"ext", QJsonObject::fromVariantMap(parameters["ext"].toMap())}}};
    answerTask(context, proxy().asyncCall(callMethod, {kcopilot::IpcArgType, &argument}, this, ResponseSlot),
               __func__);
}

void KxJSApiCopilotIpcClientHandler::answerTask(KxWebViewJSContext& context, const QString& taskId,
                                                const char* function)
{
    handlerLog.info(function, "taskId: " + taskId);
    if (taskId.isEmpty())
        return refuse(context, "taskId is empty");
    m_requestIdJsCallBack.insert(taskId, corvane::PageCallback::of(context));
    context.m_result["result"] = true;
    context.m_result["task_id"] = taskId.toStdString();
}

void KxJSApiCopilotIpcClientHandler::onHandleResponseResult(const QString& taskId,
                                                            const kcopilot::KCopilotIpcResult& result)
{
    if (taskId.isEmpty())
        return handlerLog.warning(__func__, "taskId is empty");
    const auto waiting = m_requestIdJsCallBack.constFind(taskId);
    if (waiting == m_requestIdJsCallBack.cend())
        return handlerLog.warning(__func__, "requestId is not in m_requestIdJsCallBack");
    const corvane::PageCallback callback = *waiting;

    const QString errorCode = result.values["error_code"].toString();
    bool isFinished = result.values["msg_finished"].toBool();
    if (!errorCode.isEmpty()) {
        handlerLog.warning(__func__, QStringLiteral("fail to request, errorCode: %1, errorMessage: %2")
                                         .arg(errorCode, result.values["error_message"].toString()));
        isFinished = true;
    }
    if (isFinished) {
        handlerLog.info(__func__, "response is finished");
        m_requestIdJsCallBack.remove(taskId);
    }

    QVariantMap answer = result.values;
    if (answer.contains("data"))
        answer["data"] = JsonHelper::convertByteArrayToQJson(answer["data"].toByteArray());
    if (!answer.contains("task_id"))
        answer["task_id"] = taskId;
    callback.call(jsObject(), {{"result", QJsonObject::fromVariantMap(answer)}, {"callstatus", "ok"}});
}

#include "moc_KxJSApiCopilotIpcClientHandler.cpp"
