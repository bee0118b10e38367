#pragma once

#include "web/containers/WebPageStack.h"

#include <QIcon>

enum KJsApiWebWidgetNativePageState {
    KJsApiWebWidgetPage_Loading = 0,
    KJsApiWebWidgetPage_Web = 1,
    KJsApiWebWidgetPage_Failed = 2
};

// A widget that shows a web page and is configured by attributes: for its window, its browser, and the pages
// that are shown while the web page loads or if it fails. The program finds it by its view ID with
// corvane::GetWebWidget(). GUI thread only.
class CORVANE_EXPORT KJsApiWebWidget : public WebPageStack
{
    Q_OBJECT

public:
    KJsApiWebWidget(const QString& viewId, QWidget* parent, Qt::WindowFlags flags);
    ~KJsApiWebWidget() override;

    // Creates the browser and loads the page. `attributes` has "url" and the maps "attrs" for the window,
    // "browser", and "native" for the other pages. Later calls only update attributes that can still be
    // changed.
    virtual void create(const QVariantMap& attributes);
    void create(const QString& url);
    QString viewId() const;
    // Returns the container, with which the user can go back, search and download, or null before create().
    // To save files, connect its signal beforeDownload().
    using WebPageStack::container;

    void loadURLWithoutHistory(const QString& url);
    // Loads the page that the program has set. To reload the one that the user has opened since, call
    // container()->refresh().
    void reload();
    // Shows the page. Called when the page reports that it is ready.
    void pageReady();
    void onClosePage() override;

    // Replaces the page that is shown if loading fails. If `page` has the signals retry() and closePage(),
    // they are connected, unless setFailedPageUseDefultBehavior(false) was called before.
    void setFailedPage(QWidget* page);
    void setFailedPageUseDefultBehavior(bool on);

    void setResizeable(bool resizeable);
    void setRoundFillColor(const QColor& color);
    // Sets the widget that the user sees as the page's window. By default it is this widget.
    void setShellWidget(QWidget* widget);
    virtual QWidget* shellWidget() const;

    void addReliableProtocol(const QString& scheme);
    void enableAccessControlAllowAllOrigin(bool allow);
    void enableAllMediaPermissions(bool on);
    void enableMediaPermissions(bool on);
    void enableForceQuitIntercept(bool on);
    void enableUseCookie(bool on);
    void setOsrEnable(bool on);
    void setUseQOsrWidget(bool on);
    // Sets the colour that is shown until the page has one, and behind pages that have none. Call after create().
    bool setWindowBackgroundColor(uint rgb);

Q_SIGNALS:
    void sigShown();
    void sigHidden();
    void sigClosed();
    void sigMaximized();
    void sigMinimized();
    void sigRestored();
    void sigResized(const QSize& oldSize, const QSize& newSize);
    void sigMoved(const QPoint& oldPos, const QPoint& newPos);
    void sigWindowActiveChanged(bool isActive);
    void sigPageReady();
    void sigLoadError(bool isMainFrame, qint64 frameId, const QString& url, const QString& errorText,
                      int errorCode);
    void sigLoadTimeout();
    void sigPreKeyBoardEvent(int modifiers, int keyCode, int type);
    void sigKeyBoardEvent(int modifiers, int keyCode, int type);
    void sigRenderProcessTerminated();
    void sigTitleChanged(const QString& title);
    void sigFaviconChanged(const QList<QIcon>& icons);
    void sigDragEnter(const QStringList& files);
    void sigChromeWidgetWinMessage(uint window, uint message, uint wParam, uint lParam);
    // Emitted by subclasses only.
    void sigInvokeMethodFinished(const QVariant& result);
    // Emitted by subclasses only.
    void sigWebviewEvent(const QVariant& event);

protected:
protected: // The steps of create(), for subclasses
    void initBrowser();
    virtual void initNativeAttrs();
    void initRoundShadow();
    void initLoadingPage();
    void setNativePageState(KJsApiWebWidgetNativePageState state);

    virtual QWidget* createLoadingPage();
    QWidget* createDefaultLoadingPage();
    // Creates a loading page from the SVG file in the attributes. Returns null if it isn't valid.
    QWidget* createSkeletonLoadingPage();
    virtual QWidget* createFailedPage();
    // Creates the shadow, which is deleted with this widget. Returns null if the attributes have none.
    virtual QWidget* createRoundShadowWidget();

    QRect getDefaultGeometry() const;
    bool getAllowResize() const;
    bool getEnableAutoHide() const;
    bool getEnableEscQuit() const;

    QString getBrowserGroup() const;
    QString getCacheName() const;
    bool getAccessControlAllowAllOrigin() const;
    bool getUseCookie() const;
    bool getEnableDragEnter() const;
    bool getEnableForceQuitIntercept() const;
    QString getVekExtensionAuthId() const;
    QString getVekExtensionModuleId() const;
    bool getHasFocus() const;
    bool getEnablePaint() const;
    int getLoadTimeoutInterval() const;
    bool getUsePageReady() const;
    QString getDrawBackgroundColor() const;
    bool isBrowserNativeEmbed() const;

    int getLoadingPageType() const;
    QString getLoadingPageSkeletonPath() const;
    QMargins getLoadingPageSkeletonMargins() const;
    uint getLoadingPageSizeType() const;
    int getLoadingPageBackgroundType() const;
    int getLoadingPageCircleWidth() const;
    int getLoadingPageCircleHeight() const;
    QString getLoadingPageWaitingText() const;
    bool getLoadingPageDelayShowLoadingAni() const;
    bool getErrorPageNeedCloseBtn() const;
    virtual bool getEnableFillet() const;
    void setEnableFillet(bool on);
    int getFilletRadiusWithoutTitleBar() const;
    QVariantMap getRoundShadowParams() const;
    int getRoundShadowRadius() const;
    int getRoundShadowSpreadRadius() const;

    bool event(QEvent* event) override;

protected Q_SLOTS:
    void onBrowserCreated(int browserId) override;
    void onLoadFinishedWithCode(const QUrl& url, int statusCode);
    void onLoadError(bool isMainFrame, qint64 frameId, const QString& url, const QString& errorText,
                     int errorCode);
    void onRenderProcAbnormalTerminate(KxWebViewRenderProcessAbnormalTermination status);

private:
    void useAttributes();
    void tellOf(QEvent* event);

    QWidget* newFailurePage() override;
    void onPageLoaded(bool isShown) override;
    void onTimeIsOver(const QString& stage) override;
    void writeLog(const char* function, const QString& message) const override;

    struct Private;
    const std::unique_ptr<Private> d;
};
