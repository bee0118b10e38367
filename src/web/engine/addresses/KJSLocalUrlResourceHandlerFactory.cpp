#include "web/engine/addresses/KJSLocalUrlResourceHandlerFactory.h"

#include "platform/AddressForLog.h"
#include "platform/kbase/KComObject.h"
#include "runtime/KxLoggerLite.h"
#include "services/domains/ServiceDomains.h"
#include "web/engine/addresses/LocalUrlCategories.h"
#include "web/engine/addresses/ResourceHeaders.h"

namespace {

template<typename Handler>
IJSApiResourceHandler* make(IJSApiCefFrame* frame, IJSApiCefRequest* request, const QString& path)
{
    auto handler = kbase::create<Handler>();
    handler->Init(frame, request, path);
    return handler.detach();
}

using Maker = IJSApiResourceHandler* (*)(IJSApiCefFrame*, IJSApiCefRequest*, const QString&);

constexpr struct
{
    const char* category;
    Maker maker;
} Makers[] = {
    {"common", make<KJSLocalUrlBizCommonResourceHandler>},
    {"addons", make<KJSLocalUrlAddonsResourceHandler>},
    {"path", make<KJSLocalUrlPathResourceHandler>},
    {"icons", make<KJSLocalUrlIconResourceHandler>},
    {"appicons", make<KJSLocalUrlAppIconResourceHandler>},
    {"imgpath", make<KJSLocalUrlImgPathResourceHandler>},
};

Maker makerFor(const QString& category, const QUrl& url)
{
    for (const auto& known : Makers) {
        if (category == QLatin1String(known.category))
            return known.maker;
    }
    const bool isLocal = url.host(QUrl::FullyDecoded) == corvane::localUrlHost();
    return isLocal ? make<KJSLocalUrlGlobalCommonResourceHandler> : nullptr;
}

} // namespace

static QUrl localUrls()
{
    return corvane::domainUrl("globallocal");
}

QString corvane::localUrlHost()
{
    return localUrls().host(QUrl::FullyDecoded);
}

bool corvane::isOnLocalUrlHost(const QUrl& url)
{
    const QUrl local = localUrls();
    const auto hasUsualPort = [](const QUrl& address) {
        const int usual = address.scheme() == "http" ? 80 : 443;
        return address.port(usual) == usual;
    };
    return !local.host().isEmpty() && url.host() == local.host() &&
           (url.port() == local.port() || (hasUsualPort(url) && hasUsualPort(local)));
}

HRESULT KJSLocalUrlResourceHandlerFactory::QueryInterface(const GUID& identifier, void** object)
{
    return kbase::queryInterface<IJSApiResourceHandlerFactory>(this, identifier, object);
}

HRESULT KJSLocalUrlResourceHandlerFactory::Create(IJSApiCefBrowser*, IJSApiCefFrame* frame,
                                                  IJSApiCefRequest* request, IJSApiResourceHandler** handler)
{
    return _CreateResourceHandler(frame, request, request ? request->GetURL() : QString(), handler);
}

HRESULT KJSLocalUrlResourceHandlerFactory::_CreateResourceHandler(IJSApiCefFrame* frame,
                                                                  IJSApiCefRequest* request,
                                                                  const QString& text,
                                                                  IJSApiResourceHandler** handler)
{
    const auto warn = [&](const char* message) {
        logResource(KxLoggerLite::Warning(), L"LocalUrlResourceHandler",
                    "KJSLocalUrlResourceHandlerFactory::_CreateResourceHandler", message,
                    {{"url", platform::addressForLog(text)}});
        return S_OK;
    };
    const QUrl url(text, QUrl::TolerantMode);
    QString path = url.path(QUrl::FullyDecoded);
    if (path.startsWith('/'))
        path.remove(0, 1);
    const QString category = path.section('/', 0, 0);
    if (category.isEmpty())
        return warn("Invalid local url!");
    const Maker maker = makerFor(category, url);
    if (!maker)
        return warn("Unknown local url category!");
    *handler = maker(frame, request, path);
    return S_OK;
}
