#include "platform/krt/dirs.h"
#include "support/Files.h"
#include "web/containers/KxWebViewContainer.h"

#include "WebViewTest.h"

#include <QDir>
#include <QPointer>
#include <QTemporaryDir>

#include <future>

// Tests for the resources that a host provides to its pages.

namespace {

class HostResourcesTest : public WebViewTest
{
protected:
    QString write(const QString& name, const QByteArray& content)
    {
        return support::writeFile(folder.filePath(name), content);
    }
    void show(const QString& url)
    {
        if (view.isBrowserCreated())
            view.loadURL(QUrl(url));
        else
            view.createBrowser(url, KxWebViewLinkClick_Follow, KxWebViewCustomHeader_Off, false);
    }
    bool hasTitle(const QString& title)
    {
        const bool isThere = waitFor([&] { return view.title() == title; });
        EXPECT_EQ(view.title().toStdString(), title.toStdString());
        return isThere;
    }

    const QTemporaryDir folder;
    KxWebViewContainer& view =
        *new KxWebViewContainer(&window, KxWebView_Cef, "test", KxWebViewJsApi_None, "");
};

QPair<QString, KxWebViewResourceProvider> provide(const QString& url, const QByteArray& content)
{
    return {url, [=](const std::shared_ptr<IWebViewResourceProviderCallback>& answer) {
                if (!content.isEmpty())
                    answer->finish(content, "text/javascript");
                return !content.isEmpty();
            }};
}

// Provides a few documents from memory, and one from the program's resources.
class Library : public KxWebViewSchemeHandler
{
public:
    QString getMIMEFromPath(const QString& url) override
    {
        return url.contains(".html") ? "text/html" : "text/javascript";
    }
    void getDataFromPath(const QString& url, char** data, qint64* size) override
    {
        if (asked)
            asked();
        const QByteArray text = texts.value(url);
        if (text.isEmpty())
            return;
        *data = static_cast<char*>(::operator new(std::size_t(text.size())));
        *size = text.size();
        std::copy(text.begin(), text.end(), *data);
    }
    QUrl toQrcPath(const QString& url) override
    {
        return url.endsWith("domains") ? QUrl("qrc:/domain/domain_cn") : QUrl();
    }
    QString getResourcePath(const QString& url) override { return files.value(url); }

    QHash<QString, QByteArray> texts;
    QHash<QString, QString> files;
    std::function<void()> asked;
};

} // namespace

TEST_F(HostResourcesTest, PagesGetWhatTheirHostHasAndAllElseFromServers)
{
    for (const char* path : {"/a.js", "/b.js", "/c.js", "/d.js"})
        local.on("GET", path, "", [](const servers::Request&) {
            return servers::Answer{200, "add('server')", "text/javascript"};
        });
    local.on("POST", "/a.js", "", [](const servers::Request& request) {
        return servers::Answer{200, request.body};
    });
    const auto at = [&](const QString& path) { return local.url(path, "http"); };
    const QString file = write("a.js", "add('file')");
    ASSERT_TRUE(view.addLocalResourceCache({{at("/a.js?1"), file}}, KxWebViewProvider_File));
    ASSERT_TRUE(view.addLocalResourceCache({provide(at("/b.js"), "add('made')"), provide(at("/d.js"), "")}));
    ASSERT_TRUE(view.addLocalResourceCache({{"http://far.example:80", "qrc:/domain/domain_cn"}},
                                           KxWebViewProvider_Resource));
    // Entries that aren't valid don't affect the others.
    EXPECT_FALSE(view.addLocalResourceCache(
        {{"", file}, {at("/c.js"), folder.filePath("none")}, {"file:///a.js", file}},
        KxWebViewProvider_File));

    const QString url = page("/page", R"(<script>
        const texts = []; const add = text => texts.push(text);
        onload = async () => {
            const far = await fetch('http://far.example/?x#y').then(answer => answer.json());
            const sent = await fetch('a.js', {method: 'POST', body: 'sent'}).then(answer => answer.text());
            document.title = [...texts, typeof far, sent].join();
        };
        </script><script src='a.js?2#x'></script><script src='b.js'></script><script src='c.js'></script>
        <script src='d.js'></script>)");
    show(url);
    EXPECT_TRUE(hasTitle("file,made,server,server,object,sent"));

    // A worker must come from the page's own server.
    local.on("GET", "/worker.js", "", [](const servers::Request&) {
        return servers::Answer{200, "postMessage('server')", "text/javascript"};
    });
    ASSERT_TRUE(view.addLocalResourceCache({provide(at("/worker.js"), "postMessage('made')")}));
    view.executeJavaScript("new Worker('worker.js').onmessage = ({data}) => document.title = data");
    EXPECT_TRUE(hasTitle("server"));

    EXPECT_TRUE(view.removeLocalResourceCache({{at("/a.js"), file}}));
    EXPECT_FALSE(view.removeLocalResourceCache({{at("/a.js"), file}}));
    view.reload(true);
    EXPECT_TRUE(hasTitle("server,made,server,server,object,sent"));
}

TEST_F(HostResourcesTest, TheHostCanReplaceFilesOfPagesWithASecurityPolicy)
{
    const auto at = [&](const QString& path) { return local.url(path, "http"); };
    ASSERT_TRUE(view.addLocalResourceCache({{at("/sub/a.js"), write("a.js", "note('schön')")},
                                            {at("/sub/b.js"), write("b.js", "import './near.js'")},
                                            {at("/sub/a.css"), write("a.css", "@import 'near.css'")},
                                            {at("/sub/data"), write("data", "data")}},
                                           KxWebViewProvider_File));
    // The files that they import still come from the server.
    local.on("GET", "/sub/", "", [](const servers::Request& request) {
        return request.path.endsWith("css") ? servers::Answer{200, "body { color: red }", "text/css"}
                                            : servers::Answer{200, "note('module')", "text/javascript"};
    });
    local.on("GET", "/page", "", [](const servers::Request&) {
        return servers::Answer{
            200,
            R"(<script>
            const notes = []; window.note = text => notes.push(text);
            onload = async () => {
                note(await fetch('/sub/data').then(answer => answer.text(), String));
                document.title = notes.sort().join() + ' ' + getComputedStyle(document.body).color;
            };
            </script><link rel=stylesheet href='/sub/a.css'>
            <script src='/sub/a.js'></script><script type=module src='/sub/b.js'></script>)",
            "text/html",
            {{"Content-Security-Policy", "default-src 'self'; script-src 'self' 'unsafe-inline'"}}};
    });
    show(at("/page"));
    EXPECT_TRUE(hasTitle("data,module,schön rgb(255, 0, 0)"));
}

TEST_F(HostResourcesTest, PagesShowTheIconsThatTheirHostHasForThem)
{
    const auto icon = [&](const QString& name, QColor color) {
        QImage image(16, 16, QImage::Format_RGB32);
        image.fill(color);
        EXPECT_TRUE(image.save(folder.filePath(name)));
        return folder.filePath(name);
    };
    QList<QIcon> shown;
    QObject::connect(&view, &KxWebViewContainer::faviconChange, &view,
                     [&](const QList<QIcon>& icons) { shown = icons; });
    const auto isShown = [&](QColor color) {
        return waitFor([&] {
            return !shown.isEmpty() && !shown[0].isNull() &&
                   shown[0].pixmap(16).toImage().pixelColor(5, 5) == color;
        });
    };
    const QString url = local.url("/icon.png", "http");
    view.addLocalFaviconCache({{url, icon("red.png", Qt::red)}});
    view.addLocalResourceCache({{url, icon("blue.png", Qt::blue)}}, KxWebViewProvider_File);
    show(page("/first", "<link rel=icon href='/icon.png'>"));
    EXPECT_TRUE(isShown(Qt::red));
    EXPECT_FALSE(view.favicons().isEmpty());

    view.clearLocalFaviconCache();
    show(page("/second", "<link rel=icon href='/icon.png?2'>"));
    EXPECT_TRUE(isShown(Qt::blue));

    // The server sends the icon only to those who have signed in.
    const QByteArray green = support::contentOf(icon("green.png", Qt::green));
    local.on("GET", "/own.png", "", [green](const servers::Request& request) {
        const bool isSignedIn = request.headers.value("cookie").contains("session=1");
        return isSignedIn ? servers::Answer{200, green, "image/png"} : servers::Answer{403};
    });
    local.on("GET", "/signedIn", "", [](const servers::Request&) {
        return servers::Answer{
            200, "<link rel=icon href='/own.png'>", "text/html", {{"Set-Cookie", "session=1; HttpOnly"}}};
    });
    show(local.url("/signedIn", "http"));
    EXPECT_TRUE(isShown(Qt::green));
}

TEST_F(HostResourcesTest, PagesCanLoadOnlyTheHostsSchemes)
{
    const auto library = std::make_shared<Library>();
    for (const QString scheme : {"books", "late"}) {
        library->texts[scheme + "://shelf/page.html?a=b"] = "<script src='near.js'></script>";
        library->texts[scheme + "://shelf/near.js"] = "document.title = location";
    }
    view.addCustomScheme({"Books", library});
    view.addCustomScheme({"http", library});
    view.addCustomScheme({"mavvek", library});

    const QByteArray asking = R"(<script>
        const request = new XMLHttpRequest;
        request.open('GET', 'books://shelf/domains');
        request.onload = () => document.title = typeof JSON.parse(request.responseText);
        request.onerror = () => document.title = 'nothing';
        request.send();
        </script>)";
    show(page("/asking", asking));
    EXPECT_TRUE(hasTitle("object"));
    show("books://shelf/page.html?a=b");
    EXPECT_TRUE(hasTitle("books://shelf/page.html?a=b"));
    // Schemes can also be added while the engine runs.
    view.addCustomScheme({"late", library});
    show("late://shelf/page.html?a=b");
    EXPECT_TRUE(hasTitle("late://shelf/page.html?a=b"));

    KxWebViewContainer other(&window, KxWebView_Cef, "test", KxWebViewJsApi_None, "");
    other.createBrowser(page("/asking", asking));
    EXPECT_TRUE(waitFor([&] { return other.title() == "nothing"; })) << qPrintable(other.title());
}

TEST_F(HostResourcesTest, AHostCanPassItsPagesLongData)
{
    const QString data = QString(20'000, 'a');
    const auto library = std::make_shared<Library>();
    library->texts["books://shelf/page.html?" + data] =
        "<script src='near.js?" + data.toUtf8() + "'></script>";
    library->texts["books://shelf/near.js?" + data] = "document.title = 'Book'";
    view.addCustomScheme({"books", library});
    const QString paper = local.url("/paper.html", "http");
    ASSERT_TRUE(
        view.addLocalResourceCache({{paper, write("a", "<title>Paper</title>")}}, KxWebViewProvider_File));
    show("books://shelf/page.html?" + data);
    EXPECT_TRUE(hasTitle("Book"));
    show(paper + '?' + data);
    EXPECT_TRUE(hasTitle("Paper"));
}

TEST_F(HostResourcesTest, FilesOfAHostsSchemeComeWhole)
{
    const auto library = std::make_shared<Library>();
    library->files = {{"books://shelf/page.html", write("page", R"(<script>
        const request = new XMLHttpRequest;
        request.open('GET', 'large');
        request.responseType = 'blob';
        request.onloadend = () => document.title = request.response && request.response.size;
        request.send();
        </script>)")},
                      {"books://shelf/large", write("large", "")}};
    // The file is sparse and takes no space on the disk.
    ASSERT_TRUE(QFile::resize(folder.filePath("large"), 300'000'000));
    view.addCustomScheme({"books", library});
    show("books://shelf/page.html");
    EXPECT_TRUE(hasTitle("300000000"));
}

TEST_F(HostResourcesTest, AHostMayCloseTheViewWhosePageAsksIt)
{
    const auto library = std::make_shared<Library>();
    const QPointer<KxWebViewContainer> asking = &view;
    library->asked = [&] { delete asking; };
    view.addCustomScheme({"books", library});
    show(page("/page", "<img src='books://shelf/close'>"));
    ASSERT_TRUE(waitFor([&] { return !asking; }));
    KxWebViewContainer next(&window, KxWebView_Cef, "test", KxWebViewJsApi_None, "");
    next.createBrowser(page("/next", "<title>Next</title>"));
    EXPECT_TRUE(waitFor([&] { return next.title() == "Next"; }));
}

TEST_F(HostResourcesTest, HostsHearWhatComesOfAPageAndWhatDoesNot)
{
    support::LocalServers other;
    for (servers::Servers* server : {&local, &other})
        server->on("GET", "/script.js", "", [](const servers::Request&) {
            return servers::Answer{200, "fetch('/data')", "text/javascript"};
        });
    for (const QByteArray target : {"/page", "/frame"})
        local.on("GET", "/to" + target, "", [=](const servers::Request&) {
            return servers::Answer{302, "", "text/plain", {{"Location", target}}};
        });
    page("/frame", "");
    page("/page", "<script src='/script.js'></script><img src='/gone.png'><iframe src='/to/frame'></iframe>"
                  "<img src='http://127.0.0.1:1/never.png'><script src='" +
                      other.url("/script.js?other", "http").toUtf8() + "'></script>");
    QSet<QString> news;
    const auto tell = [&](const QString& what, const QUrl& url) {
        news << what + ' ' + url.toString(QUrl::RemoveScheme | QUrl::RemoveAuthority);
    };
    QObject::connect(&view, &KxWebViewContainer::resourceResponse, &view,
                     [&](const QUrl& url) { tell("came", url); });
    QObject::connect(&view, &KxWebViewContainer::resourceLoadError, &view,
                     [&](const QString& url, int code) { tell(QString::number(code), QUrl(url)); });
    QObject::connect(&view, qOverload<const QUrl&>(&KxWebViewContainer::resourceRedirect), &view,
                     [&](const QUrl& url) { tell("to", url); });

    show(local.url("/to/page", "http"));
    const QSet<QString> all = {"to /page",       "to /frame",       "came /page",
                               "came /to/frame", "came /script.js", "came /script.js?other",
                               "came /data",     "came /gone.png",  "-2 /gone.png",
                               "-2 /never.png"};
    EXPECT_TRUE(waitFor([&] { return news.contains(all); }))
        << qPrintable(QStringList(news.values()).join(", "));
    EXPECT_FALSE(news.contains("came /never.png"));
    show(local.url("/none", "http"));
    EXPECT_TRUE(waitFor([&] { return news.contains("404 /none"); }));
    show("http://127.0.0.1:1/");
    EXPECT_TRUE(waitFor([&] { return news.contains("-312 /"); }));
}

TEST_F(HostResourcesTest, HostsHearOfRedirectsAfterAFormForItsOwnAddress)
{
    page("/done", "<title>done</title>");
    std::promise<void> mayCome;
    local.on("GET", "/image", "", [wait = mayCome.get_future().share()](const servers::Request&) {
        wait.wait();
        return servers::Answer{404};
    });
    const QString url = page("/form", "<title>form</title><form method=post></form>");
    local.on("POST", "/form", "", [](const servers::Request&) {
        return servers::Answer{302, "", "text/plain", {{"Location", "/done"}}};
    });
    QStringList redirects;
    QObject::connect(&view, qOverload<const QString&>(&KxWebViewContainer::resourceRedirect), &view,
                     [&](const QString& to) { redirects << QUrl(to).path(); });
    show(url);
    ASSERT_TRUE(hasTitle("form"));
    view.executeJavaScript("document.forms[0].submit()");
    ASSERT_TRUE(hasTitle("done"));
    EXPECT_EQ(redirects, QStringList("/done"));

    // The script of a page that is still loading isn't its server.
    show(url);
    ASSERT_TRUE(hasTitle("form"));
    page("/form", "<title>again</title><img src='/image'>");
    view.reload(true);
    ASSERT_TRUE(hasTitle("again"));
    view.executeJavaScript("location.href = '/done'");
    EXPECT_TRUE(hasTitle("done"));
    EXPECT_EQ(redirects.size(), 1);
    mayCome.set_value();
}
