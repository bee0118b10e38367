#pragma once

#include "platform/kbase/xo_comptr.h"
#include "web/engine/KJSCefClientDefault.h"
#include "web/engine/WindowWinHandler.h"
#include "web/engine/host/IMAVJSCore.h"

#include <memory>
#include <vector>

class KPluginBrowserAuth;
class KxJsapiBrowserWidget;

// Stands between a browser widget and its browser: decides for the page what the widget has set, and tells
// the widget what happens, from the event loop, so that it may be deleted then. A window that a page opens
// has its client before its widget, which hears of everything once it is there. Widget and browser own it
// together.
class KxJsapiBrowserWidgetPrivate : public KJSCefClientDefault
{
public:
    // What the widget wants of pages.
    struct Wishes
    {
        bool isProtocolListed(const QString& url) const;

        QStringList scripts;   // run before those of every page
        QStringList protocols; // beginnings of addresses where no page may go
        std::vector<KeyEvent> keys;
        std::function<void(const QUrl&, QMap<QString, QString>&)> addHeaders;
        bool allowPopup = false;
        bool enableDrag = false;
        bool refusesFocusWhileLoading = false;
    };

    KxJsapiBrowserWidgetPrivate();
    ~KxJsapiBrowserWidgetPrivate() override;

    // Null: nobody hears of this browser any more.
    void attachWidget(KxJsapiBrowserWidget* widget, QWidget* place);
    Wishes& wishes() { return m_wishes; }
    // The pages are those of the plug-in with that name, which says where they may go and what they may call.
    void setPlugin(const QString& name);

    // Null before it is there and after it was closed.
    IJSApiCefBrowser* browser() const { return m_browser.get(); }
    IJSApiCefFrame* mainFrame() const { return m_browser ? m_browser->GetMainFrame() : nullptr; }
    int browserId() const { return m_browserId; }
    IJSBrowserInfo* browserInfo() const;
    WindowWinHandler& window() { return m_window; }
    void closeBrowser();

    void OnAfterCreated(IJSApiCefBrowser* browser) override;
    void OnBeforeClose(IJSApiCefBrowser* browser) override;
    void OnRenderViewReady(IJSApiCefBrowser*) override;
    bool OnBeforePopup(IJSApiCefBrowser*, const Popup& popup, IJSApiCefClient** client) override;
    void OnLoadingStateChange(IJSApiCefBrowser*, bool isLoading, bool canGoBack, bool canGoForward) override;
    void OnLoadEnd(IJSApiCefBrowser*, IJSApiCefFrame* frame, int httpStatus) override;
    void OnLoadError(IJSApiCefBrowser*, IJSApiCefFrame* frame, int code, const QString& text,
                     const QString& url) override;
    void OnRenderProcessTerminated(IJSApiCefBrowser*, int status) override;
    bool OnBeforeBrowse(IJSApiCefBrowser*, IJSApiCefFrame* frame, IJSApiCefRequest* request,
                        bool isUserGesture, bool isRedirect) override;
    void OnBeforeResourceLoad(IJSApiCefBrowser*, IJSApiCefFrame*, IJSApiCefRequest* request) override;
    void OnTitleChange(IJSApiCefBrowser*, const QString& title) override;
    void OnFaviconChange(IJSApiCefBrowser*, const QIcon& icon) override;
    bool OnPreKeyEvent(IJSApiCefBrowser*, const KeyEvent& event) override;
    bool OnBeforeContextMenu(IJSApiCefBrowser*, const MenuPlace& place) override;
    bool OnDragEnter(IJSApiCefBrowser*, const QStringList& files) override;
    bool OnSetFocus(IJSApiCefBrowser* browser) override;

private:
    // What a widget that comes later has to hear.
    struct Missed
    {
        bool isClosed = false;
        bool isTerminated = false;
        int terminationStatus = 0;
        bool hasFailed = false;
        int errorCode = 0;
        QString errorText;
        QString failedUrl;
        bool isLoaded = false;
    };

    template<typename Function>
    void tell(Function function);
    void tellMissed();

    QPointer<KxJsapiBrowserWidget> m_widget;
    // For a window that a page has opened, as long as it has no widget.
    QPointer<KxJsapiBrowserWidget> m_opener;
    Wishes m_wishes;
    std::unique_ptr<KPluginBrowserAuth> m_pluginAuth;
    WindowWinHandler m_window;
    kbase::xo_comptr<IJSApiCefBrowser> m_browser;
    int m_browserId = -1;
    Missed m_missed;
    BrowserProfileInfo m_profile;
    bool m_isFirstLoadPending = true;
};
