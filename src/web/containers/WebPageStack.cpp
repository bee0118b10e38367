#include "web/containers/WebPageStack.h"

#include "platform/AddressForLog.h"
#include "ui/draw/KDrawHelperTheme.h"
#include "ui/theme/NuvoSkin.h"
#include "web/containers/KxWebViewContainer.h"
#include "web/engine/standins/KCefViewFailedPage.h"
#include "web/engine/standins/KCefViewLoadingPage.h"

#include <QApplication>
#include <QPointer>
#include <QStackedLayout>
#include <QTimer>

namespace {

constexpr char EmptyPage[] = "about:blank";

void connectIfThere(QObject* sender, const char* signal, QObject* receiver, const char* slot)
{
    if (sender->metaObject()->indexOfSignal(QMetaObject::normalizedSignature(signal + 1)) >= 0)
        QObject::connect(sender, signal, receiver, slot, Qt::UniqueConnection);
}

// Returns the object that reports changes of the skin. Programs with their own skins can set it as a
// property.
QObject* skinOfPages()
{
    QObject* const own = qApp->property("VekCloudSkinInstance").value<QObject*>();
    return own ? own : KDrawHelper::currentSkin();
}

} // namespace

struct WebPageStack::Private
{
    // What is loaded if the user tries again after a failure.
    enum class Retry {
        ProgramsPage,
        PageBefore, // the page whose link or form has failed
        ShownPage
    };

    Attention attention;
    KWebviewParams parameters;
    bool isLoaded = false;        // true although the page may still have to report that it is ready
    bool isBrowserComing = false; // meanwhile the engine stores the last URL
    QTimer loading;               // runs while a page loads

    QStackedLayout* layout = nullptr;
    KxWebViewContainer* container = nullptr;
    QPointer<QWidget> loadingPage;
    QPointer<QWidget> failurePage;
    PageFailure failure = PageFailure::Network; // reason for the failure page
    bool isLate = false; // whether the failure page is only shown because the time limit is over
    Retry retry = Retry::ProgramsPage;
    QUrl pageBefore;
    bool isGoingBack = false; // whether `pageBefore` is expected from the history

    bool isFailureShown() const { return failurePage && layout->currentWidget() == failurePage; }
    // Returns whether the page is still to be shown when it arrives.
    bool isAwaited() const { return isFailureShown() ? isLate : loading.isActive(); }
};

WebPageStack::WebPageStack(QWidget* parent, Qt::WindowFlags flags, Attention attention)
    : QWidget(parent, flags)
    , d(std::make_unique<Private>())
{
    d->attention = attention;
    d->layout = new QStackedLayout(this);
    d->loading.setSingleShot(true);
    connect(&d->loading, &QTimer::timeout, this, &WebPageStack::onLoadTimeout);
}

WebPageStack::~WebPageStack()
{
    // The container must not call this object while it is being deleted.
    if (d->container)
        d->container->disconnect(this);
}

KWebviewParams& WebPageStack::parameters() const
{
    return d->parameters;
}

KxWebViewContainer* WebPageStack::container() const
{
    return d->container;
}

QWidget* WebPageStack::loadingPage() const
{
    return d->loadingPage;
}

bool WebPageStack::isLoading() const
{
    return d->loading.isActive();
}

void WebPageStack::createContainer(KxWebViewImplementationType type)
{
    d->container = new KxWebViewContainer(this, type, d->parameters.viewId, KxWebViewJsApi_Core, "quillimg");
    if (QWidget* const view = d->container->getWebView()) {
        view->setContextMenuPolicy(Qt::NoContextMenu);
        d->layout->addWidget(view);
    }
}

void WebPageStack::setUpContainer(const QString& groupName, const QString& cacheName)
{
    const KWebviewParams& parameters = d->parameters;
    KxWebViewContainer* const view = d->container;
    view->setFocusPolicy(parameters.hasFocus ? KxWebViewFocus_Take : KxWebViewFocus_Leave);
    view->setBrowserGroupName(groupName);
    view->setCacheName(cacheName);
    view->setAccessControlAllowAllOrigin(parameters.accessControlAllowAllOrigin);
    view->enableUseCookie(parameters.useCookie);
    view->setEnableDrag(parameters.enableDrag);
    view->enableForceQuitIntercept(parameters.enableForceQuitIntercept);
    view->setVekExtensionInfo(parameters.vekExtensionAuthId, parameters.vekExtensionModuleId);

    connect(view, &KxWebViewContainer::sigBrowserCreated, this, &WebPageStack::onBrowserCreated);
    connect(view, &KxWebViewContainer::pageStayed, this, [this] {
        // A page that has loaded but isn't ready yet stays covered, and so does one whose process has ended.
        if (d->isAwaited() && !d->isLoaded)
            showReadyPage();
    });
    connect(view, &KxWebViewContainer::beforeBrowser, this, [this] {
        // Only a page that is shown can have requested the address.
        if (isLoading() || d->isFailureShown())
            return;
        d->retry = Private::Retry::PageBefore;
        d->pageBefore = d->container->getMainFrameLoadedUrl();
    });
    // Emitted when the page has closed its window.
    connect(view, &KxWebViewContainer::windowDestroying, this, &WebPageStack::onClosePage);
}

void WebPageStack::createBrowser()
{
    const KWebviewParams& parameters = d->parameters;
    if (parameters.webWidgetSize.isValid())
        d->container->setWebWidgetSize(parameters.webWidgetSize);
    d->container->setMaxRenderProcessCnt(parameters.maxRenderProcessCnt);
    openBrowser();
    d->container->enablePaint(parameters.enablePaint);
    d->loading.start(parameters.loadTimeoutInterval);
}

void WebPageStack::openBrowser()
{
    d->isLoaded = false;
    d->isBrowserComing = true;
    d->container->createBrowser(d->parameters.url.isEmpty() ? EmptyPage : d->parameters.url);
}

void WebPageStack::onBrowserCreated(int browserId)
{
    d->isBrowserComing = false;
    Q_EMIT sigBrowserCreated(browserId);
}

void WebPageStack::loadUrl(const QString& url)
{
    d->parameters.url = url;
    if (!url.isEmpty() && startLoading())
        loadPage();
}

void WebPageStack::loadWithoutHistory(const QString& url)
{
    d->parameters.url = url;
    if (url.isEmpty() || !startLoading())
        return;
    d->retry = Private::Retry::ProgramsPage;
    if (d->container->isBrowserCreated())
        d->container->loadURLWithoutHistory(url);
    else
        loadPage();
}

void WebPageStack::loadPage()
{
    if (!d->container)
        return;
    d->isLoaded = false;
    d->retry = Private::Retry::ProgramsPage;
    if (d->container->isBrowserCreated() || d->isBrowserComing)
        d->container->loadURL(QUrl(d->parameters.url));
    else
        openBrowser();
}

bool WebPageStack::startLoading()
{
    if (!d->container)
        return false;
    d->isLoaded = false;
    d->isGoingBack = false;
    d->loading.start();
    return showFace(Face::Loading);
}

void WebPageStack::giveUp()
{
    d->loading.stop();
    d->isBrowserComing = false;
}

void WebPageStack::endWithProgram()
{
    if (testAttribute(Qt::WA_DeleteOnClose)) {
        delete this;
        return;
    }
    // Other widgets may be on the stack or members of an object, which would delete them again.
    giveUp();
    if (d->container)
        delete d->container->getWebView();
}

bool WebPageStack::showReadyPage()
{
    d->loading.stop();
    return showFace(Face::WebPage);
}

void WebPageStack::onLoadFinished(bool ok, PageFailure reason)
{
    writeLog("onLoadFinished",
             QString("viewID:[%1], timerActive:[%2]").arg(d->parameters.viewId).arg(int(isLoading())));
    // If a page has only reloaded itself, the one before it in the history is another one.
    if (std::exchange(d->isGoingBack, false) && isLoading() &&
        d->container->getMainFrameLoadedUrl() != d->pageBefore) {
        d->container->loadURL(d->pageBefore);
        return;
    }
    // The empty page is only shown until the requested one loads.
    const bool isPlaceholder = ok && !d->parameters.url.isEmpty() && d->parameters.url != EmptyPage &&
                               d->container->getMainFrameNavigateUrl() == QUrl(EmptyPage);
    // The time limit has been reported already.
    const bool isLate = ok && !isLoading() && d->isAwaited();
    const bool isWanted = !isPlaceholder && (isLoading() || isLate || d->attention == Attention::Always);
    const bool isSettled = isWanted && !(ok && d->parameters.usePageReady);
    if (isWanted)
        d->isLoaded = ok;
    if (isSettled)
        d->loading.stop();
    if (isWanted && ok)
        onPageLoaded(isSettled && !isLate);
    const QPointer<WebPageStack> guard(this);
    Q_EMIT sigLoadFinished(ok);
    // A signal handler may have loaded another page.
    if (!guard || !isSettled || isLoading())
        return;
    if (ok)
        showFace(Face::WebPage);
    else
        showFailure(reason);
}

void WebPageStack::onLoadTimeout()
{
    const QString stage = d->isLoaded ? "ready" : "loading";
    writeLog("onLoadTimeout", QString("viewID:[%1], timeout-%2:[%3], url:[%4]")
                                  .arg(d->parameters.viewId, stage, QString::number(d->loading.interval()),
                                       platform::addressForLog(d->container->getMainFrameNavigateUrl())));
    const QPointer<WebPageStack> guard(this);
    onTimeIsOver(stage);
    // If the page's process has ended, the user has already been told the reason.
    if (!guard || isLoading() || d->isFailureShown())
        return;
    d->isLate = true;
    showFace(Face::Failure);
}

void WebPageStack::onRetry()
{
    if (d->retry == Private::Retry::PageBefore && d->failure == PageFailure::PageEnded)
        d->retry = Private::Retry::ShownPage;
    if (!startLoading())
        return;
    if (d->retry == Private::Retry::PageBefore && d->container->canGoBack()) {
        // If this fails, too, the page before is the one that is shown.
        d->retry = Private::Retry::ShownPage;
        d->isGoingBack = true;
        // A form still has the user's text. The engine's own function skips pages without a click.
        d->container->executeJavaScript("history.back()");
    } else if (d->retry == Private::Retry::ShownPage) {
        d->container->loadURL(d->container->getMainFrameLoadedUrl());
    } else {
        loadPage();
    }
}

void WebPageStack::onClose()
{
    close();
}

void WebPageStack::onClosePage()
{
    hide();
}

void WebPageStack::setLoadingPage(QWidget* page)
{
    if (page && !d->container)
        d->loadingPage = page;
}

void WebPageStack::addLoadingPage(QWidget* page)
{
    d->loadingPage = page;
    addPage(page);
}

void WebPageStack::addFailurePage(QWidget* page)
{
    const bool isOneShown = d->failurePage && d->layout->currentWidget() == d->failurePage;
    d->failurePage = page;
    addPage(page);
    if (page && isOneShown)
        d->layout->setCurrentWidget(page);
}

void WebPageStack::addPage(QWidget* page)
{
    // Adding a page again would hide it.
    if (!page || d->layout->indexOf(page) >= 0)
        return;
    // The caller's own pages may not repaint themselves when the skin changes.
    if (QObject* const skin = skinOfPages())
        connectIfThere(skin, SIGNAL(skinChanged()), page, SLOT(update()));
    d->layout->addWidget(page);
}

void WebPageStack::connectButtons(QWidget* failurePage, const char* retrySlot)
{
    if (!failurePage)
        return;
    connectIfThere(failurePage, SIGNAL(retry()), this, retrySlot);
    connectIfThere(failurePage, SIGNAL(closePage()), this, SLOT(onClosePage()));
}

QWidget* WebPageStack::newLoadingPage()
{
    const KWebviewParams& parameters = d->parameters;
    auto* const page =
        new KCefViewLoadingPage(this, parameters.waitingSizeType, parameters.waitingBgType,
                                parameters.waitingText, {parameters.waitingWidth, parameters.waitingHeight});
    if (parameters.delayShowLoadingAni)
        page->startWaiting();
    return page;
}

QWidget* WebPageStack::pageFor(Face face)
{
    switch (face) {
    case Face::Loading:
        return d->loadingPage;
    case Face::WebPage:
        return d->container->getWebView();
    case Face::Failure:
        if (!d->failurePage)
            addFailurePage(newFailurePage());
        // The page may be the caller's own.
        if (auto* const page = qobject_cast<KCefViewFailedPage*>(d->failurePage))
            page->setFailure(d->failure);
        return d->failurePage;
    }
    return nullptr;
}

bool WebPageStack::showFace(Face face)
{
    if (!d->container)
        return true;
    if (face != Face::Failure) {
        d->failure = PageFailure::Network;
        d->isLate = false;
    }
    if (QWidget* const page = pageFor(face))
        d->layout->setCurrentWidget(page);
    if (face == Face::WebPage && d->parameters.hasFocus)
        d->container->focusInWebView(true);
    const QPointer<WebPageStack> guard(this);
    onFaceShown(face);
    return guard;
}

bool WebPageStack::showFailure(PageFailure failure)
{
    d->failure = failure;
    d->isLate = false;
    return showFace(Face::Failure);
}

void WebPageStack::onFaceShown(Face) {}

#include "moc_WebPageStack.cpp"
