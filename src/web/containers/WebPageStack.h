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

// A web page and what people see in its place: one page while it loads, another when it fails or takes too
// long. As long as its time runs, a page is loading. What the page itself is asked for works once there is a
// container.
class CORVANE_EXPORT WebPageStack : public QWidget
{
    Q_OBJECT

public:
    ~WebPageStack() override;

    // Before there is a container.
    void setLoadingPage(QWidget* page);
    void loadUrl(const QString& url);
    void executeJavaScript(const QString& script);
    void takeFocus();
    void enablePaint(bool on);
    void setDisableScrollBar(bool disable);
    void setDisableXScrollBar(bool disable);
    void setDisableYScrollBar(bool disable);
    void enableInterceptLinkClickedOnMainFrame(bool intercept);
    void enableDragEnter(bool on);
    void addDragArea(const QRect& area);
    void clearDragArea();
    void addBlackDragArea(const QRect& area);
    void clearBlackDragArea();
    bool setMediaPermissions(int id, bool allow, uint permissions);
    void setCookie(const QString& url, const QNetworkCookie& cookie, std::function<void(bool)> finished);

    virtual void onClose();
    // The page is closed from within: it hides.
    Q_INVOKABLE virtual void onClosePage();
    // The engine may end before the widget does: the page goes now, and with it a widget that would delete
    // itself when it is closed.
    void endWithProgram();

Q_SIGNALS:
    void sigBrowserCreated(int browserId);
    void sigLoadFinished(bool ok);

protected:
    enum class Face { Loading, WebPage, Failure };
    // Whether a page can still be shown, or fail, once it has been given up or shown.
    enum class Attention { UntilSettled, Always };

    WebPageStack(QWidget* parent, Qt::WindowFlags flags, Attention attention);

    // To be filled in before the container is created.
    KWebviewParams& parameters() const;
    KxWebViewContainer* container() const;
    QWidget* loadingPage() const;
    bool isLoading() const;

    // The steps of the beginning.
    void createContainer(KxWebViewImplementationType type);
    void setUpContainer(const QString& groupName, const QString& cacheName);
    void createBrowser();

    // These are false when there is nothing to load into, or when a handler has deleted the view.
    bool startLoading();
    bool showFace(Face face);
    // The same for a page that failed for another reason than the network.
    bool showFailure(PageFailure failure);
    void loadPage();
    void loadWithoutHistory(const QString& url);
    // The browser has failed: the next page needs a new one.
    void giveUp();
    // Whatever the time. False when a handler has deleted the view.
    bool showReadyPage();

    // Null is none.
    void addLoadingPage(QWidget* page);
    // In the place of the one before, also on the screen.
    void addFailurePage(QWidget* page);
    void addPage(QWidget* page);
    // Pages of the caller's own may have the signals retry() and closePage().
    void connectButtons(QWidget* failurePage, const char* retrySlot);
    QWidget* newLoadingPage();

    // For news of the widget's own events: Qt still needs it after some, and who hears of them may delete it.
    template<typename Tell>
    void tellLater(const Tell& tell)
    {
        QMetaObject::invokeMethod(this, tell, Qt::QueuedConnection);
    }

    virtual QWidget* newFailurePage() = 0;
    virtual void onFaceShown(Face face);
    virtual void onPageLoaded(bool isShown) = 0;
    // The stage is "loading", or "ready" when only the page's own word is missing.
    virtual void onTimeIsOver(const QString& stage) = 0;
    virtual void writeLog(const char* function, const QString& message) const = 0;

protected Q_SLOTS:
    virtual void onRetry();
    virtual void onBrowserCreated(int browserId);
    void onLoadFinished(bool ok);

private:
    QWidget* pageFor(Face face);
    void openBrowser();
    void onLoadTimeout();

    struct Private;
    const std::unique_ptr<Private> d;
};
