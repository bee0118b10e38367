/*
 * Passes requests from links to the entry add-on's object, and keeps a request that comes before
 * that object is registered. deeplinkCallAIFunc() first tries to deliver at once, loading the
 * library if necessary. Otherwise it stores the window and parameters and subscribes to
 * registrations. onPluginInstanceRegisted() then sends the stored request through
 * triggerCopilot(), the same path that a direct request takes, and unsubscribes.
 */
#include "assistant/KAIFuncCaller.h"

#include "assistant/EntryAddOn.h"
#include "runtime/KxLoggerLite.h"

#include <QLibrary>
#include <QWidget>

namespace {

bool isValid(const QVariantMap& runParameters)
{
    // A missing key gives an invalid QVariant, which counts as null, so both keys must be present.
    return !runParameters["ai_func_key"].isNull() && !runParameters["entry_id"].isNull();
}

constexpr char LogTag[] = "KAIFuncCaller";

} // namespace

KAIFuncCaller::KAIFuncCaller(QObject* parent)
    : QObject(parent)
{}

KAIFuncCaller::~KAIFuncCaller() = default;

void KAIFuncCaller::deeplinkCallAIFunc(QWidget* mainWindow, const QVariantMap& runParameters)
{
    if (!mainWindow || !isValid(runParameters))
        return;
    // Skipped if the object exists already, because then something else has loaded the add-on. The
    // object is looked up again below, since loading can register it.
    if (!m_library && !corvane::entryaddon::object())
        m_library = corvane::entryaddon::load();
    if (corvane::entryaddon::object()) {
        triggerCopilot(mainWindow, runParameters);
        return;
    }
    KxLoggerLite::writeInfo(LogTag, "plugin kcopilotentrylite not regist, wait for regist");
    // A second request that arrives during the wait overwrites these members, and the unique
    // connection keeps the slot from being connected twice.
    m_mainWin = mainWindow;
    m_runParams = runParameters;
    // Subscribes before loadWhenListed(), which can load the library immediately; a registration
    // during that load would otherwise be missed. The queued connection runs the slot from the
    // event loop, after the registering code has returned.
    corvane::entryaddon::awaitObject(this, &KAIFuncCaller::onPluginInstanceRegisted, Qt::QueuedConnection);
    corvane::entryaddon::loadWhenListed(this, m_library);
}

void KAIFuncCaller::onPluginInstanceRegisted(const QString& pluginName)
{
    // The signal reports every plug-in's object, so the wait continues until the right name comes.
    if (pluginName != corvane::entryaddon::Name)
        return;
    // m_mainWin becomes null if the window is destroyed during the wait; triggerCopilot() then
    // logs a warning and drops the request.
    triggerCopilot(m_mainWin, m_runParams);
    corvane::entryaddon::stopAwaitingObject(this);
}

void KAIFuncCaller::triggerCopilot(QWidget* mainWindow, const QVariantMap& runParameters)
{
    if (!mainWindow)
        return KxLoggerLite::writeWarning(LogTag, "pMainWin is null");
    if (!isValid(runParameters))
        return KxLoggerLite::writeWarning(LogTag, "runParams is invalid");
    QObject* const addOn = corvane::entryaddon::object();
    if (!addOn)
        return KxLoggerLite::writeWarning(LogTag, "plugin kcopilotentrylite regist failed");

    QVariantMap parameters = runParameters;
    if (!parameters.contains("plugin_name")) {
        QVariantMap function;
        // The call must be direct to fill the return argument. If the add-on has no such method,
        // `function` stays empty and the check below rejects the request.
        QMetaObject::invokeMethod(addOn, "queryFunctionInfo", Qt::DirectConnection,
                                  Q_RETURN_ARG(QVariantMap, function),
                                  Q_ARG(QString, parameters["ai_func_key"].toString()));
        if (!function.contains("plugin_name")) {
            return KxLoggerLite::writeWarning(
                LogTag, "Try to obtain plugin_name failed. There is no plugin_name in the current "
                        "parameters.");
        }
        parameters["plugin_name"] = function["plugin_name"];
    }
    // Runs later, so it owns a copy of the parameters and watches the window through a QPointer.
    const auto trigger = [addOn, parameters, window = QPointer<QWidget>(mainWindow)] {
        if (window)
            QMetaObject::invokeMethod(addOn, "triggerCopilot", Qt::DirectConnection, Q_ARG(QWidget*, window),
                                      Q_ARG(QString, parameters["entry_id"].toString()),
                                      Q_ARG(QVariantMap, parameters));
    };
    // With addOn as the context object, Qt discards the pending call if the add-on's object is
    // destroyed first.
    QMetaObject::invokeMethod(addOn, trigger, Qt::QueuedConnection);
}

#include "moc_KAIFuncCaller.cpp"
