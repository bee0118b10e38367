#pragma once

#include "platform/Export.h"
#include "web/engine/WebViewTypes.h"

#include <QWidget>

#include <memory>

class KxWebViewContainer;
class QStackedLayout;

namespace corvane {

class KxCommonJsApi;

// A widget that shows one page of the suite's services. It has a waiting widget, error pages, the session of
// the signed-in user and a JavaScript object through which the page calls the widget; subclasses provide
// them. Owns its web view. GUI thread only.
class CORVANE_EXPORT KxCommonWebWidget : public QWidget
{
    Q_OBJECT

public:
    enum CloseReason { EscClose = 0, ButtonClose = 1, WebClose = 2 };

    explicit KxCommonWebWidget(QWidget* parent = nullptr);
    ~KxCommonWebWidget() override;

    virtual void init(const QString& url, const QString& appId, bool withWaitingWidget,
                      KxWebViewCefJsApiFlag flag);
    // Loads another page, or the first one if init() hasn't been called.
    void reload(const QString& url, const QString& appId);

    // Sets whether the page may be a copy of one with the same page flag, which is faster than a new browser.
    // Call before init().
    void setNeedClone(bool need);
    // Sets the group of pages that can be copies of each other. Call before init().
    void setPageFlag(const QString& flag);
    QString pageFlag() const;

    void setEscKeyClose(bool close);
    bool escKeyClose() const;
    void setTransparentBackground(bool transparent);
    bool transparentBackground() const;
    // Adds a close button to the notice that replaces a page whose browser or process has ended.
    void showExceptionClose();

    KxWebViewContainer* getWebview() const;
    const QString& mainUrl() const;

protected:
    // Creates the JavaScript object, which the web view owns. If it returns null, the page has none.
    virtual KxCommonJsApi* initJsObject() = 0;
    virtual KxWebViewImplementationType webviewType();
    virtual QUrl getErrorPage();
    virtual QUrl getNotFoundPage();
    // Creates the widget that is shown until the page has loaded. If it returns null, there is none.
    virtual QWidget* createWaitingWidget();
    virtual void initWebView();
    virtual void loadWebView();
    virtual void closeWindow(CloseReason reason);
    virtual bool webViewEventFilter(QEvent* event);
    virtual void handleInit();
    // Called when the page is shown.
    virtual void drawingFinish();
    // Called for mouse events over the page. `message` is a PageMouse::Message.
    virtual void cefWinMessage(uint window, uint message, uint wParam, uint lParam);
    virtual void updateUserInfoCookie();
    virtual void createWebView(KxWebViewImplementationType type, const QString& appId,
                               KxWebViewCefJsApiFlag flag);
    virtual bool readyForClone() const;
    virtual bool takeFocus();
    virtual void setAuthCookieForDomain(const QString& domain);

    KxCommonJsApi* jsObject() const;
    QStackedLayout* pages() const;
    // Returns whether the page that is shown or loading is an error page.
    bool isErrorPageShown() const;
    void showErrorPage();
    // Shows the page in place of the waiting widget.
    void showWebPage();
    // Loads the page. If there is a waiting widget and loading takes too long, a notice with a retry button
    // is shown.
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
    // Replaces the copy with a new browser if its page hasn't been opened yet.
    void replaceClone();
    void addWebView(KxWebViewContainer* webView);
    void registerWithHost(const char* function);
    void finishLoading(bool ok);
    void uncoverPage();
    void onTimeIsOver();
    void loadAgain();
    void followRetry(bool& isIntercepted, const QString& url);
    void followRedirect(const QString& url);
    bool isEscape(const QEvent& event) const;
    void closeByEscape();
    void onMouseEvent(const QString& type);

    struct Private;
    const std::unique_ptr<Private> d;
};

// The base class of widgets that show a page of a gallery.
class CORVANE_EXPORT KxCommonWebGalleryView : public KxCommonWebWidget
{
    Q_OBJECT

public:
    using KxCommonWebWidget::KxCommonWebWidget;
};

} // namespace corvane
