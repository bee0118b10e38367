/*
 * Shows a page in a stack of widgets: the browser's host, an optional waiting widget and, after a
 * failure, an exception view. The browser is created on the first show or ahead of time by
 * restore(), and its client reports events to the attached widget. LoadUrl() starts a load,
 * onBrowserRedirect() starts its time limit and endLoading() brings the host to the front. If a
 * load fails or takes too long, LoadError() loads the error page instead, and two flags keep
 * endLoading() from revealing the failed page in between.
 */
#include "web/containers/jsapibrowser/KxJsapiBrowserWidget.h"

#include "core/UsageEvents.h"
#include "platform/AddressForLog.h"
#include "plugins/instance/KPlugin.h"
#include "plugins/manager/PluginFiles.h"
#include "web/bridge/jscore/InitJSCoreService.h"
#include "web/containers/StandInPages.h"
#include "web/containers/jsapibrowser/KxJsapiBrowserWidgetMembers.h"
#include "web/engine/JSCoreHost.h"
#include "web/engine/KxWebPluginReqContextMgr.h"
#include "web/engine/standins/KCefBrowserExceptionView.h"

#include <QApplication>
#include <QMetaMethod>

namespace {

constexpr char EmptyPage[] = "about:blank";

// Passes the calls of window.cefQuery() to the widget that shows the page. All widgets share it, because
// windows that a page opens use their opener's handler.
class PageQueries : public IJSApiCefMessageRouterBrowserSideHandler
{
public:
    HRESULT QueryInterface(const GUID& identifier, void** object) override
    {
        return kbase::queryInterface<IJSApiCefMessageRouterBrowserSideHandler>(this, identifier, object);
    }
    bool OnQuery(IJSApiCefBrowser* browser, IJSApiCefFrame*, qint64, const QString& request, bool,
                 const Callback& callback) override
    {
        // The handler is shared, so the widget is looked up by the browser that sent the query.
        // Returning false leaves the query unhandled.
        auto* const widget = KxJsapiBrowserWidget::GetWidget(corvane::GetBrowserHandle(browser));
        return widget && widget->OnJSQuery(request, callback);
    }
};

IJSApiCefMessageRouterBrowserSideHandler* pageQueries()
{
    static const auto queries = kbase::create<PageQueries>();
    return queries.get();
}

} // namespace

KxJsapiBrowserWidget::KxJsapiBrowserWidget(QWidget* parent)
    : KxJsapiBrowserWidget(kbase::create<KxJsapiBrowserWidgetPrivate>().get(), parent)
{
    // A new client has no past events that a caller could miss, so it is attached at once, unlike
    // in onBrowserPopup().
    attachToClient();
}

// Doesn't attach the client yet, so that the caller can first connect the signals for events that have
// already happened.
KxJsapiBrowserWidget::KxJsapiBrowserWidget(KxJsapiBrowserWidgetPrivate* client, QWidget* parent)
    : QWidget(parent)
    , d(std::make_unique<Private>(*this, client))
{
    setAttribute(Qt::WA_DontCreateNativeAncestors);
    d->pages = new QStackedLayout(this);
    d->pages->setContentsMargins(0, 0, 0, 0);
    d->pages->setSpacing(0);
    d->pages->addWidget(d->host);
    d->signInCookies.setRemovesPageCookies(true);
    d->loadingTimer.setSingleShot(true);
    connect(&d->loadingTimer, &QTimer::timeout, this, &KxJsapiBrowserWidget::onLoadingTimeout);
    // The whole application is watched, because the focus can move between any of the widgets
    // inside this one.
    connect(qApp, &QApplication::focusChanged, this, &KxJsapiBrowserWidget::onFocusChanged);
}

KxJsapiBrowserWidget::~KxJsapiBrowserWidget()
{
    // The page loses the focus now, which needn't be reported any more.
    disconnect(qApp, nullptr, this, nullptr);
    // Detached first, so that closing the browser doesn't report events to a widget that is being
    // destroyed.
    d->client->attachWidget(nullptr, nullptr);
    d->client->closeBrowser();
}

KxJsapiBrowserWidgetPrivate* KxJsapiBrowserWidget::data() const
{
    return d->client.get();
}

void KxJsapiBrowserWidget::attachToClient()
{
    d->client->attachWidget(this, d->host);
}

void KxJsapiBrowserWidget::ensureBrowserCreated(bool, int)
{
    // Showing the widget, restore() and a retry all come here, but a second browser must not be
    // created.
    if (d->client->isCreationStarted())
        return;
    corvane::InitJSCoreService();
    d->client->setPlugin(d->group ? d->group->GetName() : QString());
    makeContext();
    // The cookies must be set before the first request.
    d->signInCookies.attach();
    if (!d->url.isEmpty())
        d->client->loadUrl(d->url);
    // A copy, so that the additions for this browser don't change the widget's own settings.
    JSApiBrowserSettings settings = d->settings;
    settings.notifiesPopup = true;
    settings.scripts = d->client->wishes().scripts;
    const HRESULT result = d->client->createBrowser({d->host, rect(), "JsapiBrowserWidget"}, settings,
                                                    pageQueries(), KxWebViewJsApi_Core, d->group.get());
    // The failure is shown from the event loop, because this can run inside showEvent(). If the
    // widget is destroyed before that, Qt drops the call.
    if (result != S_OK)
        QMetaObject::invokeMethod(
            this, [this] { onBrowserException(engineFailure()); }, Qt::QueuedConnection);
}

void KxJsapiBrowserWidget::makeContext()
{
    // A context that is already set is kept, which settingsChanged() relies on.
    if (d->client->context())
        return;
    kbase::xo_comptr<IJSApiCefRequestContext> context;
    KxWebPluginReqContextMgr::getInstance()->CreateReqContext(d->pluginName, context.receive(), false);
    d->client->setContext(context.get());
}

// Replaces a browser that was created in advance, because it doesn't have the new settings.
void KxJsapiBrowserWidget::settingsChanged(IJSApiCefRequestContext* context)
{
    // Browsers that weren't made ahead are left alone, as replacing them would lose their page.
    // Clearing the flag limits this to one replacement.
    if (!std::exchange(d->isMadeAhead, false))
        return;
    // Without detaching first, the end of the discarded browser could be reported as
    // browserClosed, on which a dialog would close.
    d->client->attachWidget(nullptr, nullptr);
    d->client->closeBrowser();
    d->client->setContext(context);
    attachToClient();
    // A hidden widget gets its new browser in showEvent().
    if (isVisible())
        ensureBrowserCreated();
}

void KxJsapiBrowserWidget::onBrowserCreated(int browserId)
{
    if (!d->client->browser())
        return;
    showWaitingWidget();
    Q_EMIT browserCreated(browserId);
}

void KxJsapiBrowserWidget::onBrowserClose(int)
{
    d->isLoadSucceeded = false;
    d->loadingTimer.stop();
    Q_EMIT browserClosed();
}

void KxJsapiBrowserWidget::setUrl(const QString& url)
{
    const bool isNew = d->url != url;
    d->url = url;
    d->lastUrl.clear();
    // Before the creation it is enough to store the URL, because ensureBrowserCreated() loads it.
    if (!d->client->isCreationStarted())
        return;
    // Once a real page is to be shown, settingsChanged() must no longer throw the browser away.
    d->isMadeAhead = d->isMadeAhead && url == EmptyPage;
    // A new URL is loaded, and so is the same one if the error page is shown. The same URL with a
    // page is refreshed. Without a page yet, its load is left to go on.
    if (isNew || d->isErrorPageShown())
        LoadUrl(url);
    else if (d->client->hasPage())
        Refresh();
}

void KxJsapiBrowserWidget::LoadUrl(const QString& url)
{
    d->isLoadSucceeded = false;
    // The page that is being left, for example the error page, can still have a time limit.
    d->loadingTimer.stop();
    d->favicons.clear();
    showWaitingWidget();
    // For an ordinary URL both flags become false. For the error page both become true, and the
    // second holds back endLoading() until that page has loaded or failed.
    d->isErrorPageLast = d->isErrorPage(url);
    d->isErrorPageComing = d->isErrorPageLast;
    d->client->loadUrl(url);
}

void KxJsapiBrowserWidget::Refresh()
{
    // A plain reload would only repeat the error page, so the page that was wanted is loaded
    // instead.
    if (d->isErrorPageShown()) {
        LoadUrl(d->wantedUrl());
        return;
    }
    d->isLoadSucceeded = false;
    showWaitingWidget();
    if (IJSApiCefBrowser* const browser = d->client->browser())
        browser->Reload();
}

void KxJsapiBrowserWidget::onBrowserRedirect(const QString& url)
{
    d->isErrorPageLast = d->isErrorPage(url);
    if (!url.isEmpty() && !d->isErrorPageLast)
        d->lastUrl = url;
    // Each call restarts the limit. With 5000 ms and a redirect after 3 seconds, the time runs out
    // 8 seconds after the start. A limit of 0 or less means none.
    if (d->loadingTimeout > 0)
        d->loadingTimer.start(d->loadingTimeout);
}

void KxJsapiBrowserWidget::onLoadingTimeout()
{
    LoadError();
}

void KxJsapiBrowserWidget::LoadError()
{
    // If the error page itself fails, it isn't loaded again, which could go on forever. Clearing
    // the flag lets endLoading() show the host, so the user isn't left with the waiting widget.
    if (!d->errorUrl.isEmpty() && !d->isErrorPageLast)
        LoadUrl(d->errorUrl);
    else
        d->isErrorPageComing = false;
}

bool KxJsapiBrowserWidget::followRetry(const QString& url)
{
    if (!d->isErrorPageShown() || !corvane::isRetry(QUrl(url), QUrl(d->errorUrl)))
        return false;
    // The load starts from the event loop, after the caller has learned from the result that the
    // retry is taken care of.
    QMetaObject::invokeMethod(
        this, [this] { LoadUrl(d->wantedUrl()); }, Qt::QueuedConnection);
    return true;
}

void KxJsapiBrowserWidget::onLoadError(int browserId, qint64 frameId, int code, const QString& text,
                                       const QString& url)
{
    d->isLoadSucceeded = false;
    LoadError();
    postErrorEvent(code, text, url);
    // Emitted last, so nothing here uses the widget after the receivers have run.
    Q_EMIT loadError(browserId, frameId, code, text, url);
}

void KxJsapiBrowserWidget::postErrorEvent(int code, const QString& text, const QString& url)
{
    const QString name = d->group ? d->group->GetName() : QString();
    const KPlugin* const plugin = findPlugin(name);
    corvane::postUsageEvent("corvane_kpluginmgr_kplugin_webplugin_loaderror",
                            {{"name", name},
                             {"version", plugin ? plugin->getProp("version").toString() : QString()},
                             {"errorcode", QString::number(code)},
                             {"errortext", text},
                             {"failedurl", platform::addressForLog(url)}});
}

void KxJsapiBrowserWidget::onLoadFinish(int browserId)
{
    // The load of the error page isn't a success.
    d->isErrorPageComing = false;
    IJSApiCefBrowser* const browser = d->client->browser();
    // The page may already have closed its window.
    if (!browser || d->isErrorPageShown())
        return;
    d->isLoadSucceeded = true;
    // Must be read before usePage(), so that the focus and loadFinished are limited to the first
    // page and don't come again with later loads.
    const bool isFirst = !d->client->hasPage();
    d->client->usePage();
    if (!isFirst)
        return;
    if (d->focusPolicy == JsBrowserFocus_Take) {
        // Hidden widgets can't get the focus.
        d->pages->setCurrentWidget(d->host);
        browser->GetHost()->SetFocus(true);
    }
    Q_EMIT loadFinished(browserId);
}

void KxJsapiBrowserWidget::runCustomCode()
{
    for (const QString& code : qAsConst(d->customCode))
        d->client->executeJavaScript(code);
}

// Shows the page after a load has ended, successfully or not.
void KxJsapiBrowserWidget::endLoading()
{
    // The load that has ended is that of the page which the error page replaces.
    if (d->isErrorPageComing)
        return;
    d->loadingTimer.stop();
    d->pages->setCurrentWidget(d->host);
    Q_EMIT webLoadFinish();
}

void KxJsapiBrowserWidget::endPage(int status)
{
    // A subclass may delete the widget when its page's process ends, and then the exception view
    // must not be touched.
    const QPointer<KxJsapiBrowserWidget> self(this);
    onRenderProcessTerminated(status);
    if (self)
        onBrowserException(PageFailure::PageEnded);
}

void KxJsapiBrowserWidget::onBrowserException(PageFailure failure)
{
    d->isLoadSucceeded = false;
    d->loadingTimer.stop();
    // The view is created at the first failure and reused, so it is added to the stack and
    // connected once.
    if (!d->exception) {
        d->exception = new KCefBrowserExceptionView(this);
        connect(d->exception, &KCefBrowserExceptionView::reload, this,
                &KxJsapiBrowserWidget::retry4BrowserException);
        d->pages->addWidget(d->exception);
    }
    d->exception->setFailure(failure);
    d->pages->setCurrentWidget(d->exception);
}

void KxJsapiBrowserWidget::retry4BrowserException()
{
    d->pages->setCurrentWidget(d->host);
    // A page that was there is refreshed. A browser without a page loads the URL again, and
    // without a browser the creation is tried once more.
    if (d->client->hasPage())
        Refresh();
    else if (d->client->browser())
        LoadUrl(d->url);
    else
        ensureBrowserCreated();
}

void KxJsapiBrowserWidget::onRenderProcessTerminated(int) {}

void KxJsapiBrowserWidget::onTitleChanged(const QString& title)
{
    Q_EMIT titleChanged(title);
}

bool KxJsapiBrowserWidget::onBeforeContextMenu(const IJSApiCefClient::MenuPlace&)
{
    return false;
}

void KxJsapiBrowserWidget::onPopupWindow(const QString&, const QString&) {}

void KxJsapiBrowserWidget::onWindowPopupDisabled(const QString&, const QString&) {}

bool KxJsapiBrowserWidget::takesPopups() const
{
    // Popups are wanted only if something is connected to browserPopup, as KBrowserDialog::Init()
    // does. Otherwise nobody would give the new widget a window.
    return isSignalConnected(QMetaMethod::fromSignal(&KxJsapiBrowserWidget::browserPopup));
}

void KxJsapiBrowserWidget::onBrowserPopup(KxJsapiBrowserWidgetPrivate& client)
{
    // The popup has no parent until a receiver takes it, and a receiver may also delete it, hence
    // the guarded pointer. It is attached after the signal, so that the receiver's connections get
    // the events that have already happened.
    const QPointer<KxJsapiBrowserWidget> popup = new KxJsapiBrowserWidget(&client, nullptr);
    popup->setBrowserGroup(d->group.get());
    Q_EMIT browserPopup(popup, client.browserId());
    if (popup)
        popup->attachToClient();
}

void KxJsapiBrowserWidget::setFavicon(const QIcon& icon)
{
    if (icon.isNull())
        return;
    d->favicons = {icon};
    Q_EMIT faviconChange({icon});
}

void KxJsapiBrowserWidget::onBrowserMouseEvent(const PageMouse::Event& event)
{
    d->dragging.take(event);
}

void KxJsapiBrowserWidget::onFocusChanged(const QWidget* old, const QWidget* now)
{
    // Reports the focus only when it leaves the widget. A move between two children, or from
    // outside to outside, changes nothing.
    if (old && isAncestorOf(old) && !(now && isAncestorOf(now)))
        DeActive();
}

void KxJsapiBrowserWidget::DeActive()
{
    Q_EMIT deActive();
}

void KxJsapiBrowserWidget::NotifyMoveOrResizeStarted()
{
    if (IJSApiCefBrowser* const browser = d->client->browser())
        browser->GetHost()->NotifyMoveOrResizeStarted();
}

void KxJsapiBrowserWidget::showWaitingWidget()
{
    if (d->waiting)
        d->pages->setCurrentWidget(d->waiting);
}

void KxJsapiBrowserWidget::setWaitingWidget(QWidget* widget)
{
    if (!widget)
        return;
    d->waiting = widget;
    d->pages->addWidget(widget);
    // restore() can ask for the waiting widget before there is one. The request is kept until the
    // first widget is set and then cleared.
    if (std::exchange(d->isWaitingPending, false))
        showWaitingWidget();
}

void KxJsapiBrowserWidget::RestoreWaitingWidget()
{
    d->isWaitingPending = true;
}

void KxJsapiBrowserWidget::removeWaitingWidget()
{
    if (!d->waiting)
        return;
    d->pages->removeWidget(d->waiting);
    // Removing a widget from a layout doesn't change its parent, so it would stay visible until
    // the deferred deletion.
    d->waiting->hide();
    d->waiting->deleteLater();
    d->waiting = nullptr;
}

void KxJsapiBrowserWidget::showEvent(QShowEvent* event)
{
    ensureBrowserCreated();
    QWidget::showEvent(event);
}

void KxJsapiBrowserWidget::resizeEvent(QResizeEvent* event)
{
    QWidget::resizeEvent(event);
    // A stacked layout resizes just its current widget. Without this line the host would keep its
    // old size behind the waiting widget, and fitBrowser() must come after it.
    d->host->setGeometry(rect());
    d->client->fitBrowser();
}

void KxJsapiBrowserWidget::doCache()
{
    hide();
    setParent(nullptr);
    // The waiting widget and the group belong to the previous user and must not appear with the
    // next one.
    removeWaitingWidget();
    setBrowserGroup(nullptr);
    if (IJSApiCefBrowser* const browser = d->client->browser())
        browser->GetHost()->Suspend();
}

void KxJsapiBrowserWidget::cancelCache(QWidget* parent, IJSApiBrowsersGroup* group, bool show)
{
    // The group comes before show(), because showing can create the browser, which takes its
    // plugin name from the group.
    setBrowserGroup(group);
    setParent(parent);
    if (show)
        this->show();
}

void KxJsapiBrowserWidget::restore()
{
    setUrl(EmptyPage);
    RestoreWaitingWidget();
    ensureBrowserCreated();
    // Set last, when the empty page's browser has been requested. Until a real URL is set,
    // settingsChanged() may then replace this browser.
    d->isMadeAhead = true;
}

#include "moc_KxJsapiBrowserWidget.cpp"
