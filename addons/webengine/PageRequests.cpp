#include "PageRequests.h"

#include "Page.h"
#include "ResourceServer.h"
#include "SchemeReplies.h"

namespace webengine {

void PageRequests::interceptRequest(QWebEngineUrlRequestInfo& request)
{
    const QUrl url = request.requestUrl();
    if (isOwnScheme(url)) {
        const QUrl marked = withPage(url, m_page.id());
        if (marked != url)
            request.redirect(marked);
        return;
    }
    if (url.scheme() != "http" && url.scheme() != "https")
        return;
    ResourceServer& server = ResourceServer::instance();
    if (server.has(url))
        return;
    const QUrl asked = server.askedFor(url);
    Resource resource;
    if (m_page.owner().findResource(asked, request.resourceType(), resource)) {
        request.redirect(server.offer(asked, resource));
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
