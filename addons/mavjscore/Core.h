/*
 * Joins the host application and the browser service behind the IMAVJSCore interface. Callers get
 * the service or a single browser from here, until Uninitialize() shuts the service down and
 * releases the host.
 */
#pragma once

#include "Service.h"

#include "platform/kbase/xo_comptr.h"
#include "web/engine/host/IKJSVekAppService.h"
#include "web/engine/host/IMAVJSCore.h"

// The core of this process: one service and the objects that its pages can use.
class Core final : public IMAVJSCore
{
public:
    explicit Core(IKJSVekAppService* host);

    IJSApiCefService* GetJSApiCefService() override;
    IJSBrowserInfo* GetBrowserInfo(qint32 browserId) override;

    void RegisterNamespace(const QString& name, IJSNamespaceProvider* provider) override;
    qint32 AllocClassId() override;
    HRESULT BindObject(const JSContextEnv& caller, IJSExtentionObject* object, qint64 bindValue,
                       KJSVariant* result) override;

    HRESULT RegisterAuthorizer(const QString& name, IKJSApiAuthorizer* authorizer) override;
    QString GetScopeText(EVEKJSApiAuthScope scope) override;

    void Uninitialize() override;

private:
    // Null after Uninitialize().
    kbase::xo_comptr<IKJSVekAppService> m_host;
    kbase::xo_comptr<Service> m_service;
    // Incremented before it is returned, so the first id is 1.
    qint32 m_lastClassId = 0;
};
