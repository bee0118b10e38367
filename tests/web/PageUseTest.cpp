/*
 * Drives a web view as a host program and its user would, and checks what the view reports and
 * shows. PageUseTest loads pages from a local test server into one shared view, sends clicks to
 * the widget that takes the page's input, and reads results mostly from page titles, because
 * scripts can set these and the test can wait for them. DownloadTest adds a host that accepts
 * downloads and notes how they end, and LostDownloadTest adds a server that breaks its first
 * connection. Nearly all effects arrive through the event loop, so the tests connect their slots
 * first, then act, then wait.
 */
#include "support/Files.h"
#include "web/containers/KxWebViewContainer.h"

#include "WebViewTest.h"
#include "support/Input.h"
#include "support/PageUser.h"
#include "web/bridge/dispatch/KxWebViewAsynJSObject.h"
#include "web/engine/KxAbstractWebViewContainer.h"
#include "web/engine/host/IMAVJSCore.h"
#include "web/engine/standins/KCefBrowserExceptionView.h"

#include <QDir>
#include <QFileDialog>
#include <QLineEdit>
#include <QMenu>
#include <QMouseEvent>
#include <QPointer>
#include <QPushButton>
#include <QTcpServer>
#include <QTcpSocket>
#include <QTemporaryDir>
#include <QTimer>

#include <future>

// Tests for what programs and their users do with a loaded page.

namespace {

// Keeps one view in the test's window. The view has no browser until open() or the test itself
// creates one, so that tests can also check what happens before that.
class PageUseTest : public WebViewTest
{
protected:
    PageUseTest() { view.getWebView()->show(); }

    // Loads the HTML as "/page" of the local server and returns after the view has reported
    // success. The first call creates the browser, later ones navigate it. Signals with false
    // leave isLoaded false, so a failed load ends in the timeout of waitFor().
    void open(const QString& html)
    {
        bool isLoaded = false;
        const auto loading = QObject::connect(&view, &KxWebViewContainer::loadFinished, &view,
                                              [&](bool ok) { isLoaded = ok; });
        const QString url = page("/page", html.toUtf8());
        if (view.isBrowserCreated())
            view.loadURL(QUrl(url));
        else
            view.createBrowser(url, KxWebViewLinkClick_Follow, KxWebViewCustomHeader_On, false);
        ASSERT_TRUE(waitFor([&] { return isLoaded; }));
        // The slot refers to a local variable, so it must not outlive this call.
        QObject::disconnect(loading);
    }

    // Waits for the title and then compares it once more, so that a failure shows the title that
    // was there instead.
    bool hasTitle(const QString& title)
    {
        const bool isThere = waitFor([&] { return view.title() == title; });
        EXPECT_EQ(view.title(), title);
        return isThere;
    }

    void click(Qt::MouseButton button, const QPoint& position = {50, 50}, Qt::KeyboardModifiers keys = {})
    {
        click(view, button, position, keys);
    }
    // Returns the widget that gets the page's input.
    static QWidget* drawing(KxWebViewContainer& view)
    {
        // The browser's widget hands its focus to an inner widget. Events have to go to that one
        // to reach the page.
        const auto* const browser = view.getWebView()->findChild<QWidget*>();
        return browser ? browser->focusProxy() : nullptr;
    }
    static void click(KxWebViewContainer& clicked, Qt::MouseButton button, const QPoint& position,
                      Qt::KeyboardModifiers keys)
    {
        // Looked up for every click, because the widget can change when a browser is created anew.
        QWidget* const widget = drawing(clicked);
        ASSERT_TRUE(widget);
        support::click(widget, position, button, keys);
    }

    KxWebViewContainer& view =
        *new KxWebViewContainer(&window, KxWebView_Cef, "test", KxWebViewJsApi_None, "");
};

} // namespace

TEST_F(PageUseTest, OnlyTheLastPageRequestedBeforeTheBrowserExistsLoads)
{
    // Atomic because the server's handlers may run outside the test's thread.
    std::atomic_int firstCount = 0;
    local.on("GET", "/first", "", [&](const servers::Request&) {
        ++firstCount;
        return servers::Answer{200, "<title>first</title>", "text/html"};
    });
    // Puts the request's body and header into the title, so the test can see that both have
    // arrived.
    local.on("POST", "/form", "", [](const servers::Request& request) {
        return servers::Answer{200, "<title>" + request.body + request.headers["x-host"] + "</title>",
                               "text/html"};
    });
    // Set while there is no browser yet. The view has to keep the level and apply it later, which
    // is checked below.
    view.setZoomLevel(2);
    // The three orders follow each other without a turn of the event loop, so the browser doesn't
    // exist yet when the later ones come. Each replaces the one before, and "/first" is never
    // requested.
    view.createBrowser(local.url("/first", "http"));
    view.loadRequest(QUrl(local.url("/form", "http")), {{"X-Host", "yes"}}, {"a=", "b "});
    view.loadString("<title>written</title>", "http://localhost/");
    EXPECT_TRUE(hasTitle("written"));
    EXPECT_EQ(firstCount, 0);
    EXPECT_NEAR(view.getZoomLevel(), 2, 0.01);
    EXPECT_EQ(view.getMainFrameLoadedUrl(), QUrl("http://localhost/"));
    EXPECT_EQ(view.getMainFrameNavigateUrl(), QUrl("http://localhost/"));
    // The character takes three bytes in UTF-8, so this text has about 2.4 million bytes. It
    // checks that long strings arrive and keep their address too.
    view.loadString("<title>long</title>" + QString(800'000, QChar(0x4E00)), "http://localhost/long");
    EXPECT_TRUE(hasTitle("long"));
    EXPECT_EQ(view.getMainFrameLoadedUrl(), QUrl("http://localhost/long"));
    EXPECT_EQ(view.getMainFrameNavigateUrl(), QUrl("http://localhost/long"));

    // The same with a form as the last order. The two parts of the body are joined and the header
    // follows, which gives "a=" + "b " + "yes", that is "a=b yes".
    KxWebViewContainer other(&window, KxWebView_Cef, "test", KxWebViewJsApi_None, "");
    other.createBrowser(local.url("/first", "http"));
    other.loadRequest(QUrl(local.url("/form", "http")), {{"X-Host", "yes"}}, {"a=", "b "});
    EXPECT_TRUE(waitFor([&] { return other.title() == "a=b yes"; })) << qPrintable(other.title());
    EXPECT_EQ(firstCount, 0);
}

// Makes Qt scale by 1.5, as 144 is one and a half times the usual 96 dots per inch.
struct ScaledScreen
{
    ScaledScreen() { qputenv("QT_FONT_DPI", "144"); }
};

// The order of the bases matters: ScaledScreen is constructed first, so the variable is set before
// PageUseTest creates its window and view.
class ScaledPageTest : public ScaledScreen, public PageUseTest
{};

TEST_F(ScaledPageTest, PagesAreScaledLikeWidgetsOnEverySite)
{
    // The engine can notice the scale after it has begun with the page.
    const QByteArray html =
        "<script>setInterval(() => document.title = location.hostname + innerWidth, 20)</script>";
    open(html);
    // The page measures in its own pixels, each 1.5 of the widget's. A widget of 600 pixels would
    // give innerWidth 400.
    const QString width = QString::number(qRound(drawing(view)->width() / 1.5));
    EXPECT_TRUE(hasTitle("localhost" + width));
    // Another host name for the same server. The engine can treat it as another site, so the scale
    // has to hold there as well.
    view.loadURL(QUrl(page("/other", html).replace("localhost", "127.0.0.1")));
    EXPECT_TRUE(hasTitle("127.0.0.1" + width));
}

TEST_F(ScaledPageTest, WindowsAreAsLargeInPixelsOfThePageAsItWants)
{
    view.setPopupPolicy(KxWebViewPopup_Open);
    open("<title>opener</title>");
    // The new window writes its inner size into the title of its opener, the one that the test can
    // read. It repeats this because the size can still change after the page has begun.
    page("/sized",
         "<script>setInterval(() => opener.document.title = innerWidth + 'x' + innerHeight, 20)</script>");
    view.executeJavaScript("window.open('/sized', '', 'width=300,height=200')");
    // The page gets the size that it asked for in its own pixels. At a scale of 1.5 that is 450 by
    // 300 of the widget's.
    EXPECT_TRUE(hasTitle("300x200"));
}

TEST_F(PageUseTest, InjectedScriptsRunBeforeThoseOfThePagesThatTheyAreFor)
{
    const QString script = "window.given = (window.given || '') + '%1'";
    // The first list names the pages a script is for, the second those it isn't for. "a" has
    // neither and runs everywhere, "b" is for another site, "c" is excluded by its second list and
    // "d" matches its first one. So "a" and "d" are left.
    EXPECT_TRUE(view.addJsInjectInfo("a", script.arg("a"), "", true, {}, {}));
    EXPECT_TRUE(view.addJsInjectInfo("b", script.arg("b"), "", true, {"http://elsewhere.example/*"}, {}));
    EXPECT_TRUE(view.addJsInjectInfo("c", script.arg("c"), "", true, {}, {"*/page*"}));
    EXPECT_TRUE(view.addJsInjectInfo("d", script.arg("d"), "", true, {"*/page*"}, {}));
    // The letters are sorted because the order in which the scripts run isn't checked. Without any
    // script the word "none" is sorted in the same way and becomes "enno".
    const QString html = "<script>document.title = [...(window.given || 'none')].sort().join('')</script>";
    open(html);
    EXPECT_TRUE(hasTitle("ad"));
    EXPECT_TRUE(view.removeJsInjectInfo("a"));
    // The script is already gone, so there is nothing to remove and the result is false.
    EXPECT_FALSE(view.removeJsInjectInfo("a"));
    open(html);
    EXPECT_TRUE(hasTitle("d"));
    view.clearAllJsInjectInfo();
    open(html);
    EXPECT_TRUE(hasTitle("enno"));
}

TEST_F(PageUseTest, DownloadsGoWhereTheHostSaysSoonOrLate)
{
    local.on("GET", "/files/", "", [](const servers::Request&) {
        return servers::Answer{200, "content", "application/octet-stream"};
    });
    // What a form requests can't be requested again.
    local.on("POST", "/files/late.txt", "", [](const servers::Request& request) {
        return servers::Answer{200, request.body, "application/octet-stream"};
    });
    const QTemporaryDir folder;
    // Keeps an answer beyond the slot, as a host does that first shows a dialog.
    QSharedPointer<KxWebViewBeforeDownloadCallback> late;
    QStringList asked;
    QStringList complete;
    QObject::connect(&view, &KxWebViewContainer::beforeDownload, &view,
                     [&](const KxWebViewDownloadItem& item, const QString& name,
                         const QSharedPointer<KxWebViewBeforeDownloadCallback>& answer) {
                         EXPECT_TRUE(item.url.endsWith(name));
                         asked << name;
                         // Three ways to treat the question: two names have their answer kept for
                         // later, "never.txt" has it dropped at once, and the others are accepted
                         // immediately.
                         if (name == "late.txt" || name == "released.txt")
                             late = answer;
                         else if (name != "never.txt")
                             answer->continueDownload(folder.filePath(name), false);
                     });
    QObject::connect(
        &view, &KxWebViewContainer::downloadUpdated, &view,
        [&](const KxWebViewDownloadItem& item, const QSharedPointer<KxWebViewDownloadItemCallback>& control) {
            EXPECT_TRUE(control);
            EXPECT_EQ(QFileInfo(item.fullPath).path(), folder.path());
            if (item.isComplete)
                complete << item.fullPath;
        });
    open("<a href='/files/soon.txt' style='display:block;height:200px'>a file</a>"
         "<form method=post action='/files/late.txt'><input name=a value=1></form>");
    // The link is a block of 200 pixels in height, so the default position of 50, 50 hits it.
    click(Qt::LeftButton);
    EXPECT_TRUE(waitFor([&] { return complete == QStringList(folder.filePath("soon.txt")); }));
    // Waits for each, because the engine may lose a download that begins exactly when another one ends.
    for (const char* name : {"never.txt", "released.txt"}) {
        view.startDownload(local.url(QString("/files/") + name, "http"));
        ASSERT_TRUE(waitFor([&] { return asked.contains(name); }));
    }
    // Releases the answer for "released.txt" without using it, so that download must not happen.
    // It also empties the variable, so that the wait below ends with the answer for "late.txt" and
    // not with this one.
    late = nullptr;
    view.executeJavaScript("document.forms[0].submit()");
    ASSERT_TRUE(waitFor([&] { return late; }));
    // Gives a premature report 300 ms to appear. Until the host has answered, "soon.txt" has to
    // stay the sole complete file.
    EXPECT_FALSE(waitFor([&] { return complete.size() > 1; }, 300)) << "reported too early";
    late->continueDownload(folder.filePath("late.txt"), false);
    EXPECT_TRUE(waitFor([&] { return complete.contains(folder.filePath("late.txt")); }));
    // The form's data is in the file, so the download kept the answer to the original request.
    EXPECT_EQ(support::contentOf(folder.filePath("late.txt")), "a=1");
    // Neither the dropped answer nor the released one has left a file.
    EXPECT_EQ(QDir(folder.path()).entryList(QDir::Files), QStringList({"late.txt", "soon.txt"}));
}

// A download whose end is noted. The server sends "/film" slowly.
class DownloadTest : public PageUseTest
{
protected:
    DownloadTest()
    {
        QObject::connect(&view, &KxWebViewContainer::beforeDownload, &view,
                         [&](const KxWebViewDownloadItem&, const QString&,
                             const QSharedPointer<KxWebViewBeforeDownloadCallback>& answer) {
                             // The number is raised before it is used, so names begin with "1" and
                             // asked equals the number of the latest file.
                             answer->continueDownload(folder.filePath(QString::number(++asked)), false);
                         });
        QObject::connect(
            &view, &KxWebViewContainer::downloadUpdated, &view, [&](const KxWebViewDownloadItem& item) {
                // Updates during the transfer are skipped. A download that has stopped is
                // complete, cancelled or, if it is neither, failed.
                if (!item.isInProgress)
                    end = item.isComplete ? "complete" : item.isCanceled ? "cancelled" : "failed";
            });
        local.on("GET", "/film", "", [](const servers::Request&) {
            constexpr int size = 2'000'000;
            return servers::Answer{200, QByteArray(size, 'a'), "application/octet-stream", {}, size};
        });
    }

    const QTemporaryDir folder;
    int asked = 0;
    QString end;
};

TEST_F(DownloadTest, FailsSoonIfTheServerCantMakeTheFileButNotIfItIsBusyForAMoment)
{
    open("<p>files");
    // The request being answered is already counted. With 2 refusals, requests 1 and 2 get status
    // 503 and the third gets the file. With 3, the third is refused too and the download fails.
    // Either way three requests are made and no fourth.
    for (const std::size_t refusalCount : {2u, 3u}) {
        const QString path = "/export" + QString::number(refusalCount);
        local.on("GET", path, "", [=](const servers::Request&) {
            return local.requests(path).size() <= refusalCount
                       ? servers::Answer{503}
                       : servers::Answer{200, "content", "application/octet-stream"};
        });
        // The result of the first round would otherwise end the second wait at once.
        end.clear();
        view.startDownload(local.url(path, "http"));
        EXPECT_TRUE(waitFor([&] { return !end.isEmpty(); }));
        EXPECT_EQ(end, refusalCount == 2 ? "complete" : "failed");
        EXPECT_EQ(local.requests(path).size(), 3u);
    }
}

TEST_F(DownloadTest, CanBeCancelledIfItsWindowWasOpenedForIt)
{
    // Cancels at the first update. The fixture's own slot still receives the later updates and
    // notes the end.
    QObject::connect(&view, &KxWebViewContainer::downloadUpdated, &view,
                     [](const KxWebViewDownloadItem&,
                        const QSharedPointer<KxWebViewDownloadItemCallback>& control) { control->cancel(); });
    view.setPopupPolicy(KxWebViewPopup_Open);
    open("<p>files");
    // The new window has nothing to show but the download. Its updates are reported by the view
    // whose page opened it.
    view.executeJavaScript("open('/film')");
    EXPECT_TRUE(waitFor([&] { return !end.isEmpty(); }));
    EXPECT_EQ(end, "cancelled");
}

TEST_F(DownloadTest, LeavesNoEmptyWindow)
{
    // Counts the engine's top-level windows, either the visible or the hidden ones. A window can
    // exist without being shown, and the test tells these cases apart.
    const auto windowCount = [](bool isVisible) {
        const QWidgetList widgets = QApplication::topLevelWidgets();
        return std::count_if(widgets.begin(), widgets.end(), [&](const QWidget* widget) {
            return widget->inherits("webengine::View") && widget->isVisible() == isVisible;
        });
    };
    view.setPopupPolicy(KxWebViewPopup_Open);
    open("<p>files");
    view.executeJavaScript("open('/film')");
    ASSERT_TRUE(waitFor([&] { return asked == 1; }));
    // While the file is on its way, the window that was opened for it stays hidden.
    EXPECT_EQ(windowCount(true), 0);
    EXPECT_TRUE(waitFor([&] { return !end.isEmpty(); }));
    EXPECT_EQ(end, "complete");
    // After the download the hidden window has to go too, or each download would leave one behind.
    EXPECT_TRUE(waitFor([&] { return windowCount(false) == 0; }));

    // A page that follows in the same window is shown.
    end.clear();
    // The name lets the next open() reach the same window instead of making another one.
    view.executeJavaScript("open('/film', 'shared')");
    ASSERT_TRUE(waitFor([&] { return asked == 2; }));
    EXPECT_EQ(windowCount(true), 0);
    page("/films", "<title>films</title>");
    view.executeJavaScript("open('/films', 'shared')");
    // The window has been kept hidden for the download. It has to appear once it has a page.
    EXPECT_TRUE(waitFor([&] { return windowCount(true) == 1; }));
    EXPECT_TRUE(waitFor([&] { return !end.isEmpty(); }));
    // The end of the download must not close a window that shows a page by now.
    EXPECT_EQ(windowCount(true), 1);
}

TEST_F(DownloadTest, ArrivesOnceIfAFormRequestsItInANewWindowAndThePageIsBusy)
{
    local.on("POST", "/export", "", [](const servers::Request& request) {
        return servers::Answer{200, request.body, "application/octet-stream"};
    });
    view.setPopupPolicy(KxWebViewPopup_Open);
    open("<form method=post target=_blank action=/export><input name=a value=1></form>");
    // Submits the form and then blocks the page's script for a second, starting right after the
    // submission. The download has to get through without the page's help. The file's content must
    // be the form's data, so a repeated request without that data wouldn't pass.
    const auto arrives = [&](const QString& name) {
        view.executeJavaScript(
            "document.forms[0].submit();"
            "setTimeout(() => { for (const start = Date.now(); Date.now() < start + 1000;); })");
        return waitFor([&] { return support::contentOf(folder.filePath(name)) == "a=1"; });
    };
    EXPECT_TRUE(arrives("1"));

    // From here on the host takes the new window itself. The name hides the fixture's window
    // within this test.
    std::unique_ptr<KxWebViewContainer> window;
    QObject::connect(&view, &KxWebViewContainer::checkIsNewBrowserWindowCreated, &view,
                     [](bool& isWanted) { isWanted = true; });
    QObject::connect(&view, &KxWebViewContainer::newBrowserWindowCreated, &view,
                     [&](int, KxWebViewContainer* container) {
                         // The container passes into the test's ownership. Its downloads are
                         // reported by itself and no longer by the opener, hence the second slot
                         // and the different file name.
                         window.reset(container);
                         QObject::connect(container, &KxWebViewContainer::beforeDownload, container,
                                          [&](const KxWebViewDownloadItem&, const QString&,
                                              const QSharedPointer<KxWebViewBeforeDownloadCallback>& answer) {
                                              answer->continueDownload(folder.filePath("window's"), false);
                                          });
                     });
    EXPECT_TRUE(arrives("window's"));
    // One request for each of the two submissions, so no form was sent twice.
    EXPECT_EQ(local.requests("/export").size(), 2u);
}

TEST_F(DownloadTest, ArrivesEvenIfAnotherOneInItsWindowHasEndedMeanwhile)
{
    std::promise<void> filmEnd;
    // Holds the answer back until the test allows it, while the test goes on in its own thread.
    // The shared future can be copied together with the handler.
    local.on("GET", "/song", "", [hasEnded = filmEnd.get_future().share()](const servers::Request&) {
        hasEnded.wait();
        return servers::Answer{200, "song", "application/octet-stream"};
    });
    view.setPopupPolicy(KxWebViewPopup_Open);
    open("<p>files");
    view.executeJavaScript("open('/film', 'shared')");
    ASSERT_TRUE(waitFor([&] { return asked == 1; }));
    view.executeJavaScript("open('/song', 'shared')");
    // Both conditions are needed: the film has ended and the song has been requested but not
    // answered. Then the window has a download under way whose predecessor is finished.
    ASSERT_TRUE(waitFor([&] { return !end.isEmpty() && !local.requests("/song").empty(); }));
    filmEnd.set_value();
    // The second file has the four bytes of "song". The end can't be used here, because the film
    // has already set it.
    EXPECT_TRUE(waitFor([&] { return QFileInfo(folder.filePath("2")).size() == 4; }));
}

TEST_F(DownloadTest, GoesOnWhenItsWindowIsClosed)
{
    view.setPopupPolicy(KxWebViewPopup_Open);
    open("<p>files");
    // The window has a page of its own, whose script starts the download by clicking its link.
    page("/films", "<title>films</title><a id=a href=/film></a><script>a.click()</script>");
    const auto closeWindow = [] {
        for (QWidget* const widget : QApplication::topLevelWidgets()) {
            if (widget->windowTitle() == "films")
                return widget->close();
        }
        return false;
    };
    view.executeJavaScript("open('/films')");
    // The order of the conditions matters: the window is closed after the host has been asked for
    // the file. As long as no window has the title, closeWindow() returns false and the wait tries
    // again.
    ASSERT_TRUE(waitFor([&] { return asked == 1 && closeWindow(); }));
    EXPECT_TRUE(waitFor([&] { return !end.isEmpty(); }));
    EXPECT_EQ(end, "complete");

    // The program can end before the file has arrived.
    view.executeJavaScript("open('/films')");
    // The test ends right here, so the fixture is taken down with a download still running.
    EXPECT_TRUE(waitFor([&] { return asked == 2 && closeWindow(); }));
}

// A download whose server breaks the first connection and then can't be reached.
class LostDownloadTest : public DownloadTest
{
protected:
    LostDownloadTest()
    {
        QObject::connect(&server, &QTcpServer::newConnection, &server, [&] {
            QTcpSocket* const socket = server.nextPendingConnection();
            QObject::connect(socket, &QTcpSocket::readyRead, socket, [&, socket] {
                socket->readAll();
                if (isBusy) {
                    // The first request is told that the server is busy. Later ones get no answer
                    // while their connection stays open.
                    if (!std::exchange(isSilent, true))
                        socket->write("HTTP/1.1 503 Busy\r\nContent-Length: 0\r\n\r\n");
                    return;
                }
                // The socket is the timer's context, so nothing is written if it has been deleted
                // before the delay is over.
                QTimer::singleShot(delay, socket, [&, socket] {
                    socket->write("HTTP/1.1 200 OK\r\nContent-Type: " + type +
                                  "\r\nContent-Length: 6\r\n\r\n");
                    // The header promises six bytes. The first connection gets three of them and
                    // is then closed, which makes the file incomplete. Later connections get all
                    // six.
                    socket->write(hasBroken ? "a film" : "a f");
                    socket->disconnectFromHost();
                    // Runs once, after the first answer. The server stops listening, so new
                    // attempts fail until a test calls listen() again.
                    if (!std::exchange(hasBroken, true))
                        server.close();
                });
            });
        });
    }
    void download()
    {
        open("<p>films");
        ASSERT_TRUE(server.listen(QHostAddress::LocalHost));
        // The system has chosen a free port. It is kept because the server has to return at the
        // same address.
        port = server.serverPort();
        view.startDownload(QStringLiteral("http://127.0.0.1:%1/film.bin").arg(port));
    }

    QTcpServer server;
    quint16 port = 0;
    QByteArray type = "application/octet-stream";
    bool hasBroken = false;
    bool isBusy = false; // refuses one request and doesn't answer the others
    bool isSilent = false;
    int delay = 0; // of the server's answers, in milliseconds
};

using LostDownloadSlow = LostDownloadTest;

TEST_F(LostDownloadTest, ContinuesWhenTheServerIsBack)
{
    download();
    // From this moment the server is unreachable. Listening again any earlier would fail, since
    // the server would still be listening.
    ASSERT_TRUE(waitFor([&] { return hasBroken; }));
    // Meanwhile, the engine gives up.
    EXPECT_FALSE(waitFor([&] { return !end.isEmpty(); }, 1500));
    type = "text/plain"; // as if the engine had found out the type of the file's beginning
    // The server doesn't resume but sends the whole file again with status 200. The result must
    // still be "a film", without the first three bytes twice.
    ASSERT_TRUE(server.listen(QHostAddress::LocalHost, port));
    EXPECT_TRUE(waitFor([&] { return !end.isEmpty(); }));
    EXPECT_EQ(end, "complete");
    // The continuation is part of the same download, so the host isn't asked for a second path.
    EXPECT_EQ(asked, 1);
    EXPECT_EQ(support::contentOf(folder.filePath("1")), "a film");
}

TEST_F(LostDownloadTest, FailsIfAPageArrivesInPlaceOfTheFile)
{
    download();
    ASSERT_TRUE(waitFor([&] { return hasBroken; }));
    // The first connection announced a binary file. An HTML page in its place is not the rest of
    // that file, so the download fails and leaves nothing on the disk.
    type = "text/html"; // as a server answers if a form's data is missing
    ASSERT_TRUE(server.listen(QHostAddress::LocalHost, port));
    EXPECT_TRUE(waitFor([&] { return !end.isEmpty(); }));
    EXPECT_EQ(end, "failed");
    EXPECT_FALSE(QFile::exists(folder.filePath("1")));
}

TEST_F(LostDownloadSlow, FailsIfTheServerStaysAway)
{
    download();
    // The server never listens again. The download has to give up by itself within the time that
    // waitFor() allows.
    EXPECT_TRUE(waitFor([&] { return !end.isEmpty(); }));
    EXPECT_EQ(end, "failed");
}

TEST_F(LostDownloadSlow, ContinuesIfTheServerIsBackLateAndNeedsAMoment)
{
    download();
    ASSERT_TRUE(waitFor([&] { return hasBroken; }));
    // For 27 seconds the server is away and no end may be reported. Then it needs another 5
    // seconds for its answer, and the download must still wait for it.
    EXPECT_FALSE(waitFor([&] { return !end.isEmpty(); }, 27'000));
    delay = 5000;
    ASSERT_TRUE(server.listen(QHostAddress::LocalHost, port));
    EXPECT_TRUE(waitFor([&] { return !end.isEmpty(); }));
    EXPECT_EQ(end, "complete");
}

TEST_F(LostDownloadSlow, FailsIfTheServerIsBackButNeverAnswers)
{
    download();
    ASSERT_TRUE(waitFor([&] { return hasBroken; }));
    // Has to be set before the server listens, so that the first request is already refused. After
    // that refusal the requests stay unanswered, and the download must not wait for them forever.
    isBusy = true;
    ASSERT_TRUE(server.listen(QHostAddress::LocalHost, port));
    EXPECT_TRUE(waitFor([&] { return !end.isEmpty(); }));
    EXPECT_EQ(end, "failed");
}

TEST_F(PageUseTest, FilesOfTheSameNameAreDownloadedSideBySide)
{
    // Large enough that the second download begins before the first one ends.
    constexpr int size = 20'000'000;
    for (const char* letter : {"a", "b", "c"}) {
        local.on("GET", QString("/%1/bill.txt").arg(letter), "", [letter](const servers::Request&) {
            return servers::Answer{200, QByteArray(size, *letter), "application/octet-stream"};
        });
    }
    QObject::connect(&view, &KxWebViewContainer::beforeDownload, &view,
                     [](const KxWebViewDownloadItem&, const QString&,
                        const QSharedPointer<KxWebViewBeforeDownloadCallback>& answer) {
                         // The empty path leaves the choice of the place to the view. All three
                         // files have the same name, so it has to find a different path for each,
                         // even while the others are still being written.
                         answer->continueDownload("", false);
                     });
    QStringList complete;
    QObject::connect(&view, &KxWebViewContainer::downloadUpdated, &view,
                     [&](const KxWebViewDownloadItem& item) {
                         if (item.isComplete)
                             complete << item.fullPath;
                     });
    open("<p>bills");
    for (const char* letter : {"a", "b", "c"})
        view.startDownload(local.url(QString("/%1/bill.txt").arg(letter), "http"));
    ASSERT_TRUE(waitFor([&] { return complete.size() == 3; }));
    QByteArray letters;
    for (const QString& path : complete) {
        const QByteArray content = support::contentOf(path);
        // Every byte must equal the first one. If two downloads wrote to the same file, letters
        // would be mixed or the size would be wrong.
        EXPECT_EQ(content.count(content[0]), size) << qPrintable(path);
        letters += content[0];
    }
    // The downloads can end in any order, so the letters are sorted before the comparison.
    std::sort(letters.begin(), letters.end());
    EXPECT_EQ(letters, "abc") << qPrintable(complete.join('\n'));
}

TEST_F(PageUseTest, IsPrintedToFiles)
{
    open("<p style='background: linear-gradient(red, blue)'>Hello");
    const QTemporaryDir folder;
    QMap<QString, bool> printed;
    const auto note = [&](const QString& path, bool ok) { printed[path] = ok; };
    const QString fine = folder.filePath("page.pdf");
    const QString impossible = folder.filePath("none/page.pdf");
    // The calls return before the files exist. Results arrive through the callback, which notes
    // them by path because their order isn't fixed.
    view.printToPDF({}, fine, note);
    view.printToPDF({}, impossible, note);
    EXPECT_TRUE(waitFor([&] { return printed.size() == 2; }));
    EXPECT_TRUE(printed[fine]);
    // The folder "none" doesn't exist. The failure has to be reported as false and not left
    // without an answer.
    EXPECT_FALSE(printed[impossible]);
    EXPECT_TRUE(support::contentOf(fine).startsWith("%PDF"));

    KxWebViewPrintToPDFSettings settings;
    settings.printsBackgrounds = false;
    const QString plain = folder.filePath("plain.pdf");
    view.printToPDF(settings, plain, note);
    EXPECT_TRUE(waitFor([&] { return printed[plain]; }));
    // The gradient is written to the PDF as a shading. It tells whether backgrounds were printed
    // without a look at the pixels.
    EXPECT_TRUE(support::contentOf(fine).contains("/Shading"));
    EXPECT_FALSE(support::contentOf(plain).contains("/Shading"));
}

TEST_F(PageUseTest, FindsTextForwardsAndBackwards)
{
    open("<p>one two One two one");
    QStringList results;
    QObject::connect(&view, &KxWebViewContainer::findResultUpdated, &view,
                     [&](int id, int count, const QRect&, int current, bool isFinal) {
                         // The engine also reports preliminary counts during a search. These are
                         // skipped, so the first entry is the definite result.
                         if (isFinal)
                             results << QStringLiteral("%1: %2 of %3").arg(id).arg(current).arg(count);
                     });
    const auto find = [&](int id, const QString& text, bool forward, bool matchCase, bool next) {
        results.clear();
        view.findText(id, text, forward, matchCase, next);
        EXPECT_TRUE(waitFor([&] { return !results.isEmpty(); }));
        return results.value(0);
    };
    // Without regard to case there are three matches: "one", "One" and "one". The search starts at
    // the first, goes on to the second and then back to the first.
    EXPECT_EQ(find(1, "one", true, false, false), "1: 1 of 3");
    EXPECT_EQ(find(1, "one", true, false, true), "1: 2 of 3");
    EXPECT_EQ(find(1, "one", false, false, true), "1: 1 of 3");
    // With regard to case "One" drops out and two matches are left. The search continues from the
    // first "one", where the last search stopped, and so reaches the second of two.
    EXPECT_EQ(find(2, "one", true, true, false), "2: 2 of 2") << "it begins at the last result";
    EXPECT_EQ(find(3, "three", true, false, false), "3: 0 of 0");
    view.stopFinding(true);
}

TEST_F(PageUseTest, HostsChangeTheMenuOrShowTheirOwn)
{
    view.enableContextMenu();
    KxWebViewContextParams place;
    QList<int> commands;
    QObject::connect(&view, &KxWebViewContainer::beforeContextMenu, &view,
                     [&](const KxWebViewContextParams& parameters, KxWebViewContextModel& model) {
                         place = parameters;
                         EXPECT_FALSE(model.entries.isEmpty());
                         // Replaces the whole prepared menu with one entry of the host. The model
                         // can be changed during the signal, and the menu is built from what
                         // remains.
                         model.clear();
                         model.entries.append({1000, "Mine", true});
                     });
    QObject::connect(&view, &KxWebViewContainer::contextMenuCommand, &view,
                     [&](const KxWebViewContextParams&, int command, int, bool& isHandled) {
                         commands << command;
                         isHandled = true;
                     });
    open("<a href='http://a.example/' style='display:block;height:200px'>a</a>");
    click(Qt::RightButton);
    QMenu* menu = nullptr;
    ASSERT_TRUE(waitFor([&] { return (menu = qobject_cast<QMenu*>(QApplication::activePopupWidget())); }));
    EXPECT_EQ(place.linkUrl, "http://a.example/");
    ASSERT_EQ(menu->actions().size(), 1);
    EXPECT_EQ(menu->actions()[0]->text(), "Mine");
    // Triggered directly and not by a click. The command's number has to arrive at
    // contextMenuCommand.
    menu->actions()[0]->trigger();
    menu->close();
    EXPECT_EQ(commands, QList<int>{1000});

    KxWebViewContextCallback answer;
    QObject::connect(&view, &KxWebViewContainer::runContextMenu, &view,
                     [&](const KxWebViewContextParams&, KxWebViewContextModel&,
                         KxWebViewContextCallback& callback) { answer.swap(callback); });
    click(Qt::RightButton);
    ASSERT_TRUE(waitFor([&] { return bool(answer); }));
    EXPECT_FALSE(QApplication::activePopupWidget());
    // The host answers later with the number of the chosen command. The following answer of -1
    // adds no command, as the list still ends with 7.
    answer(7);
    answer(-1);
    EXPECT_EQ(commands, (QList<int>{1000, 7}));
}

TEST_F(PageUseTest, FillsTheScreenWhenThePageWantsIt)
{
    QList<bool> changes;
    QObject::connect(&view, &KxWebViewContainer::fullScreenModeChange, &view,
                     [&](bool on) { changes << on; });
    // The title shows when the page has been notified of the change. An earlier click would request the same
    // again.
    open("<body style='height:200px' onclick='document.fullscreenElement ? document.exitFullscreen() : "
         "document.documentElement.requestFullscreen()'><script>document.onfullscreenchange = () => "
         "document.title = document.fullscreenElement ? 'full' : 'small'</script>");
    click(Qt::LeftButton);
    EXPECT_TRUE(waitFor([&] { return window.isFullScreen() && changes == QList<bool>{true}; }));
    EXPECT_TRUE(view.isFullScreen());
    EXPECT_TRUE(hasTitle("full"));
    // For the engine, calls of the program are dialogs, which end a page's full screen.
    view.executeJavaScript("cefQuery({request: '{}'});"
                           "setTimeout(() => document.title += document.fullscreenElement ? '!' : '?', 500)");
    // The half second gives the engine time to leave full screen after the call. An exclamation
    // mark means that the page is still in full screen, a question mark that it isn't.
    EXPECT_TRUE(hasTitle("full!"));
    // Leaving and calling the program at once must not cancel each other: the window has to return
    // to its size, with one change reported.
    view.executeJavaScript("document.exitFullscreen(); cefQuery({request: '{}'})");
    EXPECT_TRUE(waitFor([&] { return !window.isFullScreen() && changes.size() == 2; }));
    EXPECT_FALSE(view.isFullScreen());
    EXPECT_TRUE(hasTitle("small"));

    // Escape ends full screen even if the page handles the key.
    view.executeJavaScript("document.onkeydown = event => {"
                           "event.preventDefault(); document.documentElement.requestFullscreen() }");
    click(Qt::LeftButton);
    EXPECT_TRUE(waitFor([&] { return window.isFullScreen(); }));
    EXPECT_TRUE(hasTitle("full"));
    // The page's handler prevents the default and asks for full screen again. The window has to
    // leave it all the same, so that the user can't be held there.
    support::press(drawing(view), Qt::Key_Escape);
    EXPECT_TRUE(waitFor([&] { return !window.isFullScreen(); }));
    EXPECT_TRUE(hasTitle("small"));
    // The page can also call the program for it.
    KxWebViewAsynJSObject object(nullptr, &view);
    // Receives the page's calls to the program, which the script below uses to ask for full
    // screen.
    view.setJavaScriptObject(&object);
    view.executeJavaScript(
        "document.onkeydown = event => document.title = event.key; document.body.onclick = "
        "() => cefQuery({request: 'jsAsynCall(\"' + JSON.stringify({callback: 'hear', method: "
        "'common.webview.setFullScreen', params: {fullScreen: true}}) + '\")'}); document.title = 'ready'");
    // Shows that the script has run and its handlers are in place before the click.
    EXPECT_TRUE(hasTitle("ready"));
    click(Qt::LeftButton);
    EXPECT_TRUE(waitFor([&] { return window.isFullScreen(); }));
    support::press(drawing(view), Qt::Key_Escape);
    EXPECT_TRUE(waitFor([&] { return !window.isFullScreen(); }));
    // The program's own full screen isn't for the page's keys to end.
    view.fullScreen(true);
    // Here the host itself turned on full screen. Escape is passed on to the page, whose handler
    // writes it into the title, and the window stays as it is.
    support::press(drawing(view), Qt::Key_Escape);
    EXPECT_TRUE(hasTitle("Escape"));
    EXPECT_TRUE(window.isFullScreen());
    view.fullScreen(false);
    // Sets a known beginning for the counts below, whatever the calls above have reported. The
    // next changes are the third, fourth and fifth.
    changes = {true, false};
    view.executeJavaScript("document.body.onclick = () => document.documentElement.requestFullscreen();"
                           "document.title = 'next'");
    EXPECT_TRUE(hasTitle("next"));
    // A window that was full screen before the page stays so.
    window.showFullScreen();
    click(Qt::LeftButton);
    EXPECT_TRUE(waitFor([&] { return changes.size() == 3; }));
    EXPECT_TRUE(view.isFullScreen());
    EXPECT_TRUE(hasTitle("full"));
    view.executeJavaScript("document.exitFullscreen()");
    EXPECT_TRUE(waitFor([&] { return changes.size() == 4; }));
    EXPECT_TRUE(hasTitle("small"));
    // Leaving ends the page's full screen but not the window's, which was there before. The view
    // therefore says false while the window still says true.
    EXPECT_TRUE(window.isFullScreen());
    EXPECT_FALSE(view.isFullScreen());
    window.showNormal();

    // The host now handles the change itself. The view reports it and counts as full screen, but
    // the window isn't touched.
    view.interceptFullScreenModeChange(true);
    click(Qt::LeftButton);
    EXPECT_TRUE(waitFor([&] { return changes.size() == 5; }));
    EXPECT_TRUE(view.isFullScreen());
    EXPECT_FALSE(window.isFullScreen());
}

TEST_F(PageUseTest, ReadsAFolderOnlyIfTheUserAgrees)
{
    open("<body style='height:200px' onclick='input.click()'><input id='input' type='file' webkitdirectory "
         "hidden onchange='document.title = input.files[0].name'>");
    const QTemporaryDir home;
    support::writeFile(home.filePath("private/letter"), "secret");
    support::writeFile(home.filePath("pictures/sun"), "picture");
    QString folder;
    QTimer user;
    // Plays a user who acts every 50 ms. If a file dialog is open, it enters the folder and
    // accepts. If no dialog is open, it clicks the page to bring one up. Any other dialog, such as
    // the question about the folder, is left to the AnsweringUser.
    user.callOnTimeout([&] {
        if (auto* const dialog = qobject_cast<QFileDialog*>(QApplication::activeModalWidget())) {
            // The folder is read anew at each tick, so the test can change it while the timer
            // runs.
            dialog->findChild<QLineEdit*>("fileNameEdit")->setText(home.filePath(folder));
            // Called by name because accept() is protected in QFileDialog.
            QMetaObject::invokeMethod(dialog, "accept");
        } else if (!QApplication::activeModalWidget()) {
            click(Qt::LeftButton);
        }
    });
    user.start(50);
    folder = "private";
    {
        // The block ends this user's life before the willing one is created, so that the two don't
        // answer the same question.
        support::AnsweringUser unwilling(QMessageBox::NoRole);
        EXPECT_TRUE(waitFor([&] { return !unwilling.questions.isEmpty(); }));
        // The question has to name the folder, or the user couldn't know what he agrees to.
        EXPECT_TRUE(unwilling.questions.value(0).contains(home.filePath(folder)))
            << qPrintable(unwilling.questions.value(0));
    }
    folder = "pictures";
    const support::AnsweringUser willing(QMessageBox::YesRole);
    // The page has received the files of the second folder. The refused one must not show up, or
    // the title would be "letter".
    EXPECT_TRUE(hasTitle("sun"));
}

TEST_F(PageUseTest, GetsTheCameraOnlyWhenTheHostSaysSo)
{
    int request = -1;
    QObject::connect(&view, &KxWebViewContainer::requestMediaAccessPermission, &view,
                     [&](bool isMainFrame, qint64, const QString&, uint permissions, int id) {
                         EXPECT_TRUE(isMainFrame);
                         EXPECT_EQ(permissions, 2u);
                         request = id;
                     });
    const QString html = "<script>navigator.mediaDevices.getUserMedia({video: true}).then("
                         "() => document.title = 'seen', e => document.title = e.name)</script>";
    open(html);
    EXPECT_TRUE(hasTitle("NotAllowedError"));
    // Media permissions aren't enabled yet, so the request is refused without a signal to the
    // host.
    EXPECT_EQ(request, -1) << "nobody was to be asked";
    view.enableMediaPermissions(true);
    for (const bool isAllowed : {false, true}) {
        // Makes the wait below depend on the request of this round's page.
        request = -1;
        open(html);
        EXPECT_TRUE(waitFor([&] { return request >= 0; }));
        EXPECT_TRUE(view.setMediaPermissions(request, isAllowed, 2));
        // Each request can be answered once. The second answer returns false and doesn't change
        // the first, as the title shows after a refusal.
        EXPECT_FALSE(view.setMediaPermissions(request, true, 2)) << "that is answered";
        EXPECT_TRUE(hasTitle(isAllowed ? "seen" : "NotAllowedError"));
    }
    view.enableAllMediaPermissions(true);
    request = -1;
    open(html);
    EXPECT_TRUE(hasTitle("seen"));
    // With all permissions enabled the page gets the camera and the host isn't asked.
    EXPECT_EQ(request, -1);
}

TEST_F(PageUseTest, HostsSeeThatTheWindowIsDragged)
{
    // A strip of 400 by 40 pixels at the top of the page. The press at 50, 20 lies inside it.
    view.addDragArea({0, 0, 400, 40});
    open("<title>page</title>");
    KxAbstractWebViewContainer* const engine = view.getPrivate();
    QWidget* const drawing = view.getWebView()->findChild<QWidget*>("KxCefWebView")->focusProxy();
    const auto send = [&](QEvent::Type type, const QPoint& position, Qt::MouseButtons buttons) {
        // A move has no button of its own, just those that are held down, which are passed
        // separately. At the release no button is held any more.
        QMouseEvent event(type, position, drawing->mapToGlobal(position),
                          type == QEvent::MouseMove ? Qt::NoButton : Qt::LeftButton, buttons, {});
        QApplication::sendEvent(drawing, &event);
    };
    send(QEvent::MouseButtonPress, {50, 20}, Qt::LeftButton);
    // Pressing alone isn't dragging yet. It takes a movement, here from 50, 20 to 55, 25, which
    // gives the distance of 5, 5.
    EXPECT_FALSE(engine->isDragging());
    send(QEvent::MouseMove, {55, 25}, Qt::LeftButton);
    EXPECT_TRUE(waitFor([&] { return engine->isDragging(); }));
    EXPECT_EQ(engine->deltaDragPos(), QPoint(5, 5));
    send(QEvent::MouseButtonRelease, {55, 25}, Qt::NoButton);
    EXPECT_TRUE(waitFor([&] { return !engine->isDragging(); }));
}

TEST_F(PageUseTest, HostsHearOfErrorsThatScriptsDontCatch)
{
    QList<KxWebViewJavaScriptException> errors;
    QObject::connect(&view, &KxWebViewContainer::javascriptException, &view,
                     [&](const KxWebViewJavaScriptException& error) { errors << error; });
    open("<script>try { throw Error('caught') } catch (error) {}\nthrow Error('a \"b\"')</script>");
    ASSERT_TRUE(waitFor([&] { return !errors.isEmpty(); }));
    EXPECT_EQ(errors.size(), 1);
    EXPECT_EQ(errors[0].message, "Uncaught Error: a \"b\"");
    EXPECT_EQ(errors[0].source, view.getMainFrameLoadedUrl().toString());
    EXPECT_EQ(errors[0].line, 2);
    EXPECT_EQ(errors[0].column, 1);
}

TEST_F(PageUseTest, HostsTakeLinksForTabsAndSizeTheWindowsOfOthers)
{
    const QString other =
        page("/other",
             "<title>other</title><a id=a href='data:,text' download='text'></a><script>a.click()</script>");
    view.setPopupPolicy(KxWebViewPopup_Open);
    view.setPopupWinPresetSize({321, 234});
    int downloads = 0;
    QObject::connect(&view, &KxWebViewContainer::beforeDownload, &view, [&] { ++downloads; });
    QString tab;
    QObject::connect(&view, &KxWebViewContainer::openURLFromTab, &view,
                     [&](const KxWebViewOpenURLContext& context, bool& isHandled) {
                         tab = context.url;
                         isHandled = true;
                     });
    // Finds the window by its title, so it returns null until the page has loaded and again after
    // the window is closed.
    const auto opened = [&]() -> QWidget* {
        for (QWidget* widget : QApplication::topLevelWidgets()) {
            if (widget != &window && widget->isVisible() && widget->windowTitle() == "other")
                return widget;
        }
        return nullptr;
    };
    open("<a href='" + other + "' target='_blank' style='position:fixed;inset:0'>other</a>");
    view.setWindowBackgroundColor(0, 0xFF, 0);
    // With the control key the link is meant for a tab. The host takes it, so no window opens.
    click(Qt::LeftButton, {50, 50}, Qt::ControlModifier);
    EXPECT_TRUE(waitFor([&] { return tab == other; })) << qPrintable(tab);
    EXPECT_FALSE(opened());

    tab.clear();
    click(Qt::LeftButton);
    ASSERT_TRUE(waitFor([&] { return opened(); }));
    EXPECT_EQ(opened()->size(), QSize(321, 234));
    // A plain click opens a window in the preset size and isn't offered as a tab.
    EXPECT_EQ(tab, "");
    EXPECT_TRUE(waitFor([&] { return downloads == 1; }));
    opened()->close();

    view.setPopupWinPresetSize({});
    click(Qt::LeftButton);
    ASSERT_TRUE(waitFor([&] { return opened(); }));
    // Without a preset the new window is as large as the one it came from.
    EXPECT_EQ(opened()->size(), window.size());
    const auto hasColor = [&](const QColor& color) {
        // Looks at one pixel away from the page's text. The window is looked up anew each time,
        // because it can be missing for a moment while it navigates.
        return waitFor([&] { return opened() && opened()->grab().toImage().pixelColor(200, 150) == color; });
    };
    EXPECT_TRUE(hasColor(Qt::green));
    opened()->close();

    // Another site's page can be written for white. The user can come back from there, for example after a
    // payment.
    const QString elsewhere = QString(other).replace("localhost", "127.0.0.1");
    // The window starts empty and goes to the page after 100 ms. The variable is global, so that
    // the later scripts can send the same window elsewhere.
    view.executeJavaScript("shop = open(''); setTimeout(() => shop.location = '" + other + "', 100)");
    ASSERT_TRUE(waitFor([&] { return opened(); }));
    EXPECT_TRUE(hasColor(Qt::green));
    view.executeJavaScript("shop.location = '" + elsewhere + "'");
    EXPECT_TRUE(hasColor(Qt::white));
    view.executeJavaScript("shop.location = '" + other + "'");
    EXPECT_TRUE(hasColor(Qt::green));
    opened()->close();
}

TEST_F(PageUseTest, WindowsThatPagesOpenBelongToHostsThatWantThem)
{
    view.setPopupPolicy(KxWebViewPopup_Open);
    int asked = 0;
    // Counts the questions and says yes to all of them, since the raised number is never zero.
    QObject::connect(&view, &KxWebViewContainer::checkIsNewBrowserWindowCreated, &view,
                     [&](bool& isWanted) { isWanted = ++asked; });
    open("<body onclick='window.open(`" + page("/other", "<script>document.title = !!opener</script>") +
         "`)' style='height:200px'>");
    // Counts the browsers that are registered under the first eight numbers, more than this test
    // creates.
    const auto browserCount = [] {
        int count = 0;
        for (int id = 1; id < 9; ++id)
            count += bool(corvane::GetMAVJSCore()->GetBrowserInfo(id));
        return count;
    };
    // No slot takes the first window.
    click(Qt::LeftButton);
    ASSERT_TRUE(waitFor([&] { return asked == 1; }));
    // Hides the fixture's window within this test. It has to outlive the slots below that refer to
    // it.
    std::unique_ptr<KxWebViewContainer> window;
    int windowId = 0;
    // The host wanted the window but nobody took it, so it has to be removed again. The opener's
    // browser is the one left.
    EXPECT_TRUE(waitFor([&] { return browserCount() == 1; }));

    QObject::connect(&view, &KxWebViewContainer::newBrowserWindowCreated, &view,
                     [&](int id, KxWebViewContainer* container) {
                         window.reset(container);
                         windowId = id;
                     });
    click(Qt::LeftButton);
    // The title is "true" if the page still has its opener, so the link between the two survives
    // the move into the host's container.
    ASSERT_TRUE(waitFor([&] { return window && window->title() == "true"; }));
    EXPECT_EQ(browserCount(), 2);
    EXPECT_TRUE(corvane::GetMAVJSCore()->GetBrowserInfo(windowId));
    // The host gets the window hidden and without a parent, so it can decide where to put it and
    // when to show it.
    EXPECT_FALSE(window->getWebView()->isVisible());
    EXPECT_FALSE(window->getWebView()->parent());

    // Clicks in the new window aren't reported by the view that opened it.
    QStringList clicked;
    QObject::connect(&view, &KxWebViewContainer::chromeWidgetWinMessage, [&] { clicked << "opener"; });
    QObject::connect(window.get(), &KxWebViewContainer::chromeWidgetWinMessage, [&] { clicked << "window"; });
    window->getWebView()->show();
    click(*window, Qt::LeftButton, {50, 50}, {});
    EXPECT_TRUE(waitFor([&] { return clicked.size() == 2; }));
    // One click is reported in two messages, and both come from the container that was clicked.
    EXPECT_EQ(clicked, QStringList({"window", "window"}));

    // The new window's later browsers aren't reported by that view, either.
    window->executeJavaScript("close()");
    ASSERT_TRUE(waitFor([&] { return !window->isBrowserCreated(); }));
    // Removes every slot from the signal. The new browser below belongs to a container that exists
    // already, so no further window is to be announced.
    QObject::disconnect(&view, &KxWebViewContainer::newBrowserWindowCreated, nullptr, nullptr);
    window->createBrowser(page("/next", "<title>next</title>"));
    EXPECT_TRUE(waitFor([&] { return window->title() == "next"; }));
}

TEST_F(PageUseTest, CrashedPagesCanBeReloadedOrClosed)
{
    open("<title>page</title>");
    // Returns the view that replaces a crashed page, or null while it is hidden or hasn't been
    // created.
    const auto exception = [&]() -> KCefBrowserExceptionView* {
        auto* const shown = view.getWebView()->findChild<KCefBrowserExceptionView*>();
        return shown && shown->isVisible() ? shown : nullptr;
    };
    view.showExceptionClose(true);
    // An address of the engine that ends the process of the page, as a crash would.
    view.loadURL(QUrl("chrome://kill"));
    ASSERT_TRUE(waitFor([&] { return exception(); }));
    EXPECT_EQ(exception()->geometry(), view.getWebView()->rect());
    int closings = 0;
    QObject::connect(view.getPrivate(), &KxAbstractWebViewContainer::exceptionViewClose, [&] { ++closings; });
    QList<QPushButton*> buttons = exception()->findChildren<QPushButton*>();
    ASSERT_EQ(buttons.size(), 2);
    // With the close button enabled there are two buttons: the first reloads, the second asks the
    // host to close.
    buttons[1]->click();
    EXPECT_EQ(closings, 1);
    bool isLoaded = false;
    QObject::connect(&view, &KxWebViewContainer::loadFinished, [&](bool ok) { isLoaded = ok; });
    buttons[0]->click();
    EXPECT_TRUE(waitFor([&] { return isLoaded; }));
    // The message disappears as soon as there is a page again. The buttons are used again below,
    // so the same view has to serve later crashes.
    EXPECT_FALSE(exception());
    EXPECT_TRUE(hasTitle("page"));

    // An order isn't sent twice.
    std::atomic_int orders = 0;
    // The same address answers a plain request with "order" and a form with "ordered", so the
    // title tells how the page was requested.
    page("/order", "<title>order</title>");
    local.on("POST", "/order", "", [&](const servers::Request&) {
        ++orders;
        return servers::Answer{200, "<title>ordered</title>", "text/html"};
    });
    open("<form method=post action=/order></form><script>document.forms[0].submit()</script>");
    EXPECT_TRUE(hasTitle("ordered"));
    // A download leaves the page.
    std::atomic_bool hasInvoice = false;
    local.on("GET", "/invoice", "", [&](const servers::Request&) {
        hasInvoice = true;
        return servers::Answer{200, "content", "application/octet-stream"};
    });
    view.executeJavaScript("location = '/invoice'");
    // The download has become the latest navigation, but the page is still shown. A reload must
    // not ask for the invoice.
    EXPECT_TRUE(waitFor([&] { return hasInvoice.load(); }));
    view.loadURL(QUrl("chrome://kill"));
    ASSERT_TRUE(waitFor([&] { return exception(); }));
    buttons[0]->click();
    // The reload went to the page's address without the form's data. The count of orders stays at
    // 1.
    EXPECT_TRUE(hasTitle("order"));
    EXPECT_EQ(orders, 1);

    // No browser can be created after the engine's end.
    corvane::ShutdownCef();
    int failures = 0;
    QObject::connect(&view, &KxWebViewContainer::browserException, [&] { ++failures; });
    view.createBrowser("http://localhost/");
    EXPECT_TRUE(waitFor([&] { return failures == 1; }));
    ASSERT_TRUE(exception());
    buttons[0]->click();
    // Trying again reports a second failure and keeps the message on the screen.
    EXPECT_TRUE(waitFor([&] { return failures == 2; }));
    EXPECT_TRUE(exception());
}

TEST_F(PageUseTest, APageMayGoWhileItAsksWhyAnotherDidntCome)
{
    open("");
    // Becomes null when the widget is deleted, which shows that the browser is really gone.
    const QPointer<QWidget> browser = view.getWebView()->findChild<QWidget*>("KxCefWebView");
    std::promise<void> mayAnswer;
    local.on("GET", "/gone", "", [wait = mayAnswer.get_future().share()](const servers::Request& request) {
        // After the failed load the view asks for the status with HEAD. This answer is held back,
        // so the view can be deleted while the question is open.
        if (request.method == "HEAD")
            wait.wait();
        return servers::Answer{404, "<title>gone</title>", "text/html"};
    });
    view.loadURL(QUrl(local.url("/gone", "http")));
    // The first request is the load and the second the question about the status. Deleting the
    // view before the second has arrived would test something else.
    ASSERT_TRUE(waitFor([&] { return local.requests("/gone").size() == 2; }));
    delete view.getWebView();
    EXPECT_TRUE(waitFor([&] { return !browser; }));
    // Releases the handler, which otherwise would wait on. The answer comes back when the one who
    // asked no longer exists.
    mayAnswer.set_value();
}

TEST_F(PageUseTest, APageThatStaysIsntAskedForAgain)
{
    open("<title>page</title>");
    int stayed = 0;
    QStringList news;
    QObject::connect(&view, &KxWebViewContainer::pageStayed, &view, [&] { ++stayed; });
    QObject::connect(&view, &KxWebViewContainer::loadFinishedWithCode, &view,
                     [&](const QUrl& url, int code) { news << url.path() + QString::number(code); });
    // Two answers that leave the page in place: a download and a status without content.
    const std::pair<int, const char*> replies[] = {{200, "application/octet-stream"}, {204, ""}};
    for (const auto& [status, type] : replies) {
        // The names from the structured binding are copied into captures of their own, as C++17
        // doesn't allow capturing them directly.
        local.on("GET", "/file", "", [status = status, type = type](const servers::Request&) {
            return servers::Answer{status, status == 200 ? "content" : "", type};
        });
        stayed = 0;
        view.loadURL(QUrl(local.url("/file", "http")));
        EXPECT_TRUE(waitFor([&] { return stayed == 1; })) << status;
    }
    // The page that stayed is still the one from the beginning and wasn't requested a second time.
    EXPECT_EQ(local.requests("/page").size(), 1u);
    int started = 0;
    QObject::connect(&view, &KxWebViewContainer::loadStarted, &view, [&] { ++started; });
    // Many servers don't know the method with which they are asked for the status.
    local.on("GET", "/odd", "", [](const servers::Request& request) {
        return servers::Answer{request.method == "HEAD" ? 405 : 404, "<title>odd</title>", "text/html"};
    });
    view.loadURL(QUrl(local.url("/odd", "http")));
    EXPECT_TRUE(waitFor([&] { return !news.isEmpty(); }));
    // The page's own status was 404. The reported 405 is the answer to the HEAD request, and it
    // arrives once.
    EXPECT_EQ(news, QStringList("/odd405"));
    EXPECT_EQ(stayed, 1);
    EXPECT_EQ(started, 1) << "the question isn't a load";
}

TEST_F(PageUseTest, AFormCanBeAnsweredWithAnythingEvenIfTheServerDoesntTellItsStatus)
{
    open("<title>page</title><form method=post></form>");
    int stayed = 0;
    int news = 0;
    QObject::connect(&view, &KxWebViewContainer::pageStayed, &view, [&] { ++stayed; });
    QObject::connect(&view, &KxWebViewContainer::loadFinishedWithCode, &view, [&] { ++news; });
    struct Reply
    {
        int status;
        const char* type;
        int withoutData; // the status of a request without the form's data
        // The first four replies end with pageStayed, since 405 and 501 reject the request without
        // data and tell nothing about the form's own result. In the last one the request without
        // data gets 502 as well, and that is reported as a failure.
        bool isFailure;
    } const replies[] = {{200, "application/octet-stream", 405, false},
                         {204, "", 405, false},
                         {500, "text/html", 405, false},
                         {422, "text/html", 501, false},
                         {502, "text/html", 502, true}};
    for (const Reply& reply : replies) {
        local.on("GET", "/page", "",
                 [=](const servers::Request&) { return servers::Answer{reply.withoutData}; });
        local.on("POST", "/page", "", [=](const servers::Request&) {
            // The answer brings the form again, so that the next round has something to submit
            // even if the page was replaced.
            return servers::Answer{reply.status,
                                   reply.status == 204 ? "" : "<title>sent</title><form method=post></form>",
                                   reply.type};
        });
        stayed = 0;
        news = 0;
        view.executeJavaScript("document.forms[0].submit()");
        // Exactly one of the two signals has to come for each submission. The next line tells
        // which.
        EXPECT_TRUE(waitFor([&] { return stayed + news == 1; })) << reply.status;
        EXPECT_EQ(news, int(reply.isFailure)) << reply.status;
    }
}
