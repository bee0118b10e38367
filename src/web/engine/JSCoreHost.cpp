#include "web/engine/JSCoreHost.h"

#include "core/KLibraries.h"
#include "platform/krt/dirs.h"
#include "platform/krt/krt.h"
#include "plugins/manager/KPluginManager.h"
#include "runtime/KxLoggerLite.h"
#include "web/bridge/values/KCefViewDefaultBrowserGroup.h"
#include "web/containers/jsapibrowser/KxJsapiBrowserWidgetPool.h"
#include "web/engine/KJSVekAppService.h"
#include "web/engine/host/IJSApiCefBrowser.h"
#include "web/engine/host/IJSApiCefService.h"
#include "web/engine/host/IMAVJSCore.h"

#include <QCoreApplication>
#include <QLibrary>
#include <QWidget>

namespace corvane {

namespace {

struct Host
{
    QSharedPointer<QLibrary> library;
    IMAVJSCore* core = nullptr;
    kbase::xo_comptr<kbase::KComObject<KJSVekAppService>> service;
    bool isDestroyed = false;
};

Host& host()
{
    static Host host;
    return host;
}

void warn(const char* message, const QString& error)
{
    const QString line = QStringLiteral("[corvane::GetMAVJSCore] %1 error: %2").arg(message, error);
    KxLoggerLite::writeWarning("MAVJSCoreLite", line);
}

GetMAVJSCoreDelegateFunction loadEntry()
{
    QString error;
    const auto& library = host().library =
        KLibraries::holdFile(krt::dirs::frameworks(krt::getLibFileName("mavjscore")), &error);
    if (!library) {
        warn("Load mavjscore module failed!", error);
        return nullptr;
    }
    const auto entry =
        reinterpret_cast<GetMAVJSCoreDelegateFunction>(library->resolve("GetMAVJSCoreDelegate"));
    if (!entry)
        warn("Resolve GetMAVJSCoreDelegate function from mavjscore module failed!", library->errorString());
    return entry;
}

} // namespace

IMAVJSCore* GetMAVJSCore()
{
    if (host().core)
        return host().core;
    const auto entry = loadEntry();
    if (!entry)
        return nullptr;
    host().core = entry(GetJSVekAppService());
    if (KPluginManager* const plugins = KPluginManager::getInstance())
        plugins->registBaseJsApi();
    if (host().core && qApp)
        QObject::connect(qApp, &QCoreApplication::aboutToQuit, qApp, DestroyMAVJSCore);
    return host().core;
}

void DestroyMAVJSCore()
{
    if (!host().core || host().isDestroyed)
        return;
    host().isDestroyed = true;
    // The groups may refer to objects of the core.
    clearDefaultBrowsersGroups();
    host().core->Uninitialize();
    if (KxJsapiBrowserWidgetPool* const pool = KxJsapiBrowserWidgetPool::instance())
        pool->clear();
    host().service = nullptr;
}

bool IsMAVJSCoreDestroyed()
{
    return host().isDestroyed;
}

void ShutdownCef()
{
    if (IJSApiCefService* service = host().core ? host().core->GetJSApiCefService() : nullptr)
        service->Shutdown();
}

IKJSVekAppService* GetJSVekAppService()
{
    if (!host().service)
        host().service = kbase::create<KJSVekAppService>();
    return host().service.get();
}

QObject* jsIpcEventHub()
{
    return host().service ? host().service->eventHub() : nullptr;
}

IJSBrowserInfo* browserInfo(int browserId)
{
    IMAVJSCore* const core = browserId == -1 ? nullptr : GetMAVJSCore();
    return core ? core->GetBrowserInfo(browserId) : nullptr;
}

QWidget* GetBrowserHandle(IJSApiCefBrowser* browser)
{
    IJSApiCefBrowserHost* browserHost = browser ? browser->GetHost() : nullptr;
    return browserHost ? browserHost->GetWidget() : nullptr;
}

void getBrowserWindows(IJSApiCefBrowser* browser, QWidget** drawing, QWidget** host)
{
    *host = GetBrowserHandle(browser);
    // Input goes to the widget that draws the page.
    if (QWidget* inner = *host ? (*host)->focusProxy() : nullptr)
        *drawing = inner;
}

} // namespace corvane

IJSApiCefService* GetJSApiCefService()
{
    IMAVJSCore* core = corvane::GetMAVJSCore();
    return core ? core->GetJSApiCefService() : nullptr;
}

IKJSVekAppService* GetJSVekAppService()
{
    return corvane::GetJSVekAppService();
}
