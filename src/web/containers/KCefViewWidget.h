#pragma once

#include "web/containers/WebPageStack.h"

#include <QIcon>

enum KCefViewMediaPermissionState { KCefViewMedia_Off = 0, KCefViewMedia_All = 1, KCefViewMedia_Ask = 2 };
enum KCefViewStartTrace { KCefViewTrace_Action = 0, KCefViewTrace_PluginDownload = 1 };

// A web page with all that people see around it: a page while it loads, one when it fails and another when
// the browser does. What the page itself is asked for works from init() on. Pages that are to call the
// program's own objects belong in a KxWebViewContainer or a KJsApiWebWidget. It is deleted when it is closed
// and when the program quits; whoever owns it otherwise takes Qt::WA_DeleteOnClose from it. The program sets
// Qt::AA_ShareOpenGLContexts before it creates the application object.
class CORVANE_EXPORT KCefViewWidget : public WebPageStack
{
    Q_OBJECT

public:
    enum KCefViewNativePageState { LoadingPage, WebPage, FailePage, ExceptionPage };
    Q_ENUM(KCefViewNativePageState)

    explicit KCefViewWidget(QWidget* parent = nullptr);
    ~KCefViewWidget() override;

    // In the place of the one before. The page may have the signals retry() and closePage().
    void setErrorPage(QWidget* page);
    // These before init.
    void setGroupName(const QString& name);
    void setCacheName(const QString& name);
    void setIsCloseBlocked(bool isBlocked);
    // Once.
    void init(const KWebviewParams& parameters);
    void init(const QString& url, const QString& viewId, const QString& vekExtensionAuthId,
              QString vekExtensionModuleId);

    void loadUrlWithoutHistory(const QString& url);
    // What is on show stays until the page has changed.
    void reload(const QString& url, const QString& viewId);
    QString getMainUrl() const;
    QString getViewID() const;
    QString title() const;
    QList<QIcon> favicons() const;
    QWidget* getWebView() const;
    // What the page is drawn in, for views that are made with osrEnable and useQOsrWidget; else null. Each
    // page may bring another.
    QWidget* getOsrWidget() const;

    void setTranslucent(int on);
    void setResizeable(bool resizeable);
    void setRoundFillColor(const QColor& color);
    bool setWindowBackgroundColor(int red, int green, int blue);
    void resizeBrowser(const QSize& size) const;
    void handlerMouseEventForLinux(const QString& event);

    void setMediaPermissionState(KCefViewMediaPermissionState state);
    bool useCookie() const;

    void setBrowserTraceInfo(KCefViewStartTrace kind, qint64 time);
    void setBrowserTraceInfo(const QString& key, const QVariant& value);
    QVariantMap getBrowserTraceInfo() const;

    // The page is ready, as far as it can tell itself.
    virtual void pageReady();
    virtual void onMaximized();
    virtual void onMinimized();

Q_SIGNALS:
    void titleChanged(const QString& title);
    void faviconChange(const QList<QIcon>& icons);
    // On the screen.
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
    void onRequestMediaAccessPermission(bool isMainFrame, qlonglong frameId, const QString& origin,
                                        uint permissions, int requestId);
    void sigBrowserException(int code);
    void sigRenderProcessTermiated();
    // 2: shown, 1: hidden.
    void sigParentStateChanged(int state);
    void sigSetNativePageState(KCefViewWidget::KCefViewNativePageState state);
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
