/*
 * Drives an app's loading from the first request to the visible widget. load() builds the stacked
 * layout and the loading page if they are missing, makes sure that there is a loader, and starts
 * it. The loader's signals move the progress bar and end in onAppLoadFinished(), which creates the
 * app's widget and hands it to takeTarget(). With merged loading a second loader then runs on that
 * widget, and the loading page stays until its content has finished. The pages, the loader and the
 * app's widget are held in QPointers in the private struct, because each can be deleted from
 * outside between two signals.
 */
#include "apps/centre/KAppProxyFrameWidget.h"

#include "apps/centre/KAppEntryLoader.h"
#include "apps/centre/KAppPropertyParser.h"
#include "apps/centre/KAppProxyFrameWidgetPrivate.h"
#include "apps/centre/KAppProxyWidgetSizePosition.h"
#include "apps/centre/KAppTargetWidgetLoader.h"
#include "apps/centre/KAppWidgetFactory.h"
#include "core/UsageEvents.h"
#include "platform/AddressForLog.h"
#include "platform/download/KDownloadErrorInfo.h"
#include "plugins/apps/KAppMgr.h"
#include "plugins/apps/KAppObj.h"
#include "plugins/instance/KPlugin.h"
#include "plugins/manager/PluginFiles.h"
#include "ui/composite/loading/NuvoPluginLoadCloseButton.h"
#include "ui/composite/loading/NuvoPluginLoadWidget.h"
#include "ui/skin/KDrawHelperStatistics.h"

#include <QDateTime>
#include <QStackedLayout>

namespace {

constexpr char StoreApp[] = "lumioresourceshop";
constexpr char StorePlugin[] = "klumioresource";

QString word(bool ok)
{
    return ok ? "success" : "fail";
}

QString digit(bool isSet)
{
    return isSet ? "1" : "0";
}

// Adds the error of the store's plug-in, which contains the app's content.
void addStoreFailure(QHash<QString, QString>& values)
{
    // The log and the error are added independently: a plug-in can have a log while its error code
    // is 0, and then only the log is sent.
    const KPlugin* const plugin = findPlugin(StorePlugin);
    if (!plugin)
        return;
    const QString log = plugin->getDownloadErrlog();
    if (!log.isEmpty())
        values["plugin_errorLog"] = log;
    const KDownloadErrorInfo error = plugin->getDownloadErrorInfo();
    if (error.errorCode == 0)
        return;
    values["plugin_errorCode"] = QString::number(error.errorCode);
    values["plugin_httpStatusCode"] = QString::number(error.httpStatusCode);
    values["plugin_description"] = error.description;
    values["plugin_url"] = platform::addressForLog(error.url);
}

} // namespace

KAppProxyFrameWidget::KAppProxyFrameWidget(QWidget* parent)
    : QWidget(parent)
    , d(std::make_unique<Private>())
{}

KAppProxyFrameWidget::~KAppProxyFrameWidget() = default;

void KAppProxyFrameWidget::setupUi()
{
    if (d->layout)
        return;
    d->isFirstShow = true;
    // During a show event the widget already counts as visible, so this is true only if load() or
    // setupUi() was called before the frame was shown.
    d->isPreload = !isVisible();
    d->layout = new QStackedLayout(this);
    d->isMerged = KAppPropertyParser::parseAsBool(property("mergeLoading"));
    ensureLoadingPage();
}

void KAppProxyFrameWidget::ensureLoadingPage()
{
    // The page is missing at the first load, and again after a merged load has deleted it. load()
    // calls this only without an app's widget, so the page becomes the current one of an empty
    // layout.
    if (d->loadingPage)
        return;
    d->loadingPage = createLoadingPageWidget();
    d->drivenPage = qobject_cast<NuvoPluginLoadWidget*>(d->loadingPage);
    d->layout->insertWidget(0, d->loadingPage);
}

QWidget* KAppProxyFrameWidget::createLoadingPageWidget()
{
    // The page can be of any class, so retryDownload() is looked up at run time and connected by
    // name. A page without that signal is still shown, but can't ask for another try.
    QWidget* page = KAppWidgetFactory::createFromVariant(property("loadingPageWidget"), this);
    if (!page)
        page = new NuvoPluginLoadWidget(this);
    page->setProperty("appId", d->appId);
    if (page->metaObject()->indexOfSignal("retryDownload()") >= 0)
        connect(page, SIGNAL(retryDownload()), this, SLOT(onRetryDownload()), Qt::UniqueConnection);
    const QSize size = KAppProxyWidgetSizePosition(this).widgetSize();
    if (size.isValid() && d->isResizable)
        page->resize(size);
    else if (size.isValid())
        page->setFixedSize(size);
    return page;
}

void KAppProxyFrameWidget::showPage(QWidget* page)
{
    // A null page leaves the current page as it is. Callers rely on this when they pass
    // drivenPage: a custom loading page, for which drivenPage is null, stays visible after a
    // failure.
    if (page && d->layout->indexOf(page) >= 0) {
        d->layout->setCurrentWidget(page);
        // The page may have been closed.
        page->show();
    }
    if (d->closeButton)
        d->closeButton->raise();
}

void KAppProxyFrameWidget::load(bool force)
{
    setupUi();
    d->startLoadTime = QDateTime::currentMSecsSinceEpoch();
    // Read before the loader starts, because a download would change the answer. The value later
    // selects the usage event and "needDownload".
    KAppMgr* const apps = KAppMgr::getInstance();
    if (KAppObj* const app = apps ? apps->getApp(d->appId) : nullptr)
        d->wasLocal = app->isDownloaded();
    // An existing app's widget is kept. If its content failed to load in merged mode, the current
    // loader is still that of the widget, so a retry loads only the content again and not the app.
    if (!d->target) {
        d->isPageReady = false;
        ensureLoadingPage();
    }
    // If the app's widget has been deleted, its loader is replaced by the app's.
    if (!d->loader || (!d->target && d->loader != d->appLoader))
        setLoader(d->appLoader);
    showPage(d->loadingPage);
    d->loader->load(force, false);
}

void KAppProxyFrameWidget::setLoader(KAppAbstractLoader* loader)
{
    // Disconnecting first means that setting the same loader twice doesn't deliver its signals
    // twice.
    if (d->loader)
        disconnect(d->loader, nullptr, this, nullptr);
    // The default loader is a child of the frame and is deleted with it. A loader from the caller
    // remains the caller's, and the QPointers become null if it is deleted.
    if (!loader)
        loader = new KAppEntryLoader(this);
    d->appLoader = d->loader = loader;
    // If the catalogue doesn't have the app, load() reports that.
    if (!d->appId.isEmpty())
        loader->setAppId(d->appId);
    connect(loader, &KAppAbstractLoader::loadProgress, this, &KAppProxyFrameWidget::onAppLoadProgress);
    connect(loader, &KAppAbstractLoader::loadFinished, this, &KAppProxyFrameWidget::onAppLoadFinished);
}

void KAppProxyFrameWidget::onAppLoadProgress(double part)
{
    // With merged loading the app takes the first half of the bar and its content the second. A
    // part of 0.5 is shown as 0.25 here, and as 0.75 in onTargetLoadProgress().
    if (d->drivenPage)
        d->drivenPage->onLoadProgress(d->isMerged ? part / 2 : part);
}

void KAppProxyFrameWidget::onTargetLoadProgress(double part)
{
    if (d->drivenPage)
        d->drivenPage->onLoadProgress(d->isMerged ? part / 2 + 0.5 : part);
}

void KAppProxyFrameWidget::onAppLoadFinished(bool ok)
{
    // A loader can finish before setupUi() has run, and then there is no page to switch to.
    if (!d->layout)
        return;
    // Must be set before the usage event is sent, which reports it as "download_result".
    d->isAppLoaded = ok;
    if (!ok) {
        sendPluginLoadInfo(false);
        if (d->drivenPage)
            d->drivenPage->onLoadFailed();
        return showPage(d->drivenPage);
    }
    // A repeated load finds the widget from the previous one, and shows it instead of creating a
    // second.
    if (d->target)
        return showPage(d->target);
    // Creating the widget can open a dialog, during which the user can close the frame.
    const QPointer<KAppProxyFrameWidget> guard(this);
    // A copy, because d->context is destroyed with the frame if that is deleted during the call.
    // After the call, no member may be used until the guard has been checked.
    const KAppContext context = d->context;
    QWidget* const target = d->loader->createTargetWidget(this, context);
    if (!guard)
        return;
    if (target)
        return takeTarget(target);
    if (d->drivenPage && isVisible())
        d->drivenPage->onCreateWidgetFailed();
    showPage(d->drivenPage);
}

void KAppProxyFrameWidget::takeTarget(QWidget* target)
{
    d->target = target;
    KDrawHelper::regUISurface(target, d->appId);
    // Lets eventFilter() notice when the app's widget closes itself.
    target->installEventFilter(this);
    d->layout->addWidget(target);
    if (d->isMerged)
        loadTargetContent();
    else
        showPage(target);
}

void KAppProxyFrameWidget::loadTargetContent()
{
    // From here on only the content's loader may report, or else a late signal of the app's loader
    // would move the bar back. appLoader still points to the old one, so setAppId() continues to
    // reach it.
    disconnect(d->loader, nullptr, this, nullptr);
    // As a child of the app's widget, the loader is deleted with it. load() then finds no current
    // loader and returns to the app's.
    auto* const loader = new KAppTargetWidgetLoader(d->target, d->target);
    d->loader = loader;
    connect(loader, &KAppAbstractLoader::loadProgress, this, &KAppProxyFrameWidget::onTargetLoadProgress);
    connect(loader, &KAppAbstractLoader::loadFinished, this, &KAppProxyFrameWidget::onTargetLoadFinished);
    loader->load(true, false);
}

void KAppProxyFrameWidget::onTargetLoadFinished(bool ok)
{
    if (!d->layout)
        return;
    // Must precede the usage event, which sends it as "page_ready".
    d->isPageReady = ok;
    sendPluginLoadInfo(ok);
    if (!ok) {
        if (d->drivenPage)
            d->drivenPage->onLoadFailed();
        return showPage(d->drivenPage);
    }
    showPage(d->target);
    if (d->drivenPage) {
        // The app's widget is already current, so removing the page doesn't uncover an empty
        // frame. The pointers are cleared by hand because deleteLater() leaves the page alive for
        // a while, and ensureLoadingPage() would take it for usable.
        d->layout->removeWidget(d->drivenPage);
        d->drivenPage->deleteLater();
        d->drivenPage = nullptr;
        d->loadingPage = nullptr;
    }
}

void KAppProxyFrameWidget::onRetryDownload()
{
    load(true);
}

QVariantMap KAppProxyFrameWidget::getLoadInfo() const
{
    return {{"startLoadTime", QString::number(d->startLoadTime)},
            {"needDownload", digit(!d->wasLocal)},
            {"preload", d->isPreload}};
}

void KAppProxyFrameWidget::sendPluginLoadInfo(bool ok)
{
    // Zero means that load() has never run, so there is no duration to report.
    if (d->startLoadTime == 0)
        return;
    QHash<QString, QString> values{
        {"plugin_name", d->appId},
        {"time", QString::number(QDateTime::currentMSecsSinceEpoch() - d->startLoadTime)},
        {"result", word(ok)},
        {"dlg_visible", digit(isVisible())},
        {"load_widget", word(d->target)},
        {"page_ready", word(d->isPageReady)},
        {"first_show", digit(d->isFirstShow)},
        {"version", "4.0"}};
    // The result of a download is only sent if the app wasn't local when the load started.
    if (!d->wasLocal)
        values["download_result"] = word(d->isAppLoaded);
    if (!ok && d->appId == StoreApp)
        addStoreFailure(values);
    sendPluginLoadInfo(d->wasLocal ? "lumio_common_plugin_load" : "lumio_common_plugin_download", values);
}

void KAppProxyFrameWidget::sendPluginLoadInfo(const QString& event, QHash<QString, QString>& values)
{
    corvane::postUsageEvent(event, values);
}

#include "moc_KAppProxyFrameWidget.cpp"
