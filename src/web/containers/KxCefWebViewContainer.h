#pragma once

#include "web/engine/KxAbstractWebViewContainer.h"

#include <memory>

class IJSApiCefRequest;

// The engine's part of a web view, over the web-view library. It adds headers to requests, shows the error
// page in place of a page that fails, and gives copies of a page to new containers. Without the library it
// does nothing.
class CORVANE_EXPORT KxCefWebViewContainer : public KxAbstractWebViewContainer
{
    Q_OBJECT

public:
    KxCefWebViewContainer(QWidget* parent, KxWebViewCefJsApiFlag jsApi);
    ~KxCefWebViewContainer() override;

    // The container that waits for the page that is opened under this name; null when none does.
    static KxCefWebViewContainer* findClonedContainer(const QString& name);

    KxWebViewImplementationType getImplementationType() override { return KxWebView_Cef; }
    KxWebViewCefCoreType getCefCoreType() override { return KxWebViewCore_Cef; }
    void OnCustomHeader(const QUrl& url, QMap<QString, QString>& headers) override;

    void initialWebView(const QUrl& url, KxWebViewLinkClickPolicy links, KxWebViewCustomHeaderPolicy headers,
                        const QNetworkProxy& proxy, const QString& cachePath,
                        const QString& secondPath) override;
    void initialWebView(const QString& url, KxWebViewLinkClickPolicy links,
                        KxWebViewCustomHeaderPolicy headers, const QNetworkProxy& proxy,
                        const QString& cachePath, const QString& secondPath) override;
    void initialWebView(const QString& url, KxWebViewLinkClickPolicy links,
                        KxWebViewCustomHeaderPolicy headers, bool flag) override;
    KxAbstractWebViewContainer* clone(QWidget* parent, const QUrl& url, KxWebViewLinkClickPolicy links,
                                      KxWebViewCustomHeaderPolicy headers, KxWebViewFocusPolicy focus,
                                      KxWebViewCefJsApiFlag jsApi) override;

    QWidget* getWebView() override;
    IKxWebView* getWebInterface() override;
    void setWebViewParent(QWidget* parent) override;
    void setWebWidgetSize(const QSize& size) override;
    void resizeBrowser(const QSize& size) override;

    void loadURL(const KxWebViewClickedContext& context) override;
    void loadURL(const QUrl& url) override;
    void loadEncodedURL(const QUrl& url) override;
    void loadURLWithoutHistory(const QString& url) override;
    void refresh() override;
    void setErrorPage(const QString& url) override;
    void setJavaScriptObject(const QString& name, QObject* object) override;
    void setCookieAfterDelete(const QString& url, const QNetworkCookie& cookie) override;
    void setUserAgent(const QString& userAgent) override;
    QString getUserAgent() override;

    void setAppID(const QString& appId) override;
    QString getAppID() override;
    void setBrowserGroupName(const QString& name) override;
    QString getBrowserGroupName() override;
    bool setBrowserTraceId(const QMap<QString, QString>& ids) override;
    QVariantMap getBrowserTraceId() override;

    void loadRequest(const QUrl& url, const QMap<QString, QString>& headers,
                     const QList<QByteArray>& body) override;
    void loadString(const QString& html, const QString& url) override;
    void reload(bool ignoresCache) override;
    void stopLoad() override;
    bool isLoading() override;
    bool isBrowserCreated() override;
    QUrl getMainFrameLoadedUrl() override;
    QUrl getMainFrameNavigateUrl() override;
    QString title() override;
    QList<QIcon> favicons() override;
    bool canGoBack() override;
    bool canGoForward() override;
    void goBack() override;
    void goForward() override;
    QString getCurrentErrorMessage() override;
    void destroyLater() override;

    void executeJavaScript(const QString& script) override;
    bool addJsInjectInfo(const QString& name, const QString& script, const QString& url, bool isMainFrameOnly,
                         const QStringList& allowed, const QStringList& refused) override;
    bool removeJsInjectInfo(const QString& name) override;
    void clearAllJsInjectInfo() override;

    void setIgnoreSSLError(bool ignore) override;
    void setAccessControlAllowAllOrigin(bool allow) override;
    void setCustomHeaders(const QVariantMap& headers) override;
    void addReliableProtocol(const QString& scheme) override;
    bool isReliableProtocol(const QString& scheme) override;
    void watchResources() override;
    void addCustomScheme(const KxWebViewScheme& scheme) override;
    bool addLocalResourceCache(const QList<QPair<QString, KxWebViewResourceProvider>>& providers) override;
    bool addLocalResourceCache(const QList<QPair<QString, QString>>& paths,
                               KxWebViewResourceProviderType type) override;
    bool removeLocalResourceCache(const QList<QPair<QString, QString>>& paths) override;
    void clearLocalResourceCache() override;
    void addLocalFaviconCache(const QList<QPair<QString, QString>>& paths) override;
    void removeLocalFaviconCache(const QList<QPair<QString, QString>>& paths) override;
    void clearLocalFaviconCache() override;

    void setCookie(const QString& url, const QNetworkCookie& cookie,
                   std::function<void(bool)> finished) override;
    void deleteCookie(const QString& url, const QString& name, std::function<void(int)> finished) override;
    void retrieveCookie(const QString& url,
                        std::function<void(const QList<QNetworkCookie>&)> finished) override;
    void clearCookie() override;
    void setAutoAttachAuthCookies(bool on) override;
    void forbidLocalCookieDB() override;

    void startDownload(const QString& url) override;
    void
    setUpdateDownloadTaskCallback(std::function<void(const KxWebViewDownloadTaskInfo&)> updated) override;
    void cancelDownloadTask(const QVector<int>& ids) override;
    void printToPDF(const KxWebViewPrintToPDFSettings& settings, const QString& path,
                    std::function<void(const QString&, bool)> finished) override;
    void printToPDF(const QString& path) override;

    void setZoomLevel(float level) override;
    double getZoomLevel() override;
    bool setWindowBackgroundColor(int red, int green, int blue) override;
    void disableScrollBar(bool disable) override;
    void disableXScrollBar(bool disable) override;
    void disableYScrollBar(bool disable) override;
    void findText(int id, const QString& text, bool forward, bool matchCase, bool findNext) override;
    void stopFinding(bool clearSelection) override;
    void fullScreen(bool on) override;
    bool isFullScreen() const override;
    void interceptFullScreenModeChange(bool intercept) override;
    void setPopupPolicy(KxWebViewPopupPolicy policy) override;
    void setPopupWinPresetSize(const QSize& size) override;
    void interceptLinkClickedOnMainFrame(bool intercept) override;
    void setFocusPolicy(KxWebViewFocusPolicy policy) override;
    void focusInWebView(bool hasFocus) override;
    void sendMouseMoveEvent(int x, int y, int modifiers) override;
    void enablePaint(bool on) override;
    void enableMediaPermissions(bool on) override;
    void enableAllMediaPermissions(bool on) override;
    bool setMediaPermissions(int id, bool allow, uint permissions) override;
    void setEnableDrag(bool on) override;
    void addDragArea(const QRect& area) override;
    void addBlackDragArea(const QRect& area) override;
    void clearDragArea() override;
    void clearBlackDragArea() override;
    bool isInDragArea(const QPoint& position) override;
    bool isDragging() override;
    QPoint deltaDragPos() override;

    KxWebViewRenderProcessAbnormalTermination getRenderProcessAbnormalTerminationStatus() override;
    WId getCefContainerHandle() override;
    void showWebDebugger() override;
    void closeWebDebugger() override;
    void inspectElement(const QPoint& position) override;
    bool hasWebPageDebugger() override;
    QVariantMap getBrowserTraceInfo() override;
    void setBrowserTraceInfo(const QString& key, const QVariant& value) override;
    void showExceptionClose(bool show) override;

private:
    IKxWebView& view() const;
    void applyPolicies(KxWebViewLinkClickPolicy links, KxWebViewCustomHeaderPolicy headers);
    void relaySignals();
    void followProxy();
    void updateProxySetting();
    void onBeforeResourceLoad(IJSApiCefRequest* request);
    void onLoadError(bool isMainFrame, qint64 frameId, const QString& url, const QString& text, int code);

    struct Private;
    const std::unique_ptr<Private> d;
};
