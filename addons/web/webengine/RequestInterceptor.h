#pragma once

#include <QWebEngineUrlRequestInterceptor>

namespace webengine {

class Page;

// Sees each request of a page before it leaves: what its owner answers itself is led there.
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
