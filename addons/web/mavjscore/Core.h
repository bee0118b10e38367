#pragma once

#include "ClassEvents.h"
#include "Service.h"

#include "platform/kbase/xo_comptr.h"
#include "web/engine/host/IKJSApiAuthorizer.h"
#include "web/engine/host/IKJSVekAppService.h"
#include "web/engine/host/IMAVJSCore.h"

class Browser;
class PageObjects;

// The JavaScript core of this process: a service that creates browsers, and the native objects for their
// pages.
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
    IKJSApiAuthorizer* GetAuthorizer(const QString& name) override;
    bool IsAuthorized(const QueryAuthInfo& question) override;
    QString GetScopeText(EVEKJSApiAuthScope scope) override;

    QObject* GetPage(const JSContextEnv& caller) override;
    bool CallFunction(const JSContextEnv& caller, const KJSVariant& function,
                      const KJSVariantList& arguments) override;
    bool IsPageFunction(const JSContextEnv& caller, const KJSVariant& value) override;
    IJSClassEvents* GetClassEvents(qint32 classId) override;

    void DispatchEvent(const JSCoreEventArgs& event) override;

    void Uninitialize() override;

    using Namespaces = std::map<QString, std::vector<IJSNamespaceProvider*>>;

    Service& service() const { return *m_service; }
    // Returns null after Uninitialize().
    IKJSVekAppService* host() const { return m_host.get(); }
    const Namespaces& namespaces() const { return m_namespaces; }
    // Returns the factory for addresses of the suite's local host, or null for all other addresses.
    IJSApiResourceHandlerFactory* localUrlsFor(const QUrl& url);
    // Returns the authorizer that decides on the function for the browser, or null if there is none.
    IKJSApiAuthorizer* authorizerFor(Browser& browser, const QString& apiName) const;

private:
    PageObjects* objectsOf(const JSContextEnv& caller) const;

    kbase::xo_comptr<IKJSVekAppService> m_host;
    kbase::xo_comptr<Service> m_service;
    kbase::xo_comptr<IJSApiResourceHandlerFactory> m_localUrls;
    Namespaces m_namespaces;
    std::map<QString, kbase::xo_comptr<IKJSApiAuthorizer>> m_authorizers;
    std::map<qint32, ClassEvents> m_events;
    qint32 m_lastClassId = 0;
};
