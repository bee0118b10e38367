#include "RequestInterceptor.h"

#include "Page.h"
#include "ResourceServer.h"
#include "SchemeReplies.h"

namespace webengine {

namespace {

// The limit for addresses of the program's own resources that pages of other sites request. They are stored.
constexpr int LongestAddress = 32 << 10;

// Returns the document that sends the request, or an empty address if the program sends it.
QUrl askerOf(const QWebEngineUrlRequestInfo& request)
{
    using Info = QWebEngineUrlRequestInfo;
    const QUrl origin = request.initiator();
    if (origin.isEmpty()) {
        // Pages and frames without an origin can also load another page into the view.
        const auto type = request.navigationType();
        const bool isProgram = request.resourceType() == Info::ResourceTypeMainFrame &&
                               (type == Info::NavigationTypeTyped || type == Info::NavigationTypeReload ||
                                type == Info::NavigationTypeBackForward);
        return isProgram ? QUrl() : QUrl("null");
    }
    // The engine has the full address only for the page itself. For frames, it has the origin.
    const QUrl page = request.firstPartyUrl();
    const bool isPage = request.resourceType() != Info::ResourceTypeMainFrame && isSameOrigin(page, origin);
    return ResourceServer::instance().askedFor(isPage ? page : origin);
}

// Returns whether the resource can be sent with PartScheme, by which the page trusts it like a part of its
// own. The resource's headers are lost then.
bool comesAsPart(const QWebEngineUrlRequestInfo& request, const Resource& resource)
{
    using Info = QWebEngineUrlRequestInfo;
    const bool isDocument = request.resourceType() == Info::ResourceTypeMainFrame ||
                            request.resourceType() == Info::ResourceTypeSubFrame;
    return !isDocument && !resource.isMissing && request.requestMethod() == "GET" &&
           resource.headers.contains({"Access-Control-Allow-Origin", "*"});
}

// Returns whether the request is for a worker on the server of the page itself. The engine only starts
// workers that aren't redirected to another origin.
bool isOwnWorker(const QWebEngineUrlRequestInfo& request)
{
    using Info = QWebEngineUrlRequestInfo;
    const auto type = request.resourceType();
    return (type == Info::ResourceTypeWorker || type == Info::ResourceTypeSharedWorker ||
            type == Info::ResourceTypeServiceWorker) &&
           isSameOrigin(request.requestUrl(), request.initiator());
}

} // namespace

void RequestInterceptor::interceptRequest(QWebEngineUrlRequestInfo& request)
{
    const QUrl url = request.requestUrl();
    ResourceServer& server = ResourceServer::instance();
    const QUrl asker = askerOf(request);
    const bool isStranger = !asker.isEmpty() && !isOwnScheme(asker) && !m_page.owner().isTrusted(asker);
    const bool isEndless = isStranger && url.toEncoded().size() > LongestAddress;
    if (isOwnScheme(url) && (url.scheme() != PartScheme || server.has(url))) {
        if (isEndless)
            request.block(true);
        else
            markPage(request, m_page.id(), isStranger);
        return;
    }
    if (url.scheme() != "http" && url.scheme() != "https" && url.scheme() != PartScheme)
        return;
    if (server.has(url))
        return;
    const QUrl asked = server.askedFor(url);
    Resource resource;
    const bool isServers = isEndless || (asked == url && isOwnWorker(request));
    if (!isServers && m_page.owner().findResource(asked, request.requestMethod(), request.resourceType(),
                                                  asker, resource)) {
        QUrl answer = resource.remote;
        if (answer.isEmpty()) {
            answer = server.offer(asked, resource);
            if (!isSameOrigin(answer, request.initiator()) && comesAsPart(request, resource))
                answer.setScheme(PartScheme);
        }
        request.redirect(answer);
        return;
    }
    if (asked != url) {
        // A relative link of a local page whose target isn't a local resource.
        request.redirect(asked);
        return;
    }
    QMap<QString, QString> headers;
    m_page.owner().prepareRequest(url, request.resourceType(), headers);
    for (auto header = headers.begin(); header != headers.end(); ++header)
        request.setHttpHeader(header.key().toUtf8(), header.value().toUtf8());
}

} // namespace webengine
