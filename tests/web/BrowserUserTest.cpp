/*
 * Drives a browser with synthetic keys, clicks, drags and downloads and checks what its client is
 * told and which windows the user gets to see. Each test loads a page first, mostly through
 * show(), and UserClient notes the callbacks in lists that the tests poll with waitFor(), since
 * the page works in its own time. Dialogs that a script opens have an event loop of their own, so
 * the tests that expect them start a timer beforehand and answer from there. Between steps the
 * lists are emptied by hand, or an old entry would satisfy the next wait.
 */
#include "CoreTest.h"
#include "platform/krt/dirs.h"
#include "support/Files.h"
#include "support/Input.h"

#include <QAccessible>
#include <QDir>
#include <QDragEnterEvent>
#include <QMessageBox>
#include <QMimeData>
#include <QPushButton>
#include <QScreen>
#include <QTemporaryDir>
#include <QTimer>

#include <private/qguiapplication_p.h>
#include <qpa/qplatformaccessibility.h>
#include <qpa/qplatformintegration.h>

namespace {

// Records what the user does in the page.
class UserClient : public ListeningClient
{
public:
    // Ctrl+K going down is noted as "before 0 4 75": type, modifiers, key code. Returning true for
    // K swallows the key, so neither the page nor OnKeyEvent gets it.
    bool OnPreKeyEvent(IJSApiCefBrowser*, const KeyEvent& event) override
    {
        keys << QStringLiteral("before %1 %2 %3").arg(event.type).arg(event.modifiers).arg(event.keyCode);
        return event.keyCode == 'K';
    }
    void OnKeyEvent(IJSApiCefBrowser*, const KeyEvent& event) override
    {
        // Type 0 is the press; without this test the release would add a second entry for the same
        // key.
        if (event.type == 0)
            keys << QStringLiteral("after %1").arg(event.keyCode);
    }
    bool OnDragEnter(IJSApiCefBrowser*, const QStringList& dragged) override
    {
        // The true result refuses the drag, which leaves the Qt event unaccepted.
        files = dragged;
        return true;
    }
    void OnDraggableRegionsChanged(IJSApiCefBrowser*, const QList<QRect>& newAreas,
                                   const QList<QRect>& newHoles) override
    {
        // Each report is the complete current state, so it replaces the last one. An empty list
        // means that the page has no such area any more.
        areas = newAreas;
        holes = newHoles;
    }
    bool OnBeforeContextMenu(IJSApiCefBrowser*, const MenuPlace& place) override
    {
        menus << place.linkUrl;
        return true;
    }
    QString OnBeforeDownload(IJSApiCefBrowser*, const Download& download) override
    {
        // An empty path refuses the download. That happens for "no.txt", and for every name if the
        // temporary folder could not be made.
        return folder.isValid() && download.fileName != "no.txt" ? folder.filePath(download.fileName)
                                                                 : QString();
    }
    bool OnDownloadUpdated(IJSApiCefBrowser*, const Download& download) override
    {
        // Reports of progress are skipped. A failure gets a suffix, so that it can't be mistaken
        // for the bare address that the test expects.
        if (download.isFinished)
            downloads << download.url + (download.isFailed ? " failed" : "");
        return true;
    }
    bool OnRequestMediaAccessPermission(IJSApiCefBrowser*, IJSApiCefFrame*, const QString& origin,
                                        quint32 permissions, std::function<void(quint32)> newAnswer) override
    {
        // The number is a set of bits: the media test sees 1 for sound, 2 for video and 3 for
        // both. The answer is stored, not given, so that the test can decide later.
        asked << origin + ' ' + QString::number(permissions);
        answer = std::move(newAnswer);
        return true;
    }

    QStringList keys;
    QStringList files;
    QList<QRect> areas;
    QList<QRect> holes;
    QStringList menus;
    // Goes away with the client, so downloaded files have to be read while the client still lives.
    QTemporaryDir folder;
    QStringList downloads;
    QStringList asked;
    // Holds the latest request only; a new one replaces an unanswered one.
    std::function<void(quint32)> answer;
};

class BrowserUserTest : public CoreTest
{
protected:
    // Serves the HTML as "/page", opens it with a new client and returns once it has loaded. A
    // failed ASSERT in here leaves only this function, not the test that called it.
    void show(const QString& html)
    {
        JSApiBrowserSettings settings;
        settings.tellsDragRegions = true;
        client = open<UserClient>(page("/page", html), settings);
        ASSERT_TRUE(waitFor([&] { return !client->loaded.isEmpty(); }));
        // Keys and clicks have to be sent to the widget that really takes the focus, which is the
        // proxy and not the host's own widget.
        input = client->browser->GetHost()->GetWidget()->focusProxy();
        ASSERT_TRUE(input);
    }
    kbase::xo_comptr<kbase::KComObject<UserClient>> client;
    // Set anew by each show(). Tests that open their page themselves leave it null and have to
    // look the widget up.
    QWidget* input = nullptr;
};

TEST_F(BrowserUserTest, KeysGoToTheClientThePageAndTheClientAgain)
{
    show("<script>onkeydown = e => { console.log(e.key); if (e.key == 'F5') e.preventDefault() }</script>");
    support::press(input, Qt::Key_K, Qt::ControlModifier);
    support::press(input, Qt::Key_F5, Qt::ShiftModifier);
    support::press(input, Qt::Key_F6);
    // F6 is the last key and the page lets it pass, so its return shows that the keys before it
    // are through. The console is waited for separately.
    ASSERT_TRUE(waitFor([&] { return client->keys.contains("after 117"); }));
    EXPECT_TRUE(waitFor([&] { return client->console == QStringList({"F5", "F6"}); }));
    // The page handles F5 itself. Whether that key still comes back to the client is left open by
    // dropping the entry before the comparison.
    client->keys.removeAll("after 116");
    // Each key gives a press (0) and a release (2). K has modifier 4 for Ctrl, F5 has 2 for Shift,
    // and K has no "after" because the client took it.
    EXPECT_EQ(client->keys, QStringList({"before 0 4 75", "before 2 4 75", "before 0 2 116", "before 2 2 116",
                                         "before 0 0 117", "before 2 0 117", "after 117"}));
}

TEST_F(BrowserUserTest, FilesMayBeKeptOut)
{
    show("<p>");
    QMimeData data;
    // Only the local file may reach the client, as a plain path; the web address has to be left
    // out.
    data.setUrls({QUrl("file:///a/b.txt"), QUrl("http://c.example/")});
    QDragEnterEvent event({10, 10}, Qt::CopyAction, &data, Qt::LeftButton, Qt::NoModifier);
    // sendEvent() returns after the event has been handled, so the results can be read without
    // waiting.
    QApplication::sendEvent(input->parentWidget(), &event);
    EXPECT_EQ(client->files, QStringList("/a/b.txt"));
    EXPECT_FALSE(event.isAccepted());
}

TEST_F(BrowserUserTest, PagesSayWhereTheirWindowCanBeMoved)
{
    show("<style>body { margin: 0 } header { -webkit-app-region: drag; height: 40px }"
         "button { -webkit-app-region: no-drag; position: absolute; left: 10px; top: 5px; width: 30px; "
         "height: 20px }"
         "</style><header><button id=b></button></header>");
    ASSERT_TRUE(waitFor([&] { return !client->areas.isEmpty(); }));
    // The header fills the view's width of 400 and is 40 high. With the body's margin at 0, the
    // button's rectangle is just its CSS values: 10, 5, 30, 20.
    EXPECT_EQ(client->areas, QList<QRect>({{0, 0, 400, 40}}));
    EXPECT_EQ(client->holes, QList<QRect>({{10, 5, 30, 20}}));
    // A change of the page alone, without a new load, has to bring a new report.
    client->browser->GetMainFrame()->ExecuteJavaScript("document.getElementById('b').remove()", {}, 0);
    EXPECT_TRUE(waitFor([&] { return client->holes.isEmpty(); }));
}

TEST_F(BrowserUserTest, TheClientCanShowItsOwnMenu)
{
    // As a block 100 pixels high, the link surely lies under the click at 50, 50; as plain text it
    // would be much smaller.
    show("<a href='http://a.example/' style='display:block;height:100px'>a</a>");
    support::click(input, {50, 50}, Qt::RightButton);
    ASSERT_TRUE(waitFor([&] { return !client->menus.isEmpty(); }));
    EXPECT_EQ(client->menus, QStringList("http://a.example/"));
}

TEST_F(BrowserUserTest, DownloadsGoWhereTheClientSays)
{
    // The content type makes the engine save the answer instead of showing it.
    local.on("GET", "/files/", "", [](const servers::Request&) {
        return servers::Answer{200, "content", "application/octet-stream"};
    });
    show("<p>");
    const QString yes = local.url("/files/yes.txt", "http");
    // The refused download is asked for first. The list and the folder must then hold the second
    // one alone.
    client->browser->GetHost()->StartDownload(local.url("/files/no.txt", "http"));
    client->browser->GetHost()->StartDownload(yes);
    ASSERT_TRUE(waitFor([&] { return !client->downloads.isEmpty(); }));
    EXPECT_EQ(client->downloads, QStringList(yes));
    EXPECT_EQ(support::contentOf(client->folder.filePath("yes.txt")), "content");
    EXPECT_EQ(QDir(client->folder.path()).entryList(QDir::Files), QStringList("yes.txt"));

    // Each character has three bytes in a file name.
    client->browser->GetHost()->StartDownload(
        local.url("/files/" + QString(100, QChar(0x6587)) + ".txt", "http"));
    ASSERT_TRUE(waitFor([&] { return client->downloads.size() == 2; }));
    // 100 characters of three bytes and ".txt" make 304 bytes, more than the 255 that common file
    // systems allow in a name. The name is cut to 78 characters, 234 bytes, and keeps its ending:
    // 238 bytes in all.
    EXPECT_EQ(support::contentOf(client->folder.filePath(QString(78, QChar(0x6587)) + ".txt")), "content");
}

TEST_F(BrowserUserTest, ABrowserMayBeClosedWhileItsPageAsksTheUser)
{
    for (const char* question : {"alert('a')", "confirm('a')", "prompt('a')"}) {
        show("<p>");
        // The dialog has an event loop of its own.
        QTimer closing;
        // Fires inside the dialog's loop, while the script still waits for its answer. It goes on
        // firing after the browser has closed, hence the check of client->browser.
        QObject::connect(&closing, &QTimer::timeout, [&] {
            if (QApplication::activeModalWidget() && client->browser)
                client->browser->GetHost()->CloseBrowser(true);
        });
        closing.start(10);
        client->browser->GetMainFrame()->ExecuteJavaScript(question, {}, 0);
        // Both have to happen: the client learns of the closing, and no dialog stays behind
        // without its page.
        EXPECT_TRUE(waitFor([&] { return client->isClosed && !QApplication::activeModalWidget(); }))
            << question;
    }
}

TEST_F(BrowserUserTest, TheUserReachesTheButtonsBelowAnyMessage)
{
    show("<p>");
    QList<QRect> dialogs;
    QString question;
    QTimer user;
    // Measures each dialog with its frame, then closes it so that the script can go on to the next
    // question. Only a message box sets the text, so another kind of dialog doesn't overwrite it.
    user.callOnTimeout([&] {
        if (QWidget* const open = QApplication::activeModalWidget()) {
            if (const auto* const box = qobject_cast<QMessageBox*>(open))
                question = box->text();
            dialogs << open->frameGeometry();
            open->close();
        }
    });
    user.start(10);
    // The first text is too tall with its 1001 lines. The second is too wide with 300 letters in a
    // row and too tall with 100,000 line separators.
    client->browser->GetMainFrame()->ExecuteJavaScript(
        "confirm('a\\n'.repeat(1e3) + 'Delete?'); prompt('W'.repeat(300) + 'a\\u2028'.repeat(1e5))", {}, 0);
    ASSERT_TRUE(waitFor([&] { return dialogs.size() == 2; }));
    // What the user has to decide stands at the end, so a long message must not lose its end.
    EXPECT_TRUE(question.endsWith("Delete?"));
    // A rectangle equals its intersection with the screen only if it lies wholly inside it.
    for (const QRect& dialog : dialogs)
        EXPECT_EQ(dialog.intersected(QGuiApplication::primaryScreen()->geometry()), dialog);
}

TEST_F(BrowserUserTest, ListsOfPagesAreNoWiderThanTheScreen)
{
    show("<select style='width: 300px; height: 100px'><option>" + QString(100'000, 'W') + "</select>");
    support::click(input, {50, 50});
    // Returns null as long as no list is visible, which waitFor() takes as "not yet".
    const auto findList = [] {
        for (QWidget* const window : QApplication::topLevelWidgets()) {
            if (window->inherits("QQuickWidget") && window->isVisible())
                return window;
        }
        return static_cast<QWidget*>(nullptr);
    };
    ASSERT_TRUE(waitFor(findList));
    EXPECT_EQ(findList()->width(), QGuiApplication::primaryScreen()->size().width());
}

TEST_F(BrowserUserTest, AClickOpensOneColorDialogAtMost)
{
    // One click makes the page ask for the dialog five times, at 0, 50, 100, 150 and 200 ms. The
    // title goes from empty to "4", which tells that the last attempt has been made.
    show("<input type=color id=input hidden><body style='height: 300px' onclick='for (let i = 0; i < 5; ++i)"
         "setTimeout(() => { input.click(); document.title = i }, i * 50); document.title = \"\"'>");
    const auto openDialogs = [] {
        QWidgetList dialogs;
        for (QWidget* const window : QApplication::topLevelWidgets()) {
            if (window->inherits("QColorDialog") && window->isVisible())
                dialogs << window;
        }
        return dialogs;
    };
    for (const char* click : {"first", "second"}) {
        SCOPED_TRACE(click);
        // Pretends that a round has just ended, so that the first pass of the poll below clicks.
        client->title = "4";
        // The click is repeated: on a busy machine, the page may not know yet that the last dialog is closed.
        EXPECT_TRUE(waitFor([&] {
            // Clicks again only when all five attempts are over and left no dialog. Clicking at
            // each poll would mix several rounds.
            if (client->title == "4" && openDialogs().isEmpty()) {
                client->title.clear();
                support::click(input, {50, 50});
            }
            return client->title == "4" && openDialogs().size() == 1;
        }));
        // Watches for another 300 ms that the number stays at one; a dialog that comes late would
        // end this wait with true.
        EXPECT_FALSE(waitFor([&] { return openDialogs().size() != 1; }, 300));
        // The second round needs a screen without dialogs, and shows that a closed dialog doesn't
        // block the next one.
        for (QWidget* const dialog : openDialogs())
            dialog->close();
    }
}

TEST_F(BrowserUserTest, APageThatNeverStopsAskingCanBeSilenced)
{
    show("<p>");
    int count = 0;
    QTimer answering;
    QObject::connect(&answering, &QTimer::timeout, [&] {
        // The question whether to show more messages has "No" as its default button.
        if (auto* const box = qobject_cast<QMessageBox*>(QApplication::activeModalWidget())) {
            ++count;
            EXPECT_EQ(box->windowTitle(), "localhost");
            box->defaultButton() ? box->defaultButton()->click() : box->accept();
        }
    });
    answering.start(10);
    client->console.clear();
    client->browser->GetMainFrame()->ExecuteJavaScript(
        "for (let i = 0; i < 1000; ++i) alert(i); console.log(confirm('a') + ' ' + prompt('b'))", {}, 0);
    EXPECT_TRUE(waitFor([&] { return !client->console.isEmpty(); }));
    // Once silenced, confirm() and prompt() return at once as if the user had cancelled them, and
    // the script runs to its end.
    EXPECT_EQ(client->console, QStringList("false null"));
    // Of 1002 calls only three show their message; the fourth box is the question, which the timer
    // answers with "No".
    EXPECT_EQ(count, 4);
}

TEST_F(BrowserUserTest, ASilencedPageGetsNoNewVoice)
{
    page("/again", "<script>for (let i = 0; i < 9; ++i) alert(i); console.log('again')</script>");
    JSApiBrowserSettings settings;
    settings.notifiesPopup = true;
    client = open<UserClient>(page("/page", "<a id=a href='/again'>a</a>"), settings);
    ASSERT_TRUE(waitFor([&] { return !client->loaded.isEmpty(); }));
    int count = 0;
    QTimer answering;
    QObject::connect(&answering, &QTimer::timeout, [&] {
        if (auto* const box = qobject_cast<QMessageBox*>(QApplication::activeModalWidget())) {
            ++count;
            box->defaultButton() ? box->defaultButton()->click() : box->accept();
        }
    });
    answering.start(10);
    // The page tries it with windows that it opens, with pages in them, and by clicking its own links.
    page("/window",
         "<script>for (let i = 0; i < 9; ++i) alert(i); opener.document.links[0].click()</script>");
    // Nine empty windows speak through the opener's script. The tenth has a page of its own, which
    // then clicks the link that takes the opener to "/again".
    client->browser->GetMainFrame()->ExecuteJavaScript(
        "for (let i = 0; i < 9; ++i) open('').alert(i); open('/window')", {}, 0);
    // This line is logged after the last alert of the whole chain, so the count is final by then.
    EXPECT_TRUE(waitFor([&] { return client->console.contains("again"); }));
    // The same number as for a single page: neither new windows nor a new address start the
    // counting afresh.
    EXPECT_EQ(count, 4);
}

TEST_F(BrowserUserTest, APageDoesntFillTheScreenWithWindows)
{
    JSApiBrowserSettings settings;
    settings.notifiesPopup = true;
    client = open<UserClient>(page("/page", "<p>"), settings);
    ASSERT_TRUE(waitFor([&] { return !client->loaded.isEmpty(); }));
    // Waits for an exact number of visible top-level windows, the opener included.
    const auto hasWindows = [&](int wanted) {
        return waitFor([&] {
            const QWidgetList all = QApplication::topLevelWidgets();
            return std::count_if(all.begin(), all.end(), [](QWidget* one) { return one->isVisible(); }) ==
                   wanted;
        });
    };
    // open() returns null for a refused window and the filter drops it, so the number is that of
    // the windows really opened.
    EXPECT_EQ(evaluate(*client, "Array(50).fill().filter(() => open('')).length"), "10")
        << "the engine can end the program when it deletes refused windows";
    EXPECT_TRUE(hasWindows(11));
    // A key press is a sign of the user, after which the page may open one more window: 11 become
    // 12.
    support::press(client->browser->GetHost()->GetWidget()->focusProxy(), Qt::Key_A);
    client->browser->GetMainFrame()->ExecuteJavaScript("open('')", {}, 0);
    EXPECT_TRUE(hasWindows(12));
}

TEST_F(BrowserUserTest, OnlyTheProgramsOwnPagesSpeakInItsName)
{
    show("<p>");
    QString title;
    QTimer answering;
    QObject::connect(&answering, &QTimer::timeout, [&] {
        if (auto* const box = qobject_cast<QMessageBox*>(QApplication::activeModalWidget())) {
            title = box->windowTitle();
            box->accept();
        }
    });
    answering.start(10);
    QDir().mkpath(krt::dirs::diviveData());
    const QString ask = "<script>alert('a')</script>";
    // Has no site of its own in the sandbox.
    const QString frame =
        "<iframe sandbox='allow-scripts allow-modals' src='" + page("/frame", ask) + "'></iframe>";
    const QTemporaryDir elsewhere;
    // Three cases: a page in the program's folder may use the program's name, the same page
    // elsewhere may not, and neither may a sandboxed frame inside a page of the program's folder.
    for (const auto& [folder, html, isOwn] :
         {std::tuple(krt::dirs::diviveData(), ask, true), std::tuple(elsewhere.path(), ask, false),
          std::tuple(krt::dirs::diviveData(), frame, false)}) {
        const QString file = support::writeFile(folder + "/page.html", html.toUtf8());
        title.clear();
        client->browser->GetMainFrame()->LoadURL(QUrl::fromLocalFile(file).toString());
        ASSERT_TRUE(waitFor([&] { return !title.isEmpty(); }));
        // Compares in both directions: the program's name must appear for its own page and must
        // not appear for the others.
        EXPECT_EQ(title == QCoreApplication::applicationName(), isOwn) << qPrintable(title);
    }
    title.clear();
    // The frame's sandboxed origin has no host to show, yet the title has to name the site.
    show(frame);
    ASSERT_TRUE(waitFor([&] { return !title.isEmpty(); }));
    EXPECT_EQ(title, "localhost");
}

// Uses the engine's simulated devices, so no camera or microphone is needed. The engine reads the
// variable when it starts, so it is set in the constructor, which runs before SetUp().
class MediaTest : public BrowserUserTest
{
protected:
    MediaTest() { qputenv("QTWEBENGINE_CHROMIUM_FLAGS", "--use-fake-device-for-media-stream"); }
};

TEST_F(MediaTest, CameraAndMicrophoneNeedTheClientsLeave)
{
    show("<script>const ask = what => navigator.mediaDevices.getUserMedia(what).then("
         "s => console.log(s.getTracks().length), e => console.log(e.name))</script>");
    // Makes one request, answers it with the allowed bits and returns "bits result". For example,
    // "1 NotAllowedError" means that sound was asked for and refused.
    const auto ask = [&](const char* what, quint32 allowed) {
        client->asked.clear();
        client->console.clear();
        client->browser->GetMainFrame()->ExecuteJavaScript(QStringLiteral("ask(%1)").arg(what), {}, 0);
        EXPECT_TRUE(waitFor([&] { return !client->asked.isEmpty(); }));
        client->answer(allowed);
        EXPECT_TRUE(waitFor([&] { return !client->console.isEmpty(); }));
        return client->asked.value(0).section(' ', 1) + ' ' + client->console.value(0);
    };
    EXPECT_EQ(ask("{audio: true}", 0), "1 NotAllowedError");
    // Leave for sound alone (1) doesn't satisfy a request for both (3); the page gets nothing
    // rather than half.
    EXPECT_EQ(ask("{audio: true, video: true}", 1), "3 NotAllowedError");
    EXPECT_EQ(ask("{video: true}", 2), "2 1");

    // Each of these ten refusals still reaches the client. The next request is then refused
    // without asking it.
    for (int count = 0; count < 10; ++count)
        EXPECT_EQ(ask("{audio: true}", 0), "1 NotAllowedError");
    client->asked.clear();
    client->console.clear();
    client->browser->GetMainFrame()->ExecuteJavaScript("ask({audio: true})", {}, 0);
    EXPECT_TRUE(waitFor([&] { return client->console == QStringList("NotAllowedError"); }));
    EXPECT_EQ(client->asked, QStringList()) << "the page has been refused often enough";
    // A key press by the user lifts the block, and the client is asked again.
    support::press(input, Qt::Key_A);
    EXPECT_EQ(ask("{audio: true}", 1), "1 1");
}

TEST_F(BrowserUserTest, ScreenReadersReadPages)
{
    // Stands in for a running screen reader and comes before the page is opened.
    QGuiApplicationPrivate::platformIntegration()->accessibility()->setActive(true);
    show("<button>Save the letter</button>");
    // Searches the tree depth first and accepts null parts. It is a std::function because a lambda
    // can't call itself by name otherwise.
    const std::function<bool(QAccessibleInterface*)> isRead = [&](QAccessibleInterface* part) {
        if (part && part->text(QAccessible::Name) == "Save the letter")
            return true;
        for (int child = 0; part && child < part->childCount(); ++child) {
            if (isRead(part->child(child)))
                return true;
        }
        return false;
    };
    // The page's tree may arrive after the load, so each poll starts again from the top.
    EXPECT_TRUE(waitFor([&] {
        return isRead(QAccessible::queryAccessibleInterface(client->browser->GetHost()->GetWidget()));
    }));
}

} // namespace
