#pragma once

#include "web/engine/KJSCefClientDefault.h"

#include <QVariantMap>

class KCefViewPrivate;

// The client of a KCefView's browser, which notifies the view of what happens in it.
class KCefViewBrowserClient : public KJSCefClientDefault
{
public:
    // Notifies `view` of the browser's events from now on. If `view` is null, notifies nobody.
    void attachView(KCefViewPrivate* view);
    // Requests a browser that shows url. Does nothing if there is one. Returns an error if there is no
    // engine.
    HRESULT createBrowser(const QString& url);

    void loadUrlWithoutHistory(const QString& url);
    QString getMainUrl() const;

    // The view's settings for its browsers.
    struct Settings
    {
        bool allowsAllOrigins = false;
        quint32 backgroundColor = 0; // ARGB, or 0 for the engine's own
        // The names by which the extension manager finds the native objects for the view's pages.
        QString extensionName;
        QString extensionInformation;
    };
    Settings& settings() { return m_settings; }

    // Returns the times at which the browser was requested, had arrived and had loaded its page, and the
    // values that callers have added.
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
    void OnPageStays(IJSApiCefBrowser*) override;
    void OnDocumentReady(IJSApiCefBrowser*) override;
    void OnRenderProcessTerminated(IJSApiCefBrowser*, int status) override;
    bool OnBeforeBrowse(IJSApiCefBrowser* browser, IJSApiCefFrame* frame, IJSApiCefRequest* request,
                        bool isUserGesture, bool isRedirect) override;
    void OnTitleChange(IJSApiCefBrowser*, const QString& title) override;
    void OnFaviconChange(IJSApiCefBrowser*, const QIcon& icon) override;
    bool OnPreKeyEvent(IJSApiCefBrowser*, const KeyEvent& event) override;
    void OnKeyEvent(IJSApiCefBrowser*, const KeyEvent& event) override;
    bool OnBeforeContextMenu(IJSApiCefBrowser*, const MenuPlace&) override;

protected:
    void onFilesDragged(const QStringList& files) override;
    void onMediaRequest(bool isMainFrame, qint64 frameId, const QString& origin, quint32 permissions,
                        int requestId) override;

private:
    // Times of events, in milliseconds since 1970, or 0 if the event hasn't happened yet.
    struct Trace
    {
        qint64 asked = 0;
        qint64 created = 0;
        qint64 loading = 0;
        qint64 ready = 0;
        qint64 loaded = 0;
    };

    QPointer<KCefViewPrivate> m_view;
    Settings m_settings;
    Trace m_trace;
    QVariantMap m_traceExtras;
    bool m_hasPageEnded = false; // because its process has ended
    bool m_isPageUsed = false;   // usePage() was called for the page that loads
    bool m_isLoadTimed = false;
};
