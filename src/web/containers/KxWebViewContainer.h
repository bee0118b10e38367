#pragma once

#include "web/engine/KxWebViewJsApiRunner.h"

#include <QIcon>
#include <QNetworkCookie>
#include <QNetworkProxy>
#include <QSharedPointer>

class IKxWebView;
class KxAbstractWebViewContainer;

// A web view, which all features use to show their pages. Owned by its parent widget. It owns the engine's
// part and adds what is specific to the suite: the session of the user, the language, the cache folder and
// time measurements. If there is no engine for the type, it does nothing. GUI thread only.
//
// Programs must set Qt::AA_ShareOpenGLContexts before they create the application object; otherwise pages are
// drawn without the graphics card. Sites show their dark design only if the environment variable
// QTWEBENGINE_CHROMIUM_FLAGS contains --force-dark-mode before the first browser is created.
class CORVANE_EXPORT KxWebViewContainer : public KxWebViewJsApiRunner
{
    Q_OBJECT

public:
    // Creates a web view. Its pages get the JavaScript core's namespaces unless jsApi is KxWebViewJsApi_None.
    // imageScheme isn't used.
    KxWebViewContainer(QWidget* parent, KxWebViewImplementationType type, const QString& appId,
                       KxWebViewCefJsApiFlag jsApi, const QString& imageScheme);
    ~KxWebViewContainer() override;

    // Creates another web view that shows url and shares this one's session. Returns null if the engine
    // doesn't support that.
    KxWebViewContainer* clone(QWidget* parent, const QUrl& url, const QString& appId,
                              KxWebViewLinkClickPolicy links, KxWebViewCustomHeaderPolicy headers,
                              KxWebViewFocusPolicy focus, KxWebViewCefJsApiFlag jsApi);

    KxAbstractWebViewContainer* getPrivate() const;
    QObject* getPrivateObject() const;
    KxWebViewProfile* getProfile() const override;

    // Creates a browser that loads url. The browser arrives later, with browserCreated() and
    // sigBrowserCreated().
    void createBrowser(const QString& url);
    void createBrowser(const QString& url, KxWebViewLinkClickPolicy links,
                       KxWebViewCustomHeaderPolicy headers, const QNetworkProxy& proxy,
                       const QString& cachePath, const QString& secondPath);
    void createBrowser(const QString& url, KxWebViewLinkClickPolicy links,
                       KxWebViewCustomHeaderPolicy headers, bool flag);
    void createBrowser(const QUrl& url, KxWebViewLinkClickPolicy links, KxWebViewCustomHeaderPolicy headers,
                       const QNetworkProxy& proxy, const QString& cachePath, const QString& secondPath);

    // Loads the page. If the user types in a text field beside the view, the field keeps the focus;
    // focusInWebView(true) gives it to the page in any case, for example after the user has typed an address.
    void loadURL(const QUrl& url);
    void loadURL(const KxWebViewClickedContext& context);
    void loadEncodedURL(const QUrl& url);
    void loadURLWithoutHistory(const QString& url);
    void reload(bool ignoresCache);

    // Sets the name of the cache folder. Call before createBrowser().
    void setCacheName(const QString& name);
    void setVekExtensionInfo(const QString& name, const QString& information);
    using KxWebViewJsApiRunner::setJavaScriptObject;
    void setJavaScriptObject(QObject* object) override;
    void setWebViewParent(QWidget* parent);
    void setOnCustomHeaderHandler(std::function<void(const QUrl&, QMap<QString, QString>&)> handler);
    // Sets whether the suite's own web services get the session of the signed-in user.
    void enableUseCookie(bool on);
    void setAllowVekDevCookie(bool allow);
    // Gives pages a context menu. Without this call they have none.
    void enableContextMenu();
    using KxWebViewJsApiRunner::setBrowserTraceInfo;
    void setBrowserTraceInfo(KxWebViewStartTrace kind, qint64 time);

    static bool isEnableWebDebug();
    // Returns false, because the engine doesn't support this plug-in.
    static bool isPepflashPlayerInstalled(bool recheck);

public: // Forwarded to KxAbstractWebViewContainer
    KxWebViewImplementationType getImplementationType() override;
    KxWebViewCefCoreType getCefCoreType();
    // Returns the widget with the page. It has no preferred size: give it a stretch factor in your layout.
    QWidget* getWebView() override;
    IKxWebView* getWebInterface();
    void loadRequest(const QUrl& url, const QMap<QString, QString>& headers, const QList<QByteArray>& body);
    void refresh() override;
    void loadString(const QString& html, const QString& url);
    void stopLoad();
    bool isLoading();
    bool isBrowserCreated();
    // Returns the URL of the page that is shown, or getMainFrameNavigateUrl() if there is none.
    QUrl getMainFrameLoadedUrl() override;
    QUrl getMainFrameScriptUrl() override;
    // Returns the URL that was last requested for the page.
    QUrl getMainFrameNavigateUrl();
    QString title();
    QList<QIcon> favicons();
    bool canGoBack();
    bool canGoForward();
    void goBack();
    void goForward();
    // Sets the page that is shown if a page can't be loaded.
    void setErrorPage(const QString& url);
    QString getCurrentErrorMessage();
    // Has no effect, because the engine doesn't support it.
    void setPage(QObject* page);
    void destroyLater();
    void setJavaScriptObject(const QString& name, QObject* object) override;
    void executeJavaScript(const QString& script) override;
    // Adds a script that runs in every page that loads from now on, before the page's own scripts. `allowed`
    // and `refused` are patterns of page URLs. url is the script's name in the developer tools. Returns false
    // if `name` is empty.
    bool addJsInjectInfo(const QString& name, const QString& script, const QString& url, bool isMainFrameOnly,
                         const QStringList& allowed, const QStringList& refused) override;
    bool removeJsInjectInfo(const QString& name);
    void clearAllJsInjectInfo();
    // Has no effect, because the engine doesn't support it.
    void setWebViewApiIntegrity(WebContainerApiIntegrity integrity);
    // Has no effect, like the proxy of createBrowser(). All pages use the program's proxy.
    void setProxy(const QNetworkProxy& proxy);
    void setIgnoreSSLError(bool ignore);
    // Has no effect, because the engine doesn't support it.
    void setHttpCors(bool on);
    // Lets pages from files on this machine read the replies of all servers. The engine doesn't support that
    // for pages of a server.
    void setAccessControlAllowAllOrigin(bool allow);
    // Has no effect, because the engine doesn't support it.
    void setEnableHttpsIntercept(bool on);
    // Has no effect, because the engine doesn't support it.
    void setMainResourceVerification(bool on);
    void setUserAgent(const QString& userAgent);
    QString getUserAgent();
    void setCustomHeaders(const QVariantMap& headers);
    // Adds a scheme whose links are opened with the program that the desktop has set for the scheme.
    void addReliableProtocol(const QString& scheme);
    // Has no effect, because the engine doesn't support it.
    void setReliableProtocolShowWindowMode(const QString& scheme, int mode);
    bool isReliableProtocol(const QString& scheme) override;
    // Adds a scheme whose handler serves this view's pages. Scripts of other pages can read the replies only
    // if the scheme is added before the program's first browser is created.
    void addCustomScheme(const KxWebViewScheme& scheme) override;
    // Serves local content in place of the server's. Each pair is an http or https URL, whose query is
    // ignored, and a function that provides the content. Returns false if a pair can't be used; the others
    // are added. A page that is served in this way has another origin, so it can't call its own server, as in
    // fetch('/api'), and only gets cookies with "path=/". loadString() with the page's URL avoids that for
    // pages of up to 2 MB.
    bool addLocalResourceCache(const QList<QPair<QString, KxWebViewResourceProvider>>& providers);
    // Serves local content in place of the server's. Each pair is an http or https URL, whose query is
    // ignored, and a file path or a qrc: URL. Returns false if a pair can't be used; the others are added.
    // For pages, see the other overload.
    bool addLocalResourceCache(const QList<QPair<QString, QString>>& paths,
                               KxWebViewResourceProviderType type);
    // Removes the local content for the URLs. The second part of each pair is ignored. Returns false if one
    // of the URLs had no local content.
    bool removeLocalResourceCache(const QList<QPair<QString, QString>>& paths);
    void clearLocalResourceCache();
    // Serves files in place of the server's icons for pages. Each pair is the icon's URL and a file path.
    void addLocalFaviconCache(const QList<QPair<QString, QString>>& paths);
    void removeLocalFaviconCache(const QList<QPair<QString, QString>>& paths);
    void clearLocalFaviconCache();
    void setCookie(const QString& url, const QNetworkCookie& cookie, std::function<void(bool)> finished);
    // Replaces the cookie of this name.
    void setCookieAfterDelete(const QString& url, const QNetworkCookie& cookie);
    void deleteCookie(const QString& url, const QString& name, std::function<void(int)> finished);
    void retrieveCookie(const QString& url, std::function<void(const QList<QNetworkCookie>&)> finished);
    void clearCookie();
    // Sets whether the account adds its own cookies. enableUseCookie() also calls this.
    void setAutoAttachAuthCookies(bool on);
    void forbidLocalCookieDB();
    void startDownload(const QString& url);
    void printToPDF(const KxWebViewPrintToPDFSettings& settings, const QString& path,
                    std::function<void(const QString&, bool)> finished);
    void printToPDF(const QString& path);
    // Has no effect. Show or hide getWebView() instead.
    void setVisible(bool visible);
    void setWebWidgetSize(const QSize& size);
    void resizeBrowser(const QSize& size);
    // Sets the size of windows for which pages don't specify one.
    void setPopupWinPresetSize(const QSize& size);
    // Has no effect, because the engine doesn't support it.
    void setEnableCompensateSize(bool on);
    void setZoomLevel(float level);
    double getZoomLevel();
    // Sets the colour that is shown until the page has one, and behind pages that have none. Call before
    // createBrowser() for dark pages, because the default is white.
    bool setWindowBackgroundColor(int red, int green, int blue);
    void disableScrollBar(bool disable);
    void disableXScrollBar(bool disable);
    void disableYScrollBar(bool disable);
    // Finds text and emits findResultUpdated() with this ID. Starts again unless findNext is set.
    void findText(int id, const QString& text, bool forward, bool matchCase, bool findNext);
    void stopFinding(bool clearSelection);
    void fullScreen(bool on) override;
    bool isFullScreen() const;
    // Sets whether fullScreenModeChange() is only emitted, and the host changes the window itself.
    void interceptFullScreenModeChange(bool intercept);
    void setPopupPolicy(KxWebViewPopupPolicy policy);
    void interceptLinkClickedOnMainFrame(bool intercept);
    void setFocusPolicy(KxWebViewFocusPolicy policy);
    void focusInWebView(bool hasFocus) override;
    // Returns false, because the engine doesn't support it.
    bool getIsPageKeyPressed();
    void sendMouseMoveEvent(int x, int y, int modifiers);
    // Has no effect, because pages get mouse events from the window system.
    void handlerMouseEventForLinux(const QString& event);
    // Has no effect, because the engine paints visible pages.
    void enablePaint(bool on);
    // Sets whether the notice that replaces a page whose browser or process has ended has a close button. If
    // the user clicks it, getPrivate() emits exceptionViewClose().
    void showExceptionClose(bool show);
    // Sets whether pages can request the camera, microphone and screen. If `on` is false, all requests are
    // refused.
    void enableMediaPermissions(bool on);
    // If `on` is true, grants all requests. Otherwise emits requestMediaAccessPermission() for each of them.
    void enableAllMediaPermissions(bool on);
    // Answers the request with this ID. Returns false if it isn't pending.
    bool setMediaPermissions(int id, bool allow, uint permissions);
    // Sets whether files, text and images can be dragged into the page. Until this is called, the page
    // refuses them.
    void setEnableDrag(bool on);
    // Adds an area of the page that moves the window.
    void addDragArea(const QRect& area) override;
    // Excludes a part of the drag areas, for example a button.
    void addBlackDragArea(const QRect& area);
    void clearDragArea() override;
    void clearBlackDragArea();
    bool isInDragArea(const QPoint& position);
    // Has no effect, because the engine doesn't support it.
    void setRendererCreationTimeoutMS(int milliseconds);
    // Has no effect, because the engine decides how many processes pages have.
    void setMaxRenderProcessCnt(int count);
    KxWebViewRenderProcessAbnormalTermination getRenderProcessAbnormalTerminationStatus();
    // Has no effect. KCefViewWidget handles the key that quits the program.
    void enableForceQuitIntercept(bool on);
    // Has no effect, because the engine decides how it draws.
    void setOsrEnable(bool on);
    // Has no effect, because the engine has only one kind of widget.
    void setUseQOsrWidget(bool on);
    // Has no effect, because the engine doesn't support it.
    void setScreenMode(bool on);
    // Has no effect, because the engine doesn't support it.
    void setDontUseGdiplus(bool on);
    void setCreateByTempWind(bool on);
    WId getCefContainerHandle();
    void showWebDebugger() override;
    void closeWebDebugger();
    void inspectElement(const QPoint& position);
    bool hasWebPageDebugger();
    // Has no effect, because the engine doesn't support it.
    void notify(const KxWebViewNotify& message);
    void setAppID(const QString& appId) override;
    QString getAppID() override;
    void setBrowserGroupName(const QString& name);
    QVariantMap getBrowserTraceInfo() override;
    void setBrowserTraceInfo(const QString& key, const QVariant& value) override;
    bool setBrowserTraceId(const QMap<QString, QString>& ids) override;
    QVariantMap getBrowserTraceId() override;
    // Has no effect, because the engine doesn't support it.
    void setReportRate(KxWebViewPerfReportRate rate);

Q_SIGNALS:
    void browserCreated();
    void sigBrowserCreated(int browserId);
    void loadStart(KxWebViewFrame* frame);
    void loadStarted();
    void loadFinished(bool ok);
    void loadFinishedWithCode(const QUrl& url, int code);
    void loadFinishedWithDetail(bool isMainFrame, qint64 frameId, const QString& url, int code);
    // Emitted when a load has ended without replacing the page, for example because it was a download.
    void pageStayed();
    void linkClicked(const KxWebViewClickedContext& context);
    void chromeWidgetWinMessage(uint window, uint message, uint wParam, uint lParam);
    void renderProcAbnormalTerminate(KxWebViewRenderProcessAbnormalTermination status);
    // Emitted when the page opens a window, so that the host can show its URL in another web view. If the
    // scripts of both pages must reach each other, use checkIsNewBrowserWindowCreated().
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
    // Emitted when the page opens a window. Set isCreated to true to get it as a new web view with
    // newBrowserWindowCreated().
    void checkIsNewBrowserWindowCreated(bool& isCreated);
    // Emitted when a window that was requested has its browser. The receiver takes ownership of `container`.
    void newBrowserWindowCreated(int browserId, KxWebViewContainer* container);
    void windowDestroying();
    void loadError(const QString& url, const QString& text, int code, bool& isHandled);
    void sigLoadError(bool isMainFrame, qint64 frameId, const QString& url, const QString& text, int code);
    void consoleMessage(const QString& message, const QString& source, int line);
    void openURLFromTab(const KxWebViewOpenURLContext& context, bool& isHandled);
    void beforeBrowser(bool& isIntercepted, const QString& url);
    // Emitted when the page couldn't be loaded; code is the server's status or the engine's error. Also
    // emitted, with the code -2, when the resource of an element such as an image couldn't be loaded. Failed
    // requests of scripts aren't reported.
    void resourceLoadError(const QString& url, int code);
    void fullScreenModeChange(bool on);
    void sigWebFocusOut();
    void interceptBrowser(bool& isIntercepted, const KxWebViewInterceptBrowserData& data);
    // Emitted when the page's server redirects to url. Delivered immediately, before the page has arrived.
    void resourceRedirect(const QString& url);
    void notifyMouseDown();
    // Emitted when the page or one of its frames is redirected. Redirects of other parts aren't reported.
    void resourceRedirect(const QUrl& url);
    // Emitted when the page or a part of it has loaded. Parts are reported when the page is idle. They are
    // reported only for pages that are loaded after a receiver was connected to this signal or to
    // resourceLoadError(). Parts from other servers aren't reported if a script or style sheet has loaded
    // them.
    void resourceResponse(const QUrl& url);
    // Emitted when a page requests the camera, microphone or screen and the host must decide. Answer with
    // setMediaPermissions().
    void requestMediaAccessPermission(bool isMainFrame, qint64 frameId, const QString& origin,
                                      uint permissions, int requestId);
    void browserException(int kind);

protected:
    // Adds headers to a request. Called if no handler is set.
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
