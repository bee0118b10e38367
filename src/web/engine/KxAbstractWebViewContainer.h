#pragma once

#include "platform/Export.h"
#include "web/engine/WebViewTypes.h"

#include <QIcon>
#include <QNetworkCookie>
#include <QNetworkProxy>
#include <QSharedPointer>
#include <QWidget>

class IKxWebView;
class KxWebViewContainer;

// What a browser engine does for a web view. KxWebViewContainer owns one and forwards to it; everything
// happens on the GUI thread. What an engine doesn't override has no effect and answers "no" or "nothing".
// Signals with a reference are delivered at once, so that their receivers can change it.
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
    // Called before a request is sent, to add headers: asks the handler, else the facade.
    virtual void OnCustomHeader(const QUrl& url, QMap<QString, QString>& headers);

    // Pages.
    virtual void initialWebView(const QUrl& url, KxWebViewLinkClickPolicy links,
                                KxWebViewCustomHeaderPolicy headers, const QNetworkProxy& proxy,
                                const QString& cachePath, const QString& secondPath);
    virtual void initialWebView(const QString& url, KxWebViewLinkClickPolicy links,
                                KxWebViewCustomHeaderPolicy headers, const QNetworkProxy& proxy,
                                const QString& cachePath, const QString& secondPath);
    virtual void initialWebView(const QString& url, KxWebViewLinkClickPolicy links,
                                KxWebViewCustomHeaderPolicy headers, bool flag);
    virtual QWidget* getWebView();
    virtual IKxWebView* getWebInterface();
    virtual void loadURL(const KxWebViewClickedContext& context);
    virtual void loadURL(const QUrl& url);
    virtual void loadEncodedURL(const QUrl& url);
    virtual void loadRequest(const QUrl& url, const QMap<QString, QString>& headers,
                             const QList<QByteArray>& body);
    virtual void loadURLWithoutHistory(const QString& url);
    virtual void refresh();
    virtual void reload(bool ignoresCache);
    virtual void loadString(const QString& html, const QString& url);
    virtual void stopLoad();
    virtual bool isLoading();
    virtual bool isBrowserCreated();
    virtual QUrl getMainFrameLoadedUrl();
    virtual QUrl getMainFrameNavigateUrl();
    virtual QString title();
    virtual QList<QIcon> favicons();
    virtual bool canGoBack();
    virtual bool canGoForward();
    virtual void goBack();
    virtual void goForward();
    virtual void setErrorPage(const QString& url);
    virtual QString getCurrentErrorMessage();
    virtual void setPage(QObject* page);
    virtual void destroyLater();

    // Scripts.
    virtual void setJavaScriptObject(const QString& name, QObject* object);
    virtual void executeJavaScript(const QString& script);
    virtual bool addJsInjectInfo(const QString& name, const QString& script, const QString& url,
                                 bool isMainFrameOnly, const QStringList& allowed,
                                 const QStringList& refused);
    virtual bool removeJsInjectInfo(const QString& name);
    virtual void clearAllJsInjectInfo();
    virtual void setWebViewApiIntegrity(WebContainerApiIntegrity integrity);
    virtual void setVekExtensionInfo(const QString& name, const QString& information);

    // Requests.
    virtual void setProxy(const QNetworkProxy& proxy);
    virtual void setIgnoreSSLError(bool ignore);
    virtual void setHttpCors(bool on);
    virtual void setAccessControlAllowAllOrigin(bool allow);
    virtual void setEnableHttpsIntercept(bool on);
    virtual void setMainResourceVerification(bool on);
    virtual void setUserAgent(const QString& userAgent);
    virtual QString getUserAgent();
    virtual void setCustomHeaders(const QVariantMap& headers);
    virtual void addReliableProtocol(const QString& scheme);
    virtual void setReliableProtocolShowWindowMode(const QString& scheme, int mode);
    virtual bool isReliableProtocol(const QString& scheme);
    // Somebody hears of the parts of pages; before, nobody looks for them.
    virtual void watchResources();
    virtual void addCustomScheme(const KxWebViewScheme& scheme);
    virtual bool addLocalResourceCache(const QList<QPair<QString, KxWebViewResourceProvider>>& providers);
    virtual bool addLocalResourceCache(const QList<QPair<QString, QString>>& paths,
                                       KxWebViewResourceProviderType type);
    virtual bool removeLocalResourceCache(const QList<QPair<QString, QString>>& paths);
    virtual void clearLocalResourceCache();
    virtual void addLocalFaviconCache(const QList<QPair<QString, QString>>& paths);
    virtual void removeLocalFaviconCache(const QList<QPair<QString, QString>>& paths);
    virtual void clearLocalFaviconCache();

    // Cookies.
    virtual void setCookie(const QString& url, const QNetworkCookie& cookie,
                           std::function<void(bool)> finished);
    virtual void setCookieAfterDelete(const QString& url, const QNetworkCookie& cookie);
    virtual void deleteCookie(const QString& url, const QString& name, std::function<void(int)> finished);
    virtual void retrieveCookie(const QString& url,
                                std::function<void(const QList<QNetworkCookie>&)> finished);
    virtual void clearCookie();
    virtual void setAutoAttachAuthCookies(bool on);
    virtual void forbidLocalCookieDB();
    virtual void setCacheName(const QString& name);

    // Downloads and paper.
    virtual void startDownload(const QString& url);
    virtual void setUpdateDownloadTaskCallback(std::function<void(const KxWebViewDownloadTaskInfo&)> updated);
    virtual void cancelDownloadTask(const QVector<int>& ids);
    virtual void printToPDF(const KxWebViewPrintToPDFSettings& settings, const QString& path,
                            std::function<void(const QString&, bool)> finished);
    virtual void printToPDF(const QString& path);

    // How it looks and behaves.
    virtual void setWebViewParent(QWidget* parent);
    virtual void setVisible(bool visible);
    virtual void setWebWidgetSize(const QSize& size);
    virtual void resizeBrowser(const QSize& size);
    virtual void setPopupWinPresetSize(const QSize& size);
    virtual void setEnableCompensateSize(bool on);
    virtual void setZoomLevel(float level);
    virtual double getZoomLevel();
    virtual bool setWindowBackgroundColor(int red, int green, int blue);
    virtual void disableScrollBar(bool disable);
    virtual void disableXScrollBar(bool disable);
    virtual void disableYScrollBar(bool disable);
    virtual void findText(int id, const QString& text, bool forward, bool matchCase, bool findNext);
    virtual void stopFinding(bool clearSelection);
    virtual void fullScreen(bool on);
    virtual bool isFullScreen() const;
    virtual void interceptFullScreenModeChange(bool intercept);
    virtual void setPopupPolicy(KxWebViewPopupPolicy policy);
    virtual void interceptLinkClickedOnMainFrame(bool intercept);
    virtual void setFocusPolicy(KxWebViewFocusPolicy policy);
    virtual void focusInWebView(bool hasFocus);
    virtual bool getIsPageKeyPressed();
    virtual void sendMouseMoveEvent(int x, int y, int modifiers);
    virtual void handlerMouseEventForLinux(const QString& event);
    virtual void enablePaint(bool on);
    virtual void showExceptionClose(bool show);
    virtual void enableMediaPermissions(bool on);
    virtual void enableAllMediaPermissions(bool on);
    virtual bool setMediaPermissions(int id, bool allow, uint permissions);

    // Dragging.
    virtual void setEnableDrag(bool on);
    virtual void addDragArea(const QRect& area);
    virtual void addBlackDragArea(const QRect& area);
    virtual void clearDragArea();
    virtual void clearBlackDragArea();
    virtual bool isInDragArea(const QPoint& position);
    virtual bool isInBlackDragArea(const QPoint& position);
    virtual bool isDragging();
    virtual QPoint deltaDragPos();

    // The engine.
    virtual KxAbstractWebViewContainer* clone(QWidget* parent, const QUrl& url,
                                              KxWebViewLinkClickPolicy links,
                                              KxWebViewCustomHeaderPolicy headers, KxWebViewFocusPolicy focus,
                                              KxWebViewCefJsApiFlag jsApi);
    virtual void setRendererCreationTimeoutMS(int milliseconds);
    virtual void setMaxRenderProcessCnt(int count);
    virtual KxWebViewRenderProcessAbnormalTermination getRenderProcessAbnormalTerminationStatus();
    virtual void enableForceQuitIntercept(bool on);
    virtual void setOsrEnable(bool on);
    virtual void setUseQOsrWidget(bool on);
    virtual void setScreenMode(bool on);
    virtual void setDontUseGdiplus(bool on);
    virtual void setCreateByTempWind(bool on);
    virtual WId getCefContainerHandle();
    virtual void showWebDebugger();
    virtual void closeWebDebugger();
    virtual void inspectElement(const QPoint& position);
    virtual bool hasWebPageDebugger();
    virtual void notify(const KxWebViewNotify& message);

    // Who it is, and how long it took.
    virtual void setAppID(const QString& appId);
    virtual QString getAppID();
    virtual void setBrowserGroupName(const QString& name);
    virtual QString getBrowserGroupName();
    virtual QVariantMap getBrowserTraceInfo();
    virtual void setBrowserTraceInfo(const QString& key, const QVariant& value);
    virtual bool setBrowserTraceId(const QMap<QString, QString>& ids);
    virtual QVariantMap getBrowserTraceId();
    virtual void setReportRate(KxWebViewPerfReportRate rate);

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

private:
    KxWebViewContainer* m_facade = nullptr;
    CustomHeaderHandler m_customHeaderHandler;
};
