/*
 * Opens browser dialogs, from a page's script or straight from a wish, and checks their window,
 * keys, focus, lists and shadow. A page answers through its document title: a script writes its
 * result there, the title signal stores it in the fixture, and the test waits for a known prefix.
 * The opener is connected to that signal for its whole life, a dialog's browser just while an
 * expression is evaluated. Dialogs may delete themselves when they close, so tests that expect
 * this watch them with guarded pointers.
 */
#include "CoreTest.h"
#include "WebViewTest.h"
#include "support/Input.h"
#include "support/PageUser.h"
#include "support/ShippedSkin.h"
#include "web/bridge/values/KCefViewDefaultBrowserGroup.h"
#include "web/containers/jsapibrowser/BrowserDialogs.h"
#include "web/containers/jsapibrowser/BrowserShadow.h"
#include "web/containers/jsapibrowser/KBrowserDialog.h"
#include "web/containers/webdialogs/KWaitingWidget.h"

#include <QPainter>
#include <QScreen>

#include <future>

namespace {

class BrowserDialogTest : public WebViewTest
{
protected:
    // Returns the dialog that the page opens with this call of "Application", or null if it opens none.
    QPointer<KBrowserDialog> open(KxJsapiBrowserWidget& opener, const QString& call)
    {
        // The windows that exist before the call are noted, so that the new dialog can be told
        // from dialogs that earlier calls left open.
        const QWidgetList before = QApplication::topLevelWidgets();
        for (QWidget* const part : opener.findChildren<QWidget*>())
            support::click(*part, opener.url());
        // A title that stays the same isn't reported.
        run(opener, "document.title = ''; document.title = 'opened: ' + Application." + call);
        // The call's own result follows the prefix, so callers can check the title for "opened:
        // true" or "opened: undefined" afterwards. An exception replaces the title with its text,
        // and the wait fails.
        EXPECT_TRUE(waitFor([&] { return title.startsWith("opened: "); })) << qPrintable(call);
        for (QWidget* const widget : QApplication::topLevelWidgets()) {
            if (!before.contains(widget) && qobject_cast<KBrowserDialog*>(widget))
                return static_cast<KBrowserDialog*>(widget);
        }
        return {};
    }
    void run(KxJsapiBrowserWidget& widget, const QString& script)
    {
        // A title left from an earlier script could otherwise end the next wait at once.
        title.clear();
        widget.invokeMainFrameJS("try {" + script + "} catch (e) { document.title = e }");
    }
    QString evaluate(KxJsapiBrowserWidget& widget, const QString& expression)
    {
        // This connection lasts for one expression. Without it the title of a dialog's browser
        // would never reach the fixture, as only the opener is connected for good.
        const auto connection = QObject::connect(&widget, &KxJsapiBrowserWidget::titleChanged, &widget,
                                                 [&](const QString& text) { title = text; });
        // The equals sign marks a result, even an empty one, and tells it from a page's own title
        // or an exception's text. Adding it also turns arrays into text, such as "10,12,64,0".
        run(widget, "document.title = '=' + " + expression);
        EXPECT_TRUE(waitFor([&] { return title.startsWith('='); })) << qPrintable(expression + title);
        QObject::disconnect(connection);
        return title.mid(1);
    }
    std::unique_ptr<KxJsapiBrowserWidget> showOpener()
    {
        // The window is the parent, but the returned pointer owns the opener. It has to go before
        // the window does, or it would be deleted twice.
        auto opener = std::make_unique<KxJsapiBrowserWidget>(&window);
        QObject::connect(opener.get(), &KxJsapiBrowserWidget::titleChanged, opener.get(),
                         [this](const QString& text) { title = text; });
        opener->setUrl(page("/opener", "<title>opener</title>"));
        opener->show();
        EXPECT_TRUE(waitFor([&] { return opener->isLoadSucceeded(); }));
        return opener;
    }
    bool hasCome(const KBrowserDialog* dialog)
    {
        return waitFor([&] { return dialog->browser()->isLoadSucceeded(); });
    }

    // The last title reported, shared by the helpers above. A new script clears it, so a test must
    // check it before it runs another.
    QString title;
};

} // namespace

TEST_F(BrowserDialogTest, APageOpensAnotherInADialogOfItsWish)
{
    const auto opener = showOpener();
    const QString other = page("/other", "<title>other</title>");
    QPointer<KBrowserDialog> dialog = open(*opener, "ShowDialog('" + other + "')");
    ASSERT_TRUE(dialog);
    EXPECT_EQ(title, "opened: true");
    // The size for a call that names none. Later calls with 0 or with text in place of a number
    // rely on defaults, too.
    EXPECT_EQ(dialog->size(), QSize(400, 200));
    EXPECT_TRUE(dialog->isModal());
    EXPECT_FALSE(dialog->windowFlags() & Qt::FramelessWindowHint);
    ASSERT_TRUE(hasCome(dialog));
    dialog->browser()->invokeMainFrameJS("close()");
    // The page's own close() ends the dialog, and the guarded pointer turns null when the object
    // is deleted.
    EXPECT_TRUE(waitFor([&] { return !dialog; }));

    dialog =
        open(*opener, "ShowDialogEx('" + other +
                          "', 'Name', 99999, 'no number', false, false, undefined, undefined, undefined, "
                          "false, false, 30, 40, true, false, 0.01)");
    ASSERT_TRUE(dialog);
    EXPECT_EQ(dialog->windowTitle(), "Name");
    // The width of 99999 is cut to what the screen has available, and the height that is no number
    // becomes the default of 200.
    EXPECT_EQ(dialog->size(), QSize(dialog->screen()->availableSize().width(), 200));
    EXPECT_EQ(dialog->pos(), QPoint(30, 40));
    EXPECT_FALSE(dialog->isModal());
    EXPECT_TRUE(dialog->windowFlags() & Qt::FramelessWindowHint);
    EXPECT_TRUE(dialog->GetMinimizeButtonEnable());
    EXPECT_FALSE(dialog->GetMaximizeButtonEnable());
    // The wish for an opacity of 0.01 has no effect: a page can't make its dialog nearly
    // invisible.
    EXPECT_EQ(dialog->windowOpacity(), 1);
    delete dialog;
    // This asks for a modal dialog without a caption. The dialog still opens, but it doesn't block
    // the other windows.
    dialog = open(*opener, "ShowDialog('" + other + "', '', 0, 0, true, false)");
    ASSERT_TRUE(dialog);
    EXPECT_FALSE(dialog->isModal()) << "nobody could close it";
    delete dialog;

    // Pages of other sites can't open this machine's files, with or without a group.
    for (IJSApiBrowsersGroup* const group :
         {corvane::getDefaultBrowsersGroup("group"), static_cast<IJSApiBrowsersGroup*>(nullptr)}) {
        // The refusal must not depend on the group, so the same calls run with a group and with
        // null.
        opener->setBrowserGroup(group);
        EXPECT_FALSE(open(*opener, "ShowDialog('file:///etc/hostname')"));
        // A refused call returns undefined and throws nothing. An exception would have put its
        // text into the title.
        EXPECT_EQ(title, "opened: undefined");
        EXPECT_FALSE(open(*opener, "ShowDialog('mavzarn:////type=mavlaunch&cmd=a')"));
    }
    // Here the page itself is allowed and just the last argument names a local file. The dialog
    // opens without taking that address for its error page.
    dialog = open(*opener, "ShowDialog('" + other + "', '', 0, 0, false, true, 2, 'file:///etc/hostname')");
    ASSERT_TRUE(dialog);
    EXPECT_FALSE(dialog->browser()->errorUrl().contains("hostname"));

    // Pages can't fill the screen with dialogs.
    for (int count = 2; count <= 10; ++count)
        EXPECT_TRUE(open(*opener, "ShowDialog('" + other + "', '', 0, 0, false)")) << count;
    // The dialog with the refused error page is still open and counts as the first. The loop adds
    // nine, which makes ten, so this would be the eleventh.
    EXPECT_FALSE(open(*opener, "ShowDialog('" + other + "', '', 0, 0, false)"));
    Q_EMIT application.queryQuit();
}

TEST_F(BrowserDialogTest, PeopleAreToldToWaitForASlowPageAndCanTypeIntoItThen)
{
    // Holds the server's answer back until the test has seen the waiting widget. Without it the
    // page could be there before the first check.
    std::promise<void> mayAnswer;
    // A shared future can be copied along with the handler, and more than one request can wait for
    // it. The handler blocks, so it can't run on the thread that sets the promise.
    local.on("GET", "/slow", "", [wait = mayAnswer.get_future().share()](const servers::Request&) {
        wait.wait();
        return servers::Answer{200, "<title>slow</title>", "text/html"};
    });
    corvane::BrowserDialogWish wish;
    wish.url = local.url("/slow", "http");
    const std::unique_ptr<KBrowserDialog> dialog(corvane::showBrowserDialog(wish, -1));
    const auto* const waiting = dialog->findChild<KWaitingWidget*>();
    // The browser exists once its number isn't negative. At this point the server still holds the
    // page back.
    EXPECT_TRUE(waitFor([&] { return dialog->browser()->getBrowserId() >= 0; }));
    EXPECT_TRUE(waiting->isVisible());
    mayAnswer.set_value();
    ASSERT_TRUE(hasCome(dialog.get()));
    EXPECT_TRUE(waitFor([&] { return !waiting->isVisible(); }));
    // The focus has to lie inside the web view once the page is there, so that typing reaches the
    // page without a click.
    const QWidget* const focus = dialog->focusWidget();
    EXPECT_TRUE(focus && dialog->browser()->getWebView()->isAncestorOf(focus));
}

TEST_F(BrowserDialogTest, EscapeClosesItUnlessItsPageKeepsTheKey)
{
    corvane::BrowserDialogWish wish;
    wish.url = page("/keys", "<title>keys</title>");
    // A guarded pointer instead of an owning one, since Escape makes the dialog delete itself at
    // the end of the test.
    const QPointer<KBrowserDialog> dialog = corvane::showBrowserDialog(wish, -1);
    ASSERT_TRUE(hasCome(dialog));
    KxJsapiBrowserWidget& browser = *dialog->browser();
    // Sends the key to the widget that takes the engine's input, so the page gets it before the
    // dialog does. The browser is looked up by its number at each press.
    const auto pressEscape = [&] {
        support::press(corvane::GetBrowserHandle(
                           corvane::GetMAVJSCore()->GetBrowserInfo(browser.getBrowserId())->GetBrowser())
                           ->focusProxy(),
                       Qt::Key_Escape);
    };
    // The page hands the key on when it hasn't used it.
    struct Keys : QObject
    {
        // Counts the key presses that arrive at the dialog. The filter returns false, so the
        // dialog still handles them.
        int count = 0;
        bool eventFilter(QObject*, QEvent* event) override
        {
            count += event->type() == QEvent::KeyPress;
            return false;
        }
    } keys;
    dialog->installEventFilter(&keys);
    EXPECT_EQ(evaluate(browser, "Application.BrowserWindow.EnableDefaultKey('esc', false)"), "undefined");
    pressEscape();
    // The count proves that the key has come back from the page. Without this wait, the check that
    // the dialog stays could pass before the dialog has seen the key.
    EXPECT_TRUE(waitFor([&] { return keys.count == 1; }));
    // A key that goes straight to the dialog is ignored as well while the page has switched the
    // default off.
    support::press(dialog, Qt::Key_Escape);
    // The answer comes from the page itself, so it shows that the browser still works and not just
    // that the pointer is set.
    EXPECT_EQ(evaluate(browser, "Application.BrowserWindow.Visible"), "true");
    EXPECT_EQ(evaluate(browser, "Application.BrowserWindow.EnableDefaultKey('esc', true)"), "undefined");
    pressEscape();
    EXPECT_TRUE(waitFor([&] { return !dialog; }));
}

TEST_F(BrowserDialogTest, AnOpenListClosesWhenItsDialogMovesOrTheProgramEnds)
{
    corvane::BrowserDialogWish wish;
    wish.url = page("/list", "<select style='position:fixed;left:0;top:0;width:200px;height:30px' "
                             "onmousemove='document.title = \"reached\"'><option>a<option>b</select>");
    const std::unique_ptr<KBrowserDialog> dialog(corvane::showBrowserDialog(wish, -1));
    bool isReached = false;
    QObject::connect(dialog->browser(), &KxJsapiBrowserWidget::titleChanged,
                     [&](const QString& text) { isReached = text == "reached"; });
    // The point (50, 15) lies inside the list box, which covers 200 by 30 pixels at the page's
    // corner. The focus widget can be null, and then nothing is sent.
    const auto useMouse = [&](QEvent::Type type) {
        if (dialog->focusWidget())
            support::sendMouse(dialog->focusWidget(), type, {50, 15});
    };
    // A page gets mouse events only after it has been drawn.
    ASSERT_TRUE(waitFor([&] {
        // The move is repeated at each turn of the wait until the list box's handler has changed
        // the title. A single early move could be lost.
        useMouse(QEvent::MouseMove);
        return isReached;
    }));
    // A list opens as a popup window of its own, so the application knows it as the active popup.
    const auto openList = [&] {
        useMouse(QEvent::MouseButtonPress);
        useMouse(QEvent::MouseButtonRelease);
        return waitFor([] { return QApplication::activePopupWidget(); });
    };
    ASSERT_TRUE(openList());
    const QPointer<QWidget> list = QApplication::activePopupWidget();
    dialog->move(dialog->pos() + QPoint(30, 30));
    EXPECT_TRUE(waitFor([&] { return !list; }));
    // This list stays open on purpose: the dialog is deleted at the end of the test while its list
    // still shows.
    EXPECT_TRUE(openList());
}

TEST_F(BrowserDialogTest, WithoutACaptionThePageSetsShadowAndDragArea)
{
    corvane::BrowserDialogWish wish;
    wish.url = page("/bare", "<title>bare</title>");
    wish.hasCaption = false;
    QPointer<KBrowserDialog> dialog = corvane::showBrowserDialog(wish, -1);
    application.GetJSCoreService()->RegisterAuthorizer({}, kbase::create<EverythingAllowed>().get());
    ASSERT_TRUE(hasCome(dialog));
    KxJsapiBrowserWidget& browser = *dialog->browser();
    // The values before the page has set anything: size, sharpness, darkness and color.
    EXPECT_EQ(evaluate(browser, "(w => [w.ShadowSize, w.ShadowSharpness, w.ShadowDarkness, w.ShadowColor])"
                                "(Application.BrowserWindow)"),
              "10,12,64,0");
    // An assignment in JavaScript yields the value assigned, not the one stored, so the array
    // shows both. The size of 9999 is read back as 64, the darkness of 999 as 255, and the color
    // 0xFF is kept as 255. The call also accepts the window object as its argument.
    EXPECT_EQ(evaluate(browser, "(w => [w.ShadowSize = 9999, w.ShadowSize, w.ShadowDarkness = 999, "
                                "w.ShadowDarkness, w.ShadowColor = 0xFF, w.ShadowColor])"
                                "(Application.GetBrowserWindow(Application.BrowserWindow))"),
              "9999,64,999,255,255,255");
    // A number is no window. The page gets an exception with exactly this text, so its spelling is
    // part of the check.
    EXPECT_EQ(
        evaluate(browser,
                 "(() => { try { Application.GetBrowserWindow(7) } catch (e) { return e.message } })()"),
        "invalide Argument!");
    // A window that the dialog's page opens is a dialog, too.
    page("/next", "<title>next</title>");
    browser.invokeMainFrameJS("open('/next')");
    // Serves as the condition of the wait and then as the lookup. It skips the first dialog, which
    // is a top-level window of the same type.
    const auto next = [&]() -> KBrowserDialog* {
        for (QWidget* const widget : QApplication::topLevelWidgets()) {
            auto* const other = qobject_cast<KBrowserDialog*>(widget);
            if (other && other != dialog)
                return other;
        }
        return nullptr;
    };
    ASSERT_TRUE(waitFor(next));
    const QPointer<KBrowserDialog> popup = next();
    EXPECT_EQ(popup->parentWidget(), dialog);
    EXPECT_TRUE(popup->isModal());
    EXPECT_TRUE(popup->shadow());
    ASSERT_TRUE(hasCome(popup));
    // The popup is a child of this dialog, so deleting the dialog takes it along, and the guarded
    // pointer shows it.
    delete dialog;
    EXPECT_FALSE(popup);
}

TEST_F(BrowserDialogTest, AShadowFadesFromTheWindowsEdges)
{
    const support::ShippedSkin skin; // has round corners
    const BrowserShadow shadow(nullptr);
    // The image starts out transparent, so each pixel read below holds just what the shadow has
    // drawn.
    QImage image(120, 100, QImage::Format_ARGB32_Premultiplied);
    image.fill(Qt::transparent);
    QPainter painter(&image);
    // The rectangle includes the shadow. With a border of 10 pixels, the window covers x from 10
    // to 109 and y from 10 to 89.
    shadow.draw(&painter, image.rect());
    // Black with an alpha of 0x31, which is 49, right beside the window. The right and upper edges
    // must match it, and at the outer edge the alpha has fallen to 4.
    EXPECT_EQ(image.pixel(9, 50), 0x31000000u);
    EXPECT_EQ(image.pixel(10, 50), 0u); // belongs to the window
    // The window's corner is round, so the shadow has to show in the part of the square that the
    // window leaves free.
    EXPECT_GT(qAlpha(image.pixel(10, 10)), 0);
    EXPECT_EQ(image.pixel(110, 50), 0x31000000u);
    EXPECT_EQ(image.pixel(60, 9), 0x31000000u);
    EXPECT_EQ(image.pixel(0, 50), 0x04000000u);
    EXPECT_EQ(image.pixel(0, 0), 0u);
}
