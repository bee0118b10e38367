#pragma once

#include "platform/kbase/xo_comptr.h"
#include "web/engine/KJSCefClientDefault.h"
#include "web/engine/MediaRequests.h"
#include "web/engine/WindowWinHandler.h"

#include <QNetworkCookie>
#include <QVariantMap>

class KCefViewPrivate;
class KPluginBrowserAuth;

// Stands between a web view and its browser: makes the browser, keeps what the view asks for until it is
// there, decides where pages may go and tells the view what happens. The view hears of it from the event
// loop, so it may be deleted then. View and browser own it together.
class KCefViewBrowserClient : public KJSCefClientDefault
{
public:
    // What operations answer that need a browser when there is none.
    static constexpr HRESULT NoBrowser = 1;

    // Null: nobody hears of this browser any more.
    void attachView(KCefViewPrivate* view);
    // One browser at a time; while there is one, nothing happens.
    HRESULT createBrowser(const QString& url);
    void closeBrowser();
    bool isBrowserCreated() const { return bool(m_browser); }

    // Without a browser the last address is loaded as soon as there is one.
    HRESULT loadUrl(const QString& url);
    HRESULT loadUrlWithoutHistory(const QString& url);
    QString getMainUrl() const;
    // Before there is a page the script waits for it.
    HRESULT executeJavaScript(const QString& script);
    HRESULT disableScrollBar(bool disable);
    HRESULT disableXScrollBar(bool disable);
    HRESULT disableYScrollBar(bool disable);

    void attachBrowserWindow() { m_window.attachBrowserWindow(m_browser.get()); }
    void resizeBrowser() { m_window.resizeBrowserWindow(m_browser.get()); }
    HRESULT focusInWebView(bool hasFocus);
    bool setWindowBackgroundColor(quint32 argb);

    // What the view wants, also of its next client.
    struct Settings
    {
        bool waitsForPage = false; // with the keyboard, until it has loaded
        bool allowsAllOrigins = false;
        bool isDragEnabled = false;   // of files into the page
        bool interceptsLinks = false; // pages stay where they are when the user follows a link
        MediaRequests::Policy media;
        // Whose pages these are, for the objects that the extension manager lets them find.
        QString extensionName;
        QString extensionInformation;
    };
    Settings& settings() { return m_settings; }

    // Before there is a browser, cookies wait for it.
    void setCookie(const QString& url, const QNetworkCookie& cookie, std::function<void(bool)> finished);
    bool deleteCookie(const QString& url, const QString& name, std::function<void(int)> finished);

    // The view's answer to a request.
    bool setMediaPermissions(int requestId, bool allow, quint32 permissions)
    {
        return m_mediaRequests.answer(requestId, allow, permissions);
    }

    // When the browser was asked for, made and had loaded, and what others add to that.
    QVariantMap getBrowserTraceInfo() const;
    void setBrowserTraceInfo(const QString& key, const QVariant& value) { m_traceExtras[key] = value; }

    void OnAfterCreated(IJSApiCefBrowser* browser) override;
    void OnBeforeClose(IJSApiCefBrowser* browser) override;
    bool OnBeforePopup(IJSApiCefBrowser*, const Popup&, IJSApiCefClient**) override { return true; }
    void OnRenderViewReady(IJSApiCefBrowser*) override;
    void OnLoadingStateChange(IJSApiCefBrowser*, bool isLoading, bool canGoBack, bool canGoForward) override;
    void OnLoadEnd(IJSApiCefBrowser*, IJSApiCefFrame* frame, int httpStatus) override;
    void OnLoadError(IJSApiCefBrowser*, IJSApiCefFrame* frame, int code, const QString& text,
                     const QString& url) override;
    void OnRenderProcessTerminated(IJSApiCefBrowser*, int status) override;
    bool OnBeforeBrowse(IJSApiCefBrowser*, IJSApiCefFrame*, IJSApiCefRequest* request, bool isUserGesture,
                        bool isRedirect) override;
    void OnTitleChange(IJSApiCefBrowser*, const QString& title) override;
    void OnFaviconChange(IJSApiCefBrowser*, const QIcon& icon) override;
    bool OnPreKeyEvent(IJSApiCefBrowser*, const KeyEvent& event) override;
    void OnKeyEvent(IJSApiCefBrowser*, const KeyEvent& event) override;
    bool OnDragEnter(IJSApiCefBrowser*, const QStringList& files) override;
    bool OnSetFocus(IJSApiCefBrowser* browser) override;
    bool OnRequestMediaAccessPermission(IJSApiCefBrowser*, IJSApiCefFrame* frame, const QString& origin,
                                        quint32 permissions, std::function<void(quint32)> answer) override;

private:
    struct WaitingCookie
    {
        QString url;
        QNetworkCookie cookie;
        std::function<void(bool)> finished;
    };
    // In milliseconds since 1970, 0 for what hasn't happened.
    struct Trace
    {
        qint64 asked = 0;
        qint64 created = 0;
        qint64 loading = 0;
        qint64 ready = 0;
        qint64 loaded = 0;
    };

    template<typename... Parameters, typename... Arguments>
    void tell(void (KCefViewPrivate::*method)(Parameters...), const Arguments&... arguments);
    void makeContext();
    IJSApiCefFrame* mainFrame() const;
    HRESULT runScript(const QString& script);

    QPointer<KCefViewPrivate> m_view;
    Settings m_settings;
    std::shared_ptr<KPluginBrowserAuth> m_pluginAuth; // of the latest browser
    WindowWinHandler m_window;
    kbase::xo_comptr<IJSApiCefBrowser> m_browser;
    kbase::xo_comptr<IJSApiCefRequestContext> m_context;
    QString m_waitingUrl;
    QStringList m_waitingScripts;
    std::vector<WaitingCookie> m_waitingCookies;
    MediaRequests m_mediaRequests;
    Trace m_trace;
    QVariantMap m_traceExtras;
    bool m_isCreationStarted = false;
    bool m_isFirstLoadPending = true;
    bool m_hasPage = false;
    bool m_hasPageEnded = false; // its process has
    bool m_isLoadTimed = false;
};
