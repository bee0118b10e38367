#include "assistant/KCopilotManager.h"

#include "assistant/AICopilotUtils.h"
#include "assistant/KCopilotManagerPrivate.h"

KCopilotManager::KCopilotManager(QObject* parent)
    : QObject(parent)
    , d(std::make_unique<Private>())
{
    qRegisterMetaType<CopilotScriptCall>("QPair<JSContextEnv, KJSVariant>");
}

KCopilotManager::~KCopilotManager()
{
    KCopilotManager::destoryAllSharedMemory();
    qDeleteAll(std::exchange(m_copilots, {}));
}

KCopilot* KCopilotManager::findCopilot(const QString& copilotId) const
{
    return m_copilots.value(copilotId);
}

// Its own receiver may be the one that asks for it. Until then it ends with the manager.
void KCopilotManager::destroyCopilot(const QString& copilotId, const QVariantMap& parameters)
{
    KCopilot* const copilot = m_copilots.take(copilotId);
    AICopilotUtils::recordState("KCopilotManager::destroyCopilot", copilotId, parameters, copilot);
    if (!copilot)
        return;
    copilot->setParent(this);
    copilot->deleteLater();
}

void KCopilotManager::setCopilotClientSessionProxy(const QString& copilotId,
                                                   const QPointer<KCopilotClientSessionProxy>& proxy)
{
    if (KCopilot* const copilot = findCopilot(copilotId))
        copilot->setCopilotClientSessionProxy(proxy);
}

void KCopilotManager::registerEventNotify(const QString& copilotId, const CopilotNotify& target)
{
    if (KCopilot* const copilot = findCopilot(copilotId))
        copilot->registerEventNotify(target);
}

void KCopilotManager::receiveQuestion(const QString& copilotId, const QVariantMap& question,
                                      const CopilotNotify& target)
{
    if (KCopilot* const copilot = findCopilot(copilotId))
        copilot->receiveQuestion(question, target);
}

void KCopilotManager::stopQuestion(const QString& copilotId, const QVariantMap& question)
{
    if (KCopilot* const copilot = findCopilot(copilotId))
        copilot->stopQuestion(question);
}

void KCopilotManager::triggerBubble(const QString& copilotId, const QString& bubble,
                                    const QVariantMap& parameters, const CopilotNotify& target)
{
    if (KCopilot* const copilot = findCopilot(copilotId))
        copilot->triggerBubble(bubble, parameters, target);
}

void KCopilotManager::notifyEvent(const QString& copilotId, const QString& eventName,
                                  const QVariantMap& parameters)
{
    if (KCopilot* const copilot = findCopilot(copilotId))
        copilot->notifyEvent(eventName, parameters);
}

void KCopilotManager::dispatchBubbleId(const QString& copilotId, const QVariantMap& parameters)
{
    if (KCopilot* const copilot = findCopilot(copilotId))
        copilot->dispatchBubbleId(parameters);
}

void KCopilotManager::registerSceneNotify(const QString& copilotId, const CopilotNotify& target)
{
    if (KCopilot* const copilot = findCopilot(copilotId))
        copilot->registerSceneNotify(target);
}

QVariantMap KCopilotManager::getSceneSign(const QString& copilotId)
{
    KCopilot* const copilot = findCopilot(copilotId);
    return copilot ? copilot->getSceneSign() : QVariantMap();
}

QVariantMap KCopilotManager::getIcon(const QString& copilotId, const QStringList& names, const QString& size)
{
    KCopilot* const copilot = findCopilot(copilotId);
    return copilot ? copilot->getIcon(names, size) : QVariantMap();
}

CopilotSession::SessionType KCopilotManager::getSessionType(const QString& copilotId)
{
    KCopilot* const copilot = findCopilot(copilotId);
    return copilot ? copilot->getSessionType() : CopilotSession::UsualSession;
}

QList<CopilotSession::SessionScene> KCopilotManager::getSessionScene(const QString& copilotId)
{
    const QPointer<KCopilot> copilot = findCopilot(copilotId);
    const bool isFound = copilot;
    const auto scenes = isFound ? copilot->getSessionScene() : QList<CopilotSession::SessionScene>();
    AICopilotUtils::recordSceneState("KCopilotManager::getSessionScene", copilotId, isFound, scenes);
    return scenes;
}

QList<CopilotSession::ClientType> KCopilotManager::getPlatformInfoClientTypes(const QString& copilotId)
{
    KCopilot* const copilot = findCopilot(copilotId);
    return copilot ? copilot->getPlatformInfoClientTypes()
                   : QList<CopilotSession::ClientType>{CopilotSession::UsualClient};
}

void KCopilotManager::getSessMsgHistory(const QString& copilotId, const QVariantMap& parameters,
                                        const CopilotNotify& target)
{
    if (KCopilot* const copilot = findCopilot(copilotId))
        copilot->getSessMsgHistory(parameters, target);
}

void KCopilotManager::triggerQuote(const QString& copilotId, const QString& quote)
{
    if (KCopilot* const copilot = findCopilot(copilotId))
        copilot->triggerQuote(quote);
}

void KCopilotManager::clearQuote(const QString& copilotId, const QString& quote)
{
    if (KCopilot* const copilot = findCopilot(copilotId))
        copilot->clearQuote(quote);
}

QVariantMap KCopilotManager::getAction(const QString& copilotId, const QString& name)
{
    KCopilot* const copilot = findCopilot(copilotId);
    return copilot ? copilot->getAction(name) : QVariantMap();
}

void KCopilotManager::registerQuoteNotify(const QString& copilotId, const CopilotNotify& target)
{
    if (KCopilot* const copilot = findCopilot(copilotId))
        copilot->registerQuoteNotify(target);
}

QVariantMap KCopilotManager::copilotDirectCallFunc(const QString& copilotId, const QString& function,
                                                   const QVariantMap& parameters)
{
    KCopilot* const copilot = findCopilot(copilotId);
    return copilot ? copilot->copilotDirectCallFunc(function, parameters) : QVariantMap();
}

QVariantMap KCopilotManager::copilotQueueCallFunc(const QString& copilotId, const QString& function,
                                                  const QVariantMap& parameters,
                                                  const CopilotScriptCall& call)
{
    KCopilot* const copilot = findCopilot(copilotId);
    return copilot ? copilot->copilotQueueCallFunc(function, parameters, call) : QVariantMap();
}

QVariantMap KCopilotManager::checkFunctionSupport(const QVariantMap& parameters)
{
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
    return true;
}

QJsonObject KCopilotManager::getBasicInfo(IKView*)
{
    return {};
}

void KCopilotManager::recvSorrelDockPanelMsg(const QJsonObject&, const QString&) {}

void KCopilotManager::recvQuillGetKdcMessage(const QJsonObject&) {}

#include "moc_KCopilotManager.cpp"
