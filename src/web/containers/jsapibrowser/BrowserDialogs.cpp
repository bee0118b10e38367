#include "web/containers/jsapibrowser/BrowserDialogs.h"

#include "core/KCoreApplication.h"
#include "ui/draw/Scaling.h"
#include "web/bridge/jscore/DialogAddresses.h"
#include "web/bridge/values/KCefViewDefaultBrowserGroup.h"
#include "web/containers/StandInPages.h"
#include "web/containers/jsapibrowser/KBrowserDialog.h"
#include "web/containers/webdialogs/KWaitingWidget.h"
#include "web/engine/JSCoreHost.h"
#include "web/engine/host/IMAVJSCore.h"

#include <QGuiApplication>
#include <QScreen>
#include <QUrl>

namespace corvane {

namespace {

KxJsapiBrowserWidget* createBrowser(const BrowserDialogWish& wish, const QUrl& url, IJSBrowserInfo* opener,
                                    IJSApiBrowsersGroup* group)
{
    auto* const browser = new KxJsapiBrowserWidget;
    browser->setWaitingWidget(new KWaitingWidget(browser));
    browser->setBrowserGroup(group);
    if (opener)
        browser->SetRequestContext(opener->GetRequestContext());
    browser->setUrl(url.toString(QUrl::FullyEncoded));
    // It is opened like the page itself.
    const QUrl errorUrl = QUrl::fromUserInput(wish.errorUrl);
    const bool isErrorUrlAllowed = !wish.errorUrl.isEmpty() && isDialogUrlAllowed(group, errorUrl);
    browser->setErrorUrl((isErrorUrlAllowed ? errorUrl : networkErrorPage()).toString(QUrl::FullyEncoded));
    browser->setLoadingTimeout(wish.loadingTimeout);
    browser->setAllowPopup(true);
    browser->setEnableDrag(wish.isDragEnabled);
    browser->SetUseCookie(wish.usesCookie);
    return browser;
}

} // namespace

KBrowserDialog* showBrowserDialog(const BrowserDialogWish& wish, int browserId)
{
    IMAVJSCore* const core = browserId == -1 ? nullptr : GetMAVJSCore();
    IJSBrowserInfo* const opener = core ? core->GetBrowserInfo(browserId) : nullptr;
    IJSApiBrowsersGroup* group = opener ? opener->GetBrowsersGroup() : nullptr;
    // A page without a group is still a page: only the program may open any address.
    if (browserId != -1 && !group)
        group = getDefaultBrowsersGroup({});
    const QUrl url = QUrl::fromUserInput(wish.url);
    if (!url.isValid() || !isDialogUrlAllowed(group, url))
        return nullptr;

    const bool hasParent = (wish.isModal || wish.isChildWindow) && !wish.isSingleWindow;
    auto* const dialog =
        new KBrowserDialog(hasParent && application() ? application()->_getDialogParent() : nullptr);
    dialog->Init(createBrowser(wish, url, opener, group), wish.resizeEdge, wish.isChildWindow);
    dialog->setWindowTitle(wish.title);
    dialog->resize(
        Scaling::dpiScaledSize({wish.width, wish.height}).boundedTo(dialog->screen()->availableSize()));
    dialog->SetCaption(wish.hasCaption);
    dialog->SetMinimizeButtonEnable(wish.hasMinimizeButton);
    dialog->SetMaximizeButtonEnable(wish.hasMaximizeButton);
    dialog->setModal(wish.isModal);
    dialog->setWindowOpacity(wish.opacity);
    if (wish.position && QGuiApplication::screenAt(*wish.position))
        dialog->move(*wish.position);
    dialog->show();
    if (wish.isRaised)
        dialog->raise();
    return dialog;
}

void CreateDialogBrowser(const QString& url, const char16_t* applicationName)
{
    BrowserDialogWish wish;
    wish.url = url;
    wish.title = applicationName ? QString::fromUtf16(applicationName) : QString();
    showBrowserDialog(wish, -1);
}

} // namespace corvane
