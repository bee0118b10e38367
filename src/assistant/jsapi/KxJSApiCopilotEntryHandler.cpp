#include "assistant/jsapi/KxJSApiCopilotEntryHandler.h"

#include "assistant/EntryAddOn.h"
#include "runtime/JsonHelper.h"
#include "runtime/KxLoggerLite.h"
#include "web/bridge/dispatch/KxWebViewJSContext.h"
#include "web/bridge/dispatch/PageNamespace.h"
#include "web/jsapi/HandlerUtilities.h"
#include "web/jsapi/KxJSApiEventHandler.h"

#include <json/json.h>

namespace entryaddon = corvane::entryaddon;

namespace {

const corvane::PageNamespace entries("common.copilotentry",
                                     corvane::createHandler<KxJSApiCopilotEntryHandler>);

void log(const char* function, const QString& text = {})
{
    const QString line = QStringLiteral("KxJSApiCopilotEntryHandler::%1%2").arg(function, text);
    KxLoggerLite::writeInfo("KxJSApiCopilotEntryHandler", line);
}

void answer(KxWebViewJSContext& context, const QJsonObject& result)
{
    context.m_result["callstatus"] = "ok";
    context.m_result["result"] = JsonHelper::convertQJsonToJsonCpp(result);
}

} // namespace

KxJSApiCopilotEntryHandler::KxJSApiCopilotEntryHandler(QObject* parent, KxWebViewAsynJSObject* jsObject)
    : KxWebViewJSApiHandler(parent, jsObject)
{}

KxJSApiCopilotEntryHandler::~KxJSApiCopilotEntryHandler() = default;

void KxJSApiCopilotEntryHandler::initCopilotEntry()
{
    if (m_library)
        return;
    const KPluginManager* const plugins = KPluginManager::getInstance();
    if (!plugins)
        return log(__func__, " KPluginManager::getInstance is nullptr");
    if (!plugins->isLoadFinished()) {
        log(__func__, " KPluginManager::getInstance not load finished");
        if (!std::exchange(m_isAwaitingLists, true))
            entryaddon::loadWhenListed(this, m_library);
        return;
    }
    m_library = entryaddon::load();
    if (!m_library)
        log(__func__, " load kcopilotentrylite error: load fail");
}

// Returns the add-on's object, or null if it isn't registered yet. From now on, the page is notified of the
// object's changes.
QObject* KxJSApiCopilotEntryHandler::watchedEntry()
{
    QObject* const entry = entryaddon::object();
    if (!entry)
        entryaddon::awaitObject(this, &KxJSApiCopilotEntryHandler::onPluginInstanceObjectRegisted);
    return entry;
}

void KxJSApiCopilotEntryHandler::onPluginInstanceObjectRegisted(const QString& pluginName)
{
    if (pluginName != entryaddon::Name)
        return;
    if (QObject* const entry = entryaddon::object()) {
        connect(entry, SIGNAL(sigEntryVisibleChanged(QString, bool)), this,
                SLOT(onAIEntryVisibleChanged(QString, bool)), Qt::UniqueConnection);
        connect(entry, SIGNAL(sigBetaTestStatusChanged(bool)), this, SLOT(onBetaTestStatusChanged(bool)),
                Qt::UniqueConnection);
        // The page has got an empty state.
        if (!m_entryId.isEmpty())
            notifyCopilotEntryState(m_entryId, isEntryVisible(entry));
    }
    entryaddon::stopAwaitingObject(this);
}

void KxJSApiCopilotEntryHandler::getEntryVisible(KxWebViewJSContext& context)
{
    initCopilotEntry();
    m_entryId = parseContextArgs(context, false)["entryId"].toString();
    QObject* const entry = watchedEntry();
    if (entry) {
        connect(entry, SIGNAL(sigEntryVisibleChanged(QString, bool)), this,
                SLOT(onAIEntryVisibleChanged(QString, bool)), Qt::UniqueConnection);
    }
    context.m_result["callstatus"] = "ok";
    context.m_result["result"] = JsonHelper::convertQJsonToString(getEntryState(entry)).toStdString();
}

bool KxJSApiCopilotEntryHandler::isEntryVisible(QObject* entry) const
{
    bool isVisible = false;
    QMetaObject::invokeMethod(entry, "getEntryVisible", Qt::DirectConnection, Q_RETURN_ARG(bool, isVisible),
                              Q_ARG(QString, m_entryId));
    return isVisible;
}

QJsonObject KxJSApiCopilotEntryHandler::getEntryState(QObject* entry) const
{
    if (!entry)
        return {};
    return {{"action", "notifyCopilotEntryState"},
            {"param", QJsonObject{{"enable", entry->property("isEntryEnabled").toBool()},
                                  {"visible", isEntryVisible(entry)}}}};
}

void KxJSApiCopilotEntryHandler::getBetaTestStatus(KxWebViewJSContext& context)
{
    initCopilotEntry();
    bool isBetaTest = false;
    if (QObject* const entry = watchedEntry()) {
        connect(entry, SIGNAL(sigBetaTestStatusChanged(bool)), this, SLOT(onBetaTestStatusChanged(bool)),
                Qt::UniqueConnection);
        QMetaObject::invokeMethod(entry, "getBetaTestStatus", Qt::DirectConnection,
                                  Q_RETURN_ARG(bool, isBetaTest));
    }
    answer(context, {{"betaTest", isBetaTest}});
}

void KxJSApiCopilotEntryHandler::checkAIAccess(KxWebViewJSContext& context)
{
    askForAccess(context, "checkAIAccess", "onCheckAIAccess");
}

void KxJSApiCopilotEntryHandler::handleUserAitrigger(KxWebViewJSContext& context)
{
    askForAccess(context, "handleUserAitrigger", "onHandleUserAitrigger");
}

void KxJSApiCopilotEntryHandler::askForAccess(KxWebViewJSContext& context, const char* method,
                                              const char* answerSlot)
{
    initCopilotEntry();
    bool mayContinue = true;
    QObject* const entry = watchedEntry();
    if (entry &&
        !QMetaObject::invokeMethod(entry, method, Qt::DirectConnection, Q_RETURN_ARG(bool, mayContinue),
                                   Q_ARG(QVariantMap, parseContextArgs(context, false)),
                                   Q_ARG(QObject*, this), Q_ARG(QString, answerSlot)))
        return corvane::refuseCall(context);
    answer(context, {{"continue", mayContinue}});
}

void KxJSApiCopilotEntryHandler::getAIBrandCfgMap(KxWebViewJSContext& context)
{
    initCopilotEntry();
    QVariantMap configuration;
    if (QObject* const entry = entryaddon::object()) {
        connect(entry, SIGNAL(sigAiBrandCfgMapChanged(QVariantMap)), this,
                SLOT(onAIBrandCfgMapChanged(QVariantMap)), Qt::UniqueConnection);
        if (!QMetaObject::invokeMethod(entry, "getAIBrandCfgMap", Qt::DirectConnection,
                                       Q_RETURN_ARG(QVariantMap, configuration)))
            return corvane::refuseCall(context);
    }
    answer(context, {{"aibrandcfg", QJsonObject::fromVariantMap(configuration)}});
}

void KxJSApiCopilotEntryHandler::getPrivilegeAdCode(KxWebViewJSContext& context)
{
    initCopilotEntry();
    const QVariantMap parameters = parseContextArgs(context, false);
    QString adCode;
    if (QObject* const entry = entryaddon::object()) {
        QMetaObject::invokeMethod(entry, "getPrivilegeAdCode", Qt::DirectConnection,
                                  Q_RETURN_ARG(QString, adCode),
                                  Q_ARG(QString, parameters["csource"].toString()),
                                  Q_ARG(QString, parameters["pritype"].toString()));
    }
    answer(context, {{"adCode", adCode}});
}

void KxJSApiCopilotEntryHandler::broadcast(const char* action, const QString& data)
{
    corvane::tellPage(*this, QLatin1String("event.copilotentry.") + action, data);
}

void KxJSApiCopilotEntryHandler::onAIEntryVisibleChanged(const QString& entryId, bool isVisible)
{
    notifyCopilotEntryState(entryId, isVisible);
}

void KxJSApiCopilotEntryHandler::notifyCopilotEntryState(const QString& entryId, bool isVisible)
{
    log(__func__);
    broadcast("change",
              JsonHelper::convertQJsonToString(QJsonObject{{"entry", entryId}, {"bVisible", isVisible}}));
}

// Notifies the page without the new status, which it must request.
void KxJSApiCopilotEntryHandler::onBetaTestStatusChanged(bool isBetaTest)
{
    log(__func__, QStringLiteral(" bBetaTest : %1").arg(isBetaTest));
    broadcast("betateststatuschange", {});
}

void KxJSApiCopilotEntryHandler::onAIBrandCfgMapChanged(const QVariantMap& configuration)
{
    log(__func__);
    const QString text = JsonHelper::variantMapSerialize(configuration);
    broadcast("aibrandcfgchange", JsonHelper::convertQJsonToString(QJsonObject{{"aibrandcfg", text}}));
}

void KxJSApiCopilotEntryHandler::onCheckAIAccess(bool mayContinue, const QVariantMap& parameters)
{
    QJsonObject result = QJsonObject::fromVariantMap(parameters);
    result["result"] = mayContinue;
    const QString text = JsonHelper::convertQJsonToString(result);
    log(__func__, " - Parameters: " + text);
    broadcast("checkaiaccess", text);
}

void KxJSApiCopilotEntryHandler::onHandleUserAitrigger(bool mayContinue)
{
    log(__func__);
    broadcast("handleuseraitrigger", mayContinue ? "true" : "false");
}

#include "moc_KxJSApiCopilotEntryHandler.cpp"
