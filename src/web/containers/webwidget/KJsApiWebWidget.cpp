/*
 * Builds a web page widget from attribute maps and links its browser to the page handling of
 * WebPageStack. create() stores the maps, copies them into parameters(), and on the first call
 * makes the container, the shadow and the loading page. Signals of the container are then passed
 * on, or turned into a load result or a failure page for the base class. Window events take
 * another path: event() reports them as signals and switches the sound with the browser ID that
 * onBrowserCreated() stored. State shared with the attribute getters is in Private.
 */
#include "web/containers/webwidget/KJsApiWebWidget.h"

#include "platform/AddressForLog.h"
#include "runtime/KxLoggerLite.h"
#include "web/containers/KxWebViewContainer.h"
#include "web/containers/webwidget/KJsApiTraceInfo.h"
#include "web/containers/webwidget/KJsApiWebShadowWidget.h"
#include "web/containers/webwidget/KJsApiWebWidgetManager.h"
#include "web/containers/webwidget/KJsApiWebWidgetPrivate.h"
#include "web/containers/webwidget/KSvgSkeletonWidget.h"
#include "web/engine/JSCoreHost.h"
#include "web/engine/host/IJSApiCefBrowser.h"
#include "web/engine/host/IMAVJSCore.h"
#include "web/engine/standins/KCefViewFailedPage.h"

#include <QResizeEvent>

namespace {

// The value of "loadingType" that asks for the SVG page. Other values give the default page.
constexpr int SkeletonPage = 1;
constexpr int HttpOk = 200;
constexpr int FirstHttpError = 400;
constexpr int EscapeCode = 27; // key code as pages get it
constexpr int KeyPress = 0;

// Mutes a page whose widget is closed. It isn't suspended, because it can still be sending a file.
void muteSound(int browserId, bool isMuted)
{
    // The null test covers an ID that has no browser. A Show event can arrive while browserId is
    // still -1.
    if (IJSBrowserInfo* const browser = corvane::browserInfo(browserId))
        browser->GetBrowser()->GetHost()->SetAudioMuted(isMuted);
}

} // namespace

KJsApiWebWidget::KJsApiWebWidget(const QString& viewId, QWidget* parent, Qt::WindowFlags flags)
    : WebPageStack(parent, flags, Attention::Always)
    , d(std::make_unique<Private>())
{
    parameters().viewId = viewId;
    d->shell = this;
    // If a living widget already has this ID, the manager keeps that one, and GetWebWidget()
    // doesn't find this widget.
    KJsApiWebWidgetManager::instance().addWidget(viewId, this);
}

// Defined here because the unique_ptr needs the complete type Private, which the public header
// only declares.
KJsApiWebWidget::~KJsApiWebWidget() = default;

QString KJsApiWebWidget::viewId() const
{
    return parameters().viewId;
}

void KJsApiWebWidget::create(const QVariantMap& attributes)
{
    // Each map is replaced as a whole. If a later call leaves out "browser", for example, the
    // browser attributes go back to their defaults.
    d->windowAttributes = attributes["attrs"].toMap();
    d->browserAttributes = attributes["browser"].toMap();
    d->nativeAttributes = attributes["native"].toMap();
    // Must come before create(url), which returns early on later calls. This way parameters() is
    // updated each time.
    useAttributes();
    // The default is used only if the key is missing. An empty "url" is passed on as it is.
    create(attributes.value("url", "about:blank").toString());
}

void KJsApiWebWidget::create(const QString& url)
{
    // exchange() returns the old value: false on the first call, which goes on, and true
    // afterwards, so a later URL is ignored.
    if (std::exchange(d->isCreated, true))
        return;
    parameters().url = url;
    writeLog("create", QString("viewID:[%1] , authID:[%2]").arg(viewId(), getVekExtensionAuthId()));
    initBrowser();
    initNativeAttrs();
    // Comes last because initNativeAttrs() adds the loading page that is shown here.
    showFace(Face::Loading);
}

void KJsApiWebWidget::initBrowser()
{
    createContainer(KxWebView_Cef);
    setUpContainer(getBrowserGroup(), getCacheName());
    KxWebViewContainer* const view = container();
    // Must exist before the page loads, because onPageLoaded(), onTimeIsOver() and onLoadError()
    // use it without a null check.
    d->trace = new KJsApiTraceInfo(view, viewId(), this);
    connect(view, &KxWebViewContainer::loadFinishedWithCode, this, &KJsApiWebWidget::onLoadFinishedWithCode);
    // If the server doesn't reply, loadFinishedWithCode() isn't emitted.
    connect(view, &KxWebViewContainer::loadFinished, this, [this](bool ok) {
        // Success is left to loadFinishedWithCode(), because the status code is needed to judge
        // the page.
        if (!ok)
            onLoadFinished(false);
    });
    connect(view, &KxWebViewContainer::browserException, this, [this] {
        giveUp();
        showFailure(engineFailure());
    });
    connect(view, &KxWebViewContainer::sigLoadError, this, &KJsApiWebWidget::onLoadError);
    connect(view, &KxWebViewContainer::preKeyBoardEvent, this, &KJsApiWebWidget::sigPreKeyBoardEvent);
    connect(view, &KxWebViewContainer::keyBoardEvent, this, &KJsApiWebWidget::sigKeyBoardEvent);
    connect(view, &KxWebViewContainer::keyBoardEvent, this, [this](int modifiers, int keyCode, int type) {
        // The attribute is read at each key press, so a later create() can change it. Escape alone
        // (27, modifiers 0, type 0) closes the page, but not together with a modifier.
        // sigKeyBoardEvent() was connected first, so its listeners get the key before the page
        // closes.
        if (parameters().escQuit && keyCode == EscapeCode && modifiers == 0 && type == KeyPress)
            onClosePage();
    });
    connect(view, &KxWebViewContainer::renderProcAbnormalTerminate, this,
            &KJsApiWebWidget::onRenderProcAbnormalTerminate);
    connect(view, &KxWebViewContainer::titleChanged, this, &KJsApiWebWidget::sigTitleChanged);
    connect(view, &KxWebViewContainer::faviconChange, this, &KJsApiWebWidget::sigFaviconChanged);
    connect(view, &KxWebViewContainer::dragEnter, this, &KJsApiWebWidget::sigDragEnter);
    connect(view, &KxWebViewContainer::chromeWidgetWinMessage, this,
            &KJsApiWebWidget::sigChromeWidgetWinMessage);
    // Called after all connections are made, so that no signal emitted during the creation is
    // missed.
    createBrowser();
}

void KJsApiWebWidget::initNativeAttrs()
{
    initRoundShadow();
    initLoadingPage();
}

void KJsApiWebWidget::initRoundShadow()
{
    // Keeps a shadow that exists. As this runs from create() and not from the constructor, a
    // subclass's createRoundShadowWidget() is used.
    if (!d->shadow)
        d->shadow = createRoundShadowWidget();
}

void KJsApiWebWidget::initLoadingPage()
{
    // A loading page that is already set is kept, and createLoadingPage() isn't called.
    addLoadingPage(loadingPage() ? loadingPage() : createLoadingPage());
}

QWidget* KJsApiWebWidget::createLoadingPage()
{
    // Falls back to the default page if the skeleton can't be made. For example, type 1 with the
    // path "page.png" gives null, because the suffix isn't "svg".
    QWidget* const skeleton = getLoadingPageType() == SkeletonPage ? createSkeletonLoadingPage() : nullptr;
    return skeleton ? skeleton : createDefaultLoadingPage();
}

QWidget* KJsApiWebWidget::createDefaultLoadingPage()
{
    return newLoadingPage();
}

QWidget* KJsApiWebWidget::createSkeletonLoadingPage()
{
    const QString path = getLoadingPageSkeletonPath();
    // Checked before the widget is created, because its constructor can't report an invalid file
    // and would leave a page without a picture.
    if (!KSvgSkeletonWidget::isValidSvgFile(path))
        return nullptr;
    return new KSvgSkeletonWidget(path, getLoadingPageSkeletonMargins(), this);
}

QWidget* KJsApiWebWidget::createFailedPage()
{
    return new KCefViewFailedPage(getErrorPageNeedCloseBtn(), this);
}

QWidget* KJsApiWebWidget::newFailurePage()
{
    QWidget* const page = createFailedPage();
    // The flag is read when the page is made. Changing it later doesn't affect a page that is
    // already connected.
    if (d->followsFailedPage)
        connectButtons(page, SLOT(onRetry()));
    return page;
}

void KJsApiWebWidget::setFailedPage(QWidget* page)
{
    if (!page)
        return;
    if (d->followsFailedPage)
        connectButtons(page, SLOT(onRetry()));
    addFailurePage(page);
}

void KJsApiWebWidget::setFailedPageUseDefultBehavior(bool on)
{
    d->followsFailedPage = on;
}

QWidget* KJsApiWebWidget::createRoundShadowWidget()
{
    const QVariantMap values = getRoundShadowParams();
    // An empty or missing "roundShadow" map means that no shadow is wanted.
    if (values.isEmpty())
        return nullptr;
    auto* const shadow = new KJsApiWebShadowWidget(this);
    shadow->init(values);
    return shadow;
}

// Called by name, because a subclass can create another kind of shadow.
void KJsApiWebWidget::setResizeable(bool resizeable)
{
    // There is no shadow before create() or without shadow attributes. The value is then dropped
    // and not kept for a shadow that is made later.
    if (d->shadow)
        QMetaObject::invokeMethod(d->shadow, "setResizeable", Qt::DirectConnection, Q_ARG(bool, resizeable));
}

void KJsApiWebWidget::setRoundFillColor(const QColor& color)
{
    if (d->shadow)
        QMetaObject::invokeMethod(d->shadow, "updateFillColor", Qt::DirectConnection, Q_ARG(QColor, color));
}

void KJsApiWebWidget::setShellWidget(QWidget* widget)
{
    if (widget)
        d->shell = widget;
}

QWidget* KJsApiWebWidget::shellWidget() const
{
    // Null if the widget that was set has been deleted, because the QPointer clears itself.
    return d->shell;
}

void KJsApiWebWidget::setNativePageState(KJsApiWebWidgetNativePageState state)
{
    // The cast needs Face to use the same values, 0 to 2. A value outside this range is ignored.
    if (state >= KJsApiWebWidgetPage_Loading && state <= KJsApiWebWidgetPage_Failed)
        showFace(Face(state));
}

void KJsApiWebWidget::loadURLWithoutHistory(const QString& url)
{
    loadWithoutHistory(url);
}

void KJsApiWebWidget::reload()
{
    if (startLoading())
        loadPage();
}

void KJsApiWebWidget::pageReady()
{
    if (showReadyPage())
        Q_EMIT sigPageReady();
}

void KJsApiWebWidget::onBrowserCreated(int browserId)
{
    // Stored before the base class is called, so that muteSound() can reach the browser from
    // anything that this call causes.
    d->browserId = browserId;
    writeLog("onBrowserCreated", QString("viewID:[%1]").arg(viewId()));
    WebPageStack::onBrowserCreated(browserId);
}

void KJsApiWebWidget::onLoadFinishedWithCode(const QUrl& url, int statusCode)
{
    // A local file counts as loaded whatever its status code is, and a web address only with 200.
    // Of the failures, 404 is reported as Server because it is at least 400, and 0 as Network.
    onLoadFinished(!url.toLocalFile().isEmpty() || statusCode == HttpOk,
                   statusCode < FirstHttpError ? PageFailure::Network : PageFailure::Server);
}

void KJsApiWebWidget::onPageLoaded(bool)
{
    d->trace->onLoadFinished();
}

void KJsApiWebWidget::onTimeIsOver(const QString&)
{
    d->trace->onLoadTimeout();
    Q_EMIT sigLoadTimeout();
}

// Doesn't show the failure page yet. That happens when loadFinished() is emitted.
void KJsApiWebWidget::onLoadError(bool isMainFrame, qint64 frameId, const QString& url,
                                  const QString& errorText, int errorCode)
{
    // One arg() call fills in all values in a single pass. With chained calls, a "%2" inside the
    // address or the error text would be taken for a placeholder.
    writeLog("onLoadError",
             QString("viewID:[%1], isMainFrame:[%2], frameId:[%3], url:[%4], errCode:[%5], errMsg:[%6]")
                 .arg(viewId(), QString::number(isMainFrame), QString::number(frameId),
                      platform::addressForLog(url), QString::number(errorCode), errorText));
    d->trace->onLoadError(url, errorCode, errorText);
    Q_EMIT sigLoadError(isMainFrame, frameId, url, errorText, errorCode);
}

void KJsApiWebWidget::onRenderProcAbnormalTerminate(KxWebViewRenderProcessAbnormalTermination)
{
    // The signal is emitted only if showFailure() returns true. The kind of termination isn't
    // used.
    if (showFailure(PageFailure::PageEnded))
        Q_EMIT sigRenderProcessTerminated();
}

void KJsApiWebWidget::onClosePage()
{
    // Mutes first, because this widget may not outlive the base class's handling of the close.
    muteSound(d->browserId, true);
    WebPageStack::onClosePage();
}

bool KJsApiWebWidget::event(QEvent* event)
{
    // tellOf() emits some signals at once, and a slot may delete this widget. The guard is then
    // null, and the event counts as handled without touching a member.
    const QPointer<KJsApiWebWidget> guard(this);
    tellOf(event);
    if (!guard)
        return true;
    const bool isHandled = WebPageStack::event(event);
    // The guard is tested again because the base class may also cause a deletion. Show undoes the
    // muting of an earlier close. Hide isn't handled, so a page that is hidden without being
    // closed keeps its sound.
    if (guard && event->type() == QEvent::Show)
        muteSound(d->browserId, false);
    else if (guard && event->type() == QEvent::Close && event->isAccepted())
        muteSound(d->browserId, true);
    return isHandled;
}

void KJsApiWebWidget::tellOf(QEvent* event)
{
    switch (event->type()) {
    case QEvent::Move: {
        const auto* const move = static_cast<const QMoveEvent*>(event);
        // Copies both positions, because the event may be gone when the function runs.
        return tellLater([=, from = move->oldPos(), to = move->pos()] { Q_EMIT sigMoved(from, to); });
    }
    case QEvent::Resize: {
        const auto* const resizing = static_cast<const QResizeEvent*>(event);
        return tellLater(
            [=, from = resizing->oldSize(), to = resizing->size()] { Q_EMIT sigResized(from, to); });
    }
    case QEvent::Show:
        return tellLater([=] { Q_EMIT sigShown(); });
    case QEvent::Hide:
        return tellLater([=] { Q_EMIT sigHidden(); });
    case QEvent::Close:
        // Emitted at once and not through tellLater(), because the widget may be deleted when it
        // closes.
        return Q_EMIT sigClosed();
    case QEvent::WindowActivate:
    case QEvent::WindowDeactivate:
        return Q_EMIT sigWindowActiveChanged(event->type() == QEvent::WindowActivate);
    case QEvent::WindowStateChange:
        // Compares the whole set of state flags. Full screen, for example, matches none of the
        // three and emits nothing.
        if (windowState() == Qt::WindowNoState)
            return Q_EMIT sigRestored();
        if (windowState() == Qt::WindowMinimized)
            return Q_EMIT sigMinimized();
        if (windowState() == Qt::WindowMaximized)
            return Q_EMIT sigMaximized();
        return;
    default:
        return;
    }
}

void KJsApiWebWidget::writeLog(const char* function, const QString& message) const
{
    // Both values go into one arg() call, because the message can contain percent signs, which a
    // second call would read as placeholders.
    KxLoggerLite::writeInfo("KJsApiWebview", QString("KJsApiWebWidget::%1 %2").arg(function, message));
}

#include "moc_KJsApiWebWidget.cpp"
