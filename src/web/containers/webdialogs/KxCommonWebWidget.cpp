#include "web/containers/webdialogs/KxCommonWebWidget.h"

#include "services/account/AccountClient.h"
#include "services/account/AccountInterfaces.h"
#include "services/domains/KDomainMgr.h"
#include "services/domains/ServiceDomains.h"
#include "services/domains/UrlDomains.h"
#include "web/bridge/dispatch/PageTrust.h"
#include "web/containers/KWebviewParams.h"
#include "web/containers/KxWebViewContainer.h"
#include "web/containers/StandInPages.h"
#include "web/containers/commonjsapi/KxCommonJsApi.h"
#include "web/containers/webdialogs/KxWebViewHost.h"
#include "web/engine/standins/KCefViewFailedPage.h"

#include <QKeyEvent>
#include <QPointer>
#include <QStackedLayout>
#include <QTimer>

namespace corvane {

namespace {

constexpr char EmptyPage[] = "about:blank";
constexpr int AbortedCode = -3;
constexpr int NotFound = 404;
constexpr int EscapeCode = 27;
constexpr int KeyRelease = 2;
constexpr int SessionDays = 14;
constexpr int CloneTime = 3000; // how long a copy may wait for its browser, in milliseconds

QString documentsDomain()
{
    const KDomainMgr* const domains = domainMgr();
    return domains ? getDomainFromUrl(domains->getDriveUrl()) : QString();
}

} // namespace

struct KxCommonWebWidget::Private
{
    QStackedLayout* pages = nullptr;
    QPointer<KxWebViewContainer> webView;
    QPointer<KxCommonJsApi> jsObject;
    QWidget* waitingWidget = nullptr;
    QWidget* failedPage = nullptr;
    QTimer patience; // runs while the page loads
    QString pageFlag;
    QString mainUrl;
    QString appId;
    KxWebViewCefJsApiFlag jsApi = KxWebViewJsApi_None;
    QString sessionDomain; // the account's own web domain, which also has the session
    int loadError = 0;
    bool isMainPageNext = false; // the view's next load is the main page's
    bool isMainLoad = false;     // the view's last load is the main page's
    bool wasMainLoad = false;    // the one before it is
    bool isGoingBack = false;    // from an error page
    bool escKeyClose = false;
    bool isBackgroundTransparent = false;
    bool needClone = false;
    bool isCloned = false;
    bool hasExceptionClose = false;
};

KxCommonWebWidget::KxCommonWebWidget(QWidget* parent)
    : QWidget(parent)
    , d(std::make_unique<Private>())
{
    d->pages = new QStackedLayout(this);
    d->pages->setContentsMargins(0, 0, 0, 0);
    d->pages->setSpacing(0);
    // The engine doesn't draw hidden pages, so the page loads below the widget that covers it.
    d->pages->setStackingMode(QStackedLayout::StackAll);
    d->patience.setSingleShot(true);
    d->patience.setInterval(KWebviewParams().loadTimeoutInterval);
    connect(&d->patience, &QTimer::timeout, this, &KxCommonWebWidget::onTimeIsOver);
}

KxCommonWebWidget::~KxCommonWebWidget()
{
    KxWebViewHost::instance()->removeInstance(d->webView, "corvane::KxCommonWebWidget::~KxCommonWebWidget");
    // The web view must not call this object while it is being deleted.
    if (d->webView)
        d->webView->disconnect(this);
    delete d->webView;
}

void KxCommonWebWidget::init(const QString& url, const QString& appId, bool withWaitingWidget,
                             KxWebViewCefJsApiFlag flag)
{
    const bool isNew = !d->webView;
    d->appId = appId;
    d->mainUrl = url;
    d->jsApi = flag;
    if (d->needClone && !d->webView)
        cloneWebView();
    if (!d->webView)
        createWebView(webviewType(), appId, flag);
    // The waiting widget is shown while the engine starts. The page stays the last one in the layout.
    if (withWaitingWidget && isNew && !d->waitingWidget) {
        d->waitingWidget = createWaitingWidget();
        if (d->waitingWidget) {
            d->pages->insertWidget(0, d->waitingWidget);
            d->pages->setCurrentWidget(d->waitingWidget);
        }
    }
    handleInit();
}

void KxCommonWebWidget::cloneWebView()
{
    KxWebViewContainer* const source =
        KxWebViewHost::instance()->peekInstance(d->pageFlag, QUrl(d->mainUrl), d->appId);
    KxWebViewContainer* const copy =
        source ? source->clone(this, QUrl(d->mainUrl), d->appId, KxWebViewLinkClick_Follow,
                               KxWebViewCustomHeader_Off, KxWebViewFocus_Leave, KxWebViewJsApi_None)
               : nullptr;
    if (!copy)
        return;
    d->isCloned = true;
    addWebView(copy);
    connect(copy, &KxWebViewContainer::browserCreated, this, &KxCommonWebWidget::onCloneBrowserCreated);
    // The copy is opened by the source's page. If that is deleted or the engine refuses it, a new browser
    // replaces the copy.
    connect(source, &QObject::destroyed, this, &KxCommonWebWidget::replaceClone, Qt::QueuedConnection);
    QTimer::singleShot(CloneTime, copy, [this] { replaceClone(); });
}

void KxCommonWebWidget::replaceClone()
{
    if (!std::exchange(d->isCloned, false))
        return;
    d->webView->disconnect(this);
    delete d->webView;
    createWebView(webviewType(), d->appId, d->jsApi);
}

void KxCommonWebWidget::createWebView(KxWebViewImplementationType type, const QString& appId,
                                      KxWebViewCefJsApiFlag flag)
{
    addWebView(new KxWebViewContainer(this, type, appId, flag, "quillimg"));
    initWebView();
}

void KxCommonWebWidget::addWebView(KxWebViewContainer* webView)
{
    d->webView = webView;
    webView->setFocusPolicy(takeFocus() ? KxWebViewFocus_Take : KxWebViewFocus_Leave);
    if (QWidget* const widget = webView->getWebView()) {
        widget->setContextMenuPolicy(Qt::NoContextMenu);
        widget->resize(size());
        d->pages->addWidget(widget);
    }
    webView->showExceptionClose(d->hasExceptionClose);
    connect(webView, &KxWebViewContainer::renderProcAbnormalTerminate, this,
            &KxCommonWebWidget::onCefRenderProcAbnormalTerminate);
    connect(webView, &KxWebViewContainer::chromeWidgetWinMessage, this,
            &KxCommonWebWidget::onCefWidgetWinMessage);
}

void KxCommonWebWidget::initWebView()
{
    KxWebViewContainer* const view = d->webView;
    // Files can't be dragged into these pages.
    view->setEnableDrag(false);
    connect(view, &KxWebViewContainer::browserCreated, this, &KxCommonWebWidget::onBrowserCreated);
    connect(view, &KxWebViewContainer::loadError, this,
            [this](const QString&, const QString&, int code) { d->loadError = code; });
    connect(view, &KxWebViewContainer::loadFinished, this, &KxCommonWebWidget::finishLoading);
    connect(view, &KxWebViewContainer::loadFinishedWithCode, this,
            &KxCommonWebWidget::onLoadedFinishedWithCode);
    connect(view, &KxWebViewContainer::pageStayed, this, &KxCommonWebWidget::uncoverPage);
    connect(view, &KxWebViewContainer::beforeBrowser, this, &KxCommonWebWidget::followRetry);
    connect(view, &KxWebViewContainer::beforeBrowser, this, [this] {
        d->wasMainLoad = std::exchange(d->isMainLoad, std::exchange(d->isMainPageNext, false));
    });
    connect(view, qOverload<const QString&>(&KxWebViewContainer::resourceRedirect), this,
            &KxCommonWebWidget::followRedirect);
    connect(view, &KxWebViewContainer::keyBoardEvent, this, &KxCommonWebWidget::onKeyBoardEvent);
    connect(view, &KxWebViewContainer::browserException, this, &KxCommonWebWidget::onBrowserException);
    connect(view, &KxWebViewContainer::windowDestroying, this, &KxCommonWebWidget::onCloseWindow);

    d->jsObject = initJsObject();
    if (KxCommonJsApi* const object = d->jsObject) {
        object->init();
        object->setMainPage(QUrl(d->mainUrl));
        object->jsConnect();
        connect(object, qOverload<>(&KxCommonJsApi::reload), this, &KxCommonWebWidget::onBrowserCreated);
        connect(object, qOverload<>(&KxCommonJsApi::closeWindow), this, &KxCommonWebWidget::onCloseWindow);
        connect(object, &KxCommonJsApi::sig_mouseevent, this, &KxCommonWebWidget::onMouseEvent);
        connect(object, &KxCommonJsApi::hideWebLoadingWidget, this, [this] {
            d->patience.stop();
            showWebPage();
        });
    }
    if (!d->isCloned)
        loadWebView();
}

// Creates the browser with an empty page. The page itself is loaded when its cookies have been set.
void KxCommonWebWidget::loadWebView()
{
    d->webView->createBrowser(EmptyPage, KxWebViewLinkClick_Follow, KxWebViewCustomHeader_On, false);
}

void KxCommonWebWidget::onBrowserCreated()
{
    loadPage();
    registerWithHost("corvane::KxCommonWebWidget::onBrowserCreated");
}

void KxCommonWebWidget::loadPage()
{
    if (d->waitingWidget)
        d->patience.start();
    d->isMainPageNext = true;
    d->webView->loadURL(QUrl(d->mainUrl));
}

// Treats the site to which the main page's server redirects like the main page's, for example that of a
// sign-in. While a page of another site is shown, its script can look like that server.
void KxCommonWebWidget::followRedirect(const QString& url)
{
    const QUrl shown =
        d->webView->getMainFrameScriptUrl().isEmpty() ? QUrl(EmptyPage) : d->webView->getMainFrameLoadedUrl();
    d->isMainLoad = d->wasMainLoad && d->jsObject &&
                    (shown == QUrl(EmptyPage) || isTrustedPage(shown) || d->jsObject->isOfMainSite(shown));
    if (d->isMainLoad)
        d->jsObject->setRedirectedPage(QUrl(url));
}

// Shows a failure page. If the web page loads later, it replaces that page.
void KxCommonWebWidget::onTimeIsOver()
{
    if (!d->failedPage) {
        auto* const page = new KCefViewFailedPage(false, this);
        connect(page, &KCefViewFailedPage::retry, this, &KxCommonWebWidget::loadAgain);
        d->pages->insertWidget(0, page);
        d->failedPage = page;
    }
    d->pages->setStackingMode(QStackedLayout::StackOne);
    d->pages->setCurrentWidget(d->failedPage);
}

void KxCommonWebWidget::loadAgain()
{
    d->pages->setCurrentWidget(d->waitingWidget);
    loadPage();
}

void KxCommonWebWidget::onCloneBrowserCreated()
{
    if (d->isCloned) {
        d->isMainPageNext = true;
        initWebView();
        if (d->waitingWidget)
            d->patience.start();
    }
    d->isCloned = false;
    registerWithHost("corvane::KxCommonWebWidget::onCloneBrowserCreated");
}

void KxCommonWebWidget::registerWithHost(const char* function)
{
    KxWebViewHost::instance()->addInstance(d->pageFlag, d->webView,
                                           QString("%1|%2").arg(QLatin1String(function), d->appId));
}

void KxCommonWebWidget::reload(const QString& url, const QString& appId)
{
    if (!d->webView) {
        init(url, appId, true, KxWebViewJsApi_None);
        return;
    }
    d->appId = appId;
    d->mainUrl = url;
    if (d->jsObject)
        d->jsObject->setMainPage(QUrl(url));
    loadPage();
}

// Ignores the end of a load if it is that of the initial empty page, or if another page has replaced it.
void KxCommonWebWidget::finishLoading(bool ok)
{
    const int error = std::exchange(d->loadError, 0);
    const bool isPlaceholder =
        d->mainUrl != EmptyPage && d->webView->getMainFrameNavigateUrl() == QUrl(EmptyPage);
    if (!ok && error == AbortedCode)
        return;
    if (std::exchange(d->isGoingBack, false) && (!ok || isPlaceholder || isErrorPageShown()))
        return onBrowserCreated();
    if (isPlaceholder)
        return;
    d->patience.stop();
    onLoadedFinished(ok);
}

// Shows a page that has arrived although its load hasn't succeeded, such as one with an error of the server.
void KxCommonWebWidget::uncoverPage()
{
    const bool isCovered = d->pages->currentIndex() < d->pages->count() - 1;
    if (!isCovered || d->webView->getMainFrameLoadedUrl() == QUrl(EmptyPage))
        return;
    d->patience.stop();
    onLoadedFinished(true);
}

void KxCommonWebWidget::onLoadedFinished(bool ok)
{
    if (!ok && d->webView && !isErrorPageShown())
        showErrorPage();
    else
        showWebPage();
}

void KxCommonWebWidget::showWebPage()
{
    if (d->pages->count() > 1)
        d->pages->setCurrentIndex(d->pages->count() - 1);
    d->pages->setStackingMode(QStackedLayout::StackOne);
    drawingFinish();
}

void KxCommonWebWidget::onLoadedFinishedWithCode(const QUrl& url, int code)
{
    if (code == NotFound && url == QUrl(d->mainUrl))
        d->webView->loadURL(getNotFoundPage());
}

QUrl KxCommonWebWidget::getErrorPage()
{
    return networkErrorPage();
}

QUrl KxCommonWebWidget::getNotFoundPage()
{
    return notFoundPage();
}

void KxCommonWebWidget::showErrorPage()
{
    d->webView->loadURL(getErrorPage());
}

bool KxCommonWebWidget::isErrorPageShown() const
{
    const QUrl shown = d->webView ? d->webView->getMainFrameNavigateUrl() : QUrl();
    auto* const self = const_cast<KxCommonWebWidget*>(this);
    return isSamePage(shown, self->getErrorPage()) || isSamePage(shown, self->getNotFoundPage());
}

// Loads the original page if the user clicks the button on an error page, or the one from which the user went
// on. That also works without a JavaScript object.
void KxCommonWebWidget::followRetry(bool& isIntercepted, const QString& url)
{
    const QUrl wanted(url);
    if (!isErrorPageShown() || (!isRetry(wanted, getErrorPage()) && !isRetry(wanted, getNotFoundPage())))
        return;
    isIntercepted = true;
    const auto tryAgain = [this, wasMainLoad = d->wasMainLoad] {
        d->isGoingBack = !wasMainLoad;
        // A form that couldn't be sent still has its text if the browser goes back to it.
        if (d->isGoingBack)
            d->webView->executeJavaScript("history.length > 2 ? history.go(-2) : location.reload()");
        else
            onBrowserCreated();
    };
    QMetaObject::invokeMethod(this, tryAgain, Qt::QueuedConnection);
}

QWidget* KxCommonWebWidget::createWaitingWidget()
{
    return nullptr;
}

KxWebViewImplementationType KxCommonWebWidget::webviewType()
{
    return KxWebView_Cef;
}

void KxCommonWebWidget::closeWindow(CloseReason) {}

void KxCommonWebWidget::handleInit() {}

void KxCommonWebWidget::drawingFinish() {}

bool KxCommonWebWidget::readyForClone() const
{
    return d->webView && d->webView->isBrowserCreated();
}

bool KxCommonWebWidget::takeFocus()
{
    return true;
}

void KxCommonWebWidget::cefWinMessage(uint, uint, uint, uint) {}

void KxCommonWebWidget::onCefWidgetWinMessage(uint window, uint message, uint wParam, uint lParam)
{
    cefWinMessage(window, message, wParam, lParam);
}

void KxCommonWebWidget::onCefRenderProcAbnormalTerminate(int) {}

void KxCommonWebWidget::onBrowserException(int) {}

bool KxCommonWebWidget::isWKWebview() const
{
    return false;
}

void KxCommonWebWidget::onMouseEvent(const QString& type)
{
    if (d->webView)
        d->webView->handlerMouseEventForLinux(type);
}

// Closes the window unless it is already hidden: a key that the page doesn't use arrives twice, from the
// engine and through the widgets.
void KxCommonWebWidget::closeByEscape()
{
    if (isVisible())
        closeWindow(EscClose);
}

bool KxCommonWebWidget::isEscape(const QEvent& event) const
{
    if (!d->escKeyClose || event.type() != QEvent::KeyPress)
        return false;
    const auto& key = static_cast<const QKeyEvent&>(event);
    return key.key() == Qt::Key_Escape && key.modifiers() == Qt::NoModifier;
}

void KxCommonWebWidget::onKeyBoardEvent(int modifiers, int keyCode, int type)
{
    if (d->escKeyClose && keyCode == EscapeCode && modifiers == 0 && type < KeyRelease)
        closeByEscape();
}

void KxCommonWebWidget::keyPressEvent(QKeyEvent* event)
{
    if (isEscape(*event))
        closeByEscape();
    else
        event->ignore();
}

bool KxCommonWebWidget::webViewEventFilter(QEvent* event)
{
    if (!isEscape(*event))
        return false;
    closeByEscape();
    return true;
}

bool KxCommonWebWidget::eventFilter(QObject* watched, QEvent* event)
{
    const bool isPage = d->webView && watched == d->webView->getWebView();
    return (isPage && webViewEventFilter(event)) || QWidget::eventFilter(watched, event);
}

void KxCommonWebWidget::onCloseWindow()
{
    closeWindow(WebClose);
}

void KxCommonWebWidget::updateUserInfoCookie()
{
    if (d->jsObject)
        connect(d->jsObject, &KxCommonJsApi::userInfoChanged, this, &KxCommonWebWidget::onUserInfoChanged,
                Qt::UniqueConnection);
    // The web view sets the session for the suite's own services.
    d->webView->enableUseCookie(true);
    onUserInfoChanged();
}

void KxCommonWebWidget::onUserInfoChanged()
{
    kacctoutsdk::IAccount* const account = currentAccount();
    QString domain = account ? account->userInfo().webDomain : QString();
    if (const QString documents = documentsDomain(); !documents.isEmpty() && domain.endsWith(documents))
        domain = documents;
    // Removes the session of the previous user's domain.
    const QString formerDomain = std::exchange(d->sessionDomain, domain);
    if (formerDomain != domain)
        setAuthCookieForDomain(formerDomain);
    setAuthCookieForDomain(domain);
}

void KxCommonWebWidget::setAuthCookieForDomain(const QString& domain)
{
    if (!accountSdk() || !d->webView || domain.isEmpty() || !isTopDomainMatched(d->mainUrl, domain))
        return;
    QUrl url(d->mainUrl);
    if (url.scheme() != "https" && url.scheme() != "http")
        return;
    // Any page can open a URL in this widget, and the session must not be sent unencrypted unless the
    // accounts themselves are in a company's own network.
    const KDomainMgr* const domains = domainMgr();
    const bool isSecure = !domains || QUrl(domains->getAccountUrl()).scheme() != "http";
    if (isSecure)
        url.setScheme("https");
    kacctoutsdk::IAccount* const account = domain == d->sessionDomain ? currentAccount() : nullptr;
    QNetworkCookie cookie("vek_sid");
    cookie.setDomain(domain);
    cookie.setPath("/");
    cookie.setHttpOnly(true);
    cookie.setSecure(url.scheme() == "https");
    if (account)
        cookie.setValue(account->sessionInfo().sessionId.toUtf8());
    cookie.setExpirationDate(QDateTime::currentDateTime().addDays(account ? SessionDays : -1));
    d->webView->setCookieAfterDelete(url.toString(), cookie);
}

void KxCommonWebWidget::setNeedClone(bool need)
{
    d->needClone = need;
}

void KxCommonWebWidget::setPageFlag(const QString& flag)
{
    d->pageFlag = flag;
}

QString KxCommonWebWidget::pageFlag() const
{
    return d->pageFlag;
}

void KxCommonWebWidget::setEscKeyClose(bool close)
{
    d->escKeyClose = close;
}

bool KxCommonWebWidget::escKeyClose() const
{
    return d->escKeyClose;
}

void KxCommonWebWidget::setTransparentBackground(bool transparent)
{
    d->isBackgroundTransparent = transparent;
}

bool KxCommonWebWidget::transparentBackground() const
{
    return d->isBackgroundTransparent;
}

void KxCommonWebWidget::showExceptionClose()
{
    d->hasExceptionClose = true;
    if (d->webView)
        d->webView->showExceptionClose(true);
}

KxWebViewContainer* KxCommonWebWidget::getWebview() const
{
    return d->webView;
}

const QString& KxCommonWebWidget::mainUrl() const
{
    return d->mainUrl;
}

KxCommonJsApi* KxCommonWebWidget::jsObject() const
{
    return d->jsObject;
}

QStackedLayout* KxCommonWebWidget::pages() const
{
    return d->pages;
}

} // namespace corvane

#include "moc_KxCommonWebWidget.cpp"
