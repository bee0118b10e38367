/*
 * Answers requests from registered handlers in place of a server, and gives access to a profile's
 * cookies. RegisterSchemes() collects the factories, and findResource() asks those that match an
 * address, in the order of their registration, and then the core's factory for local addresses.
 * readAnswer() turns a handler's response into a resource: a file's path, data in memory or
 * another address to load. The cookie methods pass their work to the profile's cookie store.
 */
#include "RequestContext.h"

#include "Core.h"

#include "webengine/Cookies.h"

#include <QFileInfo>
#include <QMimeDatabase>

namespace {

constexpr qint64 BlockSize = 64 * 1024;
// The largest resource that is read into memory.
constexpr qint64 MaxDataSize = 256 * 1024 * 1024;

QList<QPair<QByteArray, QByteArray>> headersOf(IJSApiResourceHandler& handler)
{
    QList<QPair<QByteArray, QByteArray>> headers;
    for (const auto& [name, value] : handler.GetHeaders()) {
        // A line break would begin another header or the body.
        if (!name.contains('\n') && !name.contains('\r') && !value.contains('\n') && !value.contains('\r'))
            headers.append({name.toUtf8(), value.toUtf8()});
    }
    return headers;
}

bool readData(IJSApiDataResourceHandler& handler, webengine::Resource& resource)
{
    if (!handler.IsOpen())
        return false;
    bool isAtEnd = false;
    while (!isAtEnd && resource.data.size() < MaxDataSize) {
        const int size = resource.data.size();
        // Makes room for a whole block, then cuts off what wasn't filled. With 65536 bytes present
        // and 1000 read, the size goes to 131072 and back to 66536.
        resource.data.resize(size + BlockSize);
        qint64 count = 0;
        if (handler.Read(resource.data.data() + size, BlockSize, &count, &isAtEnd) != 0 || count < 0)
            return false;
        resource.data.resize(size + int(count));
        // A read of zero bytes also counts as the end, or a handler that never reports it would
        // keep the loop running.
        isAtEnd = isAtEnd || count == 0;
    }
    resource.data.squeeze(); // it has grown to up to twice its size, and is stored
    resource.mimeType = handler.GetMimeType().toLatin1();
    // The type is looked up by the suffix alone, so the file "a" needn't exist: "png" gives
    // "a.png" and thus image/png.
    if (resource.mimeType.isEmpty() && !handler.GetFileSuffix().isEmpty())
        resource.mimeType =
            QMimeDatabase()
                .mimeTypeForFile("a." + handler.GetFileSuffix(), QMimeDatabase::MatchExtension)
                .name()
                .toLatin1();
    // No data is a valid answer only if the handler says that the size is 0.
    return !resource.data.isEmpty() || handler.GetSize() == 0;
}

} // namespace

bool readAnswer(IJSApiResourceHandler& handler, webengine::Resource& resource)
{
    const kbase::xo_comptr<IJSApiResourceHandler> self(&handler);
    resource = {};
    resource.headers = headersOf(handler);
    bool isThere = false;
    // A handler that offers both interfaces is treated as a file. The file isn't read here; it
    // just has to exist and not be a directory.
    if (const auto file = self.query<IJSApiFileResourceHandler>()) {
        resource.file = file->GetFilePath();
        resource.mimeType = file->GetMimeType().toLatin1();
        isThere = QFileInfo(resource.file).isFile();
    } else if (const auto data = self.query<IJSApiDataResourceHandler>()) {
        isThere = readData(*data, resource);
    }
    // The other address is a fallback for a handler without a usable file or data.
    if (!isThere)
        resource.remote = QUrl(handler.GetRemoteAddress());
    return isThere || !resource.remote.isEmpty();
}

HRESULT CookieManager::QueryInterface(const GUID& identifier, void** object)
{
    return kbase::queryInterface<IJSApiCefCookieManager>(this, identifier, object);
}

// The returned value tells whether the profile has a cookie store, not whether the cookie was set.
// If it is false, `finished` isn't called. The same holds for the two methods below.
bool CookieManager::SetCookie(const QString& url, const QNetworkCookie& cookie,
                              std::function<void(bool)> finished)
{
    webengine::Cookies* cookies = m_profile->cookies();
    if (cookies)
        cookies->set(QUrl(url), cookie, std::move(finished));
    return cookies;
}

bool CookieManager::DeleteCookies(const QString& url, const QString& name, std::function<void(int)> finished)
{
    webengine::Cookies* cookies = m_profile->cookies();
    if (cookies)
        cookies->remove(QUrl(url), name, std::move(finished));
    return cookies;
}

bool CookieManager::VisitUrlCookies(const QString& url,
                                    std::function<void(const QList<QNetworkCookie>&)> finished)
{
    webengine::Cookies* cookies = m_profile->cookies();
    if (cookies)
        cookies->visit(QUrl(url), std::move(finished));
    return cookies;
}

// m_profile has to be declared before m_cookies, which gets a copy of it. The cookie manager
// counts its references on this context, so whoever holds the manager keeps the context alive.
RequestContext::RequestContext(Core& core, const JSApiRequestContextSettings& settings)
    : m_core(core)
    , m_settings(settings)
    , m_profile(webengine::Profile::open(settings.cachePath))
    , m_cookies(*this, m_profile)
{}

HRESULT RequestContext::QueryInterface(const GUID& identifier, void** object)
{
    return kbase::queryInterface<IJSApiCefRequestContext>(this, identifier, object);
}

bool RequestContext::RegisterSchemes(const std::vector<SchemeEntry>& entries)
{
    for (const SchemeEntry& entry : entries) {
        // QUrl gives schemes and hosts in lower case, and findResource() compares exactly, so the
        // entries are stored that way.
        if (entry.factory)
            m_answers.push_back({entry.scheme.toLower(), entry.domain.toLower(), entry.factory});
    }
    return true;
}

bool RequestContext::findResource(IJSApiCefBrowser* browser, IJSApiCefFrame* frame, IJSApiCefRequest* request,
                                  webengine::Resource& resource) const
{
    const QUrl url(request->GetURL());
    bool isOurs = false;
    const auto finds = [&](IJSApiResourceHandlerFactory* factory) {
        isOurs = true;
        kbase::xo_comptr<IJSApiResourceHandler> handler;
        factory->Create(browser, frame, request, handler.receive());
        return handler && readAnswer(*handler, resource);
    };
    for (const Answer& answer : m_answers) {
        // An empty domain stands for every host of the scheme.
        const bool isMeant =
            answer.scheme == url.scheme() && (answer.domain.isEmpty() || answer.domain == url.host());
        if (isMeant && finds(answer.factory.get()))
            return true;
    }
    IJSApiResourceHandlerFactory* local = m_core.localUrlsFor(url);
    if (local && finds(local))
        return true;
    // If the address is this machine's, no server is asked for the missing resource.
    resource.isMissing = isOurs;
    // True can also mean that a factory was responsible but had nothing; isMissing is then set.
    // False means that no factory matched, and the request is left to the engine.
    return isOurs;
}
