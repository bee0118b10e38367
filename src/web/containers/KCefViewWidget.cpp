#include "web/containers/KCefViewWidget.h"

#include "core/KCoreApplication.h"
#include "core/UsageEvents.h"
#include "platform/krt/settings.h"
#include "runtime/KxLoggerLite.h"
#include "ui/draw/KDrawHelperTheme.h"
#include "ui/draw/style/NuvoStyle.h"
#include "ui/theme/NuvoSkin.h"
#include "ui/windows/NuvoShadowBorderToFramelessWindow.h"
#include "web/containers/KCefViewManager.h"
#include "web/containers/KCefViewWidgetPrivate.h"
#include "web/containers/KxWebViewContainer.h"
#include "web/engine/KCefViewFailedPage.h"
#include "web/engine/KCefViewLoadingPage.h"
#include "web/engine/KCefViewShadowWidget.h"

#include <QKeyEvent>
#include <QStackedLayout>

namespace {

constexpr char EmptyPage[] = "about:blank";
// What keys of pages are called.
constexpr int EscapeCode = 27;
constexpr int QCode = 81;
constexpr int MetaKey = 128;

// They need what only the engine's own view can do.
bool isBuiltInPage(const QString& viewId)
{
    static const QStringList pages{"kwebabout_page", "kwebeditioninfo",  "kwebvekcontactcard",
                                   "OnlineSymbol",   "kweboptioncenter", "kpubaigcbox",
                                   "kwebphonetic"};
    return pages.contains(viewId);
}

KCefViewManager* viewManager()
{
    auto* const application = qobject_cast<KCoreApplication*>(QCoreApplication::instance());
    return application ? application->getWebviewManager() : nullptr;
}

void log(const char* function, const QString& message)
{
    static const bool isOn = krt::KCommonSettings().value("CefViewLog", true).toBool();
    if (isOn)
        KxLoggerLite::writeInfo(L"KCefView",
                                QString("KCefViewWidget::%1 %2").arg(function, message).toStdWString());
}

void connectIfThere(QWidget* page, const char* signal, QObject* receiver, const char* slot)
{
    if (page->metaObject()->indexOfSignal(QMetaObject::normalizedSignature(signal + 1)) >= 0)
        QObject::connect(page, signal, receiver, slot);
}

} // namespace

KCefViewWidget::KCefViewWidget(QWidget* parent)
    : QWidget(parent)
    , d(std::make_unique<Private>())
{
    setAttribute(Qt::WA_DeleteOnClose);
    setAttribute(Qt::WA_DontCreateNativeAncestors);
    if (parent)
        resize(parent->size());
    d->loading.setSingleShot(true);
    connect(&d->loading, &QTimer::timeout, this, &KCefViewWidget::onLoadTimeout);
}

KCefViewWidget::~KCefViewWidget()
{
    log("~KCefViewWidget", QString("viewID:[%1]").arg(d->parameters.viewId));
    // Its last signals would find half a widget.
    if (d->container)
        d->container->disconnect(this);
}

void KCefViewWidget::setLoadingPage(QWidget* page)
{
    d->loadingPage = page;
}

void KCefViewWidget::setErrorPage(QWidget* page)
{
    if (page)
        d->errorPage = page;
}

void KCefViewWidget::setGroupName(const QString& name)
{
    d->groupName = name;
}

void KCefViewWidget::setCacheName(const QString& name)
{
    d->cacheName = name;
}

void KCefViewWidget::setIsCloseBlocked(bool isBlocked)
{
    d->isCloseBlocked = isBlocked;
}

void KCefViewWidget::init(const KWebviewParams& parameters)
{
    if (d->isInitialised)
        return;
    d->parameters = parameters;
    init(parameters.url, parameters.viewId, parameters.vekExtensionAuthId, parameters.vekExtensionModuleId);
}

void KCefViewWidget::init(const QString& url, const QString& viewId, const QString& vekExtensionAuthId,
                          QString vekExtensionModuleId)
{
    if (std::exchange(d->isInitialised, true))
        return;
    d->parameters.url = url;
    d->parameters.viewId = viewId;
    d->parameters.vekExtensionAuthId = vekExtensionAuthId;
    d->parameters.vekExtensionModuleId = vekExtensionModuleId;
    setProperty("view_id", viewId);
    d->sinceInit.start();
    log("init", QString("viewID:[%1]").arg(viewId));
    if (KCefViewManager* const manager = viewManager())
        manager->cacheWebviewWidget(viewId, this);
    createShadow();
    d->loading.setInterval(d->parameters.loadTimeoutInterval);

    d->layout = new QStackedLayout(this);
    d->layout->setContentsMargins(0, 0, 0, 0);
    if (!d->loadingPage)
        d->loadingPage = createWaitingPage();
    if (d->loadingPage) {
        setPageTheme(d->loadingPage, "LoadPage");
        followSkin(d->loadingPage);
        d->layout->addWidget(d->loadingPage);
    }
    createContainer();
    setUpContainer();
    if (!showPage(LoadingPage))
        return;
    const KWebviewParams& parameters = d->parameters;
    if (parameters.webWidgetSize.isValid())
        d->container->setWebWidgetSize(parameters.webWidgetSize);
    d->container->setMaxRenderProcessCnt(parameters.maxRenderProcessCnt);
    createBrowser(parameters.url.isEmpty() ? EmptyPage : parameters.url);
    d->container->enablePaint(parameters.enablePaint);
    d->loading.start();
    if (parentWidget())
        parentWidget()->installEventFilter(this);
}

void KCefViewWidget::createShadow()
{
    const KWebviewParams& parameters = d->parameters;
    if (parameters.framelessShadow) {
        d->framelessShadow = new NuvoShadowBorderToFramelessWindow(this, this, parameters.resizeable, 0,
                                                                   int(NuvoStyle::dpiScaled(10.0)));
    } else if (parameters.shadowWidget) {
        d->shadowWidget = new KCefViewShadowWidget(this, QString());
        setPageTheme(d->shadowWidget, "ShadowWidget");
    }
}

void KCefViewWidget::createContainer()
{
    const bool isOwnEngine = isBuiltInPage(d->parameters.viewId) || d->parameters.osrEnable;
    d->container = new KxWebViewContainer(this, isOwnEngine ? KxWebView_Cef : KxWebView_Compatible,
                                          d->parameters.viewId, KxWebViewJsApi_Core, "quillimg");
    d->container->setCreateByTempWind(d->parameters.createByTempWind);
    QWidget* const view = d->container->getWebView();
    if (view) {
        view->setProperty("qtspyName", "KCefView");
        view->setContextMenuPolicy(Qt::NoContextMenu);
        d->layout->addWidget(view);
    }
    setProperty("webviewWidget", QVariant::fromValue<QObject*>(view));
}

void KCefViewWidget::setUpContainer()
{
    const KWebviewParams& parameters = d->parameters;
    KxWebViewContainer* const view = d->container;
    view->setFocusPolicy(parameters.hasFocus ? KxWebViewFocus_Take : KxWebViewFocus_Leave);
    view->setBrowserGroupName(d->groupName);
    view->setCacheName(d->cacheName);
    view->setAccessControlAllowAllOrigin(parameters.accessControlAllowAllOrigin);
    view->enableUseCookie(parameters.useCookie);
    view->setEnableDrag(parameters.enableDrag);
    view->enableForceQuitIntercept(parameters.enableForceQuitIntercept);
    applyMediaPermissionState();
    view->setVekExtensionInfo(parameters.vekExtensionAuthId, parameters.vekExtensionModuleId);
    view->setOsrEnable(parameters.osrEnable);
    view->setUseQOsrWidget(parameters.useQOsrWidget);
    setTranslucent(parameters.translucent);

    connect(view, &KxWebViewContainer::sigBrowserCreated, this, &KCefViewWidget::onBrowserCreated);
    connect(view, &KxWebViewContainer::loadFinished, this, &KCefViewWidget::onLoadFinished);
    connect(view, &KxWebViewContainer::sigLoadError, this, &KCefViewWidget::onLoadError);
    connect(view, &KxWebViewContainer::preKeyBoardEvent, this, &KCefViewWidget::onPreKeyBoardEvent);
    connect(view, &KxWebViewContainer::keyBoardEvent, this, [this](int, int keyCode, int) {
        if (d->parameters.escQuit && keyCode == EscapeCode)
            onClosePage();
    });
    connect(view, &KxWebViewContainer::titleChanged, this, &KCefViewWidget::titleChanged);
    connect(view, &KxWebViewContainer::faviconChange, this, &KCefViewWidget::faviconChange);
    connect(view, &KxWebViewContainer::renderProcAbnormalTerminate, this,
            &KCefViewWidget::onRenderProcAbnormalTerminate);
    connect(view, &KxWebViewContainer::requestMediaAccessPermission, this,
            &KCefViewWidget::onRequestMediaAccessPermission);
    connect(view, &KxWebViewContainer::dragEnter, this, &KCefViewWidget::dragEnter);
    connect(view, &KxWebViewContainer::browserException, this, &KCefViewWidget::onBrowserException);
    connect(view, &KxWebViewContainer::chromeWidgetWinMessage, this,
            &KCefViewWidget::onChromeWidgetWinMessage);
}

void KCefViewWidget::createBrowser(const QString& url)
{
    d->isLoaded = false;
    d->isBrowserComing = true;
    d->container->createBrowser(url);
}

void KCefViewWidget::onBrowserCreated(int browserId)
{
    d->isBrowserComing = false;
    setProperty("BrowserID", browserId);
    log("onBrowserCreated",
        QString("viewID:[%1], time cost %2").arg(d->parameters.viewId).arg(d->sinceInit.elapsed()));
    Q_EMIT sigBrowserCreated(browserId);
}

void KCefViewWidget::loadUrl(const QString& url)
{
    d->parameters.url = url;
    if (!url.isEmpty() && d->container && startLoading())
        reloadPage();
}

void KCefViewWidget::loadUrlWithoutHistory(const QString& url)
{
    d->parameters.url = url;
    if (url.isEmpty() || !d->container || !startLoading())
        return;
    if (d->container->isBrowserCreated())
        d->container->loadURLWithoutHistory(url);
    else
        reloadPage();
}

void KCefViewWidget::reload(const QString& url, const QString& viewId)
{
    d->parameters.url = url;
    d->parameters.viewId = viewId;
    setProperty("view_id", viewId);
    reloadPage();
}

void KCefViewWidget::reloadPage()
{
    if (!d->container)
        return;
    d->isLoaded = false;
    if (d->container->isBrowserCreated() || d->isBrowserComing)
        d->container->loadURL(QUrl(d->parameters.url));
    else
        createBrowser(d->parameters.url);
}

bool KCefViewWidget::startLoading()
{
    d->isLoaded = false;
    d->loading.start();
    return showPage(LoadingPage);
}

bool KCefViewWidget::showPage(KCefViewNativePageState state)
{
    const QPointer<KCefViewWidget> guard(this);
    setNativePageState(state);
    return guard;
}

void KCefViewWidget::pageReady()
{
    d->loading.stop();
    if (showPage(WebPage))
        Q_EMIT sigPageReadyByFrontEnd();
}

void KCefViewWidget::onLoadFinished(bool ok)
{
    const QString viewId = d->parameters.viewId;
    log("onLoadFinished",
        QString("viewID:[%1], timerActive:[%2]").arg(viewId).arg(int(d->loading.isActive())));
    log("onLoadFinished", QString("viewID:[%1], total time cost %2").arg(viewId).arg(d->sinceInit.elapsed()));
    // The empty page only keeps the place of the one that was asked for.
    const bool isPlaceholder = ok && !d->parameters.url.isEmpty() && d->parameters.url != EmptyPage &&
                               d->container->getMainFrameNavigateUrl() == QUrl(EmptyPage);
    // What has been settled, by a failure or because it took too long, stays.
    const bool isLoading = d->loading.isActive() && !isPlaceholder;
    const bool isSettled = isLoading && !(ok && d->parameters.usePageReady);
    if (isLoading)
        d->isLoaded = ok;
    if (isSettled)
        d->loading.stop();
    const QPointer<KCefViewWidget> guard(this);
    Q_EMIT sigLoadFinished(ok);
    // A handler may have asked for another page.
    if (!guard || !isSettled || d->loading.isActive())
        return;
    if (ok)
        reportLoadStatus("loaded");
    setNativePageState(ok ? WebPage : FailePage);
}

void KCefViewWidget::onLoadTimeout()
{
    KxLoggerLite::writeWarning(L"KCefView", L"KCefViewWidget::onLoadTimeout");
    const QString stage = d->isLoaded ? "ready" : "loading";
    log("onLoadTimeout", QString("viewID:[%1], timeout-%2:[%3], url:[%4]")
                             .arg(d->parameters.viewId, stage, QString::number(d->loading.interval()),
                                  d->container->getMainFrameNavigateUrl().toString()));
    reportLoadStatus("timeout-" + stage);
    setNativePageState(FailePage);
}

// The page changes when the load has finished.
void KCefViewWidget::onLoadError(bool isMainFrame, qlonglong frameId, const QString& url, const QString& text,
                                 int code)
{
    if (d->loading.isActive() && isMainFrame)
        reportLoadStatus("error", code, text);
    Q_EMIT sigLoadError(isMainFrame, frameId, url, text, code);
}

void KCefViewWidget::onRenderProcAbnormalTerminate()
{
    if (showPage(FailePage))
        Q_EMIT sigRenderProcessTermiated();
}

void KCefViewWidget::onBrowserException(int code)
{
    // Whoever asks for it by its name meanwhile gets a new one.
    KCefViewManager* const manager = viewManager();
    if (manager && manager->getWebviewWidget(d->parameters.viewId) == this)
        manager->remoteCachedWebViewWidget(d->parameters.viewId);
    d->loading.stop();
    d->isBrowserComing = false;
    if (showPage(ExceptionPage))
        Q_EMIT sigBrowserException(code);
}

void KCefViewWidget::onRetry()
{
    if (startLoading())
        reloadPage();
}

void KCefViewWidget::onRetry4Excpetion()
{
    if (!startLoading())
        return;
    if (KCefViewManager* const manager = viewManager())
        manager->cacheWebviewWidget(d->parameters.viewId, this);
    reloadPage();
}

void KCefViewWidget::setNativePageState(KCefViewNativePageState state)
{
    if (!d->layout)
        return;
    QWidget* page = nullptr;
    switch (state) {
    case LoadingPage:
        page = d->loadingPage;
        break;
    case WebPage:
        page = d->container->getWebView();
        break;
    case FailePage:
        if (!d->failurePage) {
            d->failurePage =
                newFailurePage(d->errorPage ? d->errorPage.data() : createErrorPage(), SLOT(onRetry()));
            if (d->failurePage) {
                setPageTheme(d->failurePage, "FailPage");
                followSkin(d->failurePage);
            }
        }
        page = d->failurePage;
        break;
    case ExceptionPage:
        if (!d->exceptionPage)
            d->exceptionPage = newFailurePage(createErrorPage(), SLOT(onRetry4Excpetion()));
        page = d->exceptionPage;
        break;
    }
    if (page)
        d->layout->setCurrentWidget(page);
    if (state == WebPage && d->parameters.hasFocus)
        d->container->focusInWebView(true);
    Q_EMIT sigSetNativePageState(state);
}

QWidget* KCefViewWidget::createWaitingPage()
{
    const KWebviewParams& parameters = d->parameters;
    auto* const page =
        new KCefViewLoadingPage(this, parameters.waitingSizeType, parameters.waitingBgType,
                                parameters.waitingText, {parameters.waitingWidth, parameters.waitingHeight});
    if (parameters.delayShowLoadingAni)
        page->startWaiting();
    return page;
}

QWidget* KCefViewWidget::createErrorPage()
{
    return new KCefViewFailedPage(d->parameters.failPageCloseButton, this);
}

QWidget* KCefViewWidget::newFailurePage(QWidget* page, const char* retrySlot)
{
    if (!page)
        return nullptr;
    connectIfThere(page, SIGNAL(retry()), this, retrySlot);
    connectIfThere(page, SIGNAL(closePage()), this, SLOT(onClosePage()));
    d->layout->addWidget(page);
    return page;
}

void KCefViewWidget::setPageTheme(QWidget* page, const char* suffix)
{
    if (!d->parameters.shadowWidget)
        return;
    const QString base = d->parameters.themeClassName;
    page->setProperty("themeClassName",
                      QString("%1_%2").arg(base.isEmpty() ? "KCefViewWidgetBaseShadow" : base, suffix));
}

// Pages of the caller's own may not do so by themselves.
void KCefViewWidget::followSkin(QWidget* page)
{
    if (NuvoSkin* const skin = KDrawHelper::currentSkin())
        connect(skin, &NuvoSkin::skinChanged, page, qOverload<>(&QWidget::update));
}

void KCefViewWidget::reportLoadStatus(const QString& stage, int code, const QString& text)
{
    const QVariantMap trace = getBrowserTraceInfo();
    corvane::UsageValues values{
        {"view_id", d->parameters.viewId},
        {"url", d->container->getMainFrameNavigateUrl().toString()},
        {"load_timeout_interval", QString::number(d->loading.interval())},
        {"start_create_browser_time", trace["c_cb_ts"].toString()},
        {"end_create_browser_time", trace["c_cbf_ts"].toString()},
        {"start_load_url_time", trace["c_l_ts"].toString()},
        {"end_load_url_time", trace["c_lf_ts"].toString()},
        {"render_ready_time", trace["c_l_rd_ts"].toString()},
        {"stage", stage},
    };
    if (stage == "error") {
        values["error_code"] = QString::number(code);
        values["error_message"] = text;
    }
    corvane::postUsageEvent("corvane_kcefview_loadstatus", values);
}

bool KCefViewWidget::event(QEvent* event)
{
    switch (event->type()) {
    case QEvent::Move:
        Q_EMIT sigMove();
        break;
    case QEvent::Resize: {
        const auto* const resizing = static_cast<const QResizeEvent*>(event);
        Q_EMIT sigResize(resizing->oldSize(), resizing->size());
        break;
    }
    case QEvent::Show:
        Q_EMIT sigShow();
        break;
    case QEvent::Hide:
        Q_EMIT sigHide();
        break;
    case QEvent::WindowActivate:
    case QEvent::WindowDeactivate:
        Q_EMIT sigWindowActivateState(event->type() == QEvent::WindowActivate);
        break;
    case QEvent::Close: {
        const QPointer<KCefViewWidget> guard(this);
        Q_EMIT sigClose();
        if (!guard)
            return true;
        if (d->isCloseBlocked) {
            event->ignore();
            return true;
        }
        break;
    }
    default:
        break;
    }
    return QWidget::event(event);
}

bool KCefViewWidget::eventFilter(QObject* watched, QEvent* event)
{
    if (watched != parentWidget())
        return QWidget::eventFilter(watched, event);
    switch (event->type()) {
    case QEvent::Move: {
        const QPoint position = parentWidget()->mapToGlobal(parentWidget()->pos());
        Q_EMIT sigParentMoved(position.x(), position.y());
        break;
    }
    case QEvent::Resize:
        Q_EMIT sigParentResize();
        break;
    case QEvent::Show:
    case QEvent::Hide:
        Q_EMIT sigParentStateChanged(event->type() == QEvent::Show ? 2 : 1);
        break;
    default:
        break;
    }
    return false;
}

// Keys that the page leaves are nobody else's.
void KCefViewWidget::keyPressEvent(QKeyEvent* event)
{
    if (event->key() == Qt::Key_Escape && d->parameters.escQuit)
        onClosePage();
}

void KCefViewWidget::onPreKeyBoardEvent(int modifiers, int keyCode, int type)
{
    if (d->parameters.enableForceQuitIntercept && modifiers == MetaKey && keyCode == QCode && type == 0)
        QCoreApplication::postEvent(qApp, new QEvent(QEvent::Quit));
}

void KCefViewWidget::onChromeWidgetWinMessage(uint, uint, uint, uint) {}

void KCefViewWidget::onClose()
{
    close();
}

void KCefViewWidget::onMaximized()
{
    showMaximized();
}

void KCefViewWidget::onMinimized()
{
    showMinimized();
}

void KCefViewWidget::onClosePage()
{
    hide();
}
