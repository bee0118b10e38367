/*
 * Hands out the browser service and finds browsers in it by their id. Binding objects and
 * registering authorizers are refused with E_FAIL, and namespaces are ignored.
 */
#include "Core.h"

#include "Browser.h"

#include "web/engine/host/IJSExtentionObject.h"
#include "web/engine/host/IKJSApiAuthorizer.h"

Core::Core(IKJSVekAppService* host)
    : m_host(host)
    , m_service(kbase::create<Service>())
{}

IJSApiCefService* Core::GetJSApiCefService()
{
    return m_service.get();
}

IJSBrowserInfo* Core::GetBrowserInfo(qint32 browserId)
{
    return m_service->find(browserId);
}

void Core::RegisterNamespace(const QString&, IJSNamespaceProvider*) {}

qint32 Core::AllocClassId()
{
    return ++m_lastClassId;
}

HRESULT Core::BindObject(const JSContextEnv&, IJSExtentionObject*, qint64, KJSVariant*)
{
    return E_FAIL;
}

HRESULT Core::RegisterAuthorizer(const QString&, IKJSApiAuthorizer*)
{
    return E_FAIL;
}

QString Core::GetScopeText(EVEKJSApiAuthScope)
{
    return {};
}

void Core::Uninitialize()
{
    // Comes first, so that the host is still held while the service shuts down.
    m_service->Shutdown();
    m_host = nullptr;
}

// Only the first call creates the core, so the host of later calls is ignored.
extern "C" Q_DECL_EXPORT IMAVJSCore* GetMAVJSCoreDelegate(IKJSVekAppService* host)
{
    // For the life of the process: whoever has the pointer keeps it.
    static Core core(host);
    return &core;
}
