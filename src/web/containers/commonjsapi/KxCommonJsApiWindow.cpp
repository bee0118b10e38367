/*
 * Carries out the calls by which a page controls its window, reads and writes properties of its
 * view and opens other pages. A handler with arguments parses them into a map and then emits a
 * signal, uses the view or creates a dialog. What a page gets depends on its site: pages outside
 * the main site have their own property store, and strangers get limits on window size and
 * modality. New dialogs are initialised, connected by returnResultsOf() and then shown, in that
 * order.
 */
#include "platform/krt/ksafe.h"
#include "web/bridge/dispatch/ConvertJsonHelper.h"
#include "web/bridge/dispatch/KxWebViewJSContext.h"
#include "web/bridge/dispatch/PageLimits.h"
#include "web/bridge/dispatch/PageTrust.h"
#include "web/containers/commonjsapi/KxCommonJsApiPrivate.h"
#include "web/containers/webdialogs/KLumioCommonCefWebWidget.h"
#include "web/engine/KxWebViewJsApiRunner.h"

#include <QDesktopServices>

#include <json/json.h>

// The functions of KxCommonJsApi for the page's window and for opening other pages.

namespace corvane {

namespace {

constexpr int PageWindowShadow = 20;

} // namespace

void KxCommonJsApi::closeWindow(KxWebViewJSContext& context)
{
    // The delay is stored before the signal, so that a directly connected receiver can already
    // read it. Without "msec" it is 0.
    d->delayCloseTime = parseContextArgs(context).value("msec").toInt();
    Q_EMIT closeWindow();
}

void KxCommonJsApi::dragWidget(KxWebViewJSContext&)
{
    Q_EMIT dragWidget();
}

void KxCommonJsApi::setDragArea(KxWebViewJSContext& context)
{
    const QVariantMap area = parseContextArgs(context);
    // An empty map emits nothing, but a single missing key counts as 0. A width of 100 and a
    // height of 30 alone give a 100 x 30 area at the top left corner.
    if (!area.isEmpty())
        Q_EMIT setDragArea(QRect(area.value("left").toInt(), area.value("top").toInt(),
                                 area.value("width").toInt(), area.value("height").toInt()));
}

void KxCommonJsApi::setWindowSize(KxWebViewJSContext& context)
{
    const QVariantMap arguments = parseContextArgs(context);
    // A size is empty as soon as one side is 0 or less, so a width of 800 without a height is
    // passed on as 800 x 0.
    const QSize size(arguments.value("width").toInt(), arguments.value("height").toInt());
    // Receivers ignore an empty size, so it must stay empty.
    if (!arguments.isEmpty())
        Q_EMIT windowSizeChange(size.isEmpty() ? size : limits::windowSize(size, callingStranger()));
}

void KxCommonJsApi::reload(KxWebViewJSContext&)
{
    Q_EMIT reload();
}

void KxCommonJsApi::hideCloseBtn(KxWebViewJSContext&)
{
    Q_EMIT hideCloseBtn();
}

void KxCommonJsApi::showCloseBtn(KxWebViewJSContext&)
{
    Q_EMIT showCloseBtn();
}

void KxCommonJsApi::setWebViewProperty(KxWebViewJSContext& context)
{
    const QVariantMap arguments = parseContextArgs(context);
    const QString key = arguments.value("key").toString();
    KxWebViewJsApiRunner* const view = webViewContainer();
    // Pages outside the main site write to a map kept by site, so they can't change the view's
    // real properties, which the program's own code may depend on.
    if (!isMainSite())
        d->properties[callingSite()][key] = arguments.value("value");
    else if (view && !arguments.isEmpty())
        view->setProperty(key.toUtf8(), arguments.value("value"));
}

void KxCommonJsApi::getWebViewProperty(KxWebViewJSContext& context)
{
    const QVariantMap arguments = parseContextArgs(context);
    const QString key = arguments.value("key").toString();
    const KxWebViewJsApiRunner* const view = webViewContainer();
    // The branches must match those of setWebViewProperty(), or a page couldn't read back what it
    // has set. A key that isn't stored for the site gives an invalid value.
    if (!isMainSite())
        setResult(context, d->properties[callingSite()].value(key));
    else if (view && !arguments.isEmpty())
        setResult(context, view->property(key.toUtf8()));
}

void KxCommonJsApi::showWebDebugger(KxWebViewJSContext&)
{
    if (KxWebViewJsApiRunner* const view = webViewContainer())
        view->showWebDebugger();
}

void KxCommonJsApi::navigateOnNewWindow(KxWebViewJSContext& context)
{
    const QVariantMap arguments = parseContextArgs(context);
    const QString url = arguments.value("url").toString();
    // Either the receivers of the signal open the URL or the system does. For the system,
    // checkUrl() must accept it first, because openUrl() starts whichever program is registered
    // for the URL's scheme.
    if (arguments.value("quillbrowser").toBool())
        Q_EMIT openQuillBrowser(url);
    else if (!arguments.isEmpty() && krt::ksafe::KProcess::checkUrl(url))
        QDesktopServices::openUrl(QUrl(url));
}

void KxCommonJsApi::navigateOnNewWidget(KxWebViewJSContext& context)
{
    const QVariantMap arguments = parseContextArgs(context);
    if (!arguments.isEmpty())
        navigateOnNewWidget(arguments);
}

void KxCommonJsApi::navigateOnNewWidget(const QVariantMap& arguments)
{
    const QString url = arguments.value("url").toString();
    KxCommonWebDialog* const dialog = createNewUrlWidget(
        widgetParent(), arguments.value("width").toInt(), arguments.value("height").toInt(),
        isModal(arguments, false), arguments.value("closeBtn").toBool());
    // Without a dialog there is nothing to initialise, and the page gets no result.
    if (!dialog)
        return;
    dialog->init(url, arguments.value("transferData").toMap(), appIdFor(arguments),
                 arguments.value("isCef").toBool());
    // A connection made after showWindow() would miss results emitted during that call.
    returnResultsOf(dialog);
    dialog->showWindow();
}

// Returns whether the new page's window blocks the others, as the page wants. Pages of other sites could keep
// the user from closing it. If their own window already blocks the others, it would block the new one, too.
bool KxCommonJsApi::isModal(const QVariantMap& arguments, bool usual) const
{
    KxWebViewJsApiRunner* const view = webViewContainer();
    const QWidget* const page = view ? view->getWebView() : nullptr;
    // The caller's usual value counts if the page doesn't give "bModal": false for
    // navigateOnNewWidget(), true for navigateOnNewCefWidget(). A stranger that asks for true from
    // a window that isn't modal, or without a view, gets false.
    return arguments.value("bModal", usual).toBool() &&
           (callingStranger().isEmpty() || (page && page->window()->isModal()));
}

void KxCommonJsApi::navigateOnNewCefWidget(KxWebViewJSContext& context)
{
    const QVariantMap arguments = parseContextArgs(context);
    const QString url = arguments.value("url").toString();
    if (arguments.isEmpty())
        return;
    // Here a missing width or height gets the default page size, whereas navigateOnNewWidget()
    // passes 0 on to createNewUrlWidget().
    auto* const dialog = new KLumioCommonCefWebWidget(
        widgetParent(), arguments.value("width", PageWindowWidth).toInt(),
        arguments.value("height", PageWindowHeight).toInt(), isModal(arguments, true),
        arguments.value("closeBtn").toBool(), PageWindowShadow);
    dialog->init(url, arguments.value("transferData").toMap(), appIdFor(arguments), false);
    returnResultsOf(dialog);
    connect(dialog, &KLumioCommonCefWebWidget::boardcastCustomMessage, this,
            &KxCommonJsApi::onBoardcastCustomMessage);
    dialog->showWindow();
}

// If the view shows another site by then, the results are dropped.
void KxCommonJsApi::returnResultsOf(const KxCommonWebDialog* dialog)
{
    // The calling page is captured now, but the view and its URL are looked up when the result
    // arrives, because either can have changed by then. Having this object as the receiver ends
    // the connection when it is destroyed.
    connect(dialog, &KxCommonWebDialog::returnNewWidgetResult, this,
            [this, page = callingPage()](const QString& function, const QString& text) {
                KxWebViewJsApiRunner* const view = webViewContainer();
                if (view && mayHear(view->getMainFrameLoadedUrl(), page))
                    onCallBackToJs(function, text);
            });
}

// Returns the app ID for a new page, which is that of this page if the arguments have none.
QString KxCommonJsApi::appIdFor(const QVariantMap& arguments) const
{
    const QString appId = arguments.value("appID").toString();
    KxWebViewJsApiRunner* const view = webViewContainer();
    return appId.isEmpty() && view ? view->getAppID() : appId;
}

void KxCommonJsApi::returnNewWidgetResult(KxWebViewJSContext& context)
{
    const QVariantMap arguments = parseContextArgs(context);
    const QString callback = arguments.value("callbackHost").toString();
    // The callback is the name of a function to call, so if mayNameFunction() rejects it, the
    // result is dropped as well.
    if (!arguments.isEmpty() && mayNameFunction(callback))
        Q_EMIT returnNewWidgetResult(callback, arguments.value("callbackHostArgs").toString());
}

} // namespace corvane
