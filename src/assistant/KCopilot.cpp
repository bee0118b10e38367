/*
 * Implements the parts of a session that are the same for all derived classes: sending events to
 * the host, requesting the message history, and default answers. Events go through
 * responseEventNotify() to the receiver that registerEventNotify() stored. For the history,
 * getSessMsgHistory() starts a task and stores the target under the task's ID;
 * onGetSessMsgHistoryCallback() finds the target again for each response and forgets it after the
 * last one.
 */
#include "assistant/KCopilot.h"

#include "assistant/KCopilotMsgHistoryProxy.h"
#include "assistant/KCopilotMsgHistoryResult.h"
#include "runtime/JsonHelper.h"

KCopilot::KCopilot(const QString& copilotId, const QVariantMap& parameters, const CopilotNotify& creator,
                   QObject* parent)
    : QObject(parent)
    , m_creatorNotify(creator)
    , m_copilotId(copilotId)
    , m_params(parameters)
{}

KCopilot::~KCopilot() = default;

void KCopilot::setCopilotClientSessionProxy(const QPointer<KCopilotClientSessionProxy>& proxy)
{
    m_clientSessionProxy = proxy;
}

void KCopilot::registerEventNotify(const CopilotNotify& target)
{
    m_eventNotify = target;
    // Emitted after the receiver is stored, so that connected slots can already send events to it.
    Q_EMIT sigRegisterEventNortifyFinished();
}

void KCopilot::registerSceneNotify(const CopilotNotify& target)
{
    m_sceneNotify = target;
}

QVariantMap KCopilot::getSceneSign()
{
    return {{"business_key", "Default"}};
}

QList<CopilotSession::ClientType> KCopilot::getPlatformInfoClientTypes()
{
    return {CopilotSession::UsualClient};
}

QVariantMap KCopilot::copilotDirectCallFunc(const QString&, const QVariantMap&)
{
    return {};
}

QVariantMap KCopilot::copilotQueueCallFunc(const QString&, const QVariantMap&, const CopilotScriptCall&)
{
    return {};
}

void KCopilot::createCopilotMsgHistoryProxy()
{
    // Created by the first history request and then reused for the session's lifetime.
    if (!m_msgHistoryProxy)
        m_msgHistoryProxy = std::make_unique<KCopilotMsgHistoryProxy>();
}

void KCopilot::getSessMsgHistory(const QVariantMap& parameters, const CopilotNotify& target)
{
    createCopilotMsgHistoryProxy();
    const QJsonObject data = JsonHelper::convertStringToQJson(parameters["data"].toString());
    const QString taskId = m_msgHistoryProxy->getSessMsgHistory(data, this, "onGetSessMsgHistoryCallback",
                                                                parameters["source"].toString(), {});
    // Without an ID, no response could be matched to the target, so it is told about the failure
    // here instead of being stored.
    if (taskId.isEmpty())
        notifyGetSessMsgHistoryFailed(target, "taskId is empty");
    else
        m_msgHistoryNotify.insert(taskId, target);
}

void KCopilot::onGetSessMsgHistoryCallback(const QString& taskId, const kcopilot::KCopilotIpcResult& result)
{
    // An ID is missing here once its task has finished, so later responses to that task are
    // ignored.
    const auto waiting = m_msgHistoryNotify.constFind(taskId);
    if (waiting == m_msgHistoryNotify.cend())
        return;
    // Copied because remove() below invalidates the iterator, while the target is still needed for
    // the notification.
    const CopilotNotify target = *waiting;
    // A response is the last one if it has an error code or doesn't say otherwise. For example,
    // {"msg_finished": false} keeps the target waiting, but an empty map ends the task, as does a
    // non-empty "error_code" together with "msg_finished" false.
    const bool isFinished = !result.values["error_code"].toString().isEmpty() ||
                            result.values.value("msg_finished", true).toBool();
    // Removed before the target is notified, so the map is already up to date if the receiver
    // calls back into the session.
    if (isFinished)
        m_msgHistoryNotify.remove(taskId);

    KCopilotMsgHistoryResult history(result);
    history.setOutBubbles(history.bubbles());
    corvane::notify(target, Q_ARG(QVariantMap, history.toVariantMap()));
}

void KCopilot::notifyGetSessMsgHistoryFailed(const CopilotNotify& target, const QString& message)
{
    KCopilotMsgHistoryResult history;
    // The message itself becomes the error code, so a receiver can get text such as "taskId is
    // empty" there.
    history.setErrorCode(message);
    corvane::notify(target, Q_ARG(QVariantMap, history.toVariantMap()));
}

QString KCopilot::createBubbleId()
{
    // Stays invalid if no receiver fills it, and toString() then returns an empty string.
    QVariant id;
    corvane::notify(m_eventNotify, Q_RETURN_ARG(QVariant, id), Q_ARG(QString, "event_create_bubble_id"),
                    Q_ARG(QVariantMap, {}));
    return id.toString();
}

// Does what createBubbleId() does, which calls the host directly because both are on the GUI thread.
QString KCopilot::createBubbleIdSync()
{
    return createBubbleId();
}

void KCopilot::responseEventNotify(const QString& eventName, const QVariantMap& parameters)
{
    corvane::notify(m_eventNotify, Q_ARG(QString, eventName), Q_ARG(QVariantMap, parameters));
}

void KCopilot::sendCmdInputDisableBehavior(bool onlySendButton)
{
    responseEventNotify("event_input_disable_behavior",
                        {{"behavior", onlySendButton ? "only_send_btn" : "default"}});
}

void KCopilot::sendCmdSetTitleBar(const QVariantMap& titleBar, const QString& pageTheme)
{
    QVariantMap parameters = titleBar;
    // Replaces any "page_theme" that titleBar already contains.
    parameters["page_theme"] = pageTheme;
    responseEventNotify("event_set_title_bar", parameters);
}

void KCopilot::sendCmdShowInput(copilotprotocol::UIPageType page, bool visible)
{
    const QString name = copilotprotocol::uiPageTypeName(page);
    // A page type without a name can't be addressed, so no event is sent for it.
    if (!name.isEmpty())
        responseEventNotify("event_show_input", {{"page_type", name}, {"visible", visible}});
}

#include "moc_KCopilot.cpp"
