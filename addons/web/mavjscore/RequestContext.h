#pragma once

#include "platform/kbase/KComObject.h"
#include "web/engine/host/IJSApiCefService.h"
#include "web/engine/host/IJSApiResourceHandler.h"
#include "webengine/Profile.h"
#include "webengine/Resource.h"

class Core;
class IJSApiCefRequest;

// The interface to a profile's cookies for owners of browsers.
class CookieManager : public IJSApiCefCookieManager
{
public:
    CookieManager(IUnknown& owner, std::shared_ptr<webengine::Profile> profile)
        : m_owner(owner)
        , m_profile(std::move(profile))
    {}

    HRESULT QueryInterface(const GUID& identifier, void** object) override;
    quint32 AddRef() override { return m_owner.AddRef(); }
    quint32 Release() override { return m_owner.Release(); }

    bool SetCookie(const QString& url, const QNetworkCookie& cookie,
                   std::function<void(bool)> finished) override;
    bool DeleteCookies(const QString& url, const QString& name, std::function<void(int)> finished) override;
    bool VisitUrlCookies(const QString& url,
                         std::function<void(const QList<QNetworkCookie>&)> finished) override;

private:
    IUnknown& m_owner;
    std::shared_ptr<webengine::Profile> m_profile;
};

// Reads a handler's response. Returns false if the handler has neither data nor another address.
bool readAnswer(IJSApiResourceHandler& handler, webengine::Resource& resource);

// A profile, with the handlers that respond to some addresses in place of servers.
class RequestContext : public IJSApiCefRequestContext
{
public:
    RequestContext(Core& core, const JSApiRequestContextSettings& settings);

    HRESULT QueryInterface(const GUID& identifier, void** object) override;

    QString GetCachePath() override { return m_settings.cachePath; }
    IJSApiCefCookieManager* GetCookieManager() override { return &m_cookies; }
    bool RegisterSchemes(const std::vector<SchemeEntry>& entries) override;

    const std::shared_ptr<webengine::Profile>& profile() const { return m_profile; }
    bool ignoresCertificateErrors() const { return m_settings.ignoresCertificateErrors; }
    // Finds a resource. Returns false if no factory has one for the address.
    bool findResource(IJSApiCefBrowser* browser, IJSApiCefFrame* frame, IJSApiCefRequest* request,
                      webengine::Resource& resource) const;

private:
    struct Answer
    {
        QString scheme;
        QString domain;
        kbase::xo_comptr<IJSApiResourceHandlerFactory> factory;
    };

    Core& m_core;
    JSApiRequestContextSettings m_settings;
    std::shared_ptr<webengine::Profile> m_profile;
    CookieManager m_cookies;
    std::vector<Answer> m_answers;
};
