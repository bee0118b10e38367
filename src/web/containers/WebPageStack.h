#pragma once

#include "platform/Export.h"
#include "web/containers/KWebviewParams.h"
#include "web/engine/WebViewTypes.h"
#include "web/engine/standins/PageFailure.h"

#include <QNetworkCookie>
#include <QWidget>

#include <functional>
#include <memory>

class KxWebViewContainer;

// The base class of widgets that show a web page, and another page while it loads, if it fails or if it takes
// too long. Functions for the web page have no effect before it has its container. GUI thread only.
class CORVANE_EXPORT WebPageStack : public QWidget
{
    Q_OBJECT

public:
    ~WebPageStack() override;

    // Sets the page that is shown while the web page loads. Call before the container is created.
    void setLoadingPage(QWidget* page);
    void loadUrl(const QString& url);
    void executeJavaScript(const QString& script);
    void takeFocus();
    // Has no effect, because the engine paints visible pages.
    void enablePaint(bool on);
    void setDisableScrollBar(bool disable);
    void setDisableXScrollBar(bool disable);
    void setDisableYScrollBar(bool disable);
    void enableInterceptLinkClickedOnMainFrame(bool intercept);
    // Sets whether files, text and images can be dragged into the page. Until this is called, the page
    // refuses them.
    void enableDragEnter(bool on);
    void addDragArea(const QRect& area);
    void clearDragArea();
    // Excludes a part of the drag areas, for example a button.
    void addBlackDragArea(const QRect& area);
    void clearBlackDragArea();
    // Answers a page's request for the camera, microphone or screen. Returns false if the request isn't
    // pending.
    bool setMediaPermissions(int id, bool allow, uint permissions);
    void setCookie(const QString& url, const QNetworkCookie& cookie, std::function<void(bool)> finished);

    virtual void onClose();
    // Called when the web page or the page that replaces it asks to be closed. Hides the widget.
    Q_INVOKABLE virtual void onClosePage();
    // Closes the web page when the program quits, because the engine may end before the widget is deleted.
    // Also deletes the widget if it has Qt::WA_DeleteOnClose.
    void endWithProgram();

Q_SIGNALS:
    void sigBrowserCreated(int browserId);
    void sigLoadFinished(bool ok);

protected:
    enum class Face { Loading, WebPage, Failure };
    // When the end of a load changes what is shown: until loading has ended or timed out, or always.
    enum class Attention { UntilSettled, Always };

    WebPageStack(QWidget* parent, Qt::WindowFlags flags, Attention attention);

    // Returns the parameters. Set them before the container is created.
    KWebviewParams& parameters() const;
    KxWebViewContainer* container() const;
    QWidget* loadingPage() const;
    bool isLoading() const;

protected: // Creation, in this order
    void createContainer(KxWebViewImplementationType type);
    void setUpContainer(const QString& groupName, const QString& cacheName);
    void createBrowser();

protected: // Loading and what is shown
    // Shows the loading page and starts the time limit. Returns false if there is no container, or if a
    // signal handler has deleted the widget.
    bool startLoading();
    // Shows one of the pages. Returns false if a signal handler has deleted the widget.
    bool showFace(Face face);
    // Shows the failure page with this reason. Returns false if a signal handler has deleted the widget.
    bool showFailure(PageFailure failure);
    void loadPage();
    void loadWithoutHistory(const QString& url);
    // Stops loading after the browser has failed. The next page gets a new browser.
    void giveUp();
    // Ends loading and shows the web page. Returns false if a signal handler has deleted the widget.
    bool showReadyPage();

    // Sets the loading page. If `page` is null, there is none.
    void addLoadingPage(QWidget* page);
    // Replaces the failure page, also while it is visible.
    void addFailurePage(QWidget* page);
    void addPage(QWidget* page);
    // Connects the signals retry() and closePage() of the failure page, if it has them.
    void connectButtons(QWidget* failurePage, const char* retrySlot);
    QWidget* newLoadingPage();

    // Calls `tell` from the event loop. Use it to emit signals about the widget's own events, because a
    // receiver may delete the widget while Qt still handles the event.
    template<typename Tell>
    void tellLater(const Tell& tell)
    {
        QMetaObject::invokeMethod(this, tell, Qt::QueuedConnection);
    }

    virtual QWidget* newFailurePage() = 0;
    virtual void onFaceShown(Face face);
    virtual void onPageLoaded(bool isShown) = 0;
    // Called when the time limit is over. `stage` is "loading", or "ready" if the page has loaded but hasn't
    // reported that it is ready.
    virtual void onTimeIsOver(const QString& stage) = 0;
    virtual void writeLog(const char* function, const QString& message) const = 0;

protected Q_SLOTS:
    virtual void onRetry();
    virtual void onBrowserCreated(int browserId);
    // Call when a load has ended. Shows the page, or if ok is false, the failure page with this reason.
    void onLoadFinished(bool ok, PageFailure reason = PageFailure::Network);

private:
    QWidget* pageFor(Face face);
    void openBrowser();
    void onLoadTimeout();

    struct Private;
    const std::unique_ptr<Private> d;
};
