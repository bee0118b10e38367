/*
 * Runs a purchase page in a dialog, from building its URL to the delayed close, and reports the
 * stages as usage events. showWindow() stores the address, requests the configuration and starts
 * the browser; onBrowserCreated() then injects the start data and loads the page. A waiting widget
 * covers the purchase page until its script reports that it is ready, the time limit passes or an
 * error page has loaded. These events arrive in different orders, so they leave flags in the
 * private data, which showWebviewWidget() and closeWindow() read. Messages from the page leave
 * through the dialog's signals.
 */
#include "web/containers/webdialogs/KxLumioUnifyPayDlg.h"

#include "core/UsageEvents.h"
#include "platform/AddressForLog.h"
#include "ui/draw/DesignPixels.h"
#include "web/containers/KxWebViewContainer.h"
#include "web/containers/webdialogs/KxCommonWebDlgCloseButton.h"
#include "web/containers/webdialogs/KxLumioUnifyPayDlgPrivate.h"
#include "web/containers/webdialogs/KxLumioUnifyPayJsApi.h"
#include "web/containers/webdialogs/KxWebViewHost.h"
#include "web/containers/webdialogs/PurchaseAddress.h"
#include "web/engine/KxAbstractWebViewContainer.h"

#include <QDateTime>
#include <QScreen>
#include <QStackedLayout>
#include <QTimer>
#include <QUrlQuery>

using corvane::KxCommonJsApi;

namespace {

// Ends with the question mark, so queries are appended without one.
constexpr char PagePath[] = "/vcl_svr/static/lumiopay/?";
constexpr char LoadEvent[] = "lumio_payment_load";
// The dialog's size, including the frame.
constexpr QSize PageSize(1001, 601);
constexpr int UsualCloseDelay = 100;
constexpr int OrderDelay = 20;

// Adds the parameters of the offer from the page's URL to the report.
void addOffer(QHash<QString, QString>& values, const QUrl& page, const char* billName)
{
    // Parameters that the URL lacks are left out of the report. The bill number is stored under
    // `billName`, because the event for showing the dialog calls it build_id and the load events
    // call it billno.
    const QUrlQuery query(page);
    const QPair<const char*, const char*> names[] = {{"component", "component"},
                                                     {"payconfig", "payconfig"},
                                                     {"csource", "csource"},
                                                     {"position", "position"},
                                                     {"billno", billName}};
    for (const auto& [item, name] : names) {
        if (query.hasQueryItem(item))
            values[name] = query.queryItemValue(item, QUrl::FullyDecoded);
    }
}

} // namespace

// A positive size grows by one pixel, so 800 becomes 801, while zero or less is passed on as 0.
// The close button setting stays in this class, which creates its own button, and the base class
// gets false.
KxLumioUnifyPayDlg::KxLumioUnifyPayDlg(QWidget* parent, int width, int height, bool modal,
                                       bool showCloseToolbar, int)
    : KxCommonWebDialog(parent, width > 0 ? width + 1 : 0, height > 0 ? height + 1 : 0, modal, false, 0)
    , d(std::make_unique<Private>())
{
    d->hasToolbar = showCloseToolbar;
    // Both times start equal, so the reported browser start time is 0 until onBrowserCreated()
    // sets the second one.
    d->startTime = d->browserCreatedTime = QDateTime::currentMSecsSinceEpoch();
    setFramed(true);
    // The close button lies over the stacked pages and isn't part of their layout, so it must be
    // raised again whenever another page becomes current.
    connect(pages(), &QStackedLayout::currentChanged, this, [this] {
        if (d->toolbar)
            d->toolbar->raise();
    });
    connect(this, &KxLumioUnifyPayDlg::returnNewWidgetResult, this, &KxLumioUnifyPayDlg::onUnifyPayNotify);
}

KxLumioUnifyPayDlg::~KxLumioUnifyPayDlg() = default;

void KxLumioUnifyPayDlg::showWindow(const QString& url)
{
    // Must be set before init() and initInjectJsObject(): createWaitingWidget() chooses by this
    // address, and nothing is injected while it is empty.
    d->pageAddress = purchase::pageAddress(url);
    // Width and height are limited separately. A scaled size of 2002 x 1202 on a screen with 1920
    // x 1040 available becomes 1920 x 1040.
    resize(Scaling::dpiScaledSize(PageSize).boundedTo(screen()->availableSize()));
    const QString target = purchase::completePage(url);
    // Comes before initInjectJsObject(), which adds the configuration's URL to the script if the
    // request has been recorded.
    requestMergeConfig(target);
    init(target, {}, "lumio_unify_pay_dialog", false);
    initInjectJsObject(target);
    if (d->hasToolbar)
        onShowCloseBtn();
    KxCommonWebDialog::showWindow();

    QHash<QString, QString> values{{"show", "homepageshow"},
                                   {"url", platform::addressForLog(d->pageAddress)}};
    addOffer(values, QUrl(target), "build_id");
    corvane::postUsageEvent(LoadEvent, values);
}

void KxLumioUnifyPayDlg::showWindow(const QString& servicetype, const QString& from, const QString& payconfig,
                                    const QString& position, const QString& csource)
{
    // The values are inserted by a single arg() call, which doesn't search inserted text for
    // placeholders. With chained calls, an encoded value such as "a%2Fb" would have its "%2"
    // replaced by the next value.
    showWindowByQueryString(
        QString("servicetype=%1&from=%2&app=%3&payconfig=%4&position=%5&csource=%6")
            .arg(servicetype, from, QCoreApplication::applicationName(), payconfig, position, csource));
}

void KxLumioUnifyPayDlg::showWindowByQueryString(const QString& query)
{
    showWindow(purchase::serviceUrl() + PagePath + query);
}

// Without a waiting widget, showWebviewWidget() has nothing to wait for and shows the page as soon
// as it has loaded. This also applies to windows that pages open, whose address is empty.
QWidget* KxLumioUnifyPayDlg::createWaitingWidget()
{
    // Only this page reports when it is ready.
    return d->pageAddress.contains("vcl_svr/static/lumiopay") ? KxCommonWebDialog::createWaitingWidget()
                                                              : nullptr;
}

KxCommonJsApi* KxLumioUnifyPayDlg::initJsObject()
{
    using Page = KxLumioUnifyPayJsApi;
    auto* const page = new Page(getWebview(), this);
    // The overload must be named, because the signals of the JavaScript object share their names
    // with the slots that the page calls.
    connect(page, qOverload<const QString&, const QString&>(&Page::boardcastCustomMessage), this,
            &KxLumioUnifyPayDlg::onUnifyPayBoardcast);
    connect(page, qOverload<const QString&, const QString&>(&Page::notifyInfo), this,
            &KxLumioUnifyPayDlg::notifyInfo);
    connect(page, &Page::loadPageTimerOut, this, &KxLumioUnifyPayDlg::onLoadPageTimerOut);
    connect(page, &Page::webScriptReady, this, &KxLumioUnifyPayDlg::onWebScriptReady);
    connect(page, qOverload<const QVariantMap&>(&Page::notifyPageLoadTime), this,
            &KxLumioUnifyPayDlg::onNotifyPageLoadTime);
    connect(page, qOverload<>(&KxCommonJsApi::closeWindow), this, &KxLumioUnifyPayDlg::onClose);
    return page;
}

// Messages from the page and results of widgets it opened meet in onUnifyPayNotify(). Subclasses
// can override this function to treat the page's messages separately.
void KxLumioUnifyPayDlg::onUnifyPayBoardcast(const QString& name, const QString& arguments)
{
    onUnifyPayNotify(name, arguments);
}

void KxLumioUnifyPayDlg::onUnifyPayNotify(const QString& name, const QString& arguments)
{
    Q_EMIT unifyPayNotifyBoardcast(name, arguments);
}

void KxLumioUnifyPayDlg::onBrowserCreated()
{
    d->browserCreatedTime = QDateTime::currentMSecsSinceEpoch();
    KxWebViewContainer* const view = getWebview();
    KxWebViewHost::instance()->addInstance(pageFlag(), view, {});
    // The connection is unique so that a second run of this slot for the same view doesn't add
    // another one.
    connect(view->getPrivate(), &KxAbstractWebViewContainer::exceptionViewClose, this, &QWidget::close,
            Qt::UniqueConnection);
    // The script must be set before the page is loaded.
    initInjectJsObject(mainUrl());
    loadPage();
}

void KxLumioUnifyPayDlg::onLoadedFinished(bool ok)
{
    // A failed load is replaced by the error page. When loading ends while an error page is
    // current, the other branch shows it even if `ok` is false, so a failing error page doesn't
    // start another.
    if (!ok && !isErrorPageShown())
        showErrorPage();
    else
        // An error page never reports that it is ready.
        showWebviewWidget(isErrorPageShown() || d->isTimeOver);
}

void KxLumioUnifyPayDlg::showWebviewWidget(bool force)
{
    // More than one page in the stack means that there is a waiting widget. If loading ends before
    // the script is ready, this returns, and onWebScriptReady() calls again later.
    if (pages()->count() > 1 && !force && !d->isScriptReady)
        return;
    showWebPage();
}

void KxLumioUnifyPayDlg::onWebScriptReady()
{
    // The flag must be set first, or the unforced call below would return without showing the
    // page.
    d->isScriptReady = true;
    showWebviewWidget(false);
}

void KxLumioUnifyPayDlg::onLoadPageTimerOut()
{
    // Remembered even if there is no page yet, so that onLoadedFinished() shows a late page
    // without waiting for its script.
    d->isTimeOver = true;
    // The waiting animation stays visible while there is no page.
    const auto* const page = qobject_cast<KxLumioUnifyPayJsApi*>(jsObject());
    if (page && page->hasPage())
        showWebviewWidget(true);
    QHash<QString, QString> values{{"show", "pageLoadTimeout"},
                                   {"url", platform::addressForLog(d->pageAddress)}};
    addOffer(values, getWebview()->getMainFrameLoadedUrl(), "billno");
    corvane::postUsageEvent(LoadEvent, values);
}

void KxLumioUnifyPayDlg::onLoadedFinishedWithCode(const QUrl& url, int code)
{
    // The blank page isn't a result of the purchase, so it is neither reported nor passed to the
    // base class.
    if (url == QUrl("about:blank"))
        return;
    QHash<QString, QString> values{{"show", "pageLoad"},
                                   {"status_code", QString::number(code)},
                                   {"url", platform::addressForLog(d->pageAddress)}};
    // Another URL than the main one counts as an error and is reported without the offer's
    // parameters.
    if (url == QUrl(mainUrl())) {
        values["status_msg"] = d->isTimeOver ? "timerout" : "success";
        addOffer(values, url, "billno");
    } else {
        values["status_msg"] = "error";
    }
    corvane::postUsageEvent(LoadEvent, values);
    // Delivers a configuration that arrived before the page had loaded. If there is no reply yet,
    // this does nothing and the reply's handler injects the data.
    injectMergeConfigData();
    KxCommonWebDialog::onLoadedFinishedWithCode(url, code);
}

void KxLumioUnifyPayDlg::onNotifyPageLoadTime(const QVariantMap& times)
{
    // Times are in milliseconds. If the dialog was created at 5000 and the page's script started
    // at 6500, loadtimeclient is 1500.
    QHash<QString, QString> values{
        {"loadtimeclient", QString::number(times.value("jsStartTime").toLongLong() - d->startTime)},
        {"loadtimejs", QString::number(times.value("jsLoadTime").toLongLong())},
        {"loadtimecef", QString::number(d->browserCreatedTime - d->startTime)}};
    // The page's other measurements are reported under their own names. The two values used above
    // and the name of the callback are skipped.
    for (auto time = times.begin(); time != times.end(); ++time) {
        if (time.key() != "jsStartTime" && time.key() != "jsLoadTime" && time.key() != "callback")
            values[time.key()] = time.value().toString();
    }
    corvane::postUsageEvent(LoadEvent, values);
}

void KxLumioUnifyPayDlg::onBrowserException(int)
{
    showExceptionClose();
}

void KxLumioUnifyPayDlg::closeWindow(CloseReason reason)
{
    // Only the first request counts. Further ones during the delay would send the event again and
    // restart the closing.
    if (std::exchange(d->isClosing, true))
        return;
    // Indexed by CloseReason, so the order must follow that enumeration. ButtonClose, which is 1,
    // gives "overtime_close".
    const char* const reasons[] = {"esc_close", "overtime_close", "web_close"};
    const bool wasSeen = d->isScriptReady || d->isTimeOver;
    corvane::postUsageEvent("lumio_payment_close",
                            {{"type", wasSeen ? reasons[reason] : "activeloading_close"}});
    // The page can ask for a delay through its JavaScript object. A value of -1, or no object,
    // means the usual 100, while 0 is kept as the page's choice.
    const int wanted = jsObject() ? jsObject()->getDelayCloseTime() : -1;
    closeAfter(wanted == -1 ? UsualCloseDelay : wanted);
}

QWidget* KxLumioUnifyPayDlg::toolbarWidget()
{
    // The button is created on first use. It must be stored before updateToolbarPos(), which does
    // nothing without it.
    if (!d->toolbar) {
        auto* const button = new corvane::KxCommonWebDlgCloseButton(this);
        connect(button, &QAbstractButton::clicked, this, &KxLumioUnifyPayDlg::onCloseClicked);
        d->toolbar = button;
        updateToolbarPos();
    }
    return d->toolbar;
}

void KxLumioUnifyPayDlg::updateToolbarPos()
{
    // QRect's right edge is the last pixel inside it, hence the 1. With a right edge of 1000 and a
    // button 40 wide, x is 1000 - 39 = 961, and the button covers 961 to 1000.
    if (d->toolbar)
        d->toolbar->move(contentsRect().topRight() - QPoint(d->toolbar->width() - 1, 0));
}

void KxLumioUnifyPayDlg::onShowCloseBtn()
{
    toolbarWidget()->show();
    toolbarWidget()->raise();
}

void KxLumioUnifyPayDlg::onHideCloseBtn()
{
    if (d->toolbar)
        d->toolbar->hide();
}

void KxLumioUnifyPayDlg::resizeEvent(QResizeEvent* event)
{
    KxCommonWebDialog::resizeEvent(event);
    // No layout manages the button, so it has to follow the right edge here.
    updateToolbarPos();
}

void KxLumioUnifyPayDlg::showEvent(QShowEvent* event)
{
    KxCommonWebDialog::showEvent(event);
    // The caller may still change the order of the windows.
    QTimer::singleShot(OrderDelay, this, &QWidget::activateWindow);
}

#include "moc_KxLumioUnifyPayDlg.cpp"
