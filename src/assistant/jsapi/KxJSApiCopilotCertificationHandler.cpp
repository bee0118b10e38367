#include "assistant/jsapi/KxJSApiCopilotCertificationHandler.h"

#include "assistant/EntryAddOn.h"
#include "assistant/jsapi/PageCallback.h"
#include "core/KCoreApplication.h"
#include "core/KLibraries.h"
#include "runtime/KxLoggerLite.h"
#include "web/bridge/dispatch/PageNamespace.h"

#include <json/json.h>

#include <QWidget>

namespace entryaddon = corvane::entryaddon;

namespace {

const corvane::PageNamespace certification("common.copilotCertification",
                                           corvane::createHandler<KxJSApiCopilotCertificationHandler>);

void log(const QString& pattern)
{
    KxLoggerLite::writeInfo("KCopilotClientModule", pattern.arg("KxJSApiCopilotCertificationHandler::init"));
}

} // namespace

KxJSApiCopilotCertificationHandler::KxJSApiCopilotCertificationHandler(QObject* parent,
                                                                       KxWebViewAsynJSObject* jsObject)
    : KxWebViewJSApiHandler(parent, jsObject)
{}

KxJSApiCopilotCertificationHandler::~KxJSApiCopilotCertificationHandler() = default;

void KxJSApiCopilotCertificationHandler::init()
{
    if (std::exchange(m_inited, true))
        return;
    if (!KLibraries::getInstance())
        return log("%1 KLibraries::getInstance is nullptr");
    if (entryaddon::isLoaded())
        log("%1 kcopilotentrylite has loaded");
    m_library = entryaddon::load();
    if (!m_library)
        log("function: %1, info: load fail");
    m_entryObject = entryaddon::object();
    // Also needed if the object is available, because it can be unregistered and registered again.
    entryaddon::awaitObject(this, &KxJSApiCopilotCertificationHandler::onPluginInstanceObjectRegisted);
}

void KxJSApiCopilotCertificationHandler::onPluginInstanceObjectRegisted(const QString& pluginName)
{
    if (pluginName.compare(QLatin1String(entryaddon::Name), Qt::CaseInsensitive) == 0)
        m_entryObject = entryaddon::object();
}

void KxJSApiCopilotCertificationHandler::ask(KxWebViewJSContext& context, Callbacks& callbacks,
                                             const std::function<QString(const QVariantMap&)>& call)
{
    init();
    const QVariantMap parameters = parseContextArgs(context, true);
    const auto callback = corvane::PageCallback::of(context);
    bool isPending = false;
    if (!m_entryObject || !QCoreApplication::instance()) {
        context.m_result["errormsg"] = "app is null";
    } else if (callback.isEmpty()) {
        context.m_result["errormsg"] = "callback is empty";
    } else {
        const QString requestId = call(parameters);
        isPending = !requestId.isEmpty();
        if (isPending)
            callbacks.insert(requestId, callback);
    }
    if (!parameters["delayCallback"].toBool())
        context.m_result["result"] = isPending;
}

void KxJSApiCopilotCertificationHandler::isAcceptedProtocol(KxWebViewJSContext& context)
{
    ask(context, m_acceptedProtocolCallbacks, [this](const QVariantMap& parameters) {
        QString requestId;
        QMetaObject::invokeMethod(m_entryObject, "queryIsAcceptedProtocol", Qt::DirectConnection,
                                  Q_RETURN_ARG(QString, requestId),
                                  Q_ARG(QString, parameters["protocolName"].toString()),
                                  Q_ARG(QObject*, this), Q_ARG(QString, "onQueryIsAcceptedProtocol"));
        return requestId;
    });
}

void KxJSApiCopilotCertificationHandler::isUserCertification(KxWebViewJSContext& context)
{
    ask(context, m_userCertificationCallbacks, [this](const QVariantMap&) {
        QString requestId;
        QMetaObject::invokeMethod(m_entryObject, "queryUserCertification", Qt::DirectConnection,
                                  Q_RETURN_ARG(QString, requestId), Q_ARG(QObject*, this),
                                  Q_ARG(QString, "onQueryUserCertification"));
        return requestId;
    });
}

void KxJSApiCopilotCertificationHandler::showProtocolWidget(KxWebViewJSContext& context)
{
    ask(context, m_showProtocolCallbacks, [this](const QVariantMap& parameters) {
        KCoreApplication* const application = corvane::application();
        QWidget* const parent = application ? application->_getDialogParent() : nullptr;
        QString requestId;
        QMetaObject::invokeMethod(
            m_entryObject, "showProtocolWidget", Qt::DirectConnection, Q_RETURN_ARG(QString, requestId),
            Q_ARG(QWidget*, parent), Q_ARG(QString, parameters["source"].toString()), Q_ARG(QObject*, this),
            Q_ARG(QString, "onShowProtocolWidget"), Q_ARG(bool, parameters["allowSetParent"].toBool()));
        return requestId;
    });
}

void KxJSApiCopilotCertificationHandler::answer(Callbacks& callbacks, const QString& requestId,
                                                const QJsonObject& result)
{
    if (jsObject() && callbacks.contains(requestId))
        callbacks.take(requestId).call(jsObject(), {{"callstatus", "ok"}, {"result", result}});
}

void KxJSApiCopilotCertificationHandler::onQueryIsAcceptedProtocol(const QString& requestId, bool result,
                                                                   bool isAccepted)
{
    answer(m_acceptedProtocolCallbacks, requestId, {{"isAccepted", isAccepted}, {"result", result}});
}

void KxJSApiCopilotCertificationHandler::onQueryUserCertification(const QString& requestId, bool result,
                                                                  bool isCertification)
{
    answer(m_userCertificationCallbacks, requestId,
           {{"isCertification", isCertification}, {"result", result}});
}

// The add-on doesn't say which request this is for, so all pending ones get the result.
void KxJSApiCopilotCertificationHandler::onShowProtocolWidget(bool isCertificationFinish)
{
    if (!jsObject())
        return;
    const QPointer<KxJSApiCopilotCertificationHandler> self(this);
    for (const corvane::PageCallback& callback : std::exchange(m_showProtocolCallbacks, {})) {
        if (self)
            callback.call(jsObject(),
                          {{"callstatus", "ok"},
                           {"result", QJsonObject{{"isCertificationFinish", isCertificationFinish}}}});
    }
}

#include "moc_KxJSApiCopilotCertificationHandler.cpp"
