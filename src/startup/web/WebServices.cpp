/*
 * Creates the objects that show and serve web content: the client for script calls, widgets that
 * open local files, and the application's manager of web views. The page functions build a new
 * widget on each call, whereas the manager is looked up before a new one is made.
 */
#include "startup/web/WebServices.h"

#include "core/KCoreApplication.h"
#include "plugins/ui/DeveloperPages.h"
#include "web/bridge/jscore/KCoreJsApiClient.h"
#include "web/containers/KCefViewManager.h"
#include "web/containers/jsapibrowser/KxJsapiBrowserWidget.h"
#include "web/containers/webwidget/KJsApiWebWidget.h"
#include "web/engine/JSCoreHost.h"

#include <QUrl>

KCoreJsApiClient* corvane_createJsApiClient(QObject* parent)
{
    return new KCoreJsApiClient(parent);
}

void corvane_destroyJSCore()
{
    corvane::DestroyMAVJSCore();
}

QWidget* corvane_createDevToolsPage(const QString& file)
{
    // The widget is created without a parent, so the caller has to take ownership of it.
    auto* const page = new KxJsapiBrowserWidget;
    page->setUrl(QUrl::fromLocalFile(file).toString());
    return page;
}

QWidget* corvane_createPluginPage(const QString& file, const QString& pluginName)
{
    auto* const page = new KJsApiWebWidget("JsApiDebugTools", nullptr, Qt::Widget);
    page->create(QVariantMap{{"url", QUrl::fromLocalFile(file).toString()},
                             {"browser", QVariantMap{{"vekExtensionAuthId", pluginName},
                                                     {"vekExtensionModuleId", pluginName},
                                                     {"browserGroup", pluginName}}}});
    return page;
}

QObject* KCoreApplication::GetJSIpcEventHub()
{
    return corvane::jsIpcEventHub();
}

IMAVJSCore* KCoreApplication::GetJSCoreService(const QString&)
{
    KCoreJsApiClient* client = GetJsApiClient();
    // The qualified name bypasses an override of GetJsApiClient in a derived class.
    if (!client)
        client = KCoreApplication::GetJsApiClient();
    client->InitMavJsCore();
    return client->GetMavJsCore();
}

KCefViewManager* KCoreApplication::getWebviewManager()
{
    // The list of children serves as the record of the manager, and those deeper in the tree are
    // ignored.
    auto* const manager = findChild<KCefViewManager*>(QString(), Qt::FindDirectChildrenOnly);
    return manager ? manager : new KCefViewManager(this);
}
