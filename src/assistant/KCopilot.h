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

// A page's function that waits for a result, and the page's context.
using CopilotScriptCall = QPair<JSContextEnv, KJSVariant>;

// One session of the AI assistant. The assistant's add-on derives its sessions from this class. Owned by
// KCopilotManager. The host registers receivers for the session's events, which are called immediately. GUI
// thread only.
class CORVANE_EXPORT KCopilot : public QObject
{
    Q_OBJECT

public:
    KCopilot(const QString& copilotId, const QVariantMap& parameters, const CopilotNotify& creator,
             QObject* parent = nullptr);
    ~KCopilot() override;

    virtual void setCopilotClientSessionProxy(const QPointer<KCopilotClientSessionProxy>& proxy);
    // Sets the receiver of the session's events for the host.
    virtual void registerEventNotify(const CopilotNotify& target);
    virtual void receiveQuestion(const QVariantMap& question, const CopilotNotify& target) = 0;
    virtual void stopQuestion(const QVariantMap& question) = 0;
    virtual void triggerBubble(const QString& bubble, const QVariantMap& parameters,
                               const CopilotNotify& target) = 0;
    virtual void notifyEvent(const QString& eventName, const QVariantMap& parameters) = 0;
    virtual void dispatchBubbleId(const QVariantMap& parameters) = 0;
    // Sets the receiver that is notified when the scene changes.
    virtual void registerSceneNotify(const CopilotNotify& target);
    // Returns the values that identify the session's scene.
    virtual QVariantMap getSceneSign();
    virtual QVariantMap getIcon(const QStringList& names, const QString& size) = 0;
    virtual CopilotSession::SessionType getSessionType() = 0;
    virtual QList<CopilotSession::SessionScene> getSessionScene() = 0;
    virtual QList<CopilotSession::ClientType> getPlatformInfoClientTypes();
    // Requests the session's messages. The target's method gets a map with "data", which contains "msg_list",
    // or with "error_code" on failure.
    virtual void getSessMsgHistory(const QVariantMap& parameters, const CopilotNotify& target);
    virtual void triggerQuote(const QString& quote) = 0;
    virtual void clearQuote(const QString& quote) = 0;
    virtual QVariantMap getAction(const QString& name) = 0;
    virtual void registerQuoteNotify(const CopilotNotify& target) = 0;
    // Calls a function of the session and returns its result. Implemented by the add-on.
    virtual QVariantMap copilotDirectCallFunc(const QString& function, const QVariantMap& parameters);
    // Calls a function of the session. The page's function in `call` gets the result later. Implemented by
    // the add-on.
    virtual QVariantMap copilotQueueCallFunc(const QString& function, const QVariantMap& parameters,
                                             const CopilotScriptCall& call);

Q_SIGNALS:
    void sigRegisterEventNortifyFinished();

protected Q_SLOTS:
    void onGetSessMsgHistoryCallback(const QString& taskId, const kcopilot::KCopilotIpcResult& result);

protected:
    // Returns a new bubble's ID, which the host provides, or an empty string without a host.
    QString createBubbleId();
    QString createBubbleIdSync();
    void createCopilotMsgHistoryProxy();
    void notifyGetSessMsgHistoryFailed(const CopilotNotify& target, const QString& message);

    // Sends an event to the assistant's page.
    void responseEventNotify(const QString& eventName, const QVariantMap& parameters);
    void sendCmdInputDisableBehavior(bool onlySendButton);
    void sendCmdSetTitleBar(const QVariantMap& titleBar, const QString& pageTheme);
    void sendCmdShowInput(copilotprotocol::UIPageType page, bool visible);

    QPointer<KCopilotClientSessionProxy> m_clientSessionProxy; // owned by the add-on
    CopilotNotify m_eventNotify;
    const CopilotNotify m_creatorNotify;
    CopilotNotify m_sceneNotify;
    const QString m_copilotId;
    const QVariantMap m_params;

private:
    std::unique_ptr<KCopilotMsgHistoryProxy> m_msgHistoryProxy;
    QMap<QString, CopilotNotify> m_msgHistoryNotify; // keyed by task ID
};
