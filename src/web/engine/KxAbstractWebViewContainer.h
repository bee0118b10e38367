#pragma once

#include "platform/Export.h"
#include "web/engine/IKxWebView.h"

#include <QNetworkProxy>
#include <QSharedPointer>

class KxWebViewContainer;

// The browser engine's part of a web view, owned by KxWebViewContainer. GUI thread only. Operations that an
// engine doesn't override go to its getWebInterface(); without one they have no effect. Signals with a
// reference are delivered immediately, so that their receivers can change it.
class CORVANE_EXPORT KxAbstractWebViewContainer : public QObject
{
    Q_OBJECT

public:
    using CustomHeaderHandler = std::function<void(const QUrl&, QMap<QString, QString>&)>;

    explicit KxAbstractWebViewContainer(QWidget* parent = nullptr);
    ~KxAbstractWebViewContainer() override;

    void setFacade(KxWebViewContainer* facade) { m_facade = facade; }
    KxWebViewContainer* facade() const { return m_facade; }
    void setOnCustomHeaderHandler(CustomHeaderHandler handler) { m_customHeaderHandler = std::move(handler); }

    virtual KxWebViewImplementationType getImplementationType() = 0;
    virtual KxWebViewCefCoreType getCefCoreType() = 0;
    // Called before a request is sent. Has the handler add headers, or the facade if no handler is set.
    virtual void OnCustomHeader(const QUrl& url, QMap<QString, QString>& headers);

public: // Pages
    virtual void initialWebView(const QUrl& /*url*/, KxWebViewLinkClickPolicy /*links*/,
                                KxWebViewCustomHeaderPolicy /*headers*/, const QNetworkProxy& /*proxy*/,
                                const QString& /*cachePath*/, const QString& /*secondPath*/)
    {}
    virtual void initialWebView(const QString& /*url*/, KxWebViewLinkClickPolicy /*links*/,
                                KxWebViewCustomHeaderPolicy /*headers*/, const QNetworkProxy& /*proxy*/,
                                const QString& /*cachePath*/, const QString& /*secondPath*/)
    {}
    virtual void initialWebView(const QString& /*url*/, KxWebViewLinkClickPolicy /*links*/,
                                KxWebViewCustomHeaderPolicy /*headers*/, bool /*flag*/)
    {}
    virtual QWidget* getWebView() { return {}; }
    virtual IKxWebView* getWebInterface() const { return {}; }
    virtual void loadURL(const KxWebViewClickedContext& context) { view().loadUrl(context.url); }
    virtual void loadURL(const QUrl& url) { view().loadUrl(url.toString()); }
    virtual void loadEncodedURL(const QUrl& url) { view().loadUrl(QString::fromLatin1(url.toEncoded())); }
    virtual void loadRequest(const QUrl& url, const QMap<QString, QString>& headers,
                             const QList<QByteArray>& body)
    {
        view().loadRequest(url, headers, body);
    }
    virtual void loadURLWithoutHistory(const QString& url) { view().loadUrlWithoutHistory(url); }
    virtual void refresh() { loadEncodedURL(getMainFrameLoadedUrl()); }
    virtual void reload(bool ignoresCache) { view().reload(ignoresCache); }
    virtual void loadString(const QString& html, const QString& url) { view().loadString(html, url); }
    virtual void stopLoad() { view().stopLoad(); }
    virtual bool isLoading() { return view().isLoading(); }
    virtual bool isBrowserCreated() { return view().isBrowserCreated(); }
    virtual QUrl getMainFrameLoadedUrl() { return view().getMainFrameLoadedUrl(); }
    virtual QUrl getMainFrameScriptUrl() { return view().getMainFrameScriptUrl(); }
    virtual QUrl getMainFrameNavigateUrl() { return view().getMainFrameNavigateUrl(); }
    virtual QString title() { return view().title(); }
    virtual QList<QIcon> favicons() { return view().favicons(); }
    virtual bool canGoBack() { return view().canGoBack(); }
    virtual bool canGoForward() { return view().canGoForward(); }
    virtual void goBack() { view().goBack(); }
    virtual void goForward() { view().goForward(); }
    virtual void setErrorPage(const QString& /*url*/) {}
    virtual QString getCurrentErrorMessage() { return view().getCurrentErrorMessage(); }
    virtual void setPage(QObject* /*page*/) {}
    virtual void destroyLater() { view().destroyLater(); }

public: // Scripts
    virtual void setJavaScriptObject(const QString& name, QObject* object);
    virtual void executeJavaScript(const QString& script) { view().executeJavaScript(script); }
    virtual bool addJsInjectInfo(const QString& name, const QString& script, const QString& url,
                                 bool isMainFrameOnly, const QStringList& allowed, const QStringList& refused)
    {
        return view().addJsInjectInfo(name, script, url, isMainFrameOnly, allowed, refused);
    }
    virtual bool removeJsInjectInfo(const QString& name) { return view().removeJsInjectInfo(name); }
    virtual void clearAllJsInjectInfo() { view().clearAllJsInjectInfo(); }
    virtual void setWebViewApiIntegrity(WebContainerApiIntegrity /*integrity*/) {}
    virtual void setVekExtensionInfo(const QString& /*name*/, const QString& /*information*/) {}

public: // Requests
    virtual void setProxy(const QNetworkProxy& /*proxy*/) {}
    virtual void setIgnoreSSLError(bool ignore) { view().setIgnoreSSLError(ignore); }
    virtual void setHttpCors(bool /*on*/) {}
    virtual void setAccessControlAllowAllOrigin(bool allow) { view().setAccessControlAllowAllOrigin(allow); }
    virtual void setEnableHttpsIntercept(bool /*on*/) {}
    virtual void setMainResourceVerification(bool /*on*/) {}
    virtual void setUserAgent(const QString& /*userAgent*/) {}
    virtual QString getUserAgent() { return {}; }
    virtual void setCustomHeaders(const QVariantMap& headers) { view().setCustomHeaders(headers); }
    virtual void addReliableProtocol(const QString& scheme) { view().addReliableProtocol(scheme); }
    virtual void setReliableProtocolShowWindowMode(const QString& /*scheme*/, int /*mode*/) {}
    virtual bool isReliableProtocol(const QString& scheme) { return view().isReliableProtocol(scheme); }
    // Also reports the parts of pages, such as images, from the next page on. This slows each page down a
    // little.
    virtual void watchResources() { view().watchResources(); }
    virtual void addCustomScheme(const KxWebViewScheme& scheme) { view().addCustomScheme(scheme); }
    virtual bool addLocalResourceCache(const QList<QPair<QString, KxWebViewResourceProvider>>& providers)
    {
        return view().addLocalResourceCache(providers);
    }
    virtual bool addLocalResourceCache(const QList<QPair<QString, QString>>& paths,
                                       KxWebViewResourceProviderType type)
    {
        return view().addLocalResourceCache(paths, type);
    }
    virtual bool removeLocalResourceCache(const QList<QPair<QString, QString>>& paths)
    {
        return view().removeLocalResourceCache(paths);
    }
    virtual void clearLocalResourceCache() { view().clearLocalResourceCache(); }
    virtual void addLocalFaviconCache(const QList<QPair<QString, QString>>& paths)
    {
        view().addLocalFaviconCache(paths);
    }
    virtual void removeLocalFaviconCache(const QList<QPair<QString, QString>>& paths)
    {
        view().removeLocalFaviconCache(paths);
    }
    virtual void clearLocalFaviconCache() { view().clearLocalFaviconCache(); }

public: // Cookies
    virtual void setCookie(const QString& url, const QNetworkCookie& cookie,
                           std::function<void(bool)> finished)
    {
        view().setCookie(url, cookie, std::move(finished));
    }
    virtual void setCookieAfterDelete(const QString& /*url*/, const QNetworkCookie& /*cookie*/) {}
    virtual void deleteCookie(const QString& url, const QString& name, std::function<void(int)> finished)
    {
        view().deleteCookie(url, name, std::move(finished));
    }
    virtual void retrieveCookie(const QString& url,
                                std::function<void(const QList<QNetworkCookie>&)> finished)
    {
        view().retrieveCookie(url, std::move(finished));
    }
    virtual void clearCookie() { view().clearCookie(); }
    virtual void setAutoAttachAuthCookies(bool on) { view().setAutoAttachAuthCookies(on); }
    virtual void forbidLocalCookieDB() { view().forbidLocalCookieDB(); }
    virtual void setCacheName(const QString& /*name*/) {}

public: // Downloads and printing
    virtual void startDownload(const QString& url) { view().startDownload(url); }
    virtual void setUpdateDownloadTaskCallback(std::function<void(const KxWebViewDownloadTaskInfo&)> updated)
    {
        view().setUpdateDownloadTaskCallback(std::move(updated));
    }
    virtual void cancelDownloadTask(const QVector<int>& ids) { view().cancelDownloadTask(ids); }
    virtual void printToPDF(const KxWebViewPrintToPDFSettings& settings, const QString& path,
                            std::function<void(const QString&, bool)> finished)
    {
        view().printToPDF(settings, path, std::move(finished));
    }
    virtual void printToPDF(const QString& path) { view().printToPDF(path); }

public: // Appearance and behaviour
    virtual void setWebViewParent(QWidget* parent);
    virtual void setVisible(bool /*visible*/) {}
    virtual void setWebWidgetSize(const QSize& /*size*/) {}
    virtual void resizeBrowser(const QSize& /*size*/) {}
    virtual void setPopupWinPresetSize(const QSize& size) { view().setPopupWinPresetSize(size); }
    virtual void setEnableCompensateSize(bool /*on*/) {}
    virtual void setZoomLevel(float level) { view().setZoomLevel(level); }
    virtual double getZoomLevel() { return view().getZoomLevel(); }
    virtual bool setWindowBackgroundColor(int red, int green, int blue)
    {
        return view().setWindowBackgroundColor(red, green, blue);
    }
    virtual void disableScrollBar(bool disable) { view().disableScrollBar(disable); }
    virtual void disableXScrollBar(bool disable) { view().disableXScrollBar(disable); }
    virtual void disableYScrollBar(bool disable) { view().disableYScrollBar(disable); }
    virtual void findText(int id, const QString& text, bool forward, bool matchCase, bool findNext)
    {
        view().findText(id, text, forward, matchCase, findNext);
    }
    virtual void stopFinding(bool clearSelection) { view().stopFinding(clearSelection); }
    virtual void fullScreen(bool on) { view().fullScreen(on); }
    virtual bool isFullScreen() const { return view().isFullScreen(); }
    virtual void interceptFullScreenModeChange(bool intercept)
    {
        view().interceptFullScreenModeChange(intercept);
    }
    virtual void setPopupPolicy(KxWebViewPopupPolicy policy) { view().setPopupPolicy(policy); }
    virtual void interceptLinkClickedOnMainFrame(bool intercept)
    {
        view().interceptLinkClickedOnMainFrame(intercept);
    }
    virtual void setFocusPolicy(KxWebViewFocusPolicy policy) { view().setFocusPolicy(policy); }
    virtual void focusInWebView(bool hasFocus) { view().focusInWebView(hasFocus); }
    virtual bool getIsPageKeyPressed() { return {}; }
    virtual void sendMouseMoveEvent(int x, int y, int modifiers)
    {
        view().sendMouseMoveEvent(x, y, modifiers);
    }
    virtual void handlerMouseEventForLinux(const QString& /*event*/) {}
    virtual void enablePaint(bool on) { view().enablePaint(on); }
    virtual void showExceptionClose(bool show) { view().showExceptionClose(show); }
    virtual void enableMediaPermissions(bool on) { view().enableMediaPermissions(on); }
    virtual void enableAllMediaPermissions(bool on) { view().enableAllMediaPermissions(on); }
    virtual bool setMediaPermissions(int id, bool allow, uint permissions)
    {
        return view().setMediaPermissions(id, allow, permissions);
    }

public: // Dragging
    virtual void setEnableDrag(bool on) { view().setEnableDrag(on); }
    virtual void addDragArea(const QRect& area) { view().addDragArea(area); }
    virtual void addBlackDragArea(const QRect& area) { view().addBlackDragArea(area); }
    virtual void clearDragArea() { view().clearDragArea(); }
    virtual void clearBlackDragArea() { view().clearBlackDragArea(); }
    virtual bool isInDragArea(const QPoint& position) { return view().isInDragArea(position); }
    virtual bool isInBlackDragArea(const QPoint& /*position*/) { return {}; }
    virtual bool isDragging() { return view().isDragging(); }
    virtual QPoint deltaDragPos() { return view().deltaDragPos(); }

public: // The engine
    virtual KxAbstractWebViewContainer* clone(QWidget* /*parent*/, const QUrl& /*url*/,
                                              KxWebViewLinkClickPolicy /*links*/,
                                              KxWebViewCustomHeaderPolicy /*headers*/,
                                              KxWebViewFocusPolicy /*focus*/, KxWebViewCefJsApiFlag /*jsApi*/)
    {
        return {};
    }
    virtual void setRendererCreationTimeoutMS(int /*milliseconds*/) {}
    virtual void setMaxRenderProcessCnt(int /*count*/) {}
    virtual KxWebViewRenderProcessAbnormalTermination getRenderProcessAbnormalTerminationStatus()
    {
        return view().getRenderProcessAbnormalTerminationStatus();
    }
    virtual void enableForceQuitIntercept(bool /*on*/) {}
    virtual void setOsrEnable(bool /*on*/) {}
    virtual void setUseQOsrWidget(bool /*on*/) {}
    virtual void setScreenMode(bool /*on*/) {}
    virtual void setDontUseGdiplus(bool /*on*/) {}
    virtual void setCreateByTempWind(bool /*on*/) {}
    virtual WId getCefContainerHandle() { return view().getCefContainerHandle(); }
    virtual void showWebDebugger() { view().showWebDebugger(); }
    virtual void closeWebDebugger() { view().closeWebDebugger(); }
    virtual void inspectElement(const QPoint& position) { view().inspectElement(position); }
    virtual bool hasWebPageDebugger() { return view().hasWebPageDebugger(); }
    virtual void notify(const KxWebViewNotify& /*message*/) {}

public: // Identity and measurements
    virtual void setAppID(const QString& /*appId*/) {}
    virtual QString getAppID() { return {}; }
    virtual void setBrowserGroupName(const QString& name) { view().setBrowserGroupName(name); }
    virtual QString getBrowserGroupName() { return {}; }
    virtual QVariantMap getBrowserTraceInfo() { return view().getBrowserTraceInfo(); }
    virtual void setBrowserTraceInfo(const QString& key, const QVariant& value)
    {
        view().setBrowserTraceInfo(key, value);
    }
    virtual bool setBrowserTraceId(const QMap<QString, QString>& /*ids*/) { return {}; }
    virtual QVariantMap getBrowserTraceId() { return {}; }
    virtual void setReportRate(KxWebViewPerfReportRate /*rate*/) {}

Q_SIGNALS:
    void browserCreated();
    void sigBrowserCreated(int browserId);
    void loadStart(KxWebViewFrame* frame);
    void loadStarted();
    void loadFinished(bool ok);
    void loadFinishedWithCode(const QUrl& url, int code);
    void loadFinishedWithDetail(bool isMainFrame, qint64 frameId, const QString& url, int code);
    void pageStayed();
    void linkClicked(const KxWebViewClickedContext& context);
    void chromeWidgetWinMessage(uint window, uint message, uint wParam, uint lParam);
    void renderProcAbnormalTerminate(KxWebViewRenderProcessAbnormalTermination status);
    void cefPopupWindow(const KxWebViewClickedContext& context);
    void titleChanged(const QString& title);
    void faviconChange(const QList<QIcon>& icons);
    void addressChange(const QString& url);
    void javascriptException(const KxWebViewJavaScriptException& exception);
    void beforeDownload(const KxWebViewDownloadItem& item, const QString& suggestedName,
                        QSharedPointer<KxWebViewBeforeDownloadCallback> callback);
    void downloadUpdated(const KxWebViewDownloadItem& item,
                         QSharedPointer<KxWebViewDownloadItemCallback> callback);
    void dragEnter(const QStringList& files);
    void findResultUpdated(int id, int count, const QRect& selection, int current, bool isFinal);
    void preKeyBoardEvent(int modifiers, int keyCode, int type);
    void keyBoardEvent(int modifiers, int keyCode, int type);
    void beforeContextMenu(const KxWebViewContextParams& parameters, KxWebViewContextModel& model);
    void runContextMenu(const KxWebViewContextParams& parameters, KxWebViewContextModel& model,
                        KxWebViewContextCallback& callback);
    void contextMenuCommand(const KxWebViewContextParams& parameters, int command, int flags,
                            bool& isHandled);
    void checkIsNewBrowserWindowCreated(bool& isCreated);
    void newBrowserWindowCreated(int browserId, KxWebViewContainer* container);
    void windowDestroying();
    void loadError(const QString& url, const QString& text, int code, bool& isHandled);
    void sigLoadError(bool isMainFrame, qint64 frameId, const QString& url, const QString& text, int code);
    void consoleMessage(const QString& message, const QString& source, int line);
    void openURLFromTab(const KxWebViewOpenURLContext& context, bool& isHandled);
    void beforeBrowser(bool& isIntercepted, const QString& url);
    void resourceLoadError(const QString& url, int code);
    void fullScreenModeChange(bool on);
    void sigWebFocusOut();
    void interceptBrowser(bool& isIntercepted, const KxWebViewInterceptBrowserData& data);
    void resourceRedirect(const QString& url);
    void notifyMouseDown();
    void resourceRedirect(const QUrl& url);
    void resourceResponse(const QUrl& url);
    void requestMediaAccessPermission(bool isMainFrame, qint64 frameId, const QString& origin,
                                      uint permissions, int requestId);
    void browserException(int kind);
    void exceptionViewClose();

protected:
    // Returns getWebInterface(), or a view that does nothing if that is null.
    IKxWebView& view() const;

private:
    KxWebViewContainer* m_facade = nullptr;
    CustomHeaderHandler m_customHeaderHandler;
};
