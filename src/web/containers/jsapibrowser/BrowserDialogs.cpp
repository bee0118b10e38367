#include "web/containers/jsapibrowser/BrowserDialogs.h"

#include "core/KCoreApplication.h"
#include "platform/PathInside.h"
#include "platform/krt/dirs.h"
#include "platform/krt/ksafe.h"
#include "ui/draw/Scaling.h"
#include "web/bridge/dispatch/PageTrust.h"
#include "web/bridge/jscore/DialogAddresses.h"
#include "web/bridge/values/KCefViewDefaultBrowserGroup.h"
#include "web/containers/StandInPages.h"
#include "web/containers/jsapibrowser/KBrowserDialog.h"
#include "web/containers/webdialogs/KWaitingWidget.h"
#include "web/engine/JSCoreHost.h"
#include "web/engine/host/IMAVJSCore.h"

#include <QGuiApplication>
#include <QPointer>
#include <QScreen>
#include <QUrl>

namespace corvane {

namespace {

// The maximum number of dialogs that pages of other sites can have open.
constexpr int MostStrangersDialogs = 10;

// The page that opens a dialog.
struct Asker
{
    IJSBrowserInfo* browser = nullptr;
    IJSApiBrowsersGroup* group = nullptr; // null for the program itself
    bool isStranger = false;

    bool mayOpen(const QUrl& url) const
    {
        // The data folder can contain files from anywhere.
        const bool isData =
            url.isLocalFile() && platform::liesInside(url.toLocalFile(), krt::dirs::diviveData());
        // URLs with these schemes start the suite's programs.
        const bool isProgram = krt::ksafe::suiteSchemes().contains(url.scheme());
        return url.isValid() && isDialogUrlAllowed(group, url) && !(isStranger && (isData || isProgram));
    }
};

Asker askerFor(int browserId)
{
    if (browserId == -1)
        return {};
    IJSBrowserInfo* const browser = browserInfo(browserId);
    IJSApiBrowsersGroup* const group = browser ? browser->GetBrowsersGroup() : nullptr;
    const bool isStranger = !isTrustedPage(pageOf(browser));
    // A page without a group gets the default one, because only the program may open any URL.
    return {browser, group ? group : getDefaultBrowsersGroup({}), isStranger};
}

// Returns the open dialogs of pages of other sites.
QList<QPointer<KBrowserDialog>>& strangersDialogs()
{
    static QList<QPointer<KBrowserDialog>> dialogs;
    dialogs.removeAll(nullptr);
    return dialogs;
}

KxJsapiBrowserWidget* createBrowser(const BrowserDialogWish& wish, const QUrl& url, const Asker& asker)
{
    auto* const browser = new KxJsapiBrowserWidget;
    browser->setWaitingWidget(new KWaitingWidget(browser));
    browser->setBrowserGroup(asker.group);
    if (asker.browser)
        browser->SetRequestContext(asker.browser->GetRequestContext());
    browser->setUrl(url.toString(QUrl::FullyEncoded));
    // The same rules apply to the error page as to the page itself.
    const QUrl errorUrl = QUrl::fromUserInput(wish.errorUrl);
    const bool isErrorUrlAllowed = !wish.errorUrl.isEmpty() && asker.mayOpen(errorUrl);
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
    const Asker asker = askerFor(browserId);
    const QUrl url = QUrl::fromUserInput(wish.url);
    if (!asker.mayOpen(url) || (asker.isStranger && strangersDialogs().size() >= MostStrangersDialogs))
        return nullptr;

    const bool hasParent = (wish.isModal || wish.isChildWindow) && !wish.isSingleWindow;
    auto* const dialog =
        new KBrowserDialog(hasParent && application() ? application()->_getDialogParent() : nullptr);
    dialog->Init(createBrowser(wish, url, asker), wish.resizeEdge, wish.isChildWindow);
    if (asker.isStranger)
        strangersDialogs() << dialog;
    dialog->setWindowTitle(wish.title);
    dialog->resize(
        Scaling::dpiScaledSize({wish.width, wish.height}).boundedTo(dialog->screen()->availableSize()));
    dialog->SetCaption(wish.hasCaption);
    dialog->SetMinimizeButtonEnable(wish.hasMinimizeButton);
    dialog->SetMaximizeButtonEnable(wish.hasMaximizeButton);
    // A page can keep Escape, so without a caption the user couldn't close its dialog, and the program would
    // be blocked.
    dialog->setModal(wish.isModal && (wish.hasCaption || !asker.isStranger));
    // A dialog that the user can hardly see would get the clicks that were meant for the windows below it.
    dialog->setWindowOpacity(asker.isStranger ? 1 : wish.opacity);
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
