#pragma once

#include "assistant/CopilotIpc.h"
#include "web/bridge/dispatch/KxWebViewJSApiHandler.h"

#include <QMap>

class KCopilotClientProxy;
namespace corvane {
struct PageCallback;
}

// Handles "common.copilotIpcClient", with which the suite's own pages call the assistant's service. A call
// returns its task's ID. The page's callback gets every response of the task.
class CORVANE_EXPORT KxJSApiCopilotIpcClientHandler : public KxWebViewJSApiHandler
{
    Q_OBJECT

public:
    KxJSApiCopilotIpcClientHandler(QObject* parent, KxWebViewAsynJSObject* jsObject);
    ~KxJSApiCopilotIpcClientHandler() override;

public Q_SLOTS:
    void ipcAsyncCall(KxWebViewJSContext& context);
    void getGuideContent(KxWebViewJSContext& context);
    void getPromptTplList(KxWebViewJSContext& context);
    void getGuessTplList(KxWebViewJSContext& context);
    void getChatSession(KxWebViewJSContext& context);
    void sendCompletionMsg(KxWebViewJSContext& context);
    void chatMsgComment(KxWebViewJSContext& context);

private Q_SLOTS:
    void onHandleResponseResult(const QString& taskId, const kcopilot::KCopilotIpcResult& result);

private:
    using Call = QString (KCopilotClientProxy::*)(const QString& data, QObject* receiver,
                                                  const QString& member, const QString& source,
                                                  const QJsonValue& ext);

    KCopilotClientProxy& proxy();
    void copilotClientCall(KxWebViewJSContext& context, Call call);
    void copilotClientAsyncCall(KxWebViewJSContext& context);
    void answerTask(KxWebViewJSContext& context, const QString& taskId, const char* function);

    std::unique_ptr<KCopilotClientProxy> m_proxy;
    QMap<QString, corvane::PageCallback> m_requestIdJsCallBack;
};
