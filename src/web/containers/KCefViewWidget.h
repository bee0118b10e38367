#pragma once

#include "web/containers/WebPageStack.h"

#include <QIcon>

enum KCefViewMediaPermissionState { KCefViewMedia_Off = 0, KCefViewMedia_All = 1, KCefViewMedia_Ask = 2 };
enum KCefViewStartTrace { KCefViewTrace_Action = 0, KCefViewTrace_PluginDownload = 1 };

// A widget that shows a web page, and other pages while it loads, if it fails or if the browser fails.
// Programs must set Qt::AA_ShareOpenGLContexts before they create the application object.
//
// The widget is deleted when it is closed and when the program quits. If it has another owner, clear its
// Qt::WA_DeleteOnClose. The widget only shows pages. To let the user go back, search, download files and open
// links in new windows, use KJsApiWebWidget. To let pages call objects of the program, use KxWebViewContainer
// or KJsApiWebWidget. GUI thread only.
class CORVANE_EXPORT KCefViewWidget : public WebPageStack
{
    Q_OBJECT

public:
    enum KCefViewNativePageState { LoadingPage, WebPage, FailePage, ExceptionPage };
    Q_ENUM(KCefViewNativePageState)

    explicit KCefViewWidget(QWidget* parent = nullptr);
    ~KCefViewWidget() override;

    // Replaces the page that is shown if loading fails. If `page` has the signals retry() and closePage(),
    // they are connected.
    void setErrorPage(QWidget* page);
    // Sets the group whose pages share their storage. Unless setCacheName() is called, they also share
    // cookies and cache. Call before init().
    void setGroupName(const QString& name);
    // Sets the name under which cookies and cache are stored. Views with the same name share them. Call
    // before init().
    void setCacheName(const QString& name);
    // Sets whether the widget stays open when it is asked to close.
    void setIsCloseBlocked(bool isBlocked);
    // Creates the browser and loads the page. Later calls have no effect.
    void init(const KWebviewParams& parameters);
    // Creates the browser and loads the page, with the default values of KWebviewParams. Later calls have no
    // effect.
    void init(const QString& url, const QString& viewId, const QString& vekExtensionAuthId,
              QString vekExtensionModuleId);

    void loadUrlWithoutHistory(const QString& url);
    // Loads another page without showing the loading page.
    void reload(const QString& url, const QString& viewId);
    QString getMainUrl() const;
    QString getViewID() const;
    QString title() const;
    QList<QIcon> favicons() const;
    QWidget* getWebView() const;
    // Returns the widget that the page is drawn in, or null if the parameters osrEnable and useQOsrWidget
    // aren't both set. Each page can have a different one.
    QWidget* getOsrWidget() const;

    // Sets whether the widget is translucent, with 0 or 1. Other values change nothing.
    void setTranslucent(int on);
    void setResizeable(bool resizeable);
    // Sets the colour of the rounded card behind the page, for views with the parameter shadowWidget.
    void setRoundFillColor(const QColor& color);
    // Sets the colour that is shown until the page has one, and behind pages that have none. Call after init().
    bool setWindowBackgroundColor(int red, int green, int blue);
    void resizeBrowser(const QSize& size) const;
    // Has no effect, because pages get mouse events from the window system.
    void handlerMouseEventForLinux(const QString& event);

    // Sets whether pages can use the camera, microphone and screen: never, always, or if the host allows it.
    void setMediaPermissionState(KCefViewMediaPermissionState state);
    bool useCookie() const;

    // Adds the time of the user's action or of the plug-in's download to getBrowserTraceInfo(). Call after
    // init().
    void setBrowserTraceInfo(KCefViewStartTrace kind, qint64 time);
    void setBrowserTraceInfo(const QString& key, const QVariant& value);
    // Returns the times at which the browser was created and the page was loaded, and the values that were
    // set with setBrowserTraceInfo().
    QVariantMap getBrowserTraceInfo() const;

    // Shows the page. Called when the page reports that it is ready.
    virtual void pageReady();
    // Maximises the widget.
    virtual void onMaximized();
    // Minimises the widget.
    virtual void onMinimized();

Q_SIGNALS:
    void titleChanged(const QString& title);
    void faviconChange(const QList<QIcon>& icons);
    // Emitted when the parent has moved, with its position on the screen.
    void sigParentMoved(int x, int y);
    void sigShow();
    void sigHide();
    void sigWindowActivateState(bool isActive);
    void dragEnter(const QStringList& files);
    void sigLoadError(bool isMainFrame, qlonglong frameId, const QString& url, const QString& text, int code);
    void sigClose();
    void sigMove();
    void sigResize(const QSize& oldSize, const QSize& size);
    void sigParentResize();
    // Emitted when a page requests the camera, microphone or screen and the host must decide. Answer with
    // setMediaPermissions().
    void onRequestMediaAccessPermission(bool isMainFrame, qlonglong frameId, const QString& origin,
                                        uint permissions, int requestId);
    void sigBrowserException(int code);
    void sigRenderProcessTermiated();
    // Emitted when the parent is shown (2) or hidden (1).
    void sigParentStateChanged(int state);
    void sigSetNativePageState(KCefViewWidget::KCefViewNativePageState state);
    // Emitted when pageReady() has shown the page.
    void sigPageReadyByFrontEnd();

protected:
    void setNativePageState(KCefViewNativePageState state);
    virtual QWidget* createWaitingPage();
    virtual QWidget* createErrorPage();
    virtual void onChromeWidgetWinMessage(uint window, uint message, uint wParam, uint lParam);

    bool event(QEvent* event) override;
    bool eventFilter(QObject* watched, QEvent* event) override;
    void keyPressEvent(QKeyEvent* event) override;

protected Q_SLOTS:
    virtual void onLoadError(bool isMainFrame, qlonglong frameId, const QString& url, const QString& text,
                             int code);
    virtual void onBrowserException(int code);
    virtual void onRetry4Excpetion();

private:
    void createShadow();
    void createView();
    void setPageTheme(QWidget* page, const char* suffix);
    void reportLoadStatus(const QString& stage, int code = 0, const QString& text = QString());
    void applyMediaPermissionState();
    void onRenderProcAbnormalTerminate();
    void onPreKeyBoardEvent(int modifiers, int keyCode, int type);
    void tellOf(QEvent* event);

    QWidget* newFailurePage() override;
    void onFaceShown(Face face) override;
    void onPageLoaded(bool isShown) override;
    void onTimeIsOver(const QString& stage) override;
    void onBrowserCreated(int browserId) override;
    void writeLog(const char* function, const QString& message) const override;

    struct Private;
    const std::unique_ptr<Private> d;
};
