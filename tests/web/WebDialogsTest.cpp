/*
 * Drives the dialogs that host web pages with the real engine and local test servers. A typical
 * test creates a dialog, calls init and then showWindow, and waits for the page's title before it
 * runs scripts in the page. Those scripts call the dialog through the page's external object, and
 * the effects are read back from titles, visibility, geometry or the dialog's disappearance.
 * Closed dialogs are deleted by themselves, so tests hold them in a QPointer and wait until it is
 * null. Dialogs that are left over belong to the fixture's window, which deletes them before the
 * engine shuts down.
 */
#include "WebViewTest.h"
#include "platform/krt/dirs.h"
#include "platform/krt/settings.h"
#include "support/Files.h"
#include "support/Input.h"
#include "support/PageUser.h"
#include "support/SignIn.h"
#include "web/containers/KxWebViewContainer.h"
#include "web/containers/commonjsapi/KCommonNoBase64CallJsApi.h"
#include "web/containers/webdialogs/KLumioCommonCefWebWidget.h"
#include "web/containers/webdialogs/KSpaceTransfiniteDlg.h"
#include "web/containers/webdialogs/KWaitingWidget.h"
#include "web/containers/webdialogs/KxCommonWebShadowBorder.h"
#include "web/containers/webdialogs/KxCommonWebWindow.h"
#include "web/containers/webdialogs/KxLumioUnifyPayDlg.h"
#include "web/containers/webdialogs/KxWebViewHost.h"
#include "web/engine/standins/KCefViewFailedPage.h"

#include <QAbstractButton>
#include <QAccessible>
#include <QAction>
#include <QContextMenuEvent>
#include <QDir>
#include <QScreen>
#include <QUrlQuery>

#include <future>

namespace {

using corvane::KxCommonWebDialog;

// The object of a page that opens other pages.
class OpeningPage : public KCommonNoBase64CallJsApi
{
public:
    using KCommonNoBase64CallJsApi::KCommonNoBase64CallJsApi;

    // Has the signature that dialogs expect of a factory, so it can be passed to their
    // constructors. A dialog calls it with its own view.
    static corvane::KxCommonJsApi* create(KxWebViewContainer* view) { return new OpeningPage(view); }
    // Turns null when the opened dialog is deleted, which tests use to wait for its end.
    QPointer<KxCommonWebDialog> opened;

protected:
    KxCommonWebDialog* createNewUrlWidget(QWidget* parent, int width, int height, bool modal,
                                          bool closeBtn) override
    {
        // Remembers the dialog for the test and returns it to the caller. Its page gets an
        // OpeningPage too, so it can make the same calls as its opener.
        return opened = new KxCommonWebDialog(create, parent, width, height, modal, closeBtn, 20);
    }
};

// Pages must wait for the object, which is created a little after them.
const QByteArray Call =
    "const whenReady = act => external.jsAsynCall ? act() : setTimeout(whenReady, 1, act);"
    "const call = (method, params) => "
    "external.jsAsynCall(JSON.stringify({method, params, callback: 'got'}));";

class WebDialogsTest : public WebViewTest
{
protected:
    // Makes the close button and the page's object accessible to tests, and counts the keys that
    // come back from the page. It is modeless and has a close button, unlike some dialogs that
    // tests create directly.
    struct Dialog : KxCommonWebDialog
    {
        explicit Dialog(QWidget* parent)
            : KxCommonWebDialog(OpeningPage::create, parent, 300, 200, false, true, 20)
        {}
        using KxCommonWebDialog::getCloseButton;
        using KxCommonWebDialog::jsObject;

        void keyPressEvent(QKeyEvent* event) override
        {
            // Counts before the base class acts on the key, which may close the dialog.
            ++unusedKeys;
            KxCommonWebDialog::keyPressEvent(event);
        }
        int unusedKeys = 0; // that the page didn't handle
    };
    // Returns the result so that callers can stop with ASSERT_TRUE where later steps need the
    // page. On failure, the message names the title that was there instead.
    bool waitForTitle(const KxCommonWebDialog& dialog, const QString& title)
    {
        const bool hasCome = waitFor([&] { return dialog.getWebview()->title() == title; });
        EXPECT_TRUE(hasCome) << qPrintable(dialog.getWebview()->title() + " for " + title);
        return hasCome;
    }
    // The dialog belongs to the fixture's window, so a test that ends early needn't delete it. The
    // pointer is null once the dialog has closed. The page is usually still loading when this
    // returns.
    QPointer<Dialog> show(const QString& url)
    {
        auto* const dialog = new Dialog(&window);
        dialog->init(url, "test");
        dialog->showWindow();
        return dialog;
    }
};

} // namespace

TEST_F(WebDialogsTest, APageSizesItsDialogAndClosesItWithAResultForItsOpener)
{
    // The child waits both for its load event and for its object, then makes its calls in order.
    // It reports a result without closing, so the dialog can still be examined afterwards.
    const QString child =
        page("/child", "<title>child</title><script>" + Call +
                           "addEventListener('load', () => whenReady(() => {"
                           "call('setWindowSize', {width: 240, height: 160});"
                           "call('setWindowSize', {width: 300});" // without a height, it has no effect
                           "call('setDragArea', {left: 5, top: 6, width: 70, height: 8});"
                           "call('returnNewWidgetResult', {callbackHost: 'take', callbackHostArgs: 'ripe'});"
                           "}))</script>");
    // The result arrives in base64, which is why take() decodes it: "ripe" comes as "cmlwZQ==".
    const QPointer<Dialog> opener =
        show(page("/opener", "<title>opener</title><script>" + Call +
                                 "function take(text) { document.title = atob(text) }</script>"));
    ASSERT_TRUE(waitForTitle(*opener, "opener"));
    support::click(*opener->getWebview()->getWebView(), opener->getWebview()->getMainFrameLoadedUrl());
    opener->getWebview()->executeJavaScript(
        "call('navigateOnNewWidget', {bModal: true, width: 300, height: 200, url: '" + child + "'})");
    // A reference to the member, not a copy, so that it also follows the second dialog that this
    // page opens below. It is valid only as long as the opener's object lives.
    const QPointer<KxCommonWebDialog>& opened = static_cast<OpeningPage*>(opener->jsObject())->opened;
    ASSERT_TRUE(waitForTitle(*opener, "ripe"));
    const QAccessibleInterface* const announced = QAccessible::queryAccessibleInterface(opener);
    EXPECT_EQ(announced->role(), QAccessible::Dialog);
    // The dialog's accessible name follows the title of its page, which has just changed from
    // "opener" to "ripe".
    EXPECT_TRUE(waitFor([&] { return announced->text(QAccessible::Name) == "ripe"; }));
    // The child's own request replaces the 300 x 200 that its opener asked for.
    EXPECT_EQ(opened->size(), QSize(240, 160));
    EXPECT_FALSE(opened->isModal()) << "a page of another site could keep it open";
    EXPECT_TRUE(waitFor([&] { return opened->getTitleBarRect() == QRect(5, 6, 70, 8); }));
    // The area starts at (5, 6) and is 70 x 8, so its last point is (74, 13). The point (4, 6) is
    // just left of it.
    EXPECT_TRUE(opened->getWebview()->isInDragArea({74, 13}));
    EXPECT_FALSE(opened->getWebview()->isInDragArea({4, 6}));

    // A page of another site doesn't get the result of the page before it.
    const QString another =
        page("/another",
             "<title>another</title><script>function take(text) { document.title = atob(text) }</script>");
    // The same server under another host name is another site to the engine. This page has a
    // take() as well, so a result that reached it would show in its title.
    opener->getWebview()->loadURL(QUrl(QString(another).replace("localhost", "127.0.0.1")));
    ASSERT_TRUE(waitForTitle(*opener, "another"));
    opened->getWebview()->executeJavaScript(
        "call('returnNewWidgetResult', {callbackHost: 'take', callbackHostArgs: 'late'});"
        "call('closeWindow', {msec: 1})");
    EXPECT_TRUE(waitFor([&] { return !opened; }));
    // By now the child is gone and its result was dealt with. Had it been delivered, the title
    // would be "late!" instead of "another!".
    opener->getWebview()->executeJavaScript("document.title += '!'");
    EXPECT_TRUE(waitForTitle(*opener, "another!"));
    // Back on localhost, the opener is on the child's site again.
    opener->getWebview()->loadURL(QUrl(local.url("/opener", "http")));
    ASSERT_TRUE(waitForTitle(*opener, "opener"));

    // The first request also had bModal set, but came from a modeless opener and gave a modeless
    // dialog. From a modal opener, the same flag gives a modal one.
    opener->setWindowModality(Qt::ApplicationModal);
    support::click(*opener->getWebview()->getWebView(), opener->getWebview()->getMainFrameLoadedUrl());
    opener->getWebview()->executeJavaScript(
        "whenReady(() => call('navigateOnNewWidget', {bModal: true, url: '" + child + "'}))");
    ASSERT_TRUE(waitFor([&] { return opened; }));
    EXPECT_TRUE(opened->isModal()) << "the opener could block it";
    delete opened;

    // Pages of other sites can't open this machine's files.
    support::click(*opener->getWebview()->getWebView(), opener->getWebview()->getMainFrameLoadedUrl());
    // The call that closes the dialog comes last, so when the opener has gone, the calls before it
    // have had their turn. No dialog may then be left in the window.
    opener->getWebview()->executeJavaScript("whenReady(() => {"
                                            "call('navigateOnNewWidget', {url: 'file:///etc/hostname'});"
                                            "call('navigateOnNewCefWidget', {url: 'file:///etc/hostname'});"
                                            "call('returnNewWidgetResult', {callbackHost: 'a.b'});"
                                            "call('closeWindow')})");
    EXPECT_TRUE(waitFor([&] { return !opener; }));
    EXPECT_TRUE(window.findChildren<KxCommonWebDialog*>().isEmpty());
}

TEST_F(WebDialogsTest, APageHasItsDataBehindARedirectAndOnTheSuitesOtherPages)
{
    // The page asks for the property transferData as soon as its object exists, and puts the
    // answer into its title: 7 gives "data: 7", and a page that gets nothing shows "data: null".
    const QByteArray html = "<script>" + Call +
                            "function got(text) { document.title = 'data: ' + JSON.parse(text).result }"
                            "whenReady(() => call('getWebViewProperty', {key: 'transferData'}))</script>";
    const QString target = page("/data", html);
    const QString asked = QString(target).replace("localhost", "127.0.0.1");
    const QString stranger = QString(target).replace("localhost", "other.localhost");
    local.on("GET", "/moved", "", [=](const servers::Request&) {
        return servers::Answer{302, "", "text/plain", {{"Location", target.toLatin1()}}};
    });
    const QString moved = local.url("/moved", "http").replace("localhost", "127.0.0.1");
    // These pages are local files instead, in the suite's own data folder. Moving from one to the
    // other must keep the data.
    const QString folder = QUrl::fromLocalFile(krt::dirs::diviveData()).toString();
    QDir().mkpath(krt::dirs::diviveData());
    for (const char* const name : {"/index.html", "/step2.html"})
        support::writeFile(krt::dirs::diviveData() + name, html);
    const struct
    {
        // The address that the dialog is given, followed by the addresses the page then goes to,
        // each with the title expected there.
        QString first;
        QList<std::pair<QString, const char*>> next;
    } cases[] = {
        // The last one is as after a sign-in on another server.
        {moved, {{stranger, "data: null"}, {asked, "data: 7"}}},
        {folder + "/index.html", {{folder + "/step2.html", "data: 7"}}},
        {moved, {}}, // the engine has prepared this page, and reports its address earlier
    };
    for (const auto& [first, next] : cases) {
        const QPointer<Dialog> dialog = show(first);
        // Set on the view after loading has begun. The page reads it later, through its object.
        dialog->getWebview()->setProperty("transferData", 7);
        ASSERT_TRUE(waitForTitle(*dialog, "data: 7"));
        for (const auto& [url, data] : next) {
            // The title is emptied first. Otherwise the wait could succeed at once on the old
            // page's "data: 7".
            dialog->getWebview()->executeJavaScript("document.title = ''; location.href = '" + url + "'");
            EXPECT_TRUE(waitForTitle(*dialog, data));
        }
        delete dialog;
    }
}

TEST_F(WebDialogsTest, APageThatDidntComeSaysSoAndComesAtOneClick)
{
    const QString url = page("/later", "<title>here</title>" + QByteArray(50000, ' '));
    const auto answerNotFound = servers::Fault::wrong({404, "no", "text/html"});
    struct Trouble
    {
        // The title of the page that stands in for the missing one.
        const char* shown;
        std::function<void()> begin;
    } const troubles[] = {
        {"The page can’t be reached", [&] { local.setPlugged(false); }},
        {"The page can’t be reached", [&] { local.spoil("/later", servers::Fault::missing(), 100); }},
        {"This page doesn’t exist", [&] { local.spoil("/later", answerNotFound, 100); }},
    };
    for (const Trouble& trouble : troubles) {
        // The trouble must begin before the dialog asks for its page.
        trouble.begin();
        const QPointer<Dialog> dialog = show(url);
        ASSERT_TRUE(waitForTitle(*dialog, trouble.shown));
        // Both remedies are applied each time, so the loop needn't know which trouble it was.
        local.setPlugged(true);
        local.heal();
        dialog->getWebview()->executeJavaScript("document.querySelector('a').click()");
        EXPECT_TRUE(waitForTitle(*dialog, "here"));
        delete dialog;
    }
}

TEST_F(WebDialogsTest, AFormThatCouldntBeSentStillHasItsText)
{
    // The title is set from a timeout after the load event, to let the engine put restored text
    // into the field first. An empty field gives "text ", and titles lose spaces at their end, so
    // the first wait is for "text".
    const QPointer<Dialog> dialog = show(
        page("/form", "<form method='post' action='/sent'><input name='text'></form><script>onload = () => "
                      "setTimeout(() => document.title = 'text ' + document.forms[0].text.value)</script>"));
    ASSERT_TRUE(waitForTitle(*dialog, "text"));
    local.setPlugged(false);
    dialog->getWebview()->executeJavaScript(
        "document.forms[0].text.value = 'typed'; document.forms[0].submit()");
    ASSERT_TRUE(waitForTitle(*dialog, "The page can’t be reached"));
    local.setPlugged(true);
    // The link must lead back to the form as it was left, not to a fresh copy, whose title would
    // again be just "text".
    dialog->getWebview()->executeJavaScript("document.querySelector('a').click()");
    EXPECT_TRUE(waitForTitle(*dialog, "text typed"));
}

TEST_F(WebDialogsTest, SlowPagesCanBeReloadedAndStillAppear)
{
    std::promise<void> mayAnswer;
    // The handler blocks until the test sets the promise. The future is shared because the retry
    // may bring a second request. If a check ends the test early, the promise's destructor
    // releases the handler too.
    local.on("GET", "/slow", "", [wait = mayAnswer.get_future().share()](const servers::Request&) {
        wait.wait();
        return servers::Answer{200, "<title>slow</title>", "text/html"};
    });
    const QPointer<Dialog> dialog = show(local.url("/slow", "http"));
    // The same address again has no effect while the page loads.
    dialog->init(local.url("/slow", "http"), "test");
    // Searches anew at each call, because the failure page doesn't exist until it is needed.
    const auto failure = [&] { return dialog->findChild<KCefViewFailedPage*>(); };
    ASSERT_TRUE(waitFor([&] { return failure() && failure()->isVisible(); }));
    // Stands for a click on the page's button. The failure page must hide during the signal
    // itself, so the next check doesn't wait.
    Q_EMIT failure()->retry();
    EXPECT_FALSE(failure()->isVisible());
    mayAnswer.set_value();
    EXPECT_TRUE(waitForTitle(*dialog, "slow"));
    // The view may appear a little after the title has arrived. Once it is visible, the waiting
    // widget must already be hidden, so that is checked without waiting.
    EXPECT_TRUE(waitFor([&] { return dialog->getWebview()->getWebView()->isVisible(); }));
    EXPECT_FALSE(dialog->findChild<KWaitingWidget*>()->isVisible());
}

TEST_F(WebDialogsTest, APageWithAnErrorIsShownEvenIfItsServerDoesntRepeatTheError)
{
    local.on("GET", "/odd", "", [](const servers::Request& request) {
        // A second request with HEAD would get 405 where the page itself came with 500, so the two
        // answers disagree. The content that did arrive must be shown all the same.
        return servers::Answer{request.method == "HEAD" ? 405 : 500, "<title>odd</title>", "text/html"};
    });
    const QPointer<Dialog> dialog = show(local.url("/odd", "http"));
    EXPECT_TRUE(waitFor([&] {
        return dialog->getWebview()->getWebView()->isVisible() &&
               !dialog->findChild<KWaitingWidget*>()->isVisible();
    }));
}

TEST_F(WebDialogsTest, APageIsShownAsSoonAsItSaysThatItIsReady)
{
    std::promise<void> mayAnswer;
    // While the picture has no answer, the page can't finish loading. So it must be the page's own
    // call that removes the waiting widget.
    local.on("GET", "/picture", "", [wait = mayAnswer.get_future().share()](const servers::Request&) {
        wait.wait();
        return servers::Answer{404, ""};
    });
    const QPointer<Dialog> dialog =
        show(page("/ready", "<img src='/picture'><script>" + Call +
                                "whenReady(() => call('common.util.hideWebLoadingWidget'))</script>"));
    EXPECT_TRUE(waitFor([&] { return !dialog->findChild<KWaitingWidget*>()->isVisible(); }));
    // Without this check, the waiting widget might have gone because the dialog gave up on the
    // page.
    EXPECT_FALSE(dialog->findChild<KCefViewFailedPage*>());
    // Releases the handler that still waits to answer the picture's request.
    mayAnswer.set_value();
}

TEST_F(WebDialogsTest, APageHasItsDialogFollowTheMouse)
{
    const QPointer<Dialog> dialog = show(page("/drag", "<title>drag</title>"));
    ASSERT_TRUE(waitForTitle(*dialog, "drag"));
    // Mouse and key events have to go to this inner widget, which takes the input for the web
    // view.
    QWidget* const drawing = dialog->getWebview()->getWebView()->findChild<QWidget*>()->focusProxy();
    const QPoint start = dialog->pos();
    const QPoint mouse = dialog->mapToGlobal({100, 100});
    // The way is measured from the first mouse position, not from the last step. The real cursor
    // moves along, so that code that reads it agrees with the event. The local position is
    // computed anew each time, because the dialog may have moved.
    const auto drag = [&](QEvent::Type type, const QPoint& way) {
        QCursor::setPos(mouse + way);
        support::sendMouse(drawing, type, drawing->mapFromGlobal(mouse + way));
        QCoreApplication::processEvents();
    };
    drag(QEvent::MouseButtonPress, {});
    drag(QEvent::MouseMove, {30, 20});
    // Moving with the button pressed isn't enough: the page must first ask for the drag.
    EXPECT_EQ(dialog->pos(), start);
    // Puts the cursor back to where the button was pressed, so that the distances below count from
    // there.
    QCursor::setPos(mouse);
    Q_EMIT dialog->jsObject()->dragWidget();
    drag(QEvent::MouseMove, {2, 0});
    EXPECT_EQ(dialog->pos(), start) << "that is still a click";
    drag(QEvent::MouseMove, {30, 20});
    drag(QEvent::MouseMove, {60, 40});
    // The dialog follows the distance from the start. Adding up the steps would give (90, 60)
    // instead.
    EXPECT_EQ(dialog->pos(), start + QPoint(60, 40));
    drag(QEvent::MouseButtonRelease, {60, 40});
    // After the release, the dialog must stay at (60, 40) although the mouse goes on.
    drag(QEvent::MouseMove, {90, 60});
    EXPECT_EQ(dialog->pos(), start + QPoint(60, 40));
}

TEST_F(WebDialogsTest, TheWholeScreenHasNoRoundCorners)
{
    const QPointer<Dialog> dialog = show(page("/page", "<title>page</title>"));
    // The mask cuts off the corners. An empty one means that nothing is cut off.
    EXPECT_FALSE(dialog->mask().isEmpty());
    dialog->showFullScreen();
    EXPECT_TRUE(waitFor([&] { return dialog->mask().isEmpty(); }));
}

TEST_F(WebDialogsTest, APageWithoutButtonsDoesntCoverItsOutline)
{
    KxCommonWebDialog dialog(OpeningPage::create, &window, 300, 200, false, false, 0);
    dialog.init(page("/page", "<title>page</title>"), "test");
    dialog.showWindow();
    const auto* const waiting = dialog.findChild<KWaitingWidget*>();
    // The stacking order is checked once the waiting widget has gone and the page is what the user
    // sees.
    ASSERT_TRUE(waitFor([&] { return !waiting->isVisible(); }));
    // Qt draws later children above earlier ones, so a web view at the end of the list would cover
    // everything else in the dialog.
    EXPECT_NE(dialog.children().last(), dialog.getWebview()->getWebView());
}

TEST_F(WebDialogsTest, ClosingTheShadowClosesTheDialog)
{
    const QPointer<Dialog> dialog = show(page("/page", "<title>page</title>"));
    ASSERT_TRUE(waitForTitle(*dialog, "page"));
    auto* const shadow = dialog->findChild<KxCommonWebShadowBorder*>();
    ASSERT_TRUE(waitFor([&] { return shadow->isVisible(); }));
    EXPECT_TRUE(shadow->close()) << "the program wouldn't end";
    // The dialog may be deleted or just hidden at this point. The pointer is tested first, so a
    // deleted dialog isn't accessed.
    EXPECT_TRUE(waitFor([&] { return !dialog || !dialog->isVisible(); }));
}

TEST_F(WebDialogsTest, EscapeClosesOnlyWhatWantsItAndTheButtonAlways)
{
    const QString url = page("/keys", "<title>keys</title>");
    QPointer<Dialog> dialog = show(url);
    ASSERT_TRUE(waitForTitle(*dialog, "keys"));
    QWidget* const drawing = dialog->getWebview()->getWebView()->findChild<QWidget*>()->focusProxy();
    dialog->setEscKeyClose(false);
    support::press(drawing, Qt::Key_Escape);
    // A script that still changes the title shows that the page survived the key.
    dialog->getWebview()->executeJavaScript("document.title = 'still'");
    ASSERT_TRUE(waitForTitle(*dialog, "still"));
    // The key first goes to the page and comes back to the dialog only if the page leaves it
    // unused, so the count may rise late.
    ASSERT_TRUE(waitFor([&] { return dialog->unusedKeys == 1; }));
    dialog->setEscKeyClose(true);
    // Escape together with Shift doesn't close the dialog, even when Escape alone would.
    support::press(drawing, Qt::Key_Escape, Qt::ShiftModifier);
    dialog->getWebview()->executeJavaScript("document.title = 'and still'");
    ASSERT_TRUE(waitForTitle(*dialog, "and still"));
    support::press(drawing, Qt::Key_Escape);
    EXPECT_TRUE(waitFor([&] { return !dialog; }));

    // This page handles each key itself and prevents the default action, so Escape must not reach
    // the dialog, which would close on it.
    dialog = show(page("/uses-keys", "<title>menu</title><script>addEventListener('keydown', event => {"
                                     "event.preventDefault(); document.title = 'closed' })</script>"));
    ASSERT_TRUE(waitForTitle(*dialog, "menu"));
    support::press(dialog->getWebview()->getWebView()->findChild<QWidget*>()->focusProxy(), Qt::Key_Escape);
    ASSERT_TRUE(waitForTitle(*dialog, "closed"));
    dialog->getWebview()->executeJavaScript("window.close()");
    EXPECT_TRUE(waitFor([&] { return !dialog; })) << "a page may close its window";

    // The field is large enough for the click at (50, 50) to hit it. F4 then opens its calendar, a
    // popup with its own claim to Escape.
    dialog = show(page("/date", "<title>date</title><input type=date style='width: 200px; height: 200px'>"));
    ASSERT_TRUE(waitForTitle(*dialog, "date"));
    QWidget* const field = dialog->getWebview()->getWebView()->findChild<QWidget*>()->focusProxy();
    support::click(field, {50, 50});
    support::press(field, Qt::Key_F4);
    ASSERT_TRUE(waitFor([] { return QApplication::activePopupWidget(); })) << "the calendar";
    support::press(QApplication::activePopupWidget(), Qt::Key_Escape);
    ASSERT_TRUE(waitFor([] { return !QApplication::activePopupWidget(); }));
    // The first Escape may close only the calendar. When all is well this wait runs to its limit,
    // so the limit is short.
    EXPECT_FALSE(waitFor([&] { return !dialog; }, 300));
    support::press(field, Qt::Key_Escape);
    EXPECT_TRUE(waitFor([&] { return !dialog; }));

    // The page isn't awaited here: the button must work while it still loads.
    dialog = show(url);
    const QRect button = dialog->getCloseButton()->geometry();
    EXPECT_EQ(button.topRight(), dialog->rect().topRight());
    qobject_cast<QAbstractButton*>(dialog->getCloseButton())->click();
    EXPECT_TRUE(waitFor([&] { return !dialog; }));
}

TEST_F(WebDialogsTest, TheNextPageOfAGroupSharesTheBrowserThatRuns)
{
    krt::KPluginsSettings settings;
    settings.beginGroup("kcef");
    // The setting lists application ids, each followed by a semicolon. "test" is in it and "other"
    // isn't, which decides the checks below. It must be written before the first dialog opens.
    settings.setValue("CefWebViewHostCloneWhitList", "test;");
    const QString url = page("/group", "<title>group</title>");
    const auto open = [&](const QString& appId) {
        auto* const dialog = new Dialog(&window);
        // The flag and the wish to share must be set before init, which starts the page.
        dialog->setPageFlag("group");
        dialog->setNeedClone(true);
        dialog->init(url, appId);
        dialog->showWindow();
        EXPECT_TRUE(waitForTitle(*dialog, "group"));
        return dialog;
    };
    KxWebViewHost* const host = KxWebViewHost::instance();
    const Dialog* const first = open("test");
    // A running view is offered only if the group, the site and the application all fit. Each of
    // the next four checks spoils one of these.
    EXPECT_EQ(host->peekInstance("group", url, "test"), first->getWebview());
    EXPECT_FALSE(host->peekInstance("group", url, "other"));
    EXPECT_FALSE(host->peekInstance("group", QUrl("file:///a"), "test"));
    EXPECT_FALSE(host->peekInstance("group", QUrl("https://other.example/"), "test"));
    EXPECT_FALSE(host->peekInstance("", url, "test"));
    const Dialog* const copy = open("test");
    // The copy's page can access the page that opened it.
    copy->getWebview()->executeJavaScript("opener.document.title = 'known'");
    EXPECT_TRUE(waitForTitle(*first, "known"));
    delete first;
    // With the first dialog gone, the group lives on in the copy, whose view is offered from now
    // on.
    EXPECT_EQ(host->peekInstance("group", url, "test"), copy->getWebview());
    // The page is deleted before it can open the next one.
    auto* const orphan = new Dialog(&window);
    orphan->setPageFlag("group");
    orphan->setNeedClone(true);
    orphan->init(url, "test");
    orphan->showWindow();
    delete copy;
    // The orphan was to be opened by the copy's page, which went before events were processed. It
    // must then load its page by itself.
    EXPECT_TRUE(waitForTitle(*orphan, "group"));
    delete orphan;
    // No member of the group is left, so the host must not return a deleted view.
    EXPECT_FALSE(host->peekInstance("group", url, "test"));
}

TEST_F(WebDialogsTest, ThePageOfTheTemplateStoreDecidesOnItsCloseButton)
{
    auto* const dialog = new KLumioCommonCefWebWidget(&window, 300, 200, false, false, 20);
    dialog->init(page("/store", "<title>store</title>"), "test");
    dialog->showWindow();
    const auto* const button = dialog->findChild<QAbstractButton*>({}, Qt::FindDirectChildrenOnly);
    EXPECT_TRUE(button->isVisible());
    // The button is there while the page loads, though the constructor was told to have none, and
    // goes once the page is there. After that the page decides.
    EXPECT_TRUE(waitFor([&] { return !button->isVisible(); }));
    dialog->getWebview()->executeJavaScript(
        "external.jsAsynCall(btoa(JSON.stringify({method: 'setCloseBtnVisible', params: {visible: true}})))");
    EXPECT_TRUE(waitFor([&] { return button->isVisible(); }));
}

TEST_F(WebDialogsTest, FirstRequestsToAccountServersHaveTheSession)
{
    // An empty text means that the sign-in succeeded. It comes before the dialog, so that the
    // session exists when the engine starts its page.
    ASSERT_EQ(support::signIn("Ann"), "");
    const QPointer<Dialog> dialog = show(page("/who", "<title>who</title>"));
    ASSERT_TRUE(waitForTitle(*dialog, "who"));
    for (const char* const server : {"https://docs.halvane.example/", "https://halvane.example/"}) {
        bool isKnown = false;
        // The cookies may be delivered later, so the callback only sets a flag, which the wait
        // below polls. No request is sent to the servers themselves.
        dialog->getWebview()->retrieveCookie(server, [&](const QList<QNetworkCookie>& cookies) {
            for (const QNetworkCookie& cookie : cookies)
                isKnown |= cookie.name() == "vek_sid" && !cookie.value().isEmpty();
        });
        EXPECT_TRUE(waitFor([&] { return isKnown; })) << server;
    }
}

TEST_F(WebDialogsTest, AWindowHasTheUsualMenuWhereItsTitleWouldBe)
{
    struct Window : corvane::KxCommonWebWindow
    {
        Window()
            : KxCommonWebWindow(nullptr, true, true, 20)
        {}
        // The window is tested without a page, so it needs no object for one.
        corvane::KxCommonJsApi* initJsObject() override { return nullptr; }
    } window;
    window.resize(400, 300);
    window.show();
    // The edges that resize the window are also visible on desktops without shadows.
    EXPECT_TRUE(waitFor([&] { return window.findChild<KxCommonWebShadowBorder*>()->isVisible(); }));
    // Chooses an entry by index: Restore, Move, Size, Minimise, Maximise, a separator, Close.
    const auto choose = [&](int entry, const QPoint& position) {
        QContextMenuEvent event(QContextMenuEvent::Mouse, position, window.mapToGlobal(position));
        QApplication::sendEvent(&window, &event);
        QWidget* const menu = QApplication::activePopupWidget();
        QList<bool> possible;
        for (const QAction* const action : menu->actions())
            possible << action->isEnabled();
        menu->actions()[entry]->trigger();
        menu->close();
        return possible;
    };
    // A normal window can't be restored, so entry 0 is disabled. Once maximised, entry 0 is
    // enabled and entry 4, Maximise, is disabled instead. The separator counts as enabled both
    // times.
    EXPECT_EQ(choose(4, {10, 10}), (QList<bool>{false, false, false, true, true, true, true}));
    EXPECT_TRUE(waitFor([&] { return window.isMaximized(); }));
    // The maximised window fills the work area exactly, without its shadow or a panel of the
    // desktop changing that.
    EXPECT_EQ(window.geometry(), corvane::getMonitorWorkArea(&window));
    EXPECT_EQ(choose(6, {10, 10}), (QList<bool>{true, false, false, true, false, true, true}));
    EXPECT_TRUE(waitFor([&] { return !window.isVisible(); }));
}

TEST_F(WebDialogsTest, APurchaseIsChosenOnItsPage)
{
    ASSERT_EQ(support::signIn("Ann"), "");
    // The value of "from" contains an encoded &. If the dialog decoded it while adding its own
    // items, the value would end at "a".
    const QString url = local.url("/vip/vcl_svr/static/lumiopay/?from=a%26b&Version=1", "http");
    kacctoutsdk::IUnifiedPayDialog* const wish =
        corvane::accountSdk()->getAccountService()->createUnifiedPayDialog();
    wish->setMode(1);
    wish->setParent(&window);
    wish->setSize({600, 400});
    wish->setUrl(url);
    // The service returns a general object. The cast gives null if it isn't this kind of dialog.
    const QPointer<KxLumioUnifyPayDlg> dialog = qobject_cast<KxLumioUnifyPayDlg*>(wish->run());
    ASSERT_TRUE(dialog);
    EXPECT_EQ(dialog->size(), QSize(600, 400));
    const QUrlQuery query{QUrl(dialog->mainUrl())};
    EXPECT_EQ(query.queryItemValue("from", QUrl::FullyEncoded), "a%26b");
    EXPECT_EQ(query.queryItemValue("component"), "tests");
    // Names are compared with their case, so the "Version" in the address doesn't count: no second
    // item in lower case may be added to it.
    EXPECT_FALSE(query.hasQueryItem("version"));

    // A waiting widget is visible until the page reports that it is ready.
    const auto* const waiting = dialog->findChild<KWaitingWidget*>();
    EXPECT_TRUE(waiting->isVisible());
    EXPECT_TRUE(waitFor([&] { return !waiting->isVisible(); }));
    // On a busy machine, the page loads so late that the dialog first offers to try again.
    ASSERT_TRUE(waitForTitle(*dialog, "Choose your membership"));
    QString choice;
    // The choice has to be reported before the dialog goes, as the test waits only for its end and
    // then compares.
    QObject::connect(dialog, &KxLumioUnifyPayDlg::notifyInfo, &window,
                     [&](const QString& name, const QString& data) { choice = name + ' ' + data; });
    // On a busy machine the page is shown before it is ready.
    dialog->getWebview()->executeJavaScript(
        "const button = document.querySelector('.main');"
        "const choosing = setInterval(() => {"
        "if (!button.disabled) { clearInterval(choosing); button.click() }"
        "}, 10)");
    EXPECT_TRUE(waitFor([&] { return !dialog; }));
    EXPECT_EQ(choice, "vipjsapi_choice month");
}

TEST_F(WebDialogsTest, APurchasePageThatDoesntComeIsReplacedAtOnce)
{
    auto* const dialog = new KxLumioUnifyPayDlg(&window, 600, 400, false, true, 0);
    // Disconnected before the first request, so the page can't report that it is ready. The
    // waiting widget must go because of the failure.
    local.setPlugged(false);
    dialog->showWindow(local.url("/vip/vcl_svr/static/lumiopay/?from=test", "http"));
    const auto* const waiting = dialog->findChild<KWaitingWidget*>();
    EXPECT_TRUE(waitFor([&] { return !waiting->isVisible(); }));
    EXPECT_TRUE(waitForTitle(*dialog, "The page can’t be reached"));
    local.setPlugged(true);
    dialog->getWebview()->executeJavaScript("document.querySelector('a').click()");
    EXPECT_TRUE(waitForTitle(*dialog, "Choose your membership"));
}

TEST_F(WebDialogsTest, FullCloudStorageSendsTheFileToThisMachine)
{
    // The name contains a plus sign, spaces and an ampersand, which all have a meaning of their
    // own in a query. They must survive the way through the page's address.
    const QString copy = support::writeFile(QDir::homePath() + "/1+1 & more.txt", "");
    const QPointer<KSpaceTransfiniteDlg> dialog = new KSpaceTransfiniteDlg(&window);
    SpaceTransfiniteDlgInfo info;
    info.url = local.url("/plus/fab/pcapps/app/?id=SpaceLimit", "http");
    info.fileName = "1+1 & more.txt";
    info.fileLocation = copy;
    info.action = "vek";
    dialog->reload(info);
    dialog->show();
    ASSERT_TRUE(waitForTitle(*dialog, "Your cloud storage is full"));
    EXPECT_TRUE(dialog->mainUrl().contains("?id=SpaceLimit&comp_id=0&"));
    EXPECT_FALSE(dialog->mainUrl().contains("file_isfolder"));
    // The dialog is centred on the screen, not on the window it belongs to.
    EXPECT_EQ(dialog->geometry().center(), dialog->screen()->geometry().center());
    QStringList saved;
    QObject::connect(dialog, &KSpaceTransfiniteDlg::sig_saveToLocal, &window,
                     [&](const QString& path, const QString& appType) {
                         saved = QStringList{path, appType};
                     });
    // Gives the page the rights of the suite's own pages.
    dialog->findChild<KCommonNoBase64CallJsApi*>()->setSecurityLevel(KxWebViewSecurity_Own);
    dialog->getWebview()->executeJavaScript("document.querySelector('.main').click()");
    EXPECT_TRUE(waitFor([&] { return !dialog; }));
    // The path comes back unchanged, and the action given above arrives as the second argument.
    EXPECT_EQ(saved, QStringList({copy, "vek"}));
}
