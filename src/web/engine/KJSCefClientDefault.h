#pragma once

#include "platform/kbase/KComObject.h"
#include "platform/kbase/xo_comptr.h"
#include "web/engine/MediaRequests.h"
#include "web/engine/WebViewTypes.h"
#include "web/engine/WindowWinHandler.h"
#include "web/engine/host/IJSApiCefService.h"

#include <functional>
#include <memory>
#include <vector>

class KPluginBrowserAuth;

// The client of a browser that a widget shows. Places and closes the browser, stores its URL, scripts and
// cookies until it has arrived, and decides what its pages may do. Owned by the widget and the browser
// together. Has one browser at a time, and can create another when that has closed. GUI thread only.
class CORVANE_EXPORT KJSCefClientDefault : public IJSApiCefClient
{
public:
    // The owner's rules for the pages of all browsers of this client.
    struct PageRules
    {
        bool isDragEnabled = false;   // files can be dragged into the page
        bool waitsForPage = false;    // refuses the keyboard focus until the first load has ended
        bool interceptsLinks = false; // the page stays if the user follows a link in it
        bool isXScrollBarHidden = false;
        bool isYScrollBarHidden = false;
        MediaRequests::Policy media;
    };
    using CookieUse = std::function<void(IJSApiCefCookieManager&)>;

    KJSCefClientDefault();
    ~KJSCefClientDefault() override;

    PageRules& rules() { return m_rules; }
    const PageRules& rules() const { return m_rules; }

    // Sets the widget that the browser fills, and the listener for the mouse over it.
    void setPlace(QWidget* place, WindowWinHandler::MouseListener listener);
    // Fits the browser into its place. Call after the size of the place has changed.
    void fitBrowser();

    // Sets the plug-in whose pages the browser shows. Its permissions determine which URLs they may open.
    void setPlugin(const QString& name);
    // Requests a browser, which arrives with OnAfterCreated(). Does nothing if there is one or one is
    // arriving. Returns an error if there is no engine.
    HRESULT createBrowser(const JSApiWindowInfo& window, const JSApiBrowserSettings& settings,
                          IJSApiCefMessageRouterBrowserSideHandler* queries, KxWebViewCefJsApiFlag jsApi,
                          IJSApiBrowsersGroup* group);
    // Expects a browser that other code creates for this client.
    void awaitBrowser() { m_isCreationStarted = true; }
    bool isCreationStarted() const { return m_isCreationStarted; }
    // Closes the browser, also one that is still arriving.
    void closeBrowser();
    // Returns the browser, or null before it has arrived and after it has closed.
    IJSApiCefBrowser* browser() const { return m_browser.get(); }
    IJSApiCefFrame* mainFrame() const { return m_browser ? m_browser->GetMainFrame() : nullptr; }
    // Returns whether a page has loaded in this browser.
    bool hasPage() const { return m_hasPage; }
    // Returns whether a page that the program has requested is still loading. The requested page would
    // replace any page that a script opens meanwhile.
    bool isLoadPending() const { return m_isLoadPending; }

    void loadUrl(const QString& url);
    // Calls `load` with the main frame when there is a browser. Until then, each call replaces the previous
    // one.
    void load(std::function<void(IJSApiCefFrame&)> load);
    // Runs the script in the page, or in the first one when it has loaded.
    void executeJavaScript(const QString& script);
    void hideScrollBars(bool x, bool y);

    // Sets where the browser stores its cookies.
    void setContext(IJSApiCefRequestContext* context);
    IJSApiCefRequestContext* context() const { return m_context.get(); }
    // Calls `use` with the browser's cookies as soon as there is a context, in the order of the calls.
    void withCookies(CookieUse use);
    void setCookie(const QString& url, const QNetworkCookie& cookie, std::function<void(bool)> finished);
    // Deletes the cookie of this name for url, or all cookies of url's host if `name` is empty. If url is
    // empty, deletes nothing.
    void deleteCookie(const QString& url, const QString& name, std::function<void(int)> finished);

    // Answers a request that the owner was notified of. Returns false if it isn't pending.
    bool setMediaPermissions(int requestId, bool allow, quint32 permissions)
    {
        return m_mediaRequests.answer(requestId, allow, permissions);
    }

    HRESULT QueryInterface(const GUID& identifier, void** object) override
    {
        return kbase::queryInterface<IJSApiCefClient>(this, identifier, object);
    }
    void OnAfterCreated(IJSApiCefBrowser* browser) override;
    void OnBeforeClose(IJSApiCefBrowser* browser) override;
    void OnLoadingStateChange(IJSApiCefBrowser*, bool isLoading, bool canGoBack, bool canGoForward) override;
    bool OnBeforeBrowse(IJSApiCefBrowser* browser, IJSApiCefFrame* frame, IJSApiCefRequest* request,
                        bool isUserGesture, bool isRedirect) override;
    bool OnDragEnter(IJSApiCefBrowser*, const QStringList& files) override;
    bool OnSetFocus(IJSApiCefBrowser* browser) override;
    bool OnRequestMediaAccessPermission(IJSApiCefBrowser*, IJSApiCefFrame* frame, const QString& origin,
                                        quint32 permissions, std::function<void(quint32)> answer) override;

protected:
    // Calls `news` with the owner and the arguments from the event loop, unless the owner is deleted before
    // then. `news` may delete the owner.
    template<typename Owner, typename News, typename... Arguments>
    static void notify(const QPointer<Owner>& owner, News news, const Arguments&... arguments)
    {
        Owner* const receiver = owner;
        if (receiver)
            QMetaObject::invokeMethod(
                receiver, [=] { std::invoke(news, *receiver, arguments...); }, Qt::QueuedConnection);
    }

    // Loads the URL that was requested before the browser had arrived.
    void startWaitingLoad();
    // Applies the owner's rules to the page that has loaded, and runs the pending scripts.
    void usePage();
    // Returns whether a load that ended with this error code of the engine has failed. An aborted load hasn't
    // failed if there is a page or another one is loading.
    bool isFailure(int code) const;
    // Returns whether the user has clicked a link that the owner handles itself.
    bool interceptsLink(IJSApiCefRequest& request, bool isUserGesture, bool isRedirect) const;

    // Called when a page has loaded, before the scripts that waited for it run.
    virtual void onPageReady() {}
    virtual void onFilesDragged(const QStringList& /*files*/) {}
    virtual void onMediaRequest(bool /*isMainFrame*/, qint64 /*frameId*/, const QString& /*origin*/,
                                quint32 /*permissions*/, int /*requestId*/)
    {}

private:
    void run(const QString& script);

    PageRules m_rules;
    std::unique_ptr<KPluginBrowserAuth> m_pluginAuth;
    WindowWinHandler m_window;
    kbase::xo_comptr<IJSApiCefBrowser> m_browser;
    kbase::xo_comptr<IJSApiCefRequestContext> m_context;
    std::function<void(IJSApiCefFrame&)> m_waitingLoad;
    QStringList m_waitingScripts;
    std::vector<CookieUse> m_waitingCookies;
    MediaRequests m_mediaRequests;
    int m_unwantedCount = 0; // browsers that were closed before they arrived
    bool m_isCreationStarted = false;
    bool m_isFirstLoadPending = true;
    bool m_isLoadPending = false;
    bool m_hasPage = false;
};
