/*
 * Runs the browser core against a local server and checks loading, errors, proxies, cookies,
 * stored files and popups. A test registers pages, opens a browser with a client, and waits until
 * the client's callbacks have filled its lists; each loaded entry is an address, a space and a
 * status. Work in the engine is asynchronous, so a check comes after a wait, and a list is cleared
 * before the step that fills it again. Clients with their own overrides record what they are asked
 * and decide whether it may happen.
 */
#include "CoreTest.h"
#include "support/Files.h"
#include "support/Input.h"

#include <QDir>
#include <QNetworkCookie>
#include <QTcpServer>
#include <QTcpSocket>
#include <QTemporaryDir>

#include <malloc.h>
#include <sys/file.h>

namespace {

class BrowserTest : public CoreTest
{};

TEST_F(BrowserTest, ShowsAPageAndTellsOfIt)
{
    const QString url = page("/green", "<title>Green</title><body style='background:#00ff00'>");
    const auto client = open(url);
    ASSERT_TRUE(waitFor([&] { return !client->loaded.isEmpty(); }));
    // The whole list is compared, so a page that is reported twice fails the test, too.
    EXPECT_EQ(client->loaded, QStringList(url + " 200"));
    EXPECT_TRUE(waitFor([&] { return client->title == "Green"; }));
    QWidget* widget = client->browser->GetHost()->GetWidget();
    // The page may be loaded before it is painted, so the widget is grabbed again until the pixel
    // is green.
    EXPECT_TRUE(waitFor([&] { return widget->grab().toImage().pixelColor(200, 150) == QColor(0, 255, 0); }));
}

TEST_F(BrowserTest, PagesHaveTheLanguageOfTheProgramsTexts)
{
    // Qt has no form of English for this country.
    QLocale::setDefault(QLocale("pl_PL"));
    // Noted before the browser starts, to show below that opening it leaves the environment as it
    // was.
    const QByteArray switches = qgetenv("QTWEBENGINE_CHROMIUM_FLAGS");
    const auto client = open(page("/a", "<input required><script>document.title = new Date(2024, 2, 5)"
                                        ".toLocaleDateString([], {month: 'long', day: 'numeric'}) + ': ' + "
                                        "document.querySelector('input').validationMessage</script>"));
    // JavaScript counts months from 0, so 2 is March. The day stands before the month, unlike in
    // American English, and the message of the empty field is English although the locale is
    // Polish.
    EXPECT_TRUE(waitFor([&] { return client->title == "5 March: Please fill in this field."; }))
        << qPrintable(client->title);
    // Browsers that the program starts would use the engine's switches in place of their own.
    EXPECT_EQ(qgetenv("QTWEBENGINE_CHROMIUM_FLAGS"), switches);
}

TEST_F(BrowserTest, SignsInToTheSystemsProxyAndSendsAWrongPasswordOnce)
{
    // Names under .example belong to no real site. The request goes to the proxy, and the local
    // server plays it, so the handler is registered for the full address instead of a path.
    const QString outside = "http://corvane.example/page";
    const auto userOf = [](const servers::Request& request) {
        // Skips the six characters of "Basic " and decodes the rest. A request without the header
        // gives an empty text.
        return QByteArray::fromBase64(request.headers.value("proxy-authorization").mid(6));
    };
    local.on("GET", outside, "", [userOf](const servers::Request& request) {
        return userOf(request) == "user:secret"
                   ? servers::Answer{200, "<title>Outside</title>", "text/html"}
                   : servers::Answer{407, {}, {}, {{"Proxy-Authenticate", "Basic realm=\"proxy\""}}};
    });
    QUrl proxy(local.url("/", "http"));
    proxy.setUserName("user");
    // The environment names the proxy with a user but without a password before the browser opens.
    qputenv("http_proxy", proxy.toEncoded());
    const auto client = open({});
    QList<QByteArray> expected;
    for (const QByteArray password : {"wrong", "secret"}) {
        proxy.setPassword(password);
        // The browser is already running here. The new password has to be picked up from the
        // environment without a restart.
        qputenv("http_proxy", proxy.toEncoded());
        client->loaded.clear();
        client->browser->GetMainFrame()->LoadURL(outside);
        ASSERT_TRUE(waitFor([&] { return !client->loaded.isEmpty(); }));
        QList<QByteArray> users;
        for (const servers::Request& request : local.requests(outside))
            users << userOf(request);
        // The server's list keeps the requests of both rounds, so the expected one grows with it.
        // A round adds one request without credentials and one with them: after the second it
        // reads "", "user:wrong", "", "user:secret". A password that is sent again would add an
        // entry.
        expected << ""
                 << "user:" + password;
        EXPECT_EQ(users, expected);
    }
    EXPECT_TRUE(waitFor([&] { return client->title == "Outside"; }));
}

TEST_F(BrowserTest, ReachesOtherServersOfThisComputer)
{
    // The address of the computer's own name on many systems.
    QTcpServer neighbour;
    ASSERT_TRUE(neighbour.listen(QHostAddress("127.0.1.1")));
    // A bare server is enough here: it sends the same page as soon as any bytes arrive and then
    // closes the connection, which marks the end of the page.
    QObject::connect(&neighbour, &QTcpServer::newConnection, &neighbour, [&] {
        QTcpSocket* const connection = neighbour.nextPendingConnection();
        QObject::connect(connection, &QTcpSocket::readyRead, connection, [=] {
            connection->write("HTTP/1.1 200 OK\r\nContent-Type: text/html\r\nConnection: close\r\n\r\n"
                              "<title>neighbour</title>");
            connection->disconnectFromHost();
        });
    });
    const auto client = open(QString("http://127.0.1.1:%1/").arg(neighbour.serverPort()));
    EXPECT_TRUE(waitFor([&] { return !client->loaded.isEmpty(); }));
    EXPECT_EQ(client->title, "neighbour");
    // This program's page has an address that begins in the same way, and another program listens there. The
    // engine doesn't load a longer text without the server.
    QTcpServer stranger;
    stranger.listen(QHostAddress("127.0.194.179"), 53360); // fails if another test has the address
    client->browser->GetMainFrame()->LoadString(
        "<script>document.title = origin</script>" + QString(2'000'000, 'x'), "https://letters191.example/");
    // The page sees this loopback address as its origin and not the https address that came with
    // the text.
    EXPECT_TRUE(waitFor([&] { return client->title == "http://127.0.194.179:53360"; }));
}

TEST_F(BrowserTest, TellsWhyAPageIsMissing)
{
    // Registers a page and returns its address. The handler copies the status and the body,
    // because it is called after this function has returned.
    const auto answer = [&](const QString& path, int status, const QByteArray& body) {
        local.on("GET", path, "", [=](const servers::Request&) {
            return servers::Answer{status, body, "text/html"};
        });
        return local.url(path, "http");
    };
    // Listening for a moment yields a free port. After close() nobody answers there, so the
    // connection is refused.
    QTcpServer taken;
    taken.listen(QHostAddress::LocalHost);
    const QString nobody = QStringLiteral("http://127.0.0.1:%1/").arg(taken.serverPort());
    taken.close();
    // A server that answers gives its HTTP status, even with an empty body or with a policy that
    // forbids the page all content. One that can't be reached gives a negative error of the
    // engine.
    const QList<QPair<QString, int>> pages = {
        {answer("/missing", 404, "<p>Not here"), 404},
        {answer("/empty", 404, ""), 404},
        {answer("/strict", 403, "<meta http-equiv=Content-Security-Policy content=\"default-src 'none'\">"),
         403},
        {answer("/broken", 500, "<p>Sorry"), 500},
        {nobody, -102},
        {answer("/fine", 200, "<p>Hello"), 200},
    };
    const auto client = open({});
    for (const auto& [url, status] : pages) {
        client->loaded.clear();
        client->browser->GetMainFrame()->LoadURL(url);
        ASSERT_TRUE(waitFor([&] { return !client->loaded.isEmpty(); })) << qPrintable(url);
        // Exactly one report for each address. A message shown in place of the page must not count
        // as a second load.
        EXPECT_EQ(client->loaded, QStringList(url + ' ' + QString::number(status)));
    }
}

TEST_F(BrowserTest, CanBeClosedWhileItTellsWhyAPageIsMissing)
{
    // Closes the browser as the user can while the program shows a message.
    struct Client : ListeningClient
    {
        // Deletes the widget from inside the browser's own callback, so the caller must cope with
        // being gone when it returns.
        void OnPageStays(IJSApiCefBrowser*) override
        {
            delete browser->GetHost()->GetWidget();
            // Objects marked with deleteLater() would otherwise live until the event loop runs
            // again. This deletes them before the callback returns.
            QCoreApplication::sendPostedEvents(nullptr, QEvent::DeferredDelete);
            hasStayed = true;
        }
        // Set after the deletion. The client itself is still held by the test, so writing to it is
        // valid.
        bool hasStayed = false;
    };
    ::mallopt(M_PERTURB, 0x55); // the contents of deleted objects are overwritten
    local.on("GET", "/gone", "", [](const servers::Request& request) {
        servers::Headers headers;
        // The long header goes out for HEAD requests alone; the page's GET gets a plain 404.
        if (request.method == "HEAD")
            headers["X-Long"] = QByteArray(300'000, 'a'); // so long that the program cancels the reply
        return servers::Answer{404, "<p>Not here", "text/html", headers};
    });
    const auto client = open<Client>({});
    client->browser->GetMainFrame()->LoadURL(local.url("/gone", "http"));
    EXPECT_TRUE(waitFor([&] { return client->hasStayed; }));
}

// Notes each address that the browser asks about and refuses those that begin with "mavvek:" by
// returning true. The suffix " by the user" tells a real click from a script's.
class RefusingClient : public ListeningClient
{
public:
    bool OnBeforeBrowse(IJSApiCefBrowser*, IJSApiCefFrame*, IJSApiCefRequest* request, bool isUserGesture,
                        bool) override
    {
        asked << request->GetURL() + (isUserGesture ? " by the user" : "");
        return request->GetURL().startsWith("mavvek:");
    }
    QStringList asked;
};

TEST_F(BrowserTest, AsksBeforeItGoesSomewhere)
{
    // The first link is a block 100 pixels high, so the click at (50, 50) hits it without knowing
    // the layout of the text.
    const QString url = page("/links", "<a href='mavvek:open' style='display:block;height:100px'>a</a>"
                                       "<a id=b href='/green'>b</a>");
    const QString green = page("/green", "<title>Green</title>");
    const auto client = open<RefusingClient>(url);
    ASSERT_TRUE(waitFor([&] { return client->loaded.size() == 1; }));
    IJSApiCefFrame* frame = client->browser->GetMainFrame();
    QWidget* input = client->browser->GetHost()->GetWidget()->focusProxy();
    support::click(input, {50, 50});
    // The page's own address was asked about first, so the click makes the second entry.
    ASSERT_TRUE(waitFor([&] { return client->asked.size() >= 2; }));
    EXPECT_EQ(client->asked.last(), "mavvek:open by the user");
    // A click by script goes through the same question, but the address is allowed and the page
    // loads.
    frame->ExecuteJavaScript("document.getElementById('b').click()", {}, 0);
    ASSERT_TRUE(waitFor([&] { return client->loaded.contains(green + " 200"); }));
}

// Such a page would count as one of the suite's own.
TEST_F(BrowserTest, NoPageOfAServerReachesTheProgramsResources)
{
    struct Client : ListeningClient
    {
        bool OnBeforeBrowse(IJSApiCefBrowser*, IJSApiCefFrame*, IJSApiCefRequest* request, bool,
                            bool) override
        {
            // Allows everything, so what fails to load below was stopped by the browser and not by
            // this client.
            gone << request->GetURL();
            return false;
        }
        QStringList gone;
    };
    const QString resource = "qrc:/mavjscore/door.js";
    local.on("GET", "/redirect", "", [=](const servers::Request&) {
        return servers::Answer{302, "", "text/plain", {{"Location", resource.toLatin1()}}};
    });
    JSApiBrowserSettings settings;
    // The attempts include new windows, which this setting reports to the client.
    settings.notifiesPopup = true;
    const auto client =
        open<Client>(page("/page", "<title>page</title><a target=b href='" + resource + "'>a</a>"), settings);
    ASSERT_TRUE(waitFor([&] { return client->loaded.size() == 1; }));
    // The attempts cover the page's own address, new windows, a link with a target and frames. The
    // last one hides the resource behind a redirect of the server, so its first address looks
    // harmless.
    const QString attempts[] = {
        "location.href = '%1'", "open('%1')", "document.links[0].click()",
        "document.body.appendChild(document.createElement('iframe')).src = '%1'",
        "document.body.appendChild(document.createElement('iframe')).src = '/redirect'"};
    for (const QString& attempt : attempts) {
        const QString script = attempt.contains("%1") ? attempt.arg(resource) : attempt;
        // The inner function returns nothing, so the expression always yields the promise, which
        // leaves each attempt 300 ms to take effect before the next one.
        evaluate(*client, "(() => { " + script + " })() || new Promise(done => setTimeout(done, 300))");
    }
    EXPECT_EQ(client->browser->GetMainFrame()->GetURL(), local.url("/page", "http"));
    // The client was asked about the page and the redirect's address, but never about the resource
    // itself.
    EXPECT_EQ(client->gone, QStringList({local.url("/page", "http"), local.url("/redirect", "http")}));
    // The program may still load its resource directly, which shows that the address works and the
    // attempts failed for another reason.
    client->browser->GetMainFrame()->LoadURL(resource);
    EXPECT_TRUE(waitFor([&] { return client->loaded.contains(resource + " 200"); }));
}

TEST_F(BrowserTest, KeepsCookies)
{
    const QString url = page("/cookies", "<script>document.cookie='b=2'</script>");
    const auto client = open(url);
    IJSApiCefCookieManager* cookies = client->browser->GetHost()->GetRequestContext()->GetCookieManager();
    // The page's script sets the cookie "b", so the steps below must not start before it has run.
    ASSERT_TRUE(waitFor([&] { return !client->loaded.isEmpty(); }));

    QStringList results;
    // Makes a callback that stores a label with the result as a number, so true and a count of 1
    // both read as 1. The results are in the order in which the calls finish.
    const auto note = [&](const char* what) {
        return [&results, what](auto result) { results << what + QString::number(int(result)); };
    };
    QNetworkCookie cookie("a", "1");
    cookie.setHttpOnly(true);
    cookies->SetCookie(url, cookie, note("set "));
    cookies->SetCookie(url, cookie, note("again "));
    QList<QByteArray> names;
    // The calls are queued, not awaited one by one. This visit still finds "a" and "b", although
    // their deletion is requested right after it, so the order of the calls has to hold.
    cookies->VisitUrlCookies(url, [&](const QList<QNetworkCookie>& found) {
        for (const QNetworkCookie& one : found)
            names << one.name();
    });
    // Setting "a" twice left one cookie, so one is deleted. The next call has neither address nor
    // name and removes the rest, which is just "b".
    cookies->DeleteCookies(url, "a", note("deleted "));
    cookies->DeleteCookies({}, {}, note("rest "));
    ASSERT_TRUE(waitFor([&] { return results.size() == 4; }));
    EXPECT_EQ(results, QStringList({"set 1", "again 1", "deleted 1", "rest 1"}));
    std::sort(names.begin(), names.end());
    EXPECT_EQ(names, QList<QByteArray>({"a", "b"}));

    // When another user signs in, each view deletes all cookies and sets the new ones.
    for (const char* view : {"first", "second"}) {
        // An empty name means the cookies of this address. If the second view's deletion overtook
        // or trailed its neighbours, the visit below would find the wrong value or nothing.
        cookies->DeleteCookies(url, {}, note(view));
        cookies->SetCookie(url, QNetworkCookie("user", view), {});
    }
    // Four results from above and one for each view's deletion. The cookies are set without a
    // callback and add none.
    ASSERT_TRUE(waitFor([&] { return results.size() == 6; }));
    bool isVisited = false;
    cookies->VisitUrlCookies(url, [&](const QList<QNetworkCookie>& found) {
        ASSERT_EQ(found.size(), 1);
        EXPECT_EQ(found[0].value(), "second");
        isVisited = true;
    });
    EXPECT_TRUE(waitFor([&] { return isVisited; }));
}

TEST_F(BrowserTest, FindsTheCookieOfTheLongestPathFirst)
{
    const QString url = page("/deep/page", "");
    const auto client = open(url);
    IJSApiCefCookieManager* cookies = client->browser->GetHost()->GetRequestContext()->GetCookieManager();
    // The shorter path is set first, so the expected order can't come from the order of setting.
    // Both paths match /deep/page, and each cookie's value repeats its path.
    for (const char* path : {"/", "/deep"}) {
        QNetworkCookie cookie("a", path);
        cookie.setPath(path);
        cookies->SetCookie(url, cookie, {});
    }
    QByteArrayList values;
    cookies->VisitUrlCookies(url, [&](const QList<QNetworkCookie>& found) {
        for (const QNetworkCookie& one : found)
            values << one.value();
    });
    ASSERT_TRUE(waitFor([&] { return !values.isEmpty(); }));
    EXPECT_EQ(values, QByteArrayList({"/deep", "/"}));
}

TEST_F(BrowserTest, ProgramsDontShareTheEnginesFiles)
{
    const QTemporaryDir folder;
    const QString path = folder.filePath("cache");
    QDir().mkpath(path + "/.web-tests");
    // The last version's second process has stored it.
    support::writeFile(path + "/web-tests.2/storage/draft", "draft");
    QFile otherProcess(path + "/.web-tests/in-use.lock");
    ASSERT_TRUE(otherProcess.open(QFile::WriteOnly));
    // The lock belongs to this open file, not to the process, so the browser is refused although
    // it runs in the same process. The file stays open until the test ends, as closing it would
    // release the lock.
    ASSERT_EQ(::flock(otherProcess.handle(), LOCK_EX), 0);
    kbase::xo_comptr<IJSApiCefRequestContext> context;
    core->GetJSApiCefService()->CreateRequestContext({path, false}, context.receive());
    const auto client = open(page("/keep", "<script>localStorage.a = 1</script>"), {}, context.get());
    ASSERT_TRUE(waitFor([&] { return !client->loaded.isEmpty(); }));
    // The folder in use must stay untouched: it holds the lock file and nothing else.
    EXPECT_EQ(QDir(path + "/.web-tests").entryList(QDir::AllEntries | QDir::NoDotAndDotDot),
              QStringList("in-use.lock"));
    // With the first folder taken, the program uses the second. The draft has moved there from the
    // older name without the dot.
    EXPECT_TRUE(QFile::exists(path + "/.web-tests.2/storage/draft"));
    // The context still reports the folder it was given, not the one below it that is really used.
    EXPECT_EQ(context->GetCachePath(), path);
}

TEST_F(BrowserTest, AProgramTakesOverWhatPagesHaveStoredInEarlierVersions)
{
    const QTemporaryDir folder;
    const QString path = folder.filePath("cache");
    // Four older places: directly in the folder, two below "cache", and a folder beside it whose
    // name ends in ".2".
    for (const char* const old : {"/storage", "/cache/Cache", "/cache/storage", ".2/storage"})
        support::writeFile(path + old + "/draft", "draft");
    // Opens a page in a context for this folder. Neither is kept, because the test looks at the
    // files alone.
    const auto start = [&](const QString& place) {
        kbase::xo_comptr<IJSApiCefRequestContext> context;
        core->GetJSApiCefService()->CreateRequestContext({place, false}, context.receive());
        open(page("/page", "<p>"), {}, context.get());
    };
    QFile earlierVersion(path + "/in-use.lock");
    ASSERT_TRUE(earlierVersion.open(QFile::WriteOnly));
    ASSERT_EQ(::flock(earlierVersion.handle(), LOCK_EX), 0);
    start(path);
    // An earlier version still holds its lock, so its files must stay where they are.
    EXPECT_TRUE(QFile::exists(path + "/storage/draft"));
    // Closing the file releases the lock, and the next start may move the files.
    earlierVersion.close();
    // Under another name, the engine opens the folder again, as the next process does.
    QFile::link(path, path + "-link");
    start(path + "-link");
    EXPECT_TRUE(QFile::exists(path + "/.web-tests/storage/draft"));
    EXPECT_FALSE(QFile::exists(path + "/storage"));
    EXPECT_TRUE(QFile::exists(path + ".2/storage/draft")) << "it is for the next program";
    EXPECT_TRUE(QFile::exists(path + "/cache/storage/draft")) << "it is for the pages of web dialogs";

    // The last version already had a folder for each program.
    const QString last = folder.filePath("last");
    // The path is appended twice so that the inner part tells later which folder was moved. This
    // gives storage/storage/draft and web-tests/storage/web-tests/storage/draft.
    for (const char* const old : {"/storage", "/web-tests/storage"})
        support::writeFile(last + old + old, "draft");
    start(last);
    // The program's own folder goes first. The shared storage is left alone once there is one.
    EXPECT_TRUE(QFile::exists(last + "/.web-tests/storage/web-tests/storage"));
    EXPECT_TRUE(QFile::exists(last + "/storage/storage")) << "it is for the next program";
}

TEST_F(BrowserTest, LoadsAddressesAsUsersTypeThem)
{
    const QString url = page("/page", "<title>typed</title>").replace("localhost", "127.0.0.1");
    const auto client = open("about:blank");
    for (const QString& typed : {' ' + url + ' ', url.mid(7)}) {
        client->loaded.clear();
        client->browser->GetMainFrame()->LoadURL(typed);
        EXPECT_TRUE(waitFor([&] { return client->loaded.contains(url + " 200"); })) << qPrintable(typed);
    }
}

TEST_F(BrowserTest, HasToolsForDevelopers)
{
    const auto client = open(page("/page", "<p>"));
    const auto browser = client->browser;
    IJSApiCefBrowserHost* host = browser->GetHost();
    host->ShowDevTools();
    EXPECT_TRUE(host->HasDevTools());
    host->CloseDevTools();
    EXPECT_FALSE(host->HasDevTools());
    // The tools are opened again so that closing the browser has something to take down with it.
    host->ShowDevTools();
    host->CloseBrowser(false);
    EXPECT_TRUE(waitFor([&] { return client->isClosed; }));
    EXPECT_FALSE(host->HasDevTools());
}

// Notes the address and the frame name of each window that a page wants, and offers a prepared
// client for it if the test allows it.
class WindowClient : public ListeningClient
{
public:
    bool OnBeforePopup(IJSApiCefBrowser*, const Popup& popup, IJSApiCefClient** client) override
    {
        popups << popup.url + ' ' + popup.frameName;
        // Copies the smart pointer and hands the copy's reference to the caller. The member keeps
        // its own, so the test can still look at the new window's client afterwards.
        if (isAllowed)
            *client = decltype(opened)(opened).detach();
        // The answer is the same in both cases. Whether a client was handed over decides if the
        // window comes to be.
        return true;
    }
    bool isAllowed = true;
    QStringList popups;
    kbase::xo_comptr<kbase::KComObject<ListeningClient>> opened = kbase::create<ListeningClient>();
};

TEST_F(BrowserTest, GivesWindowsThatPagesOpenToTheClient)
{
    const QString green = page("/green", "<title>Green</title><script>console.log(typeof cefQuery)</script>");
    JSApiBrowserSettings settings;
    settings.notifiesPopup = true;
    settings.isJsApiEnabled = true;
    const auto client = open<WindowClient>(page("/opener", "<p>"), settings);
    ASSERT_TRUE(waitFor([&] { return !client->loaded.isEmpty(); }));
    // Opens a window by script and waits until the client was asked. The list is cleared first, so
    // each call is checked by itself.
    const auto openWindow = [&](const QString& name) {
        client->popups.clear();
        client->browser->GetMainFrame()->ExecuteJavaScript("window.open('/green', '" + name + "')", {}, 0);
        EXPECT_TRUE(waitFor([&] { return !client->popups.isEmpty(); }));
        EXPECT_EQ(client->popups, QStringList(green + ' ' + name));
    };
    client->isAllowed = false;
    openWindow("first");
    // The refused window's page isn't requested.
    EXPECT_TRUE(local.requests("/green").empty());
    client->isAllowed = true;
    openWindow("second");
    ASSERT_TRUE(waitFor([&] { return client->opened->title == "Green"; }));
    // The page logs the type while it loads, so "function" shows that the interface was there
    // before its first script ran.
    EXPECT_TRUE(waitFor([&] { return client->opened->console == QStringList("function"); }));
}

TEST_F(BrowserTest, OpenersCannotReadTheNewPagesCalls)
{
    page("/asking", "<title>Asking</title><script>cefQuery({request: 'mine'})</script>");
    JSApiBrowserSettings settings;
    settings.notifiesPopup = true;
    settings.isJsApiEnabled = true;
    const auto client = open<WindowClient>(page("/opener", "<p>"), settings);
    ASSERT_TRUE(waitFor([&] { return !client->loaded.isEmpty(); }));
    // The opener has the same origin and can reach into the new window. It replaces two functions
    // there right after opening it, and whatever the page's call passed through them would land in
    // "heard".
    evaluate(*client, "window.heard = [], window.opened = open('/asking'),"
                      "opened.prompt = opened.console.debug = text => heard.push(text)");
    ASSERT_TRUE(waitFor([&] { return client->opened->title == "Asking"; }));
    // The request was made, but neither replaced function has seen it.
    EXPECT_EQ(evaluate(*client, "heard.length"), "0");
}

} // namespace
