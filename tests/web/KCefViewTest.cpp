/*
 * Drives a KCefView, and in some tests a container, with pages from local servers or files and
 * with simulated input. Results come back through the page's title, through counters of the view's
 * signals that run on for the whole test, and through the requests the servers have seen.
 * Addresses for other programs end up in a SuiteProgram, which records them instead of starting
 * anything. Loading, clicks and answers are asynchronous, so nearly every step is polled, and
 * clicks are often repeated until one takes effect.
 */
#include "web/engine/KCefView.h"
#include "WebViewTest.h"
#include "platform/kbase/KComObject.h"
#include "platform/krt/dirs.h"
#include "services/domains/KDomainMgr.h"
#include "support/Files.h"
#include "support/Input.h"
#include "support/PageUser.h"
#include "support/ShippedSkin.h"
#include "web/containers/KxWebViewContainer.h"
#include "web/engine/KCompatibleWebView.h"
#include "web/engine/PageFileDialog.h"

#include <QBuffer>
#include <QDesktopServices>
#include <QDialog>
#include <QDir>
#include <QLineEdit>
#include <QNetworkCookie>
#include <QNetworkProxy>
#include <QTcpServer>
#include <QTcpSocket>
#include <QThread>
#include <QTimer>

#include <future>

namespace {

// Opens the suite's addresses in place of the installed program.
class SuiteProgram : public QObject
{
    Q_OBJECT
public:
    SuiteProgram()
    {
        // The desktop entry makes the scheme look as if a program were installed for it. Its
        // command is "true", which does nothing, in case the entry is run after all.
        const QString folder = qEnvironmentVariable("XDG_DATA_HOME") + "/applications";
        support::writeFile(folder + "/mimeinfo.cache",
                           "[MIME Cache]\nx-scheme-handler/mavvek=suite.desktop;\n");
        support::writeFile(folder + "/suite.desktop",
                           "[Desktop Entry]\nType=Application\nName=Suite\nExec=true %u\n");
        QDesktopServices::setUrlHandler("mavvek", this, "open");
    }
    // Qt keeps the handler's pointer for the whole process, so it has to be removed before this
    // object is gone.
    ~SuiteProgram() override { QDesktopServices::unsetUrlHandler("mavvek"); }

    QList<QUrl> opened;

public Q_SLOTS:
    void open(const QUrl& url) { opened << url; }

private:
};

// Takes the answer of a file dialog in place of a page and notes it as a path or as "cancel".
class WaitingPage : public IJSApiCefFileDialogCallback
{
public:
    HRESULT QueryInterface(const GUID& identifier, void** object) override
    {
        return kbase::queryInterface<IUnknown>(this, identifier, object);
    }
    // Only the first path is kept, and the list must not be empty.
    void Continue(int, const std::vector<QString>& paths) override { answers << paths.front(); }
    void Cancel() override { answers << "cancel"; }

    QStringList answers;
};

class KCefViewTest : public WebViewTest
{
protected:
    KCefViewTest()
    {
        // The signals are connected before a test can create the browser, so the counters see the
        // first load as well.
        view.show();
        QObject::connect(&view, &KCefView::loadFinished, &view, [this] { ++loadCount; });
        QObject::connect(&view, &KCefView::loadError, &view, [this] { ++errorCount; });
    }

    void open(const QByteArray& html)
    {
        view.createBrowser(page("/page", html));
        // The counter isn't reset, so this works only for the first load of a test. A failed
        // ASSERT leaves just this helper, and the test goes on.
        ASSERT_TRUE(waitFor([&] { return loadCount == 1; }));
    }
    // Opens one of the suite's own pages.
    void openOwn(const QString& html)
    {
        QDir().mkpath(krt::dirs::diviveData());
        const QString file = support::writeFile(krt::dirs::diviveData() + "/page.html", html.toUtf8());
        view.createBrowser(QUrl::fromLocalFile(file).toString());
        ASSERT_TRUE(waitFor([&] { return loadCount == 1; }));
    }
    // Returns the script's result in the page, as a string.
    QString answerOf(const QString& script)
    {
        // A fresh number in front tells this answer from any earlier title. If the first call asks
        // for 3 + 4, the title becomes "1:7", and "7" is returned. The script must be an
        // expression, since it is put in brackets.
        const QString mark = QString::number(++answerCount) + ':';
        view.executeJavaScript("document.title = '" + mark + "' + (" + script + ")");
        EXPECT_TRUE(waitFor([&] { return view.title().startsWith(mark); }));
        return view.title().mid(mark.size());
    }

    // Returns the widget that gets the page's mouse events.
    QWidget* drawing() const { return view.findChild<QWidget*>()->focusProxy(); }
    // Clicks in the page and waits until the page has handled it.
    void click(int y)
    {
        support::click(drawing(), {50, y});
        answerOf("''");
    }
    // Clicks in another view's page until the condition is met.
    static bool clickUntil(KxWebViewContainer& clicked, int y, const std::function<bool()>& isMet)
    {
        // Each round clicks once and then gives the condition a second to come true, so that a
        // slow reaction isn't answered with more clicks. The widget is looked up anew for every
        // click.
        return waitFor([&] {
            QWidget* const browser = clicked.getWebView()->findChild<QWidget*>();
            support::click(browser->focusProxy(), {50, y});
            return waitFor(isMet, 1000);
        });
    }

    // The window is the parent and deletes the view. A test may also delete it earlier, because a
    // child that goes away leaves its parent's list.
    KCefView& view = *new KCefView(&window);
    int loadCount = 0;
    int errorCount = 0;
    int answerCount = 0;
};

} // namespace

TEST_F(KCefViewTest, CallsWaitUntilTheBrowserIsCreated)
{
    const QString last = page("/last", "<title>last</title><body style='background:#00ff00'>");
    QNetworkCookie cookie("taste", "sweet");
    cookie.setDomain(QUrl(last).host());
    bool isCookieSet = false;
    // Everything up to executeJavaScript is called without waiting for a browser. The title "last
    // taste=sweet" shows that the last address won, that the cookie was there in time for it, and
    // that the script ran in that page and not in an earlier one.
    view.setCookie(last, cookie, [&](bool ok) { isCookieSet = ok; });
    view.createBrowser(page("/first", "<title>first</title>"));
    view.loadUrl(page("/second", "<title>second</title>"));
    view.loadUrl(last);
    view.executeJavaScript("document.title += ' ' + document.cookie");
    EXPECT_TRUE(waitFor([&] { return view.title() == "last taste=sweet"; }));
    EXPECT_TRUE(isCookieSet);
    EXPECT_EQ(view.getMainUrl(), last);
    // The title says nothing about drawing, so a pixel of the window is compared with the page's
    // green background.
    EXPECT_TRUE(waitFor([&] { return window.grab().toImage().pixelColor(200, 150) == QColor(0, 255, 0); }));
}

TEST_F(KCefViewTest, AFirstAddressThatIsNoPageIsAFailure)
{
    local.on("GET", "/file", "", [](const servers::Request&) {
        return servers::Answer{200, "content", "application/octet-stream"};
    });
    // An address that delivers a mere file reports an error and also a finished load, so whoever
    // waits for loadFinished isn't left waiting.
    view.createBrowser(local.url("/file", "http"));
    EXPECT_TRUE(waitFor([&] { return errorCount == 1 && loadCount == 1; }));
}

TEST_F(KCefViewTest, ScriptsDontWaitForThePagesPictures)
{
    std::promise<void> mayCome;
    // The server holds the picture back until the promise is fulfilled. A shared future can be
    // copied along with the lambda, which a plain one can't.
    local.on("GET", "/picture", "", [wait = mayCome.get_future().share()](const servers::Request&) {
        wait.wait();
        return servers::Answer{200, "", "image/png"};
    });
    view.createBrowser(page("/pictures", "<title>page</title><img src='/picture'>"));
    view.executeJavaScript("document.title = 'given: ' + document.images.length");
    EXPECT_TRUE(waitFor([&] { return view.title() == "given: 1"; }));
    // The script has already answered, yet the load isn't finished, because the picture is still
    // held back.
    EXPECT_EQ(loadCount, 0);
    mayCome.set_value();
    EXPECT_TRUE(waitFor([&] { return loadCount == 1; }));
}

TEST_F(KCefViewTest, PagesShowTheThemesIcons)
{
    const support::ShippedSkin skin;
    // A picture that isn't delivered has a natural size of 0x0. A side of 1025 fails where 48
    // works, and so does a side of 0, an unknown host or an extra part before the name. The fifth
    // address works in spite of capital letters, an empty part and a part after the name.
    const std::pair<const char*, const char*> pictures[] = {
        {"quillimg://skin/icon/48/48/branch_expand_s_24", "48x48"},
        {"quillimg://skin/icon/1025/24/branch_expand_s_24", "0x0"},
        {"quillimg://skin/icon/24/24/more/branch_expand_s_24", "0x0"},
        {"quillimg://other/icon/24/24/branch_expand_s_24", "0x0"},
        {"skinimg://skin/ICON//none/24/24/branch_expand_s_24/more", "24x24"},
        {"skinimg://skin/icon/none/0/24/branch_expand_s_24", "0x0"},
    };
    QByteArray html;
    for (const auto& [address, size] : pictures)
        html += QByteArray("<img src='") + address + "'>";
    open(html);
    // JavaScript turns the array into text with commas, such as "48x48,0x0", which is split again
    // here. If an entry were missing, value() would give an empty string and the comparison would
    // fail instead of reading past the end.
    const QStringList sizes =
        answerOf("Array.from(document.images).map(i => i.naturalWidth + 'x' + i.naturalHeight)").split(',');
    int index = 0;
    for (const auto& [address, size] : pictures)
        EXPECT_EQ(sizes.value(index++).toStdString(), size) << address;
}

TEST_F(KCefViewTest, LinksOfTheSuiteGoToItsProgramsAndThePageStays)
{
    SuiteProgram program;
    page("/other", "<title>other</title>");
    open("<a href='mavvek:open' style='display:block;height:100px'>s</a><a href='/other'>o</a>"
         "<form action='/found'><input name=q value=words></form>");
    page("/found", "<title>found</title>");
    const QString first = view.getMainUrl();
    // A click made by a script isn't the user's, so the list of opened addresses has to stay
    // empty.
    answerOf("document.links[0].click()");
    EXPECT_TRUE(program.opened.isEmpty()) << "only the user may start programs";
    // The engine drops clicks until it has drawn the page.
    EXPECT_TRUE(waitFor([&] {
        click(50);
        return !program.opened.isEmpty();
    }));
    EXPECT_EQ(program.opened.first(), QUrl("mavvek:open"));
    // Pages of other sites can open documents but can't run anything else.
    for (const char* const link : {"mavvek:////type=mavlaunch&cmd=a", "mavvek:last"}) {
        answerOf("document.links[0].href = '" + QString(link) + "'");
        support::click(drawing(), {50, 50});
    }
    // The two addresses are clicked in order, so once the second has arrived, the first would have
    // been in the list too.
    EXPECT_TRUE(waitFor([&] { return program.opened.last() == QUrl("mavvek:last"); }));
    EXPECT_FALSE(program.opened.contains(QUrl("mavvek:////type=mavlaunch&cmd=a")));
    answerOf("window.open('/other')");
    // While links are intercepted, a clicked link leaves the page where it is and counts as no
    // error. A submitted form still loads, which makes the second load.
    view.interceptLinkClickedOnMainFrame(true);
    answerOf("document.links[1].click()");
    EXPECT_EQ(answerOf("location.href"), first);
    EXPECT_EQ(errorCount, 0);
    answerOf("document.forms[0].requestSubmit()");
    EXPECT_TRUE(waitFor([&] { return view.title() == "found" && loadCount == 2; })) << "a form is no link";
    view.loadUrl(first);
    // The loads add up over the test: the page itself, the form, this return, the link and the
    // last return make 5.
    EXPECT_TRUE(waitFor([&] { return loadCount == 3; }));

    view.interceptLinkClickedOnMainFrame(false);
    view.executeJavaScript("document.links[1].click()");
    EXPECT_TRUE(waitFor([&] { return view.title() == "other" && loadCount == 4; }));
    const QString history = answerOf("history.length");
    // The program itself needs no click to open such an address, and the page shown stays as it
    // is.
    view.loadUrl("mavvek:mine");
    EXPECT_TRUE(waitFor([&] { return program.opened.last() == QUrl("mavvek:mine"); }));
    view.loadUrlWithoutHistory(first);
    EXPECT_TRUE(waitFor([&] { return view.getMainUrl() == first && loadCount == 5; }));
    // An equal length shows that neither the address for another program nor the load without
    // history has added an entry.
    EXPECT_EQ(answerOf("history.length"), history);
}

TEST_F(KCefViewTest, APageCannotStayInPlaceOfAnotherSites)
{
    // The page calls stop() over and over, which would normally cancel a load that is still
    // waiting for its server.
    open("<script>setInterval(() => stop(), 0)</script>");
    local.on("GET", "/next", "", [](const servers::Request&) {
        // Longer than the page needs to stop the load.
        QThread::msleep(50);
        return servers::Answer{200, "<title>next</title>", "text/html"};
    });
    // Both names lead to the same local server, but to the browser they are different sites.
    view.loadUrlWithoutHistory(local.url("/next", "http").replace("localhost", "127.0.0.1"));
    EXPECT_TRUE(waitFor([&] { return view.title() == "next"; }, 20000));
}

TEST_F(KCefViewTest, ARedirectHasTheRightsOfItsServerNotOfThePageWithTheLink)
{
    SuiteProgram program;
    local.on("GET", "/away", "", [](const servers::Request&) {
        // The link leads to a web server, and only its answer names the program. The page may
        // start programs itself, but that right must not pass to the server's answer.
        return servers::Answer{302, "", "text/plain", {{"Location", "mavvek:////type=mavlaunch&cmd=a"}}};
    });
    const QString html = "<a href='%1' style='display:block;height:100px'>a</a>"
                         "<a href='mavvek:own' style='display:block;height:100px'>b</a>";
    openOwn(html.arg(local.url("/away", "http")));
    EXPECT_TRUE(waitFor([&] {
        click(50);
        // Two requests are awaited because the second can only follow a click made after the
        // first, which gives the first redirect time to take effect.
        return local.requests("/away").size() > 1;
    }));
    EXPECT_TRUE(waitFor([&] {
        click(150);
        return program.opened.size() > 2;
    }));
    // Each also holds for an empty list, so it means something only because the launches above
    // were awaited.
    EXPECT_THAT(program.opened, testing::Each(QUrl("mavvek:own")));
}

TEST_F(KCefViewTest, APageOfAnotherSiteCantStartProgramsThroughARedirectOfTheSuitesServer)
{
    const QString services = R"({"services": [{"name": "drive", "servings": [{"zoneGroup": "DEFAULT",
        "addresses": {"ROOT": {"scheme": "http", "host": "127.0.0.1"}}}]}]})";
    QString copy;
    ASSERT_TRUE(application.getDomainMgr()->setCustomDomain("https://company.example", services, copy));
    SuiteProgram program;
    local.on("GET", "/out", "", [](const servers::Request&) {
        return servers::Answer{302, "", "text/plain", {{"Location", "mavvek:////type=mavlaunch&cmd=a"}}};
    });
    const QString out = local.url("/out", "http").replace("localhost", "127.0.0.1");
    // The three links lie below each other, so 50, 150 and 250 hit a, b and c. Link c goes to the
    // same address as a, but through a script.
    const QByteArray link =
        "<a href='" + out.toLatin1() + "' style='display:block;height:100px'>a</a>" +
        "<a href='mavvek:last' style='display:block;height:100px'>b</a>" +
        "<a onclick='location = document.links[0]' style='display:block;height:90px'>c</a>";
    open(link);
    for (const int y : {250, 50}) {
        const auto before = local.requests("/out").size();
        EXPECT_TRUE(waitFor([&] {
            click(y);
            return local.requests("/out").size() > before + 1;
        }));
    }
    EXPECT_TRUE(waitFor([&] {
        click(150);
        return program.opened.size() > 1;
    }));

    // The page can also be in a window that a form of the suite's own page has opened.
    const QByteArray form = "<form target=_blank action='" + view.getMainUrl().toLatin1() +
                            "'></form><script>document.forms[0].submit()</script>";
    KxWebViewContainer opener(&window, KxWebView_Cef, "test", KxWebViewJsApi_None, "");
    std::unique_ptr<KxWebViewContainer> opened;
    // The container asks through a reference whether a new window is wanted, so this has to be
    // answered with true for one to appear.
    QObject::connect(&opener, &KxWebViewContainer::checkIsNewBrowserWindowCreated,
                     [](bool& isWanted) { isWanted = true; });
    // The pointer takes over the new container, which would otherwise have no owner here.
    QObject::connect(&opener, &KxWebViewContainer::newBrowserWindowCreated,
                     [&](int, KxWebViewContainer* container) { opened.reset(container); });
    opener.createBrowser(page("/form", form).replace("localhost", "127.0.0.1"));
    ASSERT_TRUE(waitFor([&] { return opened && !opened->title().isEmpty(); }));
    opened->getWebView()->resize(400, 300);
    opened->getWebView()->show();
    // The earlier clicks have already left requests for this address, so only growth beyond the
    // present number counts.
    const auto before = local.requests("/out").size();
    EXPECT_TRUE(clickUntil(*opened, 50, [&] { return local.requests("/out").size() > before; }));
    const int count = program.opened.size();
    EXPECT_TRUE(clickUntil(*opened, 150, [&] { return program.opened.size() > count; }));
    EXPECT_THAT(program.opened, testing::Each(QUrl("mavvek:last")));

    // One of the suite's own pages can have a link to another site, which redirects to the suite's server.
    local.on("GET", "/hop", "", [=](const servers::Request&) {
        return servers::Answer{302, "", "text/plain", {{"Location", out.toLatin1()}}};
    });
    // The link now goes from the suite's page to the strange site, from there to the suite's
    // server and from there to the program. Passing through the suite's server must not give the
    // strange site's redirect more rights.
    const QByteArray hop = QByteArray(link).replace(out.toLatin1(), local.url("/hop", "http").toLatin1());
    view.loadUrl(page("/links", "<title>links</title>" + hop).replace("localhost", "127.0.0.1"));
    ASSERT_TRUE(waitFor([&] { return view.title() == "links" && loadCount == 2; }));
    EXPECT_TRUE(waitFor([&] {
        click(50);
        return local.requests("/hop").size() > 1;
    }));
    // The earlier launches are still in the list, so two more have to arrive to show that the
    // click on b worked after the redirects.
    const int last = program.opened.size();
    EXPECT_TRUE(waitFor([&] {
        click(150);
        return program.opened.size() > last + 1;
    }));
    EXPECT_THAT(program.opened, testing::Each(QUrl("mavvek:last")));
}

TEST_F(KCefViewTest, APageOfAnotherSiteCantStartProgramsWithAFormForANewWindow)
{
    SuiteProgram program;
    KxWebViewContainer other(&window, KxWebView_Cef, "test", KxWebViewJsApi_None, "");
    other.getWebView()->resize(400, 300);
    other.getWebView()->show();
    // The button changes the title when it is clicked. This is the only sign that the form was
    // sent, because a form that starts nothing leaves no other trace. The plain link below it
    // shows that ordinary launches still work.
    other.createBrowser(
        page("/form", "<title>form</title><form target=_blank action='mavvek:////type=mavlaunch&cmd=a'>"
                      "<button onclick='document.title = `sent`' style='height:100px'>send"
                      "</button></form><a href='mavvek:last'>"
                      "<div style='height:100px'>a</div></a>"));
    ASSERT_TRUE(waitFor([&] { return other.title() == "form"; }));
    EXPECT_TRUE(clickUntil(other, 50, [&] { return other.title() == "sent"; }));
    EXPECT_TRUE(clickUntil(other, 170, [&] { return !program.opened.isEmpty(); }));
    EXPECT_THAT(program.opened, testing::Each(QUrl("mavvek:last")));
}

TEST_F(KCefViewTest, APageOfAnotherSiteCantUseTheRightsOfAnAddressThatIsLoading)
{
    // The suite's server never replies.
    QTcpServer silent;
    ASSERT_TRUE(silent.listen(QHostAddress::LocalHost));
    // With this proxy, the engine's requests go to a server that takes connections but doesn't
    // answer. A load therefore stays unfinished for as long as the test needs it.
    QNetworkProxy::setApplicationProxy({QNetworkProxy::HttpProxy, "127.0.0.1", silent.serverPort()});
    const QByteArray domain = QCoreApplication::organizationDomain().toLatin1();
    // The links are 60 high, so 30, 90 and 150 hit a, b and c, and 210 hits the empty one with the
    // id command. Link b clicks that one by script and then keeps the page busy for 300 ms.
    SuiteProgram program;
    // The page is busy when it has followed the link, so that the engine learns late of its state.
    open("<style>a { display: block; height: 60px }</style><a href='https://shop." + domain + "'>a</a>" +
         "<a onclick='command.click(); for (const end = Date.now() + 300; Date.now() < end;);'>b</a>" +
         "<a href='mavvek:last'>c</a><a id=command href='mavvek:////type=mavlaunch&cmd=a'></a>");
    // A waiting connection shows that the load of the suite's address has begun while the old page
    // is still shown.
    ASSERT_TRUE(waitFor([&] {
        click(30);
        return silent.hasPendingConnections();
    }));
    click(90);
    EXPECT_TRUE(waitFor([&] {
        click(150);
        return !program.opened.isEmpty();
    }));

    // The program can load the address, too.
    while (silent.nextPendingConnection())
        ;
    // The old connections were taken off the queue just before, so a waiting one now tells of this
    // load.
    view.loadUrl("https://docs." + domain);
    ASSERT_TRUE(waitFor([&] { return silent.hasPendingConnections(); }));
    const int before = program.opened.size();
    // This time the user clicks the hidden command directly, while the load was begun by the
    // program and not by the page.
    click(210);
    EXPECT_TRUE(waitFor([&] {
        click(150);
        return program.opened.size() > before;
    }));
    EXPECT_THAT(program.opened, testing::Each(QUrl("mavvek:last")));
}

TEST_F(KCefViewTest, ALinkToAnotherProgramDoesntCancelWhatTheProgramLoads)
{
    SuiteProgram program;
    open("<a href='mavvek:open' style='display:block;height:100px'>a</a>");
    const auto hasFollowed = [&] { return !program.opened.isEmpty(); };
    // The first clicks may be lost until the page is drawn. Waiting for a launch here makes sure
    // that the single click further down arrives.
    ASSERT_TRUE(waitFor([&] {
        click(50);
        return waitFor(hasFollowed, 1000);
    }));
    program.opened.clear();
    QTcpServer slow;
    QList<QTcpSocket*> sockets;
    ASSERT_TRUE(slow.listen(QHostAddress::LocalHost));
    // The server has the connection but sends nothing yet, so the click on the link falls into the
    // middle of this load.
    view.loadUrl(QString("http://127.0.0.1:%1/").arg(slow.serverPort()));
    ASSERT_TRUE(waitFor([&] { return slow.hasPendingConnections(); }));
    click(50);
    ASSERT_TRUE(waitFor(hasFollowed));
    EXPECT_TRUE(waitFor([&] {
        while (QTcpSocket* const socket = slow.nextPendingConnection())
            sockets << socket;
        for (QTcpSocket* const socket : sockets) {
            // The engine may open connections that it doesn't use, so only those that have sent
            // something get an answer. The length of 19 is that of the title element: 7 for the
            // opening tag, 4 for the word and 8 for the closing tag.
            if (!socket->readAll().isEmpty())
                socket->write("HTTP/1.1 200 OK\r\nContent-Length: 19\r\n\r\n<title>slow</title>");
        }
        return view.title() == "slow" && loadCount == 2;
    }));
    // A load cancelled by the click would have been counted as an error.
    EXPECT_EQ(errorCount, 0);
}

TEST_F(KCefViewTest, AnOwnPageStartsAProgramWithoutAQuestionIfItHasMadeItsFrames)
{
    SuiteProgram program;
    // The frame's content is written in the page's own address of the frame, so no other site
    // takes part. No AnsweringUser exists here, so a question would get no answer.
    openOwn("<a href='mavvek:////type=mavlaunch&cmd=a' style='display:block;height:100px'>a</a>"
            "<iframe src='data:text/html,a'></iframe>");
    EXPECT_TRUE(waitFor([&] {
        click(50);
        return !program.opened.isEmpty();
    }));
}

TEST_F(KCefViewTest, TheUserIsAskedBeforeAPageWithFramesOfOtherSitesStartsAProgram)
{
    SuiteProgram program;
    const QString links = "<style>body { margin: 0 } a { display: block; height: 50px }</style>"
                          "<a target=_top href='mavvek:////type=mavlaunch&cmd=%1'>a</a>";
    // The same link is used twice and differs only in its last word, which tells whether the page
    // or the frame has started the program.
    const QString frame = page("/frame", links.arg("frame").toUtf8());
    // Clears the list first, so that each call waits for a launch of its own.
    const auto follow = [&](int y) {
        program.opened.clear();
        return waitFor([&] {
            click(y);
            return !program.opened.isEmpty();
        });
    };
    openOwn(links.arg("own") + "<iframe style='border: 0' src='" + frame + "'>");
    {
        // The block ends this user before the willing one is made, so the two don't answer the
        // same question.
        const support::AnsweringUser unwilling(QMessageBox::NoRole);
        EXPECT_TRUE(waitFor([&] {
            // The page's link takes up the first 50 and the frame follows, so 25 hits the page's
            // link and 75 the one in the frame.
            click(75);
            return !unwilling.questions.isEmpty();
        }));
    }
    const support::AnsweringUser willing(QMessageBox::YesRole);
    EXPECT_TRUE(follow(25));
    EXPECT_TRUE(follow(25));
    // Two launches with one question show that a yes holds for the next click on the same page.
    EXPECT_EQ(willing.questions.size(), 1);
    click(75);
    // The list still holds the address from the last follow, so the check isn't made on an empty
    // list. The yes given to the page mustn't cover the link in its frame.
    EXPECT_THAT(program.opened, testing::Each(QUrl("mavvek:////type=mavlaunch&cmd=own")));
}

TEST_F(KCefViewTest, TheUserIsAskedBeforeAPageOfAnotherSiteStartsAnotherProgram)
{
    SuiteProgram program;
    // These schemes are led to the same recorder, so no real program starts.
    for (const char* const scheme : {"tel", "ssh", "mailto"})
        QDesktopServices::setUrlHandler(scheme, &program, "open");
    open("<style>body { margin: 0 } a { display: block; height: 50px }</style><a href='ssh:server'>a</a>"
         "<a href='tel:123'>b</a><a href='mailto:a@a.example?attach=/etc/passwd'>c</a>"
         "<a href='mailto:a@a.example'>d</a>");
    {
        const support::AnsweringUser unwilling(QMessageBox::NoRole);
        EXPECT_TRUE(waitFor([&] {
            click(25);
            return !unwilling.questions.isEmpty();
        }));
    }
    const support::AnsweringUser willing(QMessageBox::YesRole);
    // The positions stand for ssh, tel, the mail with an attachment and the plain mail. The first
    // and third aren't expected to open, so only 75 and 175 are waited for.
    for (const int y : {25, 75, 125, 175}) {
        const int before = program.opened.size();
        click(y);
        EXPECT_TRUE(y == 25 || y == 125 || waitFor([&] { return program.opened.size() > before; })) << y;
    }
    EXPECT_EQ(program.opened, QList<QUrl>({QUrl("tel:123"), QUrl("mailto:a@a.example")}));
    // The two launches share one question, and the refused ones haven't caused another with this
    // user.
    EXPECT_EQ(willing.questions.size(), 1);
}

TEST_F(KCefViewTest, PagesGetTheCameraOnlyWhenTheViewSaysSo)
{
    view.enableMediaPermissions(true);
    int requestId = -1;
    // The signal only hands over the number of the request. The page's promise stays open until
    // setMediaPermissions is called with it.
    QObject::connect(&view, &KCefView::onRequestMediaAccessPermission, &view,
                     [&](bool, qint64, const QString&, uint, int id) { requestId = id; });
    open("<script>function ask() { navigator.mediaDevices.getUserMedia({video: true})"
         ".then(() => document.title = 'yes', e => document.title = e.name) }</script>");
    std::set<int> ids;
    for (const bool allow : {false, true}) {
        requestId = -1;
        view.executeJavaScript("document.title = ''; ask()");
        ASSERT_TRUE(waitFor([&] { return requestId >= 0; }));
        // insert tells whether the number is new, so a second request mustn't reuse the first
        // one's.
        EXPECT_TRUE(ids.insert(requestId).second);
        EXPECT_TRUE(view.setMediaPermissions(requestId, allow, 0xFF));
        // A request can be answered once. The second call finds nothing to answer and returns
        // false.
        EXPECT_FALSE(view.setMediaPermissions(requestId, allow, 0xFF));
        const QString answer = allow ? "yes" : "NotAllowedError";
        EXPECT_TRUE(waitFor([&] { return view.title() == answer; }));
    }
    view.enableMediaPermissions(false);
    // With the permissions switched off, the page is refused although nobody answers a request.
    view.executeJavaScript("document.title = ''; ask()");
    EXPECT_TRUE(waitFor([&] { return view.title() == "NotAllowedError"; }));
}

TEST_F(KCefViewTest, AHeaderInThePageMovesTheWindow)
{
    open("<body>");
    view.addDragArea({0, 0, 400, 40});
    // This takes the left 50 of the header out again, as for a button that has to get its own
    // clicks.
    view.addBlackDragArea({0, 0, 50, 40});
    window.move(100, 100);
    const auto drag = [&](const QPoint& from, const QPoint& distance) {
        const QPoint before = window.pos();
        support::sendMouse(drawing(), QEvent::MouseButtonPress, from);
        // Mouse positions are relative to the widget, which moves along with the window. For a
        // distance of (40, 20) the middle step is (20, 10). If the window has followed it, the
        // last move is sent to the start plus (20, 10), which is the start plus (40, 20) on the
        // screen.
        for (const QPoint& step : {QPoint(), distance / 2, distance}) {
            // The window may have moved with the mouse already.
            const QPoint moved = window.pos() - before;
            support::sendMouse(drawing(), QEvent::MouseMove, from + step - moved);
            QCoreApplication::processEvents();
        }
        support::sendMouse(drawing(), QEvent::MouseButtonRelease, from);
        QCoreApplication::processEvents();
        return window.pos() - before;
    };
    const QPoint distance(40, 20);
    EXPECT_EQ(drag({200, 20}, distance), distance);
    // The start decides, not the way: this drag ends at a height of 20, inside the header, and
    // still moves nothing.
    EXPECT_EQ(drag({200, 100}, {0, -80}), QPoint()) << "begins below the header";
    EXPECT_EQ(drag({10, 20}, {10, 0}), QPoint()) << "a button in the header";
    // The area was added with a width of 400, so a drag at 450 works only if the area has been
    // widened.
    view.resize(500, 300);
    EXPECT_EQ(drag({450, 20}, distance), distance) << "the header grows with the view";
    view.clearDragArea();
    EXPECT_EQ(drag({200, 20}, distance), QPoint());
}

TEST_F(KCefViewTest, ThePageHasTheEnginesMenuUnlessTheViewHasNone)
{
    open("<body oncontextmenu='isAsked = true'>");
    const auto askForMenu = [&] {
        // The page notes the request itself, so the helper can tell that the click has arrived
        // even if no menu opens.
        answerOf("isAsked = false");
        // The engine drops clicks until it has drawn the page. Each waits for the page's answer to the last
        // one, so that a slow page isn't flooded.
        return waitFor([&] {
            support::click(drawing(), {50, 50}, Qt::RightButton);
            return answerOf("isAsked") == "true";
        });
    };
    view.setContextMenuPolicy(Qt::NoContextMenu);
    ASSERT_TRUE(askForMenu());
    answerOf("''"); // is answered after the menu would have opened
    EXPECT_FALSE(QApplication::activePopupWidget());
    view.setContextMenuPolicy(Qt::DefaultContextMenu);
    ASSERT_TRUE(askForMenu());
    EXPECT_TRUE(waitFor([] { return QApplication::activePopupWidget(); }));
    // An open menu would take the input that follows, so it is removed by hand.
    delete QApplication::activePopupWidget();
}

TEST_F(KCefViewTest, ABrowserIsDeletedWithItsViewEvenWhileItIsCreated)
{
    // Counts the engine's widgets by object name among all widgets of the program, so that one
    // left behind without a parent or a visible window is found too.
    const auto browserCount = [] {
        const QWidgetList widgets = QApplication::allWidgets();
        return std::count_if(widgets.begin(), widgets.end(),
                             [](const QWidget* widget) { return widget->objectName() == "KCefView"; });
    };
    open("<body>");
    auto* early = new KCefView(&window);
    early->createBrowser(page("/early", "<body>"));
    // The view goes before its browser can have been created, which must not leave a browser
    // behind. The one from the opened page remains.
    delete early;
    EXPECT_TRUE(waitFor([&] { return browserCount() == 1; }));
    // The view was made with new, and deleting it takes it off the window's list of children, so
    // the window doesn't delete it again.
    delete &view;
    EXPECT_TRUE(waitFor([&] { return browserCount() == 0; }));
}

TEST_F(KCefViewTest, SaysThatThereIsNoBrowserWhenTheEngineHasEnded)
{
    open("<body>");
    corvane::ShutdownCef();
    EXPECT_FALSE(view.isBrowserCreated());
    int exceptionCount = 0;
    QObject::connect(&view, &KCefView::browserException, &view, [&] { ++exceptionCount; });
    for (const int attempt : {1, 2}) {
        // After the engine has ended, each attempt has to report its own exception. Comparing with
        // the number of the attempt shows that the second isn't swallowed.
        view.createBrowser("http://localhost/again");
        EXPECT_TRUE(waitFor([&] { return exceptionCount == attempt; }));
    }
    view.loadUrl("http://localhost/ignored");
    // createBrowser keeps its address even though it fails, but loadUrl without a browser leaves
    // it alone.
    EXPECT_EQ(view.getMainUrl(), "http://localhost/again");
}

TEST_F(KCefViewTest, TellsAPageWhatFilesTheUserHasChosen)
{
    // The slot belongs to an object that the view creates as its first child. If another child
    // came first, invokeMethod would find no such slot and return false.
    QObject* receiver = view.children().first();
    const auto page = kbase::create<WaitingPage>();
    const QString folder = qEnvironmentVariable("TMPDIR");
    const auto ask = [&](int mode, int result) {
        // The dialog blocks the call below until it is closed. The answer is therefore queued
        // beforehand and runs inside the dialog's own event loop.
        QTimer::singleShot(0, &view, [=] {
            ASSERT_TRUE(waitFor([] { return QApplication::activeModalWidget(); }));
            auto* dialog = qobject_cast<QDialog*>(QApplication::activeModalWidget());
            dialog->findChild<QLineEdit*>()->setText("chosen.txt");
            dialog->done(result);
        });
        EXPECT_TRUE(QMetaObject::invokeMethod(
            receiver, "OnFileDialog", Q_ARG(int, mode), Q_ARG(QString, "Title"), Q_ARG(QString, folder),
            Q_ARG(QStringList, QStringList({".txt", "", "image/*"})),
            Q_ARG(CefViewFileDialogCallBackRefPtr, CefViewFileDialogCallBackRefPtr(page)),
            Q_ARG(bool, false)));
        // Gives the latest answer, or an empty string if the page has got none, which then fails
        // the comparison.
        return page->answers.value(page->answers.size() - 1);
    };
    EXPECT_EQ(ask(0, QDialog::Rejected), "cancel");
    EXPECT_EQ(ask(1, QDialog::Rejected), "cancel");
    EXPECT_EQ(ask(0x1003, QDialog::Rejected), "cancel");
    // The typed name is relative, and the page gets it joined with the folder that the dialog was
    // opened in.
    EXPECT_EQ(ask(3, QDialog::Accepted), folder + "/chosen.txt");
}

TEST_F(KCefViewTest, WorksInPlaceOfAContainersOwnEngine)
{
    KCompatibleWebView container(&window);
    container.getWebView()->show();
    int loaded = 0;
    int browserId = 0;
    // A failed load adds 0, so only successful ones are counted.
    QObject::connect(&container, &KCompatibleWebView::loadFinished, [&](bool ok) { loaded += ok; });
    QObject::connect(&container, &KCompatibleWebView::sigBrowserCreated, [&](int id) { browserId = id; });
    QImage red(16, 16, QImage::Format_RGB32);
    // The icon is plain red, so one pixel of what the container reports is enough to recognise it.
    red.fill(Qt::red);
    QBuffer icon;
    ASSERT_TRUE(red.save(&icon, "png"));
    local.on("GET", "/icon.png", "", [&](const servers::Request&) {
        return servers::Answer{200, icon.data(), "image/png"};
    });
    QList<QIcon> icons;
    QObject::connect(&container, &KCompatibleWebView::faviconChange,
                     [&](const QList<QIcon>& shown) { icons = shown; });
    container.initialWebView(page("/contained", "<title>contained</title><link rel=icon href=/icon.png>"),
                             KxWebViewLinkClick_Follow, KxWebViewCustomHeader_Off, QNetworkProxy(), QString(),
                             QString());
    container.setWindowBackgroundColor(0, 0xFF, 0); // for the browser that is still being created
    // The page has no background of its own, so the container's colour shows at this point. It is
    // polled because drawing lags behind the call.
    const auto hasColor = [&](const QColor& color) {
        return waitFor(
            [&] { return container.getWebView()->grab().toImage().pixelColor(200, 150) == color; });
    };
    EXPECT_TRUE(waitFor([&] { return loaded == 1 && container.title() == "contained" && !icons.isEmpty(); }));
    EXPECT_TRUE(hasColor(Qt::green));
    ASSERT_EQ(container.favicons().size(), 1);
    EXPECT_EQ(container.favicons()[0].pixmap(16).toImage().pixelColor(5, 5), QColor(Qt::red));
    EXPECT_GT(browserId, 0);
    EXPECT_TRUE(container.isBrowserCreated());
    EXPECT_EQ(container.getMainFrameNavigateUrl(), QUrl(local.url("/contained", "http")));
    // Only the lowest byte of each number is used, so the colour is blue.
    EXPECT_TRUE(container.setWindowBackgroundColor(0x100, 0x100, 0xFF));
    EXPECT_TRUE(hasColor(Qt::blue));
    // The container outlives its widget here. It must notice the loss and give an empty title
    // instead of using the deleted widget.
    delete container.getWebView();
    EXPECT_EQ(container.title(), "");
    EXPECT_EQ(container.getImplementationType(), KxWebView_Compatible);
}

#include "KCefViewTest.moc"
