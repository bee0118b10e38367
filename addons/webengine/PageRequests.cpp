/*
 * Decides for each request of a page where it goes. Requests of own schemes are only marked for
 * SchemeReplies, and those already at this server pass. For other http and https addresses the
 * owner may supply a resource, to which the request is redirected; otherwise it goes out with the
 * owner's headers.
 */
#include "PageRequests.h"

#include "Page.h"
#include "ResourceServer.h"
#include "SchemeReplies.h"

namespace webengine {

namespace {

QUrl askerOf(const QWebEngineUrlRequestInfo& request)
{
    const QUrl origin = request.initiator();
    if (origin.isEmpty())
        return request.resourceType() == QWebEngineUrlRequestInfo::ResourceTypeMainFrame ? QUrl()
                                                                                         : QUrl("null");
    // Only for the page itself the engine knows more than the origin.
    const QUrl page = request.firstPartyUrl();
    const bool isPage = request.resourceType() != QWebEngineUrlRequestInfo::ResourceTypeMainFrame &&
                        isSameOrigin(page, origin);
    return ResourceServer::instance().askedFor(isPage ? page : origin);
}

} // namespace

void PageRequests::interceptRequest(QWebEngineUrlRequestInfo& request)
{
    const QUrl url = request.requestUrl();
    if (isOwnScheme(url)) {
        markPage(request, m_page.id());
        return;
    }
    if (url.scheme() != "http" && url.scheme() != "https")
        return;
    ResourceServer& server = ResourceServer::instance();
    // Such an address comes from an earlier offer(), so asking the owner again would only redirect
    // it once more.
    if (server.has(url))
        return;
    const QUrl asked = server.askedFor(url);
    Resource resource;
    if (m_page.owner().findResource(asked, request.resourceType(), askerOf(request), resource)) {
        // A resource with a remote address is loaded from there, any other through the local
        // server.
        request.redirect(resource.remote.isEmpty() ? server.offer(asked, resource) : resource.remote);
        return;
    }
    if (asked != url) {
        // A link beside a local page to something that isn't local.
        request.redirect(asked);
        return;
    }
    QMap<QString, QString> headers;
    m_page.owner().prepareRequest(url, request.resourceType(), headers);
    for (auto header = headers.begin(); header != headers.end(); ++header)
        request.setHttpHeader(header.key().toUtf8(), header.value().toUtf8());
}

} // namespace webengine
