#pragma once

#include "Browser.h"

#include "platform/kbase/KComObject.h"
#include "web/engine/host/IJSApiCefService.h"

#include <map>

class Core;

// Makes browsers and knows those that live.
class Service : public IJSApiCefService
{
public:
    explicit Service(Core& core)
        : m_core(core)
    {}

    HRESULT QueryInterface(const GUID& identifier, void** object) override;

    HRESULT CreateBrowser(const JSApiWindowInfo& window, IJSApiCefClient* client, const QString& url,
                          const JSApiBrowserSettings& settings, IJSApiCefRequestContext* context,
                          IJSApiCefMessageRouterBrowserSideHandler* queries, IKJSLocalHandler* localHandler,
                          IJSApiBrowsersGroup* group) override;
    HRESULT CreateRequestContext(const JSApiRequestContextSettings& settings,
                                 IJSApiCefRequestContext** context) override;
    QString GetUserAgent() override;
    void Shutdown() override;

    Browser* find(qint32 id) const;
    // Keeps the browser until it is removed.
    void add(Browser* browser);
    void remove(Browser* browser);
    // The widget of a browser that was closed: it goes with the next pass of the event loop, or with the
    // engine.
    void letGo(QWidget* view);

private:
    Core& m_core;
    std::map<qint32, kbase::xo_comptr<Browser>> m_browsers;
    std::vector<QPointer<QWidget>> m_closedViews;
    // Of browsers that are given none.
    kbase::xo_comptr<RequestContext> m_commonContext;
    bool m_isShutDown = !webengine::canStart();
};
