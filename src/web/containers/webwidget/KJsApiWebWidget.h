#pragma once

#include "web/containers/WebPageStack.h"

#include <QIcon>

enum KJsApiWebWidgetNativePageState {
    KJsApiWebWidgetPage_Loading = 0,
    KJsApiWebWidgetPage_Web = 1,
    KJsApiWebWidgetPage_Failed = 2
};

// A web page that is described by attributes alone: its window, its browser, and what stands in for it while
// it loads or when it fails. The program finds it by its view id as long as it lives.
class CORVANE_EXPORT KJsApiWebWidget : public WebPageStack
{
    Q_OBJECT

public:
    KJsApiWebWidget(const QString& viewId, QWidget* parent, Qt::WindowFlags flags);
    ~KJsApiWebWidget() override;

    // The maps "attrs" for the window, "browser" and "native" for what isn't the page, and "url". The page
    // is loaded once; later attributes count where they still can.
    virtual void create(const QVariantMap& attributes);
    void create(const QString& url);
    QString viewId() const;

    void loadURLWithoutHistory(const QString& url);
    void reload();
    // The page says that it can be shown.
    void pageReady();

    // In the place of the one before. The page may have the signals retry() and closePage(), which are
    // followed unless that has been switched off before.
    void setFailedPage(QWidget* page);
    void setFailedPageUseDefultBehavior(bool on);

    void setResizeable(bool resizeable);
    void setRoundFillColor(const QColor& color);
    // What people take for the page's window; this widget, if nobody says otherwise.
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
    // For subclasses to tell.
    void sigInvokeMethodFinished(const QVariant& result);
    void sigWebviewEvent(const QVariant& event);

protected:
    // What create() does, for subclasses that begin otherwise.
    void initBrowser();
    virtual void initNativeAttrs();
    void initRoundShadow();
    void initLoadingPage();
    void setNativePageState(KJsApiWebWidgetNativePageState state);

    virtual QWidget* createLoadingPage();
    QWidget* createDefaultLoadingPage();
    // Null when there is no such drawing.
    QWidget* createSkeletonLoadingPage();
    virtual QWidget* createFailedPage();
    // Null when no shadow is asked for. It goes with this widget.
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
