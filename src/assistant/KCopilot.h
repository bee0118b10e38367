#pragma once

#include "assistant/CopilotIpc.h"
#include "assistant/CopilotTypes.h"
#include "platform/Export.h"
#include "web/engine/KJSVariant.h"
#include "web/engine/host/ScriptValues.h"

#include <QMap>
#include <QObject>

#include <memory>

class KCopilotClientSessionProxy;
class KCopilotMsgHistoryProxy;

// A function of a page that waits for an answer, and who called.
using CopilotScriptCall = QPair<JSContextEnv, KJSVariant>;

// One session of the AI assistant. The assistant's add-on derives its sessions from it, and the manager owns
// them. The host registers whom the session tells of events; it is told within the call. GUI thread.
class CORVANE_EXPORT KCopilot : public QObject
{
    Q_OBJECT

public:
    KCopilot(const QString& copilotId, const QVariantMap& parameters, const CopilotNotify& creator,
             QObject* parent = nullptr);
    ~KCopilot() override;

    virtual void setCopilotClientSessionProxy(const QPointer<KCopilotClientSessionProxy>& proxy);
    virtual void registerEventNotify(const CopilotNotify& target);
    virtual void receiveQuestion(const QVariantMap& question, const CopilotNotify& target) = 0;
    virtual void stopQuestion(const QVariantMap& question) = 0;
    virtual void triggerBubble(const QString& bubble, const QVariantMap& parameters,
                               const CopilotNotify& target) = 0;
    virtual void notifyEvent(const QString& eventName, const QVariantMap& parameters) = 0;
    virtual void dispatchBubbleId(const QVariantMap& parameters) = 0;
    virtual void registerSceneNotify(const CopilotNotify& target);
    virtual QVariantMap getSceneSign();
    virtual QVariantMap getIcon(const QStringList& names, const QString& size) = 0;
    virtual CopilotSession::SessionType getSessionType() = 0;
    virtual QList<CopilotSession::SessionScene> getSessionScene() = 0;
    virtual QList<CopilotSession::ClientType> getPlatformInfoClientTypes();
    // The target's method takes one map: "data" with "msg_list", and "error_code" when it failed.
    virtual void getSessMsgHistory(const QVariantMap& parameters, const CopilotNotify& target);
    virtual void triggerQuote(const QString& quote) = 0;
    virtual void clearQuote(const QString& quote) = 0;
    virtual QVariantMap getAction(const QString& name) = 0;
    virtual void registerQuoteNotify(const CopilotNotify& target) = 0;
    virtual QVariantMap copilotDirectCallFunc(const QString& function, const QVariantMap& parameters);
    virtual QVariantMap copilotQueueCallFunc(const QString& function, const QVariantMap& parameters,
                                             const CopilotScriptCall& call);

Q_SIGNALS:
    void sigRegisterEventNortifyFinished();

protected Q_SLOTS:
    void onGetSessMsgHistoryCallback(const QString& taskId, const kcopilot::KCopilotIpcResult& result);

protected:
    // The host gives its bubbles their ids. Empty without a host.
    QString createBubbleId();
    QString createBubbleIdSync();
    void createCopilotMsgHistoryProxy();
    void notifyGetSessMsgHistoryFailed(const CopilotNotify& target, const QString& message);

    // What the assistant's page is to do.
    void responseEventNotify(const QString& eventName, const QVariantMap& parameters);
    void sendCmdInputDisableBehavior(bool onlySendButton);
    void sendCmdSetTitleBar(const QVariantMap& titleBar, const QString& pageTheme);
    void sendCmdShowInput(copilotprotocol::UIPageType page, bool visible);

    QPointer<KCopilotClientSessionProxy> m_clientSessionProxy; // the add-on's
    CopilotNotify m_eventNotify;
    const CopilotNotify m_creatorNotify;
    CopilotNotify m_sceneNotify;
    const QString m_copilotId;
    const QVariantMap m_params;

private:
    std::unique_ptr<KCopilotMsgHistoryProxy> m_msgHistoryProxy;
    QMap<QString, CopilotNotify> m_msgHistoryNotify; // by task
};
