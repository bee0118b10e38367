/*
 * Keeps the sessions in m_copilots by ID and forwards each call to the session with the given ID.
 * Most of these methods combine findCopilot() with ask(), which turns an unknown ID into an empty
 * result or no action. getSessionType() and getPlatformInfoClientTypes() choose their own
 * fallback, and getSessionScene() also records the outcome. The methods from
 * checkFunctionSupport() on don't use the sessions and give fixed or simple answers.
 */
#include "assistant/KCopilotManager.h"

#include "assistant/AICopilotUtils.h"
#include "assistant/KCopilotManagerPrivate.h"

// Calls a function of the session. Returns an empty value if there is no such session.
template<typename Result, typename... Parameters, typename... Arguments>
static Result ask(KCopilot* copilot, Result (KCopilot::*function)(Parameters...),
                  const Arguments&... arguments)
{
    // A call through a member pointer is still virtual, so a derived session's override runs.
    // Result() also works for void: with an unknown ID, getIcon() returns an empty map and
    // stopQuestion() does nothing. Parameters and Arguments are deduced separately, so their types
    // needn't be identical.
    return copilot ? (copilot->*function)(arguments...) : Result();
}

KCopilotManager::KCopilotManager(QObject* parent)
    : QObject(parent)
    , d(std::make_unique<Private>())
{
    // Registers the type under its written-out name, so that it can be found by this string when
    // arguments are looked up by type name.
    qRegisterMetaType<CopilotScriptCall>("QPair<JSContextEnv, KJSVariant>");
}

KCopilotManager::~KCopilotManager()
{
    // The class name selects this class's version explicitly; any derived part is already
    // destroyed at this point.
    KCopilotManager::destoryAllSharedMemory();
    // The map is emptied before the sessions are deleted, so a lookup from a session's destructor
    // finds nothing instead of a partly destroyed object.
    qDeleteAll(std::exchange(m_copilots, {}));
}

KCopilot* KCopilotManager::findCopilot(const QString& copilotId) const
{
    // Returns null for an unknown ID, which ask() and the other callers check.
    return m_copilots.value(copilotId);
}

// Deletes the session later, because this function can be called by one of the session's receivers.
void KCopilotManager::destroyCopilot(const QString& copilotId, const QVariantMap& parameters)
{
    // The ID stops working at once, although the object lives until the event loop deletes it.
    KCopilot* const copilot = m_copilots.take(copilotId);
    // Recorded before the null check, so that attempts with an unknown ID are recorded too.
    AICopilotUtils::recordState("KCopilotManager::destroyCopilot", copilotId, parameters, copilot);
    if (!copilot)
        return;
    // The session is no longer in m_copilots, so the destructor's qDeleteAll() would miss it. As a
    // child, it is deleted with the manager even if the event loop doesn't run again.
    copilot->setParent(this);
    copilot->deleteLater();
}

void KCopilotManager::setCopilotClientSessionProxy(const QString& copilotId,
                                                   const QPointer<KCopilotClientSessionProxy>& proxy)
{
    ask(findCopilot(copilotId), &KCopilot::setCopilotClientSessionProxy, proxy);
}

void KCopilotManager::registerEventNotify(const QString& copilotId, const CopilotNotify& target)
{
    ask(findCopilot(copilotId), &KCopilot::registerEventNotify, target);
}

void KCopilotManager::receiveQuestion(const QString& copilotId, const QVariantMap& question,
                                      const CopilotNotify& target)
{
    ask(findCopilot(copilotId), &KCopilot::receiveQuestion, question, target);
}

void KCopilotManager::stopQuestion(const QString& copilotId, const QVariantMap& question)
{
    ask(findCopilot(copilotId), &KCopilot::stopQuestion, question);
}

void KCopilotManager::triggerBubble(const QString& copilotId, const QString& bubble,
                                    const QVariantMap& parameters, const CopilotNotify& target)
{
    ask(findCopilot(copilotId), &KCopilot::triggerBubble, bubble, parameters, target);
}

void KCopilotManager::notifyEvent(const QString& copilotId, const QString& eventName,
                                  const QVariantMap& parameters)
{
    ask(findCopilot(copilotId), &KCopilot::notifyEvent, eventName, parameters);
}

void KCopilotManager::dispatchBubbleId(const QString& copilotId, const QVariantMap& parameters)
{
    ask(findCopilot(copilotId), &KCopilot::dispatchBubbleId, parameters);
}

void KCopilotManager::registerSceneNotify(const QString& copilotId, const CopilotNotify& target)
{
    ask(findCopilot(copilotId), &KCopilot::registerSceneNotify, target);
}

QVariantMap KCopilotManager::getSceneSign(const QString& copilotId)
{
    // An unknown ID gives an empty map, whereas a session that keeps the default gives
    // {"business_key": "Default"}.
    return ask(findCopilot(copilotId), &KCopilot::getSceneSign);
}

QVariantMap KCopilotManager::getIcon(const QString& copilotId, const QStringList& names, const QString& size)
{
    return ask(findCopilot(copilotId), &KCopilot::getIcon, names, size);
}

CopilotSession::SessionType KCopilotManager::getSessionType(const QString& copilotId)
{
    KCopilot* const copilot = findCopilot(copilotId);
    // Doesn't use ask(), whose fallback for an enumeration would be the value zero rather than a
    // chosen session type.
    return copilot ? copilot->getSessionType() : CopilotSession::UsualSession;
}

QList<CopilotSession::SessionScene> KCopilotManager::getSessionScene(const QString& copilotId)
{
    const QPointer<KCopilot> copilot = findCopilot(copilotId);
    // Stored before the call, because the QPointer becomes null if the session is deleted during
    // it. The record then still says that the session was found.
    const bool isFound = copilot;
    const auto scenes = isFound ? copilot->getSessionScene() : QList<CopilotSession::SessionScene>();
    // isFound distinguishes a session without scenes from an unknown ID, since the list is empty
    // in both cases.
    AICopilotUtils::recordSceneState("KCopilotManager::getSessionScene", copilotId, isFound, scenes);
    return scenes;
}

QList<CopilotSession::ClientType> KCopilotManager::getPlatformInfoClientTypes(const QString& copilotId)
{
    KCopilot* const copilot = findCopilot(copilotId);
    // The fallback equals the default in KCopilot, so callers can't tell an unknown ID from a
    // session that doesn't override the method.
    return copilot ? copilot->getPlatformInfoClientTypes()
                   : QList<CopilotSession::ClientType>{CopilotSession::UsualClient};
}

void KCopilotManager::getSessMsgHistory(const QString& copilotId, const QVariantMap& parameters,
                                        const CopilotNotify& target)
{
    // With an unknown ID the target isn't notified at all; the map with an error code comes only
    // from an existing session.
    ask(findCopilot(copilotId), &KCopilot::getSessMsgHistory, parameters, target);
}

void KCopilotManager::triggerQuote(const QString& copilotId, const QString& quote)
{
    ask(findCopilot(copilotId), &KCopilot::triggerQuote, quote);
}

void KCopilotManager::clearQuote(const QString& copilotId, const QString& quote)
{
    ask(findCopilot(copilotId), &KCopilot::clearQuote, quote);
}

QVariantMap KCopilotManager::getAction(const QString& copilotId, const QString& name)
{
    return ask(findCopilot(copilotId), &KCopilot::getAction, name);
}

void KCopilotManager::registerQuoteNotify(const QString& copilotId, const CopilotNotify& target)
{
    ask(findCopilot(copilotId), &KCopilot::registerQuoteNotify, target);
}

QVariantMap KCopilotManager::copilotDirectCallFunc(const QString& copilotId, const QString& function,
                                                   const QVariantMap& parameters)
{
    return ask(findCopilot(copilotId), &KCopilot::copilotDirectCallFunc, function, parameters);
}

QVariantMap KCopilotManager::copilotQueueCallFunc(const QString& copilotId, const QString& function,
                                                  const QVariantMap& parameters,
                                                  const CopilotScriptCall& call)
{
    // With an unknown ID, `call` isn't passed to anything, so the page's function gets no result,
    // and the empty map is the only answer.
    return ask(findCopilot(copilotId), &KCopilot::copilotQueueCallFunc, function, parameters, call);
}

QVariantMap KCopilotManager::checkFunctionSupport(const QVariantMap& parameters)
{
    // Reports each requested function as supported by returning the list unchanged: ["a", "b"]
    // gives "support_list" = ["a", "b"]. A missing key gives an empty list.
    return {{"support_list", parameters["function_code_list"].toStringList()}};
}

bool KCopilotManager::checkGlobalEntryVisible(const QVariantMap&)
{
    return false;
}

bool KCopilotManager::getEntrySwitchValue(const QString&)
{
    return false;
}

bool KCopilotManager::isDocumentEncrypted(IKDocument*)
{
    // A fixed answer; the document isn't examined.
    return false;
}

bool KCopilotManager::isHandlingResponse(const QString&)
{
    return false;
}

bool KCopilotManager::needDownloadRemotePluginFirst(const QString&)
{
    return false;
}

bool KCopilotManager::isDocumentAllowModify(IKView*)
{
    // The only yes-or-no answer here that defaults to true: modification is allowed without
    // examining the view.
    return true;
}

QJsonObject KCopilotManager::getBasicInfo(IKView*)
{
    return {};
}

// This message and the next one are accepted and ignored.
void KCopilotManager::recvSorrelDockPanelMsg(const QJsonObject&, const QString&) {}

void KCopilotManager::recvQuillGetKdcMessage(const QJsonObject&) {}

#include "moc_KCopilotManager.cpp"
