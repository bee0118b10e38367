#include "Core.h"

#include "Browser.h"
#include "PageObjects.h"

#include "platform/krt/i18n.h"
#include "web/engine/KWebViewDebugFlag.h"
#include "web/engine/addresses/KJSLocalUrlResourceHandlerFactory.h"
#include "web/engine/host/IJSExtentionObject.h"
#include "web/engine/host/JSCoreEventArgs.h"
#include "webengine/Profile.h"

namespace {

// Switches hardware acceleration off if the settings say so, because some graphics drivers draw pages
// wrongly. Call before the engine starts, which reads its switches only then.
void applyGraphicsSettings()
{
    if (!KWebViewDebugFlag::IsDisableGpuMode())
        return;
    webengine::Profile::addSwitch("--disable-gpu");
    if (KWebViewDebugFlag::IsAllowDisableGpuCompositing())
        webengine::Profile::addSwitch("--disable-gpu-compositing");
}

} // namespace

Core::Core(IKJSVekAppService* host)
    : m_host(host)
    , m_service(kbase::create<Service>(*this))
{
    applyGraphicsSettings();
}

IJSApiCefService* Core::GetJSApiCefService()
{
    return m_service.get();
}

IJSBrowserInfo* Core::GetBrowserInfo(qint32 browserId)
{
    return m_service->find(browserId);
}

void Core::RegisterNamespace(const QString& name, IJSNamespaceProvider* provider)
{
    if (provider)
        m_namespaces[name].push_back(provider);
}

qint32 Core::AllocClassId()
{
    return ++m_lastClassId;
}

HRESULT Core::BindObject(const JSContextEnv&, IJSExtentionObject* object, qint64 bindValue,
                         KJSVariant* result)
{
    if (!object || !result)
        return E_POINTER;
    object->SetBindValue(bindValue);
    result->Clear();
    result->type = VT_UNKNOWN;
    result->object = object;
    return S_OK;
}

HRESULT Core::RegisterAuthorizer(const QString& name, IKJSApiAuthorizer* authorizer)
{
    if (!authorizer) {
        m_authorizers.erase(name);
        return S_OK;
    }
    m_authorizers[name] = authorizer;
    return authorizer->InitAuthList();
}

IKJSApiAuthorizer* Core::GetAuthorizer(const QString& name)
{
    const auto authorizer = m_authorizers.find(name);
    return authorizer == m_authorizers.end() ? nullptr : authorizer->second.get();
}

IJSApiResourceHandlerFactory* Core::localUrlsFor(const QUrl& url)
{
    if (!m_host || !corvane::isOnLocalUrlHost(url))
        return nullptr;
    if (!m_localUrls)
        m_host->createLocalUrlHandlers(m_localUrls.receive());
    return m_localUrls.get();
}

IKJSApiAuthorizer* Core::authorizerFor(Browser& browser, const QString& apiName) const
{
    IJSApiBrowsersGroup* group = browser.GetBrowsersGroup();
    for (const QString& name :
         {group ? group->GetName() : QString(), apiName.section('.', 0, 0), QString()}) {
        const auto authorizer = m_authorizers.find(name);
        if (authorizer != m_authorizers.end())
            return authorizer->second.get();
    }
    return nullptr;
}

bool Core::IsAuthorized(const QueryAuthInfo& question)
{
    Browser* const browser = m_service->find(question.browserId);
    const kbase::xo_comptr<IKJSApiAuthorizer> authorizer =
        browser ? authorizerFor(*browser, question.apiName) : nullptr;
    return authorizer && authorizer->OnQueryApiAuthorization(question);
}

QString Core::GetScopeText(EVEKJSApiAuthScope scope)
{
    switch (scope) {
    case JSScope_Storage:
        return krt::kCachedTr("JSScope", "窗口和存储");
    case JSScope_Environment:
        return krt::kCachedTr("JSScope", "本机文件夹和系统信息");
    case JSScope_NativeLibrary:
        return krt::kCachedTr("JSScope", "本机程序库");
    default:
        return {};
    }
}

PageObjects* Core::objectsOf(const JSContextEnv& caller) const
{
    const Browser* const browser = m_service->find(caller.browserId);
    return browser ? browser->objects() : nullptr;
}

QObject* Core::GetPage(const JSContextEnv& caller)
{
    const PageObjects* const objects = objectsOf(caller);
    return objects ? objects->page() : nullptr;
}

bool Core::CallFunction(const JSContextEnv& caller, const KJSVariant& function,
                        const KJSVariantList& arguments)
{
    PageObjects* const objects = objectsOf(caller);
    return objects && objects->callFunction(function, arguments);
}

bool Core::IsPageFunction(const JSContextEnv& caller, const KJSVariant& value)
{
    const PageObjects* const objects = objectsOf(caller);
    return objects && objects->hasFunction(value);
}

IJSClassEvents* Core::GetClassEvents(qint32 classId)
{
    return &m_events.try_emplace(classId, *this).first->second;
}

void Core::DispatchEvent(const JSCoreEventArgs& event)
{
    IJSBrowserInfo* const browser = GetBrowserInfo(event.browserId);
    if (browser && event.eventId == JSCoreEvent_RunScript)
        browser->GetBrowser()->GetMainFrame()->ExecuteJavaScript(event.texts[0], event.texts[1], 0);
}

void Core::Uninitialize()
{
    m_service->Shutdown();
    m_events.clear();
    m_namespaces.clear();
    m_authorizers.clear();
    m_localUrls = nullptr;
    m_host = nullptr;
}

extern "C" Q_DECL_EXPORT IMAVJSCore* GetMAVJSCoreDelegate(IKJSVekAppService* host)
{
    // Never deleted before the process ends, because callers keep the pointer.
    static Core core(host);
    return &core;
}
