#pragma once

#include "platform/Export.h"
#include "web/engine/WebViewTypes.h"

#include <QWidget>

#include <memory>

class KxWebViewContainer;
class QStackedLayout;

namespace corvane {

class KxCommonJsApi;

// One page of the suite's services in a widget: with something to look at until it has come, pages that say
// what went wrong, the session of who is signed in, and a JavaScript object through which the page talks to
// the widget. Subclasses say which. It owns its web view, and is deleted as widgets are. GUI thread.
class CORVANE_EXPORT KxCommonWebWidget : public QWidget
{
    Q_OBJECT

public:
    enum CloseReason { EscClose = 0, ButtonClose = 1, WebClose = 2 };

    explicit KxCommonWebWidget(QWidget* parent = nullptr);
    ~KxCommonWebWidget() override;

    virtual void init(const QString& url, const QString& appId, bool withWaitingWidget,
                      KxWebViewCefJsApiFlag flag);
    // Another page, or the first one.
    void reload(const QString& url, const QString& appId);

    // Before init(): a running browser of the same page flag is used, if there is one, which is faster.
    void setNeedClone(bool need);
    void setPageFlag(const QString& flag);
    QString pageFlag() const;

    void setEscKeyClose(bool close);
    bool escKeyClose() const;
    void setTransparentBackground(bool transparent);
    bool transparentBackground() const;
    // What stands in the place of a page whose browser has ended gets a close button.
    void showExceptionClose();

    KxWebViewContainer* getWebview() const;
    const QString& mainUrl() const;

protected:
    // Null leaves the page without one. It belongs to the web view.
    virtual KxCommonJsApi* initJsObject() = 0;
    virtual KxWebViewImplementationType webviewType();
    virtual QUrl getErrorPage();
    virtual QUrl getNotFoundPage();
    // What is seen until the page has come; null is nothing.
    virtual QWidget* createWaitingWidget();
    virtual void initWebView();
    virtual void loadWebView();
    virtual void closeWindow(CloseReason reason);
    virtual bool webViewEventFilter(QEvent* event);
    virtual void handleInit();
    // The page is to be seen.
    virtual void drawingFinish();
    // The mouse over the page, as PageMouse tells it.
    virtual void cefWinMessage(uint window, uint message, uint wParam, uint lParam);
    virtual void updateUserInfoCookie();
    virtual void createWebView(KxWebViewImplementationType type, const QString& appId,
                               KxWebViewCefJsApiFlag flag);
    virtual bool readyForClone() const;
    virtual bool takeFocus();
    virtual void setAuthCookieForDomain(const QString& domain);

    KxCommonJsApi* jsObject() const;
    QStackedLayout* pages() const;
    // Whether the page that is shown, or comes, is one that says what went wrong.
    bool isErrorPageShown() const;
    void showErrorPage();
    // In the place of what was seen until now.
    void showWebPage();
    // People who look at a waiting widget are told when it takes too long, and can ask again.
    void loadPage();

    bool eventFilter(QObject* watched, QEvent* event) override;
    void keyPressEvent(QKeyEvent* event) override;

protected Q_SLOTS:
    virtual void onBrowserCreated();
    virtual void onCloneBrowserCreated();
    virtual void onLoadedFinished(bool ok);
    virtual void onLoadedFinishedWithCode(const QUrl& url, int code);
    virtual void onUserInfoChanged();
    virtual void onCloseWindow();
    virtual void onCefRenderProcAbnormalTerminate(int status);
    virtual void onCefWidgetWinMessage(uint window, uint message, uint wParam, uint lParam);
    virtual void onKeyBoardEvent(int modifiers, int keyCode, int type);
    virtual void onBrowserException(int kind);
    bool isWKWebview() const;

private:
    void cloneWebView();
    // Shows the page in a browser of its own if it is still to be opened by another page.
    void replaceClone();
    void addWebView(KxWebViewContainer* webView);
    void registerWithHost(const char* function);
    void finishLoading(bool ok);
    void onTimeIsOver();
    void loadAgain();
    void followRetry(bool& isIntercepted, const QString& url);
    bool isEscape(const QEvent& event) const;
    void closeByEscape();
    void onMouseEvent(const QString& type);

    struct Private;
    const std::unique_ptr<Private> d;
};

// The base of those that show a gallery's page.
class CORVANE_EXPORT KxCommonWebGalleryView : public KxCommonWebWidget
{
    Q_OBJECT

public:
    using KxCommonWebWidget::KxCommonWebWidget;
};

} // namespace corvane
