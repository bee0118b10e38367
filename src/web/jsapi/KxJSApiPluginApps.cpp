/*
 * Implements the part of KxJSApiPluginHandler that installs and starts apps and answers questions
 * about their properties and icons. A function turns the page's "pluginName" into an app, and if
 * the app isn't known yet, waitsForApps may take over the call and repeat it later; the result
 * then stays untouched. install() reports through events instead of the result: it connects the
 * app's signals to the slots here, which pass sender() on to tellOf(). runApp() also works without
 * a known app, because it hands the name to the program's client or to the app runner.
 */
#include "core/KCoreApplication.h"
#include "plugins/apps/KAppContext.h"
#include "plugins/apps/KAppMgr.h"
#include "plugins/apps/KAppObj.h"
#include "plugins/apps/KAppRunner.h"
#include "services/cloud/KClientSvrProxy.h"
#include "ui/draw/DesignPixels.h"
#include "ui/icons/IconPictures.h"
#include "web/bridge/dispatch/KxWebViewAsynJSObject.h"
#include "web/bridge/dispatch/KxWebViewJSContext.h"
#include "web/jsapi/HandlerUtilities.h"
#include "web/jsapi/KxJSApiPluginHandler.h"
#include "web/jsapi/PageDialogs.h"
#include "web/jsapi/WaitingCalls.h"

#include <json/json.h>

#include <QIcon>
#include <QPixmap>
#include <QWidget>

// The apps of the app centre.

namespace {

constexpr int UsualIconSize = 24;
// Bounds the size that a page asks for, before scaled() is applied, so it doesn't limit the final
// number of pixels.
constexpr int LargestIconSize = 512;

// Ignores case, so "DEFICON" selects the default icon. An unknown type and an app without that
// icon both give an empty name, and getAppIcon() reports them as the same failure.
QString iconNameOf(const AppMgr::AppInfo& app, const QString& type)
{
    const std::pair<const char*, const QString&> icons[] = {{"appcenterIcon", app.appCenterIcon},
                                                            {"appStarIcon", app.appStarIcon},
                                                            {"quickAccessIcon", app.quickAccessIcon},
                                                            {"defIcon", app.defaultIcon},
                                                            {"appMarketIcon", app.appMarketIcon}};
    for (const auto& [name, icon] : icons) {
        if (type.compare(QLatin1String(name), Qt::CaseInsensitive) == 0)
            return icon;
    }
    return {};
}

// Missing keys give empty strings, and an entrance that is missing or isn't a number becomes 0,
// because toInt() returns 0 if it can't convert.
std::shared_ptr<KAppContext> contextFrom(const QVariantMap& parameters, QWidget* view)
{
    const auto context = std::make_shared<KAppContext>();
    context->host = view;
    context->src = parameters["src"].toString();
    context->appId = parameters["appId"].toString();
    context->cmdLine = parameters["cmdLine"].toString();
    context->entrance = parameters["entrance"].toString().toInt();
    const QVariantMap texts = parameters["args"].toMap();
    for (auto text = texts.begin(); text != texts.end(); ++text) {
        // An app can't tell an empty argument from a missing one. A nested map is dropped too,
        // since toString() returns an empty string for it; such data has to come in "objectArgs".
        if (!text.key().isEmpty() && !text.value().toString().isEmpty())
            context->args[text.key()] = text.value().toString();
    }
    // Set after the loop, so it replaces a text argument of the same name. Without any such data,
    // it is an empty map.
    context->args["objectArgs"] = parameters["objectArgs"].toMap();
    return context;
}

} // namespace

// Returns the app that the page names. If there is none, writes the failure into the context's result and
// returns null. Only returns null without an app manager, or if the call is repeated later.
KAppObj* KxJSApiPluginHandler::findApp(KxWebViewJSContext& context, const char* noApp)
{
    const QString name = parseContextArgs(context, true)["pluginName"].toString();
    KAppMgr* const apps = KAppMgr::getInstance();
    KAppObj* const app = apps && !name.isEmpty() ? apps->getApp(name) : nullptr;
    // An empty name fails at once, because waiting can't supply one. Only a name that wasn't found
    // is worth asking waitsForApps about.
    if (apps && !app && (name.isEmpty() || !corvane::waitsForApps(*this, context)))
        corvane::failCall(context, name.isEmpty() ? "appName is empty" : noApp);
    return app;
}

void KxJSApiPluginHandler::install(KxWebViewJSContext& context)
{
    KAppObj* const app = findApp(context, "appObject not found");
    if (!app)
        return;
    if (app->isLoaded() || app->isExist())
        return corvane::failCall(context, "app has installed already");
    using Self = KxJSApiPluginHandler;
    // Without UniqueConnection, a second install of the same app would send its events twice.
    // Nothing here disconnects the signals, so they are still reported if the app is loaded again
    // later.
    connect(app, &KAppObj::loadSuccess, this, &Self::onAppLoadSuccess, Qt::UniqueConnection);
    connect(app, &KAppObj::loadFailed, this, &Self::onAppLoadFailed, Qt::UniqueConnection);
    // Pages have no separate event for a cancelled installation; they get the error event.
    connect(app, &KAppObj::loadCanceled, this, &Self::onAppLoadFailed, Qt::UniqueConnection);
    connect(app, &KAppObj::loadProgress, this, &Self::onAppLoadProgress, Qt::UniqueConnection);
    // load() can emit its result before it returns.
    tellOf(app, "event.plugin.install.start");
    app->load(true, false);
}

void KxJSApiPluginHandler::onAppLoadSuccess()
{
    // Outside of a signal's delivery, sender() is null, and tellOf() then sends nothing.
    tellOf(sender(), "event.plugin.install.end");
}

void KxJSApiPluginHandler::onAppLoadFailed()
{
    tellOf(sender(), "event.plugin.install.error");
}

void KxJSApiPluginHandler::onAppLoadProgress(double part)
{
    tellOf(sender(), "event.plugin.install.progress", {{"progress", part}});
}

void KxJSApiPluginHandler::onLoadIconFinished(const QString& iconName)
{
    tell("event.plugin.iconupdate", {{"iconName", iconName}});
}

void KxJSApiPluginHandler::run(KxWebViewJSContext& context)
{
    KAppObj* const app = findApp(context, "appObject not found");
    // The app can be known without being loaded or existing, so there is a second reason to wait
    // here. If waitsForApps declines, the next check ends the call and leaves the result as it is.
    if (!app || (!app->isLoaded() && !app->isExist() && corvane::waitsForApps(*this, context)))
        return;
    if (!app->isLoaded() && !app->isExist())
        return;
    KAppContext launch;
    launch.entrance = 0;
    launch.src = "public_jsApi";
    launch.host = corvane::pageView(*this);
    app->run(launch);
}

void KxJSApiPluginHandler::runApp(KxWebViewJSContext& context)
{
    const QVariantMap parameters = parseContextArgs(context, true);
    const QString name = parameters["pluginName"].toString();
    if (name.isEmpty())
        return corvane::failCall(context, "appName is empty");
    auto* const application = corvane::application();
    KClientSvrProxy* const client = application ? application->clientService() : nullptr;
    // The presence of the key counts, not its value. Without it, the result is E_NOTIMPL, which
    // passes both checks below and leads to the app runner.
    const bool isForProgram = client && parameters.contains("openAppModel");
    const HRESULT result = isForProgram ? client->runAppWithMode(this, parameters) : E_NOTIMPL;
    if (result == S_OK) {
        context.m_result["result"] = "success";
        return;
    }
    // These two codes let the app runner try. Another failure, for example E_FAIL, ends the call,
    // and the runner isn't asked.
    if (result != E_NOTIMPL && result != E_ABORT)
        return corvane::failCall(context, "runAppWithMode filed");
    KAppMgr* const apps = KAppMgr::getInstance();
    if (apps && !apps->getApp(name) && corvane::waitsForApps(*this, context))
        return;
    KAppRunner* const runner = apps ? apps->getAppRunner() : nullptr;
    // An app that is still unknown here isn't a failure, unlike in findApp(): its name goes to the
    // runner all the same.
    if (runner)
        runner->runApp(name, contextFrom(parameters, corvane::pageView(*this)), nullptr, 0);
    else
        corvane::failCall(context, apps ? "appRunner not found" : "appManager not found");
}

void KxJSApiPluginHandler::getAppInfo(KxWebViewJSContext& context)
{
    KAppObj* const app = findApp(context, "app not found");
    if (!app)
        return;
    const auto text = [app](const char* name) {
        return app->getProp(name, QVariant()).toString().toStdString();
    };
    // The name that the page used; "name" below comes from the app's properties and can differ.
    context.m_result["pluginName"] = parseContextArgs(context, false)["pluginName"].toString().toStdString();
    context.m_result["version"] = text("version");
    context.m_result["name"] = text("name");
    context.m_result["description"] = text("description");
    context.m_result["pluginExist"] = app->isExist();
}

void KxJSApiPluginHandler::getAppIcon(KxWebViewJSContext& context)
{
    KAppMgr* const apps = KAppMgr::getInstance();
    if (!apps)
        return;
    const QVariantMap parameters = parseContextArgs(context, true);
    // A given icon name is used directly and needs no app. Only without one are the app and the
    // icon type required.
    QString iconName = parameters["iconName"].toString();
    if (iconName.isEmpty()) {
        const QString type = parameters["iconType"].toString();
        const QString name = parameters["pluginName"].toString();
        if (name.isEmpty() || type.isEmpty())
            return corvane::failCall(context, "appName or iconType is empty");
        const KAppObj* const app = apps->getApp(name);
        if (!app && corvane::waitsForApps(*this, context))
            return;
        if (!app)
            return corvane::failCall(context, "app not found");
        iconName = iconNameOf(app->appInfo(), type);
        if (iconName.isEmpty())
            return corvane::failCall(context, "iconName is illegal");
    }
    // A missing size gives 24, 0 or a text that isn't a number gives 1, and 1000 gives 512, each
    // before scaling.
    const int size = scaled(qBound(1, parameters.value("iconSize", UsualIconSize).toInt(), LargestIconSize));
    const QPixmap icon = iconPixels(apps->getIcon(iconName, true), QSize(size, size));
    context.m_result["iconData"] = corvane::pictureAddress(icon).toStdString();
    // Tells a page that asked by type which icon it got, so that it can recognize the name in
    // "event.plugin.iconupdate".
    context.m_result["iconName"] = iconName.toStdString();
}
