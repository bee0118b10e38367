#pragma once

#include <QWebEngineUrlRequestInterceptor>

namespace webengine {

class Page;

// Checks each request of a page before it is sent, and redirects it to this program if the page's owner has
// the resource.
class RequestInterceptor : public QWebEngineUrlRequestInterceptor
{
public:
    explicit RequestInterceptor(Page& page)
        : m_page(page)
    {}

    void interceptRequest(QWebEngineUrlRequestInfo& request) override;

private:
    Page& m_page;
};

} // namespace webengine
