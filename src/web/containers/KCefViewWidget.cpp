/*
 * Takes a web page view from init() to its closing. init() stores the parameters, registers the
 * view with the manager, builds the shadow, the loading page and the container, and then creates
 * the browser. Signals of the container lead to handlers here, which report the load status,
 * switch pages or pass the news on to the host. The base class manages the loading, web and
 * failure pages, while the page for browser exceptions is added here. Receivers of the signals may
 * delete the widget, so code that goes on after emitting checks a QPointer where it needs to.
 */
#include "web/containers/KCefViewWidget.h"

#include "core/KCoreApplication.h"
#include "core/UsageEvents.h"
#include "platform/AddressForLog.h"
#include "platform/krt/settings.h"
#include "runtime/KxLoggerLite.h"
#include "ui/draw/Scaling.h"
#include "ui/windows/NuvoShadowBorderToFramelessWindow.h"
#include "web/containers/KCefViewManager.h"
#include "web/containers/KCefViewWidgetPrivate.h"
#include "web/containers/KxWebViewContainer.h"
#include "web/engine/KCefViewShadowWidget.h"
#include "web/engine/standins/KCefViewFailedPage.h"

#include <QKeyEvent>
#include <QStackedLayout>

namespace {

// Key codes as pages get them.
constexpr int QCode = 81;
constexpr int MetaKey = 128;

// Returns whether the page needs functions that only KxWebView_Cef has.
bool isBuiltInPage(const QString& viewId)
{
    static const QStringList pages{"kwebabout_page", "kwebeditioninfo",  "kwebvekcontactcard",
                                   "OnlineSymbol",   "kweboptioncenter", "kpubaigcbox",
                                   "kwebphonetic"};
    return pages.contains(viewId);
}

KCefViewManager* viewManager()
{
    // Null if there is no application object, so callers check the result.
    auto* const application = corvane::application();
    return application ? application->getWebviewManager() : nullptr;
}

void log(const char* function, const QString& message)
{
    // Read once, at the first call, so a changed setting takes effect only when the program is
    // started again. Logging is on if the setting is absent.
    static const bool isOn = krt::KCommonSettings().value("CefViewLog", true).toBool();
    if (isOn)
        KxLoggerLite::writeInfo("KCefView", QString("KCefViewWidget::%1 %2").arg(function, message));
}

} // namespace

KCefViewWidget::KCefViewWidget(QWidget* parent)
    : WebPageStack(parent, {}, Attention::UntilSettled)
    , d(std::make_unique<Private>())
{
    setAttribute(Qt::WA_DeleteOnClose);
    // If this widget gets a native window, Qt would otherwise make its ancestors native too.
    setAttribute(Qt::WA_DontCreateNativeAncestors);
    if (parent)
        resize(parent->size());
}

KCefViewWidget::~KCefViewWidget()
{
    log("~KCefViewWidget", QString("viewID:[%1]").arg(parameters().viewId));
}

void KCefViewWidget::setErrorPage(QWidget* page)
{
    // Null is ignored, so a page that was set earlier stays.
    if (!page)
        return;
    d->errorPage = page;
    // Before init() the page is only stored, and newFailurePage() picks it up when it is called.
    // Once there is a container, the new page has to be handed over here.
    if (container())
        addFailurePage(newFailurePage());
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

void KCefViewWidget::init(const KWebviewParams& values)
{
    // Checked here as well as in the other overload, because the next step overwrites all
    // parameters, which a second call must not do to a running view. The flag itself is set in the
    // other overload; setting it here would make that one return at once.
    if (d->isInitialised)
        return;
    parameters() = values;
    init(values.url, values.viewId, values.vekExtensionAuthId, values.vekExtensionModuleId);
}

void KCefViewWidget::init(const QString& url, const QString& viewId, const QString& vekExtensionAuthId,
                          QString vekExtensionModuleId)
{
    // Tests and sets the flag in one step, so that a call made while this one is still running
    // returns too.
    if (std::exchange(d->isInitialised, true))
        return;
    parameters().url = url;
    parameters().viewId = viewId;
    parameters().vekExtensionAuthId = vekExtensionAuthId;
    parameters().vekExtensionModuleId = vekExtensionModuleId;
    setProperty("view_id", viewId);
    d->sinceInit.start();
    log("init", QString("viewID:[%1]").arg(viewId));
    // Registers the view before its browser exists, so that lookups of the ID already find it. If
    // another living view has the ID, that one stays registered.
    if (KCefViewManager* const manager = viewManager())
        manager->cacheWebviewWidget(viewId, this);
    createShadow();
    // A loading page that already exists is kept; createWaitingPage() is called only if there is
    // none.
    QWidget* const loading = loadingPage() ? loadingPage() : createWaitingPage();
    setPageTheme(loading, "LoadPage");
    addLoadingPage(loading);
    createView();
    if (!showFace(Face::Loading))
        return;
    createBrowser();
    // Lets eventFilter() turn the parent's events into the sigParent signals. A view without a
    // parent at this point emits none.
    if (parentWidget())
        parentWidget()->installEventFilter(this);
}

void KCefViewWidget::createShadow()
{
    // A view gets at most one kind of shadow, and framelessShadow wins if both parameters are set.
    // The pointer of the other kind stays null, which turns setResizeable() or setRoundFillColor()
    // into a call without effect.
    const KWebviewParams& values = parameters();
    if (values.framelessShadow) {
        d->framelessShadow = new NuvoShadowBorderToFramelessWindow(this, this, values.resizeable, 0,
                                                                   int(Scaling::dpiScaled(10.0)));
    } else if (values.shadowWidget) {
        d->shadowWidget = new KCefViewShadowWidget(this, QString());
        setPageTheme(d->shadowWidget, "ShadowWidget");
    }
}

void KCefViewWidget::createView()
{
    const KWebviewParams& values = parameters();
    // Off-screen drawing needs KxWebView_Cef whatever the ID is. For example, "kwebphonetic" gets
    // it from the list, while an ID that isn't listed gets it only with osrEnable.
    const bool isOwnEngine = isBuiltInPage(values.viewId) || values.osrEnable;
    createContainer(isOwnEngine ? KxWebView_Cef : KxWebView_Compatible);
    KxWebViewContainer* const view = container();
    view->setCreateByTempWind(values.createByTempWind);
    if (getWebView())
        getWebView()->setProperty("qtspyName", "KCefView");
    setProperty("webviewWidget", QVariant::fromValue<QObject*>(getWebView()));

    // The names are handed over only here, which is why setGroupName() and setCacheName() must be
    // called before init().
    setUpContainer(d->groupName, d->cacheName);
    // Catches up on a state that was stored in the parameters while there was no container to
    // apply it to.
    applyMediaPermissionState();
    view->setOsrEnable(values.osrEnable);
    view->setUseQOsrWidget(values.useQOsrWidget);
    setTranslucent(values.translucent);

    connect(view, &KxWebViewContainer::loadFinished, this, [this](bool ok) {
        // The timer starts in init() and isn't restarted, so after a reload() this is the time
        // since init(), not the duration of that load.
        log("onLoadFinished",
            QString("viewID:[%1], total time cost %2").arg(parameters().viewId).arg(d->sinceInit.elapsed()));
        onLoadFinished(ok);
    });
    connect(view, &KxWebViewContainer::sigLoadError, this, &KCefViewWidget::onLoadError);
    connect(view, &KxWebViewContainer::preKeyBoardEvent, this, &KCefViewWidget::onPreKeyBoardEvent);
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

void KCefViewWidget::onBrowserCreated(int browserId)
{
    // Set before the base class continues, so that code which runs from there can already read the
    // ID.
    setProperty("BrowserID", browserId);
    log("onBrowserCreated",
        QString("viewID:[%1], time cost %2").arg(parameters().viewId).arg(d->sinceInit.elapsed()));
    WebPageStack::onBrowserCreated(browserId);
}

void KCefViewWidget::loadUrlWithoutHistory(const QString& url)
{
    loadWithoutHistory(url);
}

void KCefViewWidget::reload(const QString& url, const QString& viewId)
{
    // The address goes into the parameters first because loadPage() takes no arguments.
    parameters().url = url;
    parameters().viewId = viewId;
    setProperty("view_id", viewId);
    loadPage();
}

void KCefViewWidget::pageReady()
{
    if (showReadyPage())
        Q_EMIT sigPageReadyByFrontEnd();
}

void KCefViewWidget::onPageLoaded(bool isShown)
{
    // With off-screen drawing, the page's own drawing widget must get the focus that is given to
    // this one. This is repeated after each load because another page can have another drawing
    // widget.
    if (QWidget* const drawing = getOsrWidget())
        setFocusProxy(drawing);
    if (isShown)
        reportLoadStatus("loaded");
}

void KCefViewWidget::onTimeIsOver(const QString& stage)
{
    KxLoggerLite::writeWarning("KCefView", "KCefViewWidget::onLoadTimeout");
    reportLoadStatus("timeout-" + stage);
}

// Doesn't show the failure page yet. That happens when loadFinished() is emitted.
void KCefViewWidget::onLoadError(bool isMainFrame, qlonglong frameId, const QString& url, const QString& text,
                                 int code)
{
    // Errors in subframes, and errors after loading has ended, don't count as a failed load. The
    // signal below still passes them on.
    if (isLoading() && isMainFrame)
        reportLoadStatus("error", code, text);
    Q_EMIT sigLoadError(isMainFrame, frameId, url, text, code);
}

void KCefViewWidget::onRenderProcAbnormalTerminate()
{
    if (showFailure(PageFailure::PageEnded))
        Q_EMIT sigRenderProcessTermiated();
}

void KCefViewWidget::onBrowserException(int code)
{
    // A caller that looks for this ID meanwhile must get a new view.
    KCefViewManager* const manager = viewManager();
    // Another view may be stored under this ID, and its entry must stay.
    if (manager && manager->getWebviewWidget(parameters().viewId) == this)
        manager->remoteCachedWebViewWidget(parameters().viewId);
    giveUp();
    // The page change below emits a signal, and a receiver may delete this widget. Without the
    // guard, the last signal would then come from a deleted object.
    const QPointer<KCefViewWidget> guard(this);
    setNativePageState(ExceptionPage);
    if (guard)
        Q_EMIT sigBrowserException(code);
}

void KCefViewWidget::onRetry4Excpetion()
{
    if (!startLoading())
        return;
    // Undoes the removal in onBrowserException(). If a new view has taken the ID meanwhile, that
    // one stays registered and this one loads without an entry.
    if (KCefViewManager* const manager = viewManager())
        manager->cacheWebviewWidget(parameters().viewId, this);
    loadPage();
}

void KCefViewWidget::setNativePageState(KCefViewNativePageState state)
{
    // The cast needs Face to number its pages as KCefViewNativePageState does, and onFaceShown()
    // relies on the same when it casts back. A value added to one enum must not shift the other.
    if (state != ExceptionPage) {
        showFace(Face(state));
        return;
    }
    // Created at the first exception and reused for later ones. If the page was deleted in
    // between, the pointer is null and a new page is made.
    if (!d->exceptionPage) {
        d->exceptionPage = createErrorPage();
        // The slot is given as text and looked up at run time, so renaming it elsewhere would
        // still compile but leave the button without effect.
        connectButtons(d->exceptionPage, SLOT(onRetry4Excpetion()));
        addPage(d->exceptionPage);
    }
    // An override of createErrorPage() may return another kind of page, which then gets no failure
    // details, or null, in which case the current page stays.
    if (auto* const page = qobject_cast<KCefViewFailedPage*>(d->exceptionPage))
        page->setFailure(engineFailure());
    // Relies on the base class having installed a QStackedLayout; with another layout this cast
    // would be invalid.
    if (d->exceptionPage)
        static_cast<QStackedLayout*>(layout())->setCurrentWidget(d->exceptionPage);
    Q_EMIT sigSetNativePageState(state);
}

void KCefViewWidget::onFaceShown(Face face)
{
    Q_EMIT sigSetNativePageState(KCefViewNativePageState(face));
}

QWidget* KCefViewWidget::createWaitingPage()
{
    return newLoadingPage();
}

QWidget* KCefViewWidget::createErrorPage()
{
    return new KCefViewFailedPage(parameters().failPageCloseButton, this);
}

QWidget* KCefViewWidget::newFailurePage()
{
    // A page from setErrorPage() goes first. If the host has deleted it, the weak pointer is null
    // and the default page is made instead.
    QWidget* const page = d->errorPage ? d->errorPage.data() : createErrorPage();
    // An ordinary failure leaves the view registered, so this page doesn't need
    // onRetry4Excpetion(), which registers it again.
    connectButtons(page, SLOT(onRetry()));
    setPageTheme(page, "FailPage");
    return page;
}

void KCefViewWidget::setPageTheme(QWidget* page, const char* suffix)
{
    if (!page || !parameters().shadowWidget)
        return;
    // An empty base name gives the loading page "KCefViewWidgetBaseShadow_LoadPage"; a base name
    // "Blue" gives the failure page "Blue_FailPage".
    const QString base = parameters().themeClassName;
    page->setProperty("themeClassName",
                      QString("%1_%2").arg(base.isEmpty() ? "KCefViewWidgetBaseShadow" : base, suffix));
}

// Needs a container, because the address is read from it without a check. The callers run only
// once a page is being loaded.
void KCefViewWidget::reportLoadStatus(const QString& stage, int code, const QString& text)
{
    // Being const, the map returns an invalid value for a missing key and inserts nothing, so a
    // time that wasn't recorded is reported as an empty string.
    const QVariantMap trace = getBrowserTraceInfo();
    corvane::UsageValues values{
        {"view_id", parameters().viewId},
        {"url", platform::addressForLog(container()->getMainFrameNavigateUrl())},
        {"load_timeout_interval", QString::number(parameters().loadTimeoutInterval)},
        {"start_create_browser_time", trace["c_cb_ts"].toString()},
        {"end_create_browser_time", trace["c_cbf_ts"].toString()},
        {"start_load_url_time", trace["c_l_ts"].toString()},
        {"end_load_url_time", trace["c_lf_ts"].toString()},
        {"render_ready_time", trace["c_l_rd_ts"].toString()},
        {"stage", stage},
    };
    // Other stages, such as those that begin with "timeout-", leave both keys out instead of
    // sending a code of 0.
    if (stage == "error") {
        values["error_code"] = QString::number(code);
        values["error_message"] = text;
    }
    corvane::postUsageEvent("corvane_kcefview_loadstatus", values);
}

bool KCefViewWidget::event(QEvent* event)
{
    // Signals go out before the event is handled, and a receiver may delete the widget. The event
    // then counts as handled, because the base class must not be called on a deleted object.
    const QPointer<KCefViewWidget> guard(this);
    tellOf(event);
    if (!guard)
        return true;
    // sigClose() has already been emitted here, so receivers hear of a close request even if it is
    // refused. The refused event doesn't reach the base class, and Qt::WA_DeleteOnClose doesn't
    // apply.
    if (event->type() == QEvent::Close && d->isCloseBlocked) {
        event->ignore();
        return true;
    }
    return WebPageStack::event(event);
}

void KCefViewWidget::tellOf(QEvent* event)
{
    switch (event->type()) {
    case QEvent::Move:
        return tellLater([=] { Q_EMIT sigMove(); });
    case QEvent::Resize: {
        const auto* const resizing = static_cast<const QResizeEvent*>(event);
        // The sizes are copied because the event may be gone by the time the function runs.
        return tellLater(
            [=, from = resizing->oldSize(), to = resizing->size()] { Q_EMIT sigResize(from, to); });
    }
    case QEvent::Show:
        return tellLater([=] { Q_EMIT sigShow(); });
    case QEvent::Hide:
        return tellLater([=] { Q_EMIT sigHide(); });
    case QEvent::WindowActivate:
    case QEvent::WindowDeactivate:
        return Q_EMIT sigWindowActivateState(event->type() == QEvent::WindowActivate);
    case QEvent::Close:
        // Emitted directly, because the widget may be deleted as soon as the close has been
        // handled.
        return Q_EMIT sigClose();
    default:
        return;
    }
}

bool KCefViewWidget::eventFilter(QObject* watched, QEvent* event)
{
    if (watched != parentWidget())
        return QWidget::eventFilter(watched, event);
    switch (event->type()) {
    case QEvent::Move: {
        const QWidget* const parent = parentWidget();
        // The position of a window is already on the screen, but that of a child is relative to
        // its own parent. A child at (10, 20) in a widget whose corner is at (100, 50) on the
        // screen gives (110, 70).
        const QPoint position =
            parent->isWindow() ? parent->pos() : parent->parentWidget()->mapToGlobal(parent->pos());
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
    // The events are only observed, so the parent must still handle them itself.
    return false;
}

// Doesn't pass keys on to the parent if the page doesn't use them.
void KCefViewWidget::keyPressEvent(QKeyEvent* event)
{
    // Escape together with a modifier, such as Shift, doesn't close the page.
    if (event->key() == Qt::Key_Escape && event->modifiers() == Qt::NoModifier && parameters().escQuit)
        onClosePage();
}

void KCefViewWidget::onPreKeyBoardEvent(int modifiers, int keyCode, int type)
{
    // The event is posted, not sent, so this handler returns to the browser before the program
    // starts to quit.
    if (parameters().enableForceQuitIntercept && modifiers == MetaKey && keyCode == QCode && type == 0)
        QCoreApplication::postEvent(qApp, new QEvent(QEvent::Quit));
}

// Already connected by createView(), so a subclass only has to override it to get the messages.
void KCefViewWidget::onChromeWidgetWinMessage(uint, uint, uint, uint) {}

void KCefViewWidget::onMaximized()
{
    showMaximized();
}

void KCefViewWidget::onMinimized()
{
    showMinimized();
}

void KCefViewWidget::writeLog(const char* function, const QString& message) const
{
    log(function, message);
}
