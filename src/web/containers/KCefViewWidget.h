#pragma once

#include "platform/Export.h"
#include "web/containers/KWebviewParams.h"
#include "web/engine/WebViewTypes.h"

#include <QIcon>
#include <QNetworkCookie>
#include <QWidget>

#include <functional>
#include <memory>

enum KCefViewMediaPermissionState { KCefViewMedia_Off = 0, KCefViewMedia_All = 1, KCefViewMedia_Ask = 2 };
enum KCefViewStartTrace { KCefViewTrace_Action = 0, KCefViewTrace_PluginDownload = 1 };

// A web page with all that people see around it: a page while it loads, one when it fails and another when
// the browser does. What the page itself is asked for works from init() on. It hides when it is closed from
// within, and is deleted when its window is closed.
class CORVANE_EXPORT KCefViewWidget : public QWidget
{
    Q_OBJECT

public:
    enum KCefViewNativePageState { LoadingPage, WebPage, FailePage, ExceptionPage };
    Q_ENUM(KCefViewNativePageState)

    explicit KCefViewWidget(QWidget* parent = nullptr);
    ~KCefViewWidget() override;

    // Before init. Pages of the caller's own may have the signals retry() and closePage().
    void setLoadingPage(QWidget* page);
    void setErrorPage(QWidget* page);
    void setGroupName(const QString& name);
    void setCacheName(const QString& name);
    void setIsCloseBlocked(bool isBlocked);
    // Once.
    void init(const KWebviewParams& parameters);
    void init(const QString& url, const QString& viewId, const QString& vekExtensionAuthId,
              QString vekExtensionModuleId);

    void loadUrl(const QString& url);
    void loadUrlWithoutHistory(const QString& url);
    // What is on show stays until the page has changed.
    void reload(const QString& url, const QString& viewId);
    QString getMainUrl() const;
    QString getViewID() const;
    QString title() const;
    QList<QIcon> favicons() const;
    void executeJavaScript(const QString& script);
    QWidget* getWebView() const;

    void setTranslucent(int on);
    void setResizeable(bool resizeable);
    void setRoundFillColor(const QColor& color);
    bool setWindowBackgroundColor(int red, int green, int blue);
    void setDisableScrollBar(bool disable);
    void setDisableXScrollBar(bool disable);
    void setDisableYScrollBar(bool disable);
    void resizeBrowser(const QSize& size) const;
    void enablePaint(bool on);
    void takeFocus();
    void handlerMouseEventForLinux(const QString& event);
    void enableInterceptLinkClickedOnMainFrame(bool intercept);

    void enableDragEnter(bool on);
    void addDragArea(const QRect& area);
    void clearDragArea();
    void addBlackDragArea(const QRect& area);
    void clearBlackDragArea();

    void setMediaPermissionState(KCefViewMediaPermissionState state);
    bool setMediaPermissions(int id, bool allow, uint permissions);
    void setCookie(const QString& url, const QNetworkCookie& cookie, std::function<void(bool)> finished);
    bool useCookie() const;

    void setBrowserTraceInfo(KCefViewStartTrace kind, qint64 time);
    void setBrowserTraceInfo(const QString& key, const QVariant& value);
    QVariantMap getBrowserTraceInfo() const;

    // The page is ready, as far as it can tell itself.
    virtual void pageReady();
    virtual void onClose();
    virtual void onMaximized();
    virtual void onMinimized();
    Q_INVOKABLE virtual void onClosePage();

Q_SIGNALS:
    void titleChanged(const QString& title);
    void faviconChange(const QList<QIcon>& icons);
    void sigParentMoved(int x, int y);
    void sigShow();
    void sigHide();
    void sigWindowActivateState(bool isActive);
    void dragEnter(const QStringList& files);
    void sigBrowserCreated(int browserId);
    void sigLoadFinished(bool ok);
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
    virtual void onRetry();
    virtual void onLoadError(bool isMainFrame, qlonglong frameId, const QString& url, const QString& text,
                             int code);
    virtual void onBrowserException(int code);
    virtual void onRetry4Excpetion();

private:
    void createShadow();
    void createContainer();
    void setUpContainer();
    void createBrowser(const QString& url);
    void reloadPage();
    // False when a handler has deleted the view, also of the next.
    bool startLoading();
    bool showPage(KCefViewNativePageState state);
    QWidget* newFailurePage(QWidget* page, const char* retrySlot);
    void setPageTheme(QWidget* page, const char* suffix);
    void followSkin(QWidget* page);
    void reportLoadStatus(const QString& stage, int code = 0, const QString& text = QString());
    void applyMediaPermissionState();

    void onBrowserCreated(int browserId);
    void onLoadFinished(bool ok);
    void onLoadTimeout();
    void onRenderProcAbnormalTerminate();
    void onPreKeyBoardEvent(int modifiers, int keyCode, int type);

    struct Private;
    const std::unique_ptr<Private> d;
};
