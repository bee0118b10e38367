#pragma once

#include "web/engine/KxWebViewJsApiRunner.h"

#include <QIcon>
#include <QNetworkCookie>
#include <QNetworkProxy>
#include <QSharedPointer>

class IKxWebView;
class KxAbstractWebViewContainer;

// A web view: what every feature shows its pages with. It belongs to the parent widget, owns the engine's
// part that does the work, and adds what is the suite's own: who is signed in, the language, the folder for
// the cache, and how long everything took. Types that no engine has give a web view that does nothing.
//
// A program with web views sets Qt::AA_ShareOpenGLContexts before it creates the application object, so that
// the graphics card draws the pages.
class CORVANE_EXPORT KxWebViewContainer : public KxWebViewJsApiRunner
{
    Q_OBJECT

public:
    // Pages get the JavaScript core's namespaces unless the flag says none. The scheme isn't used.
    KxWebViewContainer(QWidget* parent, KxWebViewImplementationType type, const QString& appId,
                       KxWebViewCefJsApiFlag jsApi, const QString& imageScheme);
    ~KxWebViewContainer() override;

    // Another view of the page that shares its session; null where the engine can't.
    KxWebViewContainer* clone(QWidget* parent, const QUrl& url, const QString& appId,
                              KxWebViewLinkClickPolicy links, KxWebViewCustomHeaderPolicy headers,
                              KxWebViewFocusPolicy focus, KxWebViewCefJsApiFlag jsApi);

    KxAbstractWebViewContainer* getPrivate() const;
    QObject* getPrivateObject() const;
    KxWebViewProfile* getProfile() const override;

    // The browser comes a little later, with browserCreated() or sigBrowserCreated().
    void createBrowser(const QString& url);
    void createBrowser(const QString& url, KxWebViewLinkClickPolicy links,
                       KxWebViewCustomHeaderPolicy headers, const QNetworkProxy& proxy,
                       const QString& cachePath, const QString& secondPath);
    void createBrowser(const QString& url, KxWebViewLinkClickPolicy links,
                       KxWebViewCustomHeaderPolicy headers, bool flag);
    void createBrowser(const QUrl& url, KxWebViewLinkClickPolicy links, KxWebViewCustomHeaderPolicy headers,
                       const QNetworkProxy& proxy, const QString& cachePath, const QString& secondPath);

    void loadURL(const QUrl& url);
    void loadURL(const KxWebViewClickedContext& context);
    void loadEncodedURL(const QUrl& url);
    void loadURLWithoutHistory(const QString& url);
    void reload(bool ignoresCache);

    // The last part of the cache folder's path.
    void setCacheName(const QString& name);
    void setVekExtensionInfo(const QString& name, const QString& information);
    using KxWebViewJsApiRunner::setJavaScriptObject;
    void setJavaScriptObject(QObject* object) override;
    void setWebViewParent(QWidget* parent);
    void setOnCustomHeaderHandler(std::function<void(const QUrl&, QMap<QString, QString>&)> handler);
    // Sets whether the suite's own services learn who is signed in.
    void enableUseCookie(bool on);
    void setAllowVekDevCookie(bool allow);
    // Without it pages have no context menu.
    void enableContextMenu();
    using KxWebViewJsApiRunner::setBrowserTraceInfo;
    void setBrowserTraceInfo(KxWebViewStartTrace kind, qint64 time);

    static bool isEnableWebDebug();
    // Never: no engine of today plays its films.
    static bool isPepflashPlayerInstalled(bool recheck);

    // As KxAbstractWebViewContainer has them.
    KxWebViewImplementationType getImplementationType() override;
    KxWebViewCefCoreType getCefCoreType();
    QWidget* getWebView() override;
    IKxWebView* getWebInterface();
    void loadRequest(const QUrl& url, const QMap<QString, QString>& headers, const QList<QByteArray>& body);
    void refresh() override;
    void loadString(const QString& html, const QString& url);
    void stopLoad();
    bool isLoading();
    bool isBrowserCreated();
    QUrl getMainFrameLoadedUrl() override;
    QUrl getMainFrameScriptUrl() override;
    QUrl getMainFrameNavigateUrl();
    QString title();
    QList<QIcon> favicons();
    bool canGoBack();
    bool canGoForward();
    void goBack();
    void goForward();
    void setErrorPage(const QString& url);
    QString getCurrentErrorMessage();
    void setPage(QObject* page);
    void destroyLater();
    void setJavaScriptObject(const QString& name, QObject* object) override;
    void executeJavaScript(const QString& script) override;
    bool addJsInjectInfo(const QString& name, const QString& script, const QString& url, bool isMainFrameOnly,
                         const QStringList& allowed, const QStringList& refused) override;
    bool removeJsInjectInfo(const QString& name);
    void clearAllJsInjectInfo();
    void setWebViewApiIntegrity(WebContainerApiIntegrity integrity);
    // Has no effect, as the proxy of createBrowser(): the engine has one proxy for all pages, that of the
    // program.
    void setProxy(const QNetworkProxy& proxy);
    void setIgnoreSSLError(bool ignore);
    void setHttpCors(bool on);
    // Lets pages of this machine read the answers of all servers. The engine can't do that for pages of a
    // server.
    void setAccessControlAllowAllOrigin(bool allow);
    void setEnableHttpsIntercept(bool on);
    void setMainResourceVerification(bool on);
    void setUserAgent(const QString& userAgent);
    QString getUserAgent();
    void setCustomHeaders(const QVariantMap& headers);
    void addReliableProtocol(const QString& scheme);
    void setReliableProtocolShowWindowMode(const QString& scheme, int mode);
    bool isReliableProtocol(const QString& scheme) override;
    // The handler answers what this view's pages ask for under the scheme. Scripts of pages from elsewhere
    // can only read that when the scheme was added before the program's first browser.
    void addCustomScheme(const KxWebViewScheme& scheme) override;
    // Pages get this in place of what servers have: pairs of an http or https address, whose query doesn't
    // count, and a function, a file's path or a qrc: address. False when one can't be used; the others count.
    bool addLocalResourceCache(const QList<QPair<QString, KxWebViewResourceProvider>>& providers);
    bool addLocalResourceCache(const QList<QPair<QString, QString>>& paths,
                               KxWebViewResourceProviderType type);
    // Only the addresses count. False when there was nothing for one of them.
    bool removeLocalResourceCache(const QList<QPair<QString, QString>>& paths);
    void clearLocalResourceCache();
    // The same for the icons of pages, from files.
    void addLocalFaviconCache(const QList<QPair<QString, QString>>& paths);
    void removeLocalFaviconCache(const QList<QPair<QString, QString>>& paths);
    void clearLocalFaviconCache();
    void setCookie(const QString& url, const QNetworkCookie& cookie, std::function<void(bool)> finished);
    void setCookieAfterDelete(const QString& url, const QNetworkCookie& cookie);
    void deleteCookie(const QString& url, const QString& name, std::function<void(int)> finished);
    void retrieveCookie(const QString& url, std::function<void(const QList<QNetworkCookie>&)> finished);
    void clearCookie();
    void setAutoAttachAuthCookies(bool on);
    void forbidLocalCookieDB();
    void startDownload(const QString& url);
    void printToPDF(const KxWebViewPrintToPDFSettings& settings, const QString& path,
                    std::function<void(const QString&, bool)> finished);
    void printToPDF(const QString& path);
    void setVisible(bool visible);
    void setWebWidgetSize(const QSize& size);
    void resizeBrowser(const QSize& size);
    void setPopupWinPresetSize(const QSize& size);
    void setEnableCompensateSize(bool on);
    void setZoomLevel(float level);
    double getZoomLevel();
    bool setWindowBackgroundColor(int red, int green, int blue);
    void disableScrollBar(bool disable);
    void disableXScrollBar(bool disable);
    void disableYScrollBar(bool disable);
    void findText(int id, const QString& text, bool forward, bool matchCase, bool findNext);
    void stopFinding(bool clearSelection);
    void fullScreen(bool on) override;
    bool isFullScreen() const;
    void interceptFullScreenModeChange(bool intercept);
    void setPopupPolicy(KxWebViewPopupPolicy policy);
    void interceptLinkClickedOnMainFrame(bool intercept);
    void setFocusPolicy(KxWebViewFocusPolicy policy);
    void focusInWebView(bool hasFocus) override;
    bool getIsPageKeyPressed();
    void sendMouseMoveEvent(int x, int y, int modifiers);
    // Has no effect: pages get the mouse from the window system.
    void handlerMouseEventForLinux(const QString& event);
    // Has no effect: the engine paints a page while it is visible.
    void enablePaint(bool on);
    // A close button on what stands in the place of a page whose browser or process has ended. The signal
    // exceptionViewClose() of getPrivate() tells that it was clicked.
    void showExceptionClose(bool show);
    void enableMediaPermissions(bool on);
    void enableAllMediaPermissions(bool on);
    bool setMediaPermissions(int id, bool allow, uint permissions);
    void setEnableDrag(bool on);
    void addDragArea(const QRect& area) override;
    void addBlackDragArea(const QRect& area);
    void clearDragArea() override;
    void clearBlackDragArea();
    bool isInDragArea(const QPoint& position);
    void setRendererCreationTimeoutMS(int milliseconds);
    // Has no effect: the engine decides how many processes pages have.
    void setMaxRenderProcessCnt(int count);
    KxWebViewRenderProcessAbnormalTermination getRenderProcessAbnormalTerminationStatus();
    // Has no effect: KCefViewWidget watches for the key that ends the program.
    void enableForceQuitIntercept(bool on);
    // Has no effect: the engine decides how it draws.
    void setOsrEnable(bool on);
    // Has no effect: the engine has one kind of widget.
    void setUseQOsrWidget(bool on);
    void setScreenMode(bool on);
    void setDontUseGdiplus(bool on);
    void setCreateByTempWind(bool on);
    WId getCefContainerHandle();
    void showWebDebugger() override;
    void closeWebDebugger();
    void inspectElement(const QPoint& position);
    bool hasWebPageDebugger();
    void notify(const KxWebViewNotify& message);
    void setAppID(const QString& appId) override;
    QString getAppID() override;
    void setBrowserGroupName(const QString& name);
    QVariantMap getBrowserTraceInfo() override;
    void setBrowserTraceInfo(const QString& key, const QVariant& value) override;
    bool setBrowserTraceId(const QMap<QString, QString>& ids) override;
    QVariantMap getBrowserTraceId() override;
    void setReportRate(KxWebViewPerfReportRate rate);

Q_SIGNALS:
    void browserCreated();
    void sigBrowserCreated(int browserId);
    void loadStart(KxWebViewFrame* frame);
    void loadStarted();
    void loadFinished(bool ok);
    void loadFinishedWithCode(const QUrl& url, int code);
    void loadFinishedWithDetail(bool isMainFrame, qint64 frameId, const QString& url, int code);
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
    // The page opens a window. Who sets the flag gets it as a web view of his own with
    // newBrowserWindowCreated(), to show and to delete.
    void checkIsNewBrowserWindowCreated(bool& isCreated);
    void newBrowserWindowCreated(int browserId, KxWebViewContainer* container);
    void windowDestroying();
    void loadError(const QString& url, const QString& text, int code, bool& isHandled);
    void sigLoadError(bool isMainFrame, qint64 frameId, const QString& url, const QString& text, int code);
    void consoleMessage(const QString& message, const QString& source, int line);
    void openURLFromTab(const KxWebViewOpenURLContext& context, bool& isHandled);
    void beforeBrowser(bool& isIntercepted, const QString& url);
    // Of the page, with the server's status or the engine's code, and of elements that miss their resource,
    // with -2. What scripts fail to fetch stays between them and the server.
    void resourceLoadError(const QString& url, int code);
    void fullScreenModeChange(bool on);
    void sigWebFocusOut();
    void interceptBrowser(bool& isIntercepted, const KxWebViewInterceptBrowserData& data);
    void resourceRedirect(const QString& url);
    void notifyMouseDown();
    // Of the page and its frames; where their parts are led nobody learns.
    void resourceRedirect(const QUrl& url);
    // The page has come, or a part of it. Parts are told of when the page is idle, from the first page on
    // that is loaded after somebody has connected to this signal or to resourceLoadError; of what other
    // servers send only elements know that it came, not scripts and style sheets.
    void resourceResponse(const QUrl& url);
    void requestMediaAccessPermission(bool isMainFrame, qint64 frameId, const QString& origin,
                                      uint permissions, int requestId);
    void browserException(int kind);

protected:
    // Adds headers to a request, where no handler is set.
    virtual void onCustomHeader(const QUrl& url, QMap<QString, QString>& headers);
    void connectNotify(const QMetaMethod& signal) override;

private:
    friend class KxAbstractWebViewContainer;

    KxWebViewContainer(QWidget* parent, std::unique_ptr<KxAbstractWebViewContainer> implementation,
                       const QString& appId);
    void init(std::unique_ptr<KxAbstractWebViewContainer> implementation);
    void relaySignals();
    QString getCachePath() const;
    void onBeforeBrowser(bool& isIntercepted, const QString& url);
    void onBeforeContextMenu(const KxWebViewContextParams& parameters, KxWebViewContextModel& model);
    void onBrowserCreated(int browserId);
    void onNewBrowserWindowCreated(int browserId, KxWebViewContainer* window);

    struct Private;
    const std::unique_ptr<Private> d;
};
