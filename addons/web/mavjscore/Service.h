#pragma once

#include "Browser.h"

#include "platform/kbase/KComObject.h"
#include "web/engine/host/IJSApiCefService.h"

#include <map>

class Core;

// Creates browsers and owns those that are open.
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
    // Stores a reference to the browser until remove() is called.
    void add(Browser* browser);
    void remove(Browser* browser);
    // Deletes the widget of a closed browser, on the next pass of the event loop or when the engine ends.
    void letGo(QWidget* view);

private:
    Core& m_core;
    std::map<qint32, kbase::xo_comptr<Browser>> m_browsers;
    std::vector<QPointer<QWidget>> m_closedViews;
    // The context of browsers that were created without one.
    kbase::xo_comptr<RequestContext> m_commonContext;
    bool m_isShutDown = !webengine::canStart();
};
