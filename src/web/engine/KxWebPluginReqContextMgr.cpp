/*
 * Keeps a list of URL schemes with their handler factories and passes it to the request contexts
 * it creates. The constructor fills the list, CreateReqContext() gives the engine's service a
 * cache folder made from the name, and RegisterContextScheme() then hands the list to the new
 * context. A scheme added to the list later doesn't reach contexts that already have theirs.
 */
#include "web/engine/KxWebPluginReqContextMgr.h"

#include "platform/RuntimeFolder.h"
#include "platform/UserFolder.h"
#include "platform/krt/dirs.h"
#include "platform/krt/kcmc.h"
#include "web/engine/JSCoreHost.h"
#include "web/engine/KWebViewDebugFlag.h"
#include "web/engine/addresses/KxCefScinimgHandlerFactory.h"
#include "web/engine/host/IJSApiCefService.h"

KxWebPluginReqContextMgr* KxWebPluginReqContextMgr::getInstance()
{
    static KxWebPluginReqContextMgr manager;
    return &manager;
}

KxWebPluginReqContextMgr::KxWebPluginReqContextMgr()
{
    // The pointer that create() returns lasts until the end of the statement, so the factory still
    // exists while RegisterScheme() stores it.
    RegisterScheme("quillimg", kbase::create<KxCefSchemeHandlerFactory>().get());
    RegisterScheme("skinimg", kbase::create<KxCefScinimgHandlerFactory>().get());
}

KxWebPluginReqContextMgr::~KxWebPluginReqContextMgr() = default;

void KxWebPluginReqContextMgr::CreateReqContext(const QString& name, IJSApiCefRequestContext** context, bool)
{
    IJSApiCefService* service = GetJSApiCefService();
    if (!service)
        return;
    const QString folder = krt::dirs::addons("data");
    platform::makeUserFolder(folder);
    JSApiRequestContextSettings settings;
    // The name may come from a page or a file, so it must not lead out of this folder.
    settings.cachePath = folder + "/cef/" + platform::fileNameFor(name);
    settings.ignoresCertificateErrors =
        KWebViewDebugFlag::IsQuillBrowserIgnoreSSLError() || krt::kcmc::enable("JsApiIgnoreSslErrors");
    // Nothing is returned, so a caller can notice a failure only by its own pointer, which it
    // should set to null beforehand.
    if (service->CreateRequestContext(settings, context) == S_OK)
        RegisterContextScheme(*context);
}

void KxWebPluginReqContextMgr::RegisterContextScheme(IJSApiCefRequestContext* context)
{
    if (!context)
        return;
    // The entries hold plain pointers; m_schemes keeps its references to the factories.
    std::vector<IJSApiCefRequestContext::SchemeEntry> entries;
    for (const auto& [scheme, factory] : m_schemes)
        entries.push_back({scheme, QString(), factory.get()});
    context->RegisterSchemes(entries);
}

KxWebPluginReqContextMgr::SchemeHandlers KxWebPluginReqContextMgr::GetSchemeHandlers() const
{
    return m_schemes;
}

void KxWebPluginReqContextMgr::RegisterScheme(const QString& scheme, KxCefSchemeHandlerFactory* factory)
{
    m_schemes.emplace_back(scheme, factory);
}
