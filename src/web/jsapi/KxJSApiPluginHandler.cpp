/*
 * Registers "common.plugin" and implements its functions for plug-ins, along with the event
 * helpers that the functions for apps share. A call first goes through findPlugin(), which returns
 * the plug-in, writes a failure or leaves the call to be repeated later, so its callers do nothing
 * on null. installPlugin() connects the plug-in's signals before it starts loading, and the slots
 * turn them into events through tellOf() and tell(). A plug-in is started by the manager, by its
 * own run() or by a separate runner object, depending on the function that the page calls.
 */
#include "web/jsapi/KxJSApiPluginHandler.h"

#include "platform/krt/krt.h"
#include "plugins/apps/KAppMgr.h"
#include "plugins/apps/KAppObj.h"
#include "plugins/instance/KPlugin.h"
#include "plugins/manager/KPluginManager.h"
#include "plugins/manager/kpluginconfig.h"
#include "runtime/JsonHelper.h"
#include "web/bridge/dispatch/KxWebViewJSContext.h"
#include "web/bridge/dispatch/PageNamespace.h"
#include "web/jsapi/HandlerUtilities.h"
#include "web/jsapi/KxJSApiEventHandler.h"
#include "web/jsapi/WaitingCalls.h"

#include <json/json.h>

#include <QDir>
#include <QFileInfo>

#include <algorithm>

// The functions for apps are in KxJSApiPluginApps.cpp.

namespace {

const corvane::PageNamespace plugins("common.plugin", corvane::createHandler<KxJSApiPluginHandler>);

// Returns the path of the plug-in's library for this program, even if it doesn't exist. If the plug-in is
// unknown, returns an empty string.
QString libraryOf(const QString& name, QString& folder)
{
    // Also supplies `folder`, which getPluginInfo() compares with the folder of the loaded
    // plug-in.
    if (!kpluginconfig::hasPlugin(name, folder, QString()))
        return {};
    // A name with a library suffix is taken as it is: in the folder "/p", "a.so" gives "/p/a.so"
    // on every platform. The suffix is case-sensitive, so "a.DLL" goes through getLibFileName().
    const bool isFileName = name.endsWith(".dll") || name.endsWith(".framework") || name.endsWith(".so");
    return folder + '/' + (isFileName ? name : krt::getLibFileName(name));
}

} // namespace

KxJSApiPluginHandler::KxJSApiPluginHandler(QObject* parent, KxWebViewAsynJSObject* jsObject)
    : KxWebViewJSApiHandler(parent, jsObject)
{
    // Tried only here. If there is no app manager yet, this handler sends no icon events later
    // either.
    if (const KAppMgr* const apps = KAppMgr::getInstance())
        connect(apps, &KAppMgr::loadIconFinished, this, &KxJSApiPluginHandler::onLoadIconFinished);
}

// Returns the plug-in that the page names. If there is none, writes the failure into the context's result and
// returns null. Only returns null without a plug-in manager, or if the call is repeated later.
KPlugin* KxJSApiPluginHandler::findPlugin(KxWebViewJSContext& context, const char* noName, QString* name)
{
    const QString wanted = parseContextArgs(context, true)["pluginName"].toString();
    const KPluginManager* const manager = KPluginManager::getInstance();
    KPlugin* const plugin = manager && !wanted.isEmpty() ? manager->getPlugin(wanted) : nullptr;
    if (manager && !plugin && (wanted.isEmpty() || !corvane::waitsForPlugins(*this, context)))
        corvane::failCall(context, wanted.isEmpty() ? noName : "plugin not found");
    // Filled even if null is returned.
    if (name)
        *name = wanted;
    return plugin;
}

void KxJSApiPluginHandler::tellOf(const QObject* subject, const char* event, QJsonObject news)
{
    const auto* const plugin = qobject_cast<const KPlugin*>(subject);
    const auto* const app = qobject_cast<const KAppObj*>(subject);
    // The name comes from the subject, not from the page's request. Both casts accept null, so a
    // missing sender or an object of another type ends below without an event.
    const QString name = plugin ? plugin->getProp("name").toString()
                         : app  ? app->getProp("name", QVariant()).toString()
                                : QString();
    if (name.isEmpty())
        return;
    news["name"] = name;
    tell(event, news);
}

void KxJSApiPluginHandler::tell(const char* event, const QJsonObject& news)
{
    // A progress of 0.5 for the plug-in "a" is sent as
    // {"callstatus":"ok","result":{"name":"a","progress":0.5}}. The status is "ok" for error
    // events too, so only the event's name tells the outcome.
    const QJsonObject message{{"callstatus", "ok"}, {"result", news}};
    corvane::tellPage(*this, event, JsonHelper::convertQJsonToString(message));
}

void KxJSApiPluginHandler::installPlugin(KxWebViewJSContext& context)
{
    QString name;
    KPlugin* const plugin = findPlugin(context, "pluginName is empty", &name);
    if (!plugin)
        return;
    QString folder;
    // The second condition finds a plug-in that is on the disk but not loaded. For a plug-in that
    // kpluginconfig doesn't know, the path is empty and doesn't exist, so the installation goes
    // on.
    if (plugin->state() == KPlugin::Loaded || QFileInfo::exists(libraryOf(name, folder)))
        return corvane::failCall(context, "plugin has installed already");

    using Self = KxJSApiPluginHandler;
    // Connected only once, even if the page installs several times.
    connect(plugin, &KPlugin::loadSuccess, this, &Self::onPluginLoadSuccess, Qt::UniqueConnection);
    connect(plugin, &KPlugin::loadFailed, this, &Self::onPluginLoadFailed, Qt::UniqueConnection);
    connect(plugin, &KPlugin::loadCanceled, this, &Self::onPluginLoadFailed, Qt::UniqueConnection);
    connect(plugin, &KPlugin::loadProgress, this, &Self::onPluginLoadProgress, Qt::UniqueConnection);
    // Has to come before load(), so that the page gets the start before the end or an error.
    tellOf(plugin, "event.plugin.install.start");
    // If the plug-in is already loaded or fails immediately, there is no signal.
    const KPlugin::State state = plugin->load(KPlugin::Option_Default, KPlugin::Load_Auto);
    // Nothing is sent for Loading, because the slots report that outcome; an event here would
    // announce it too early.
    if (state == KPlugin::Loaded)
        tellOf(plugin, "event.plugin.install.end");
    else if (state != KPlugin::Loading)
        tellOf(plugin, "event.plugin.install.error");
}

void KxJSApiPluginHandler::onPluginLoadSuccess()
{
    tellOf(sender(), "event.plugin.install.end");
}

void KxJSApiPluginHandler::onPluginLoadFailed()
{
    tellOf(sender(), "event.plugin.install.error");
}

void KxJSApiPluginHandler::onPluginLoadProgress(qint64 total, qint64 received)
{
    // A total of 0 would divide by zero, so it gives 0. Clamping keeps the value from 0 to 1: 25
    // of 100 gives 0.25, and 150 of 100 gives 1.
    const double progress = total > 0 ? double(std::clamp(received, qint64(0), total)) / double(total) : 0;
    tellOf(sender(), "event.plugin.install.progress", {{"progress", progress}});
}

void KxJSApiPluginHandler::runPlugin(KxWebViewJSContext& context)
{
    QString name;
    const KPlugin* const plugin = findPlugin(context, "appName is empty", &name);
    QObject* const runner = KPluginManager::getPluginInstanceObject("kpluginrunner");
    // The queued call runs after this function has returned, so its outcome can't reach the
    // result. The method is found by its name and argument types at run time; the compiler doesn't
    // notice if they no longer match.
    if (plugin && plugin->state() == KPlugin::Loaded && runner)
        QMetaObject::invokeMethod(runner, "run", Qt::QueuedConnection, Q_ARG(QString, name),
                                  Q_ARG(QString, QString()), Q_ARG(QString, QString()),
                                  Q_ARG(QString, plugin->getProp("type").toString()));
}

void KxJSApiPluginHandler::runPluginWithParams(KxWebViewJSContext& context)
{
    // Doesn't require the plug-in to be loaded, unlike runPlugin(). The plug-in gets all of the
    // page's parameters, including "pluginName", whereas runPluginV2() passes on only "params".
    if (KPlugin* const plugin = findPlugin(context, "appName is empty"))
        plugin->run({{"RunningParams", parseContextArgs(context, false)}});
}

void KxJSApiPluginHandler::runPluginV2(KxWebViewJSContext& context)
{
    const QVariantMap parameters = parseContextArgs(context, true);
    const QString name = parameters["pluginName"].toString();
    const QString host = parameters["hostName"].toString();
    if (name.isEmpty())
        return corvane::failCall(context, "pluginName is empty");
    KPluginManager* const manager = KPluginManager::getInstance();
    // With a host name, the plug-in isn't looked up here, and the call goes straight to
    // runPluginByHostName().
    if (manager && host.isEmpty() && !manager->getPlugin(name) && corvane::waitsForPlugins(*this, context))
        return;
    const QVariantMap request{{"RunningParams", parameters["params"].toMap()}};
    const uint status = !manager         ? uint(KPlugin::Run_None)
                        : host.isEmpty() ? manager->runPlugin(name, request)
                                         : manager->runPluginByHostName(host, name, request);
    // A plug-in that is running already counts as a success. Without a manager, the status is
    // Run_None and the call fails.
    const bool isRunning = status == KPlugin::Run_Succeed || status == KPlugin::Run_Running;
    // Pages know both names for success.
    const char* const good = parameters["returnOk"].toBool() ? "ok" : "success";
    context.m_result["callstatus"] = isRunning ? good : "fail";
}

void KxJSApiPluginHandler::getPluginInfo(KxWebViewJSContext& context)
{
    QString name;
    const KPlugin* const plugin = findPlugin(context, "pluginName is empty", &name);
    if (!plugin)
        return;
    const auto text = [plugin](const char* property) {
        return plugin->getProp(property).toString().toStdString();
    };
    context.m_result["pluginName"] = name.toStdString();
    context.m_result["version"] = text("version");
    context.m_result["name"] = text("name");
    context.m_result["description"] = text("desc");
    QString folder;
    const QString library = libraryOf(name, folder);
    const bool isLoaded = plugin->state() == KPlugin::Loaded;
    // A plug-in that isn't loaded only has to be known. A loaded one must come from the folder
    // that the configuration names now; if it comes from elsewhere, this is false although
    // "pluginExist" is true. cleanPath() makes "/p/a/" and "/p/a" equal.
    context.m_result["pluginPoolCanLoad"] =
        !library.isEmpty() && (!isLoaded || QDir::cleanPath(plugin->localPath()) == QDir::cleanPath(folder));
    context.m_result["pluginExist"] = isLoaded || QFileInfo::exists(library);
}

void KxJSApiPluginHandler::getExistsPluginsList(KxWebViewJSContext&) {}

#include "moc_KxJSApiPluginHandler.cpp"
