/*
 * Joins the widget that a container shows with a browser that can be absent, and keeps the host's
 * settings apart from that browser. The host calls the overrides of IKxWebView, while m_events
 * holds the browser and reports back through functions such as attach(), noteRequest() and
 * setFullScreen(). Calls without a browser are answered from fields, stored, or passed to
 * m_events. Both sides share the flags at the end of the class, so a change to one of them must
 * consider the host's path and the page's path.
 */
#pragma once

#include "BrowserEvents.h"
#include "CustomSchemes.h"
#include "Downloads.h"
#include "LocalResources.h"

#include "web/engine/IKxWebView.h"
#include "web/engine/KxWebViewWidget.h"
#include "web/engine/PageDragging.h"
#include "web/engine/standins/PageFailure.h"

#include <QSet>
#include <QWebEngineScript>

class KCefBrowserExceptionView;

namespace webengine {
// A declaration is enough for the pointer that page() returns. Code that calls the page's
// functions must include webengine/Page.h.
class Page;
}

// A web view: a widget with a browser, and the interface for its container. Deleted by the container with
// release(), or with its parent.
class WebView : public KxWebViewWidget, public IKxWebView
{
public:
    WebView(QWidget* parent, Qt::WindowFlags flags, KxWebViewCefJsApiFlag jsApi);
    ~WebView() override;

    // Returns the view with the browser, or null if there is none.
    static WebView* find(int browserId);

    // The host's settings for pages, in addition to those that all clients of browsers have.
    struct Wishes
    {
        KxWebViewPopupPolicy popups = KxWebViewPopup_Report;
        // Starts as an invalid size, because a default QSize is -1 by -1, so "not set" differs
        // from a size of 0 by 0.
        QSize popupSize;
        // If true, setFullScreen() records the page's state and emits the signal, but leaves the
        // window as it is.
        bool interceptsFullScreen = false;
        // Replaced as a whole by setCustomHeaders(), with the values already converted to text.
        QMap<QString, QString> headers;
        // Holds lower-case names without the colon. Both addReliableProtocol() and
        // isReliableProtocol() bring their argument to this form, so anything else that reads or
        // fills the set must do so too.
        QSet<QString> reliableSchemes;
    };
    // Returns a reference to the live settings, so a caller that keeps it sees later changes and
    // mustn't use it after the view is deleted.
    const Wishes& wishes() const { return m_wishes; }

public: // Called by BrowserEvents
    BrowserEvents& events() const { return *m_events; }
    void attach(IJSApiCefBrowser* browser);
    void detach();
    void initializeObject();
    void takeMouse(const PageMouse::Event& event);
    // Becomes null by itself when the object is deleted elsewhere, so callers must test it.
    QObject* javaScriptObject() const { return m_object; }
    void setNavigateUrl(const QString& url) { m_navigateUrl = url; }
    // Called when the main frame requests an address, which can also be a download. isForm is whether a page
    // sends a form to it.
    void noteRequest(bool isForm)
    {
        // Kept apart from m_isFormOfPage, because the request may never become the shown page.
        // noteAddress() copies it once the page is shown.
        m_isLastRequestForm = isForm;
        // Can turn the flag on but not off. If a form's request ends as a download, the flag stays
        // true for the old page, and a later plain request leaves it true as well. It becomes
        // false when noteAddress() runs after that plain request.
        m_isFormOfPage = m_isFormOfPage || isForm;
    }
    // Called when the page at the last requested address is shown.
    void noteAddress() { m_isFormOfPage = m_isLastRequestForm; }
    void setError(const QString& text) { m_error = text; }
    // A status of 0 or more stops loadUrlWithoutHistory() from replacing the page, which then does
    // a normal load instead.
    void setTerminationStatus(int status) { m_terminationStatus = status; }
    void setFullScreen(bool on);
    // Shows an error page in place of a page whose browser or process has ended, until a page is loaded.
    // Hosts can cover it.
    void showException(PageFailure failure);
    void hideException();
    // Returns the client for a window that the page opens. The window is shown in a container of its own.
    IJSApiCefClient* makeWindow();
    void stamp(const char* key);
    Downloads& downloads() { return m_downloads; }
    // Returns the handler for the request, or null if a server must reply.
    kbase::xo_comptr<IJSApiResourceHandler> findResource(IJSApiCefRequest& request) const;
    // Can be null, so test the result before use. A page also stands for a browser in this class:
    // loadUrlWithoutHistory() uses browser() after testing page() alone.
    webengine::Page* page() const;

    void release() override;
    KxWebViewWidget* widget() override { return this; }
    QWidget* getOsrWidget() override;
    void createBrowser(const QString& url, const QString& cachePath) override;
    void setBrowserGroupName(const QString& name) override { m_browserGroupName = name; }
    void awaitBrowser() override { m_events->awaitBrowser(); }

    void loadUrl(const QString& url) override;
    void loadUrlWithoutHistory(const QString& url) override;
    void loadRequest(const QUrl& url, const QMap<QString, QString>& headers,
                     const QList<QByteArray>& body) override;
    void loadString(const QString& html, const QString& url) override;
    void reload(bool ignoresCache) override;
    void stopLoad() override;
    bool isLoading() override;
    // Tells whether there is a browser now, not whether there ever was one, because the pointer is
    // read again on each call.
    bool isBrowserCreated() override { return browser(); }
    QUrl getMainFrameLoadedUrl() override;
    QUrl getMainFrameScriptUrl() override;
    // Gives the address that was last set, even if its page hasn't loaded. getMainFrameLoadedUrl()
    // falls back on it for empty addresses and for the engine's error pages.
    QUrl getMainFrameNavigateUrl() override { return QUrl(m_navigateUrl); }
    QString title() override;
    QList<QIcon> favicons() override;
    bool canGoBack() override;
    bool canGoForward() override;
    void goBack() override;
    void goForward() override;
    QString getCurrentErrorMessage() override { return m_error; }
    void destroyLater() override { release(); }

    void setJavaScriptObject(QObject* object) override;
    void executeJavaScript(const QString& script) override;
    bool addJsInjectInfo(const QString& name, const QString& script, const QString& url, bool isMainFrameOnly,
                         const QStringList& allowed, const QStringList& refused) override;
    bool removeJsInjectInfo(const QString& name) override;
    void clearAllJsInjectInfo() override;

    void setIgnoreSSLError(bool ignore) override { m_ignoresCertificateErrors = ignore; }
    void setAccessControlAllowAllOrigin(bool allow) override;
    void setCustomHeaders(const QVariantMap& headers) override;
    void addReliableProtocol(const QString& scheme) override;
    bool isReliableProtocol(const QString& scheme) override;
    void watchResources() override;
    // Schemes take precedence over local resources and icons, because findResource() asks them
    // first.
    void addCustomScheme(const KxWebViewScheme& scheme) override { m_schemes.add(scheme); }
    bool addLocalResourceCache(const QList<QPair<QString, KxWebViewResourceProvider>>& providers) override;
    bool addLocalResourceCache(const QList<QPair<QString, QString>>& paths,
                               KxWebViewResourceProviderType type) override;
    bool removeLocalResourceCache(const QList<QPair<QString, QString>>& paths) override;
    // Leaves the icons and custom schemes in place. They are separate members, and the icons have
    // a clearing function of their own.
    void clearLocalResourceCache() override { m_resources.clear(); }
    void addLocalFaviconCache(const QList<QPair<QString, QString>>& paths) override;
    void removeLocalFaviconCache(const QList<QPair<QString, QString>>& paths) override;
    void clearLocalFaviconCache() override { m_icons.clear(); }

    void setCookie(const QString& url, const QNetworkCookie& cookie,
                   std::function<void(bool)> finished) override;
    void deleteCookie(const QString& url, const QString& name, std::function<void(int)> finished) override;
    void retrieveCookie(const QString& url,
                        std::function<void(const QList<QNetworkCookie>&)> finished) override;
    void clearCookie() override;
    void setAutoAttachAuthCookies(bool on) override;
    void forbidLocalCookieDB() override { m_keepsNothing = true; }

    void startDownload(const QString& url) override;
    void setUpdateDownloadTaskCallback(Downloads::TaskCallback updated) override;
    void cancelDownloadTask(const QVector<int>& ids) override;
    void printToPDF(const KxWebViewPrintToPDFSettings& settings, const QString& path,
                    std::function<void(const QString&, bool)> finished) override;
    // Uses the default settings and passes an empty function, so the caller isn't told whether
    // printing succeeded.
    void printToPDF(const QString& path) override { printToPDF({}, path, {}); }

    void setZoomLevel(float level) override;
    double getZoomLevel() override;
    bool setWindowBackgroundColor(int red, int green, int blue) override;
    void disableScrollBar(bool disable) override;
    void disableXScrollBar(bool disable) override;
    void disableYScrollBar(bool disable) override;
    void findText(int id, const QString& text, bool forward, bool matchCase, bool findNext) override;
    void stopFinding(bool clearSelection) override;
    void fullScreen(bool on) override;
    // Covers both ways to be full screen: the state set by the host or page, and a window that was
    // full screen before the page asked and is left alone meanwhile.
    bool isFullScreen() const override { return m_isFullScreen || m_isWindowKept; }
    void interceptFullScreenModeChange(bool on) override { m_wishes.interceptsFullScreen = on; }
    void setPopupPolicy(KxWebViewPopupPolicy policy) override { m_wishes.popups = policy; }
    void setPopupWinPresetSize(const QSize& size) override { m_wishes.popupSize = size; }
    // Writes straight into the rules of m_events, so it needs no browser. The other setters here
    // that use rules() work in the same way.
    void interceptLinkClickedOnMainFrame(bool on) override { m_events->rules().interceptsLinks = on; }
    void setFocusPolicy(KxWebViewFocusPolicy policy) override;
    void focusInWebView(bool hasFocus) override;
    void sendMouseMoveEvent(int x, int y, int modifiers) override;
    void enableMediaPermissions(bool on) override { m_events->rules().media.isOn = on; }
    void enableAllMediaPermissions(bool on) override { m_events->rules().media.allowAll(on); }
    bool setMediaPermissions(int id, bool allow, uint permissions) override
    {
        return m_events->setMediaPermissions(id, allow, permissions);
    }
    void setEnableDrag(bool on) override { m_events->rules().isDragEnabled = on; }
    void addDragArea(const QRect& area) override { m_dragging.addArea(area); }
    void addBlackDragArea(const QRect& area) override { m_dragging.addHole(area); }
    // Areas and holes have separate clearing functions, so a view that gets a new user needs both
    // calls.
    void clearDragArea() override { m_dragging.clearAreas(); }
    void clearBlackDragArea() override { m_dragging.clearHoles(); }
    bool isInDragArea(const QPoint& position) override { return m_dragging.isIn(position); }
    bool isDragging() override { return m_dragging.isMoving(); }
    QPoint deltaDragPos() override { return m_dragging.lastMove(); }

    KxWebViewRenderProcessAbnormalTermination getRenderProcessAbnormalTerminationStatus() override;
    // Gives the native window that the widget is drawn in, which can belong to an ancestor. Unlike
    // winId(), this doesn't force the widget to get a native window of its own.
    WId getCefContainerHandle() override { return effectiveWinId(); }
    void showWebDebugger() override;
    void closeWebDebugger() override;
    void inspectElement(const QPoint& position) override;
    bool hasWebPageDebugger() override;
    QVariantMap getBrowserTraceInfo() override;
    // A second value for the same key replaces the first.
    void setBrowserTraceInfo(const QString& key, const QVariant& value) override { m_trace[key] = value; }
    void showExceptionClose(bool show) override;

protected:
    void resizeEvent(QResizeEvent* event) override;

private:
    void closeBrowser();
    void loadAgain();
    void makeContext(const QString& cachePath);
    // Borrowed from m_events and read anew on each call. Don't keep the pointer beyond the call,
    // because the browser can end in between.
    IJSApiCefBrowser* browser() const { return m_events->browser(); }
    void load(const QString& url, std::function<void(IJSApiCefFrame&)> start);
    void attachAccountCookies();

    // Fixed for the life of the view, so it must be given to the constructor.
    const KxWebViewCefJsApiFlag m_jsApi;
    // The pointer itself is const, so the same events object serves the view throughout, including
    // while there is no browser.
    const kbase::xo_comptr<kbase::KComObject<BrowserEvents>> m_events;
    Wishes m_wishes;
    Downloads m_downloads;
    CustomSchemes m_schemes;
    LocalResources m_resources;
    // Consulted for favicon requests alone, and before m_resources.
    LocalResources m_icons;
    PageDragging m_dragging;
    QPointer<QObject> m_object;
    KCefBrowserExceptionView* m_exception = nullptr;
    // The key is the host's own name for the script, without the prefix that the engine's copy
    // carries. The scripts stay here while there is no page.
    QMap<QString, QWebEngineScript> m_injectedScripts;
    QString m_navigateUrl;
    QString m_browserGroupName;
    QString m_cachePath;
    QString m_error;
    // A null icon stands for "no icon" and makes favicons() return an empty list.
    QIcon m_favicon;
    QVariantMap m_trace;
    // Negative as long as no abnormal end has been recorded.
    int m_terminationStatus = -1;
    double m_zoomLevel = 0; // the zoom level for a browser that doesn't exist yet
    // A colour as qRgb() packs it, with the alpha byte set to 255. Black is therefore 0xff000000,
    // and 0 can't come from setWindowBackgroundColor().
    quint32 m_background = 0;
    bool m_isFullScreen = false;
    // Tells the page's first request for full screen from a repeated one, so that m_isWindowKept
    // is decided once.
    bool m_hasPageFullScreen = false;
    bool m_isWindowKept = false; // whether the window was full screen before the page requested it
    bool m_isLastRequestForm = false;
    bool m_isFormOfPage = false; // whether the page can be the answer to a form
    bool m_ignoresCertificateErrors = false;
    bool m_allowsAllOrigins = false;
    bool m_hasAccountCookies = false;
    bool m_keepsNothing = false;
    bool m_watchesResources = false;
    bool m_hasExceptionClose = false;
};
