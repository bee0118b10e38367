#include "CoreTest.h"
#include "platform/krt/dirs.h"

#include "support/Files.h"
#include "web/engine/addresses/KJSCommonDataResourceHandler.h"
#include "web/engine/addresses/KJSCommonFileResourceHandlerFactory.h"

#include <QBuffer>
#include <QDir>
#include <QHostAddress>
#include <QImage>
#include <QProcess>
#include <QTcpServer>
#include <QTemporaryDir>

#include <netinet/in.h>
#include <sys/prctl.h>
#include <sys/socket.h>
#include <sys/wait.h>

#include <csignal>
#include <malloc.h>
#include <unistd.h>

namespace {

// Replies to each request with a red image, and records the requests.
class Pictures : public IJSApiResourceHandlerFactory
{
public:
    HRESULT QueryInterface(const GUID& identifier, void** object) override
    {
        return kbase::queryInterface<IJSApiResourceHandlerFactory>(this, identifier, object);
    }
    HRESULT Create(IJSApiCefBrowser* browser, IJSApiCefFrame* frame, IJSApiCefRequest* request,
                   IJSApiResourceHandler** handler) override
    {
        askers << frame->GetURL();
        asked << QString::number(browser->GetIdentifier()) + ' ' + request->GetURL();
        QImage image(8, 8, QImage::Format_RGB32);
        image.fill(Qt::red);
        QBuffer png;
        image.save(&png, "PNG");
        auto data = kbase::create<KJSCommonDataResourceHandler>();
        data->init(browser, nullptr, request, png.data(), "image/png", {});
        *handler = data.detach();
        return S_OK;
    }
    QStringList asked;
    QStringList askers;
};

// Starts a program that connects faster than the server can reply.
pid_t startFlood(const QUrl& server)
{
    sockaddr_in address = {};
    address.sin_family = AF_INET;
    address.sin_port = htons(quint16(server.port()));
    address.sin_addr.s_addr = htonl(QHostAddress(server.host()).toIPv4Address());
    const pid_t stranger = ::fork();
    if (stranger != 0)
        return stranger;
    ::prctl(PR_SET_PDEATHSIG, SIGKILL);
    ::close_range(3, ~0u, 0);
    for (const linger atOnce = {1, 0};;) {
        const int socket = ::socket(AF_INET, SOCK_STREAM | SOCK_NONBLOCK, 0);
        ::setsockopt(socket, SOL_SOCKET, SO_LINGER, &atOnce, sizeof(atOnce));
        ::connect(socket, reinterpret_cast<const sockaddr*>(&address), sizeof(address));
        ::close(socket);
    }
}

class PageResourcesTest : public CoreTest
{
protected:
    PageResourcesTest() { core->GetJSApiCefService()->CreateRequestContext({}, context.receive()); }
    void write(const QString& name, const QByteArray& content)
    {
        support::writeFile(folder.filePath(name), content);
    }
    void serveFolder(const QString& scheme, const QString& host)
    {
        const auto files = kbase::create<KJSCommonFileResourceHandlerFactory>();
        files->setUrlPrefixAndRoot(scheme + "://" + host, folder.path());
        context->RegisterSchemes({{scheme, host, files.get()}});
    }

    QTemporaryDir folder;
    kbase::xo_comptr<IJSApiCefRequestContext> context;
    kbase::xo_comptr<kbase::KComObject<ListeningClient>> client;
};

TEST_F(PageResourcesTest, FilesComeUnderTheAddressThatWasAskedFor)
{
    QDir(folder.path()).mkdir("sub");
    write("sub/page.html",
          "<title>Local</title><script src='near.js'></script><script src='/far.js'></script>"
          "<script src='http://other.example/far.js?2'></script><a id=a href='next.html'>a</a>"
          "<video src='/film.webm'></video>");
    write("sub/near.js", "console.log('near')");
    write("far.js",
          "console.log('far'); fetch('/sub/data.json').then(r => r.json()).then(x => console.log(x.a));"
          "fetch('/gone').then(r => console.log(r.status)); localStorage.x = 1;");
    write("sub/data.json", "{\"a\": \"data\"}");
    write("sub/next.html", "<body onload='console.log(localStorage.x)'>");
    serveFolder("https", "pages.example");
    serveFolder("http", "other.example");

    client = open("https://pages.example/sub/page.html?q=%2F", {}, context.get());
    ASSERT_TRUE(waitFor([&] { return client->console.size() >= 7 && !client->loaded.isEmpty(); }));
    client->console.sort();
    EXPECT_EQ(client->console, QStringList({"404", "404", "data", "data", "far", "far", "near"}));
    EXPECT_EQ(client->loaded, QStringList("https://pages.example/sub/page.html?q=%2F 200"));

    client->browser->GetMainFrame()->ExecuteJavaScript("document.getElementById('a').click()", {}, 0);
    ASSERT_TRUE(waitFor([&] { return client->loaded.size() == 2; }));
    EXPECT_EQ(client->loaded.last(), "https://pages.example/sub/next.html 200");
    EXPECT_TRUE(waitFor([&] { return client->console.last() == "1"; }));
    EXPECT_TRUE(waitFor([&] { return client->title == "pages.example/sub/next.html"; }));
}

TEST_F(PageResourcesTest, PicturesOfTheSuiteAppearInAnyPage)
{
    const auto pictures = kbase::create<Pictures>();
    context->RegisterSchemes({{"quillimg", {}, pictures.get()}});
    const QString url = page(
        "/strict", "<meta http-equiv=Content-Security-Policy content=\"default-src 'self' 'unsafe-inline'\">"
                   "<body style='margin:0'><img src='quillimg://skin/icon/8/8/open' width=400 height=300>");
    client = open(url, {}, context.get());
    QWidget* widget = client->browser->GetHost()->GetWidget();
    EXPECT_TRUE(waitFor([&] { return widget->grab().toImage().pixelColor(200, 150) == QColor(Qt::red); }));
    EXPECT_EQ(pictures->asked, QStringList(QString::number(client->browser->GetIdentifier()) +
                                           " quillimg://skin/icon/8/8/open"));
}

// Replies to each request with another image of 8 MB.
class Charts : public Pictures
{
public:
    HRESULT Create(IJSApiCefBrowser* browser, IJSApiCefFrame*, IJSApiCefRequest* request,
                   IJSApiResourceHandler** handler) override
    {
        QImage image(2048, 1024, QImage::Format_RGB32);
        image.fill(++m_count);
        QBuffer bitmap;
        image.save(&bitmap, "BMP");
        auto data = kbase::create<KJSCommonDataResourceHandler>();
        data->init(browser, nullptr, request, bitmap.data(), "image/bmp", {});
        *handler = data.detach();
        return S_OK;
    }

private:
    uint m_count = 0;
};

TEST_F(PageResourcesTest, APageThatAlwaysGetsNewDataDoesntFillTheMemory)
{
    context->RegisterSchemes({{"https", "charts.example", kbase::create<Charts>().get()}});
    client = open(page("/page", "<title>page</title>"), {}, context.get());
    ASSERT_TRUE(waitFor([&] { return !client->loaded.isEmpty(); }));
    const auto memory = [] { return ::mallinfo2().uordblks + ::mallinfo2().hblkhd; };
    const std::size_t before = memory();
    EXPECT_EQ(evaluate(*client, "(async () => { for (let i = 0; i < 50; ++i) await new Promise(next => {"
                                "const chart = new Image; chart.onload = next;"
                                "chart.src = 'https://charts.example/' + i }); return 'end' })()"),
              "end");
    EXPECT_LT(memory(), before + (320 << 20));
}

TEST_F(PageResourcesTest, APageGetsAllPicturesOfALargeAlbum)
{
    context->RegisterSchemes({{"https", "charts.example", kbase::create<Charts>().get()}});
    client = open(page("/page", "<title>page</title>"), {}, context.get());
    ASSERT_TRUE(waitFor([&] { return !client->loaded.isEmpty(); }));
    EXPECT_EQ(evaluate(*client, "Promise.all([...Array(50).keys()].map(i => new Promise(next => {"
                                "const chart = new Image; chart.onload = next;"
                                "chart.src = 'https://charts.example/' + i }))).then(all => all.length)"),
              "50");
}

TEST_F(PageResourcesTest, LongTextsOfTheProgramDontUseUpItsFiles)
{
    client = open("about:blank", {}, context.get());
    for (int count = 0; count < 60; ++count)
        client->browser->GetMainFrame()->LoadString(QString(2'000'001, 'x'), "https://text.example/");
    int files = 0;
    for (const QFileInfo& file : QDir("/proc/self/fd").entryInfoList(QDir::Files | QDir::System))
        files += file.symLinkTarget().startsWith(QDir::tempPath());
    EXPECT_GE(files, 50);
    EXPECT_LT(files, 60);
}

TEST_F(PageResourcesTest, AFrameWithoutAnOriginDoesntPassForTheProgram)
{
    const auto pictures = kbase::create<Pictures>();
    context->RegisterSchemes({{"https", "files.example", pictures.get()}});
    client = open(page("/frame", "<iframe sandbox='allow-scripts allow-top-navigation' srcdoc=\"<script>"
                                 "top.location = 'https://files.example/a'</script>\"></iframe>"),
                  {}, context.get());
    ASSERT_TRUE(waitFor([&] { return !pictures->askers.isEmpty(); }));
    EXPECT_EQ(pictures->askers[0], "null");
    client->browser->GetMainFrame()->LoadURL("https://files.example/b");
    EXPECT_TRUE(waitFor([&] { return pictures->askers.contains(""); }));
}

TEST_F(PageResourcesTest, OnlyTheSuitesOwnFilesReadOthers)
{
    const QString secret = support::writeFile(folder.filePath("secret"), "secret");
    const QString read = R"(<title>none</title><script src='near.js'></script><script>
        const request = new XMLHttpRequest
        request.onloadend = () => console.log('read: ' + request.responseText)
        request.open('GET', '%1')
        request.send()</script>)";
    for (const auto& [place, answer] :
         {std::pair(krt::dirs::diviveData(), "read: secret"), std::pair(folder.path(), "read: "),
          std::pair(krt::dirs::diviveData(), "read: secret")}) {
        for (const auto& [name, content] :
             {std::pair("/page.html", read.arg(QUrl::fromLocalFile(secret).toString())),
              std::pair("/near.js", QString("console.log('near')"))}) {
            support::writeFile(place + name, content.toUtf8());
        }
        const QString url = QUrl::fromLocalFile(place + "/page.html").toString();
        if (client)
            client->browser->GetMainFrame()->LoadURL(url);
        else
            client = open(url);
        EXPECT_TRUE(waitFor([&] { return client->console.contains(answer); })) << answer;
        EXPECT_TRUE(client->console.contains("near"));
        client->console.clear();
    }
}

TEST_F(PageResourcesTest, OnlyPagesBesideThoseThatTheProgramLoadsReadFromAllServers)
{
    const QTemporaryDir folder;
    const QTemporaryDir elsewhere;
    const QString ask = "<script>fetch('" + page("/inside", "secret") +
                        "').then(() => document.title = 'read', () => document.title = 'refused')</script>";
    const QString next = support::writeFile(folder.filePath("next.html"), ask.toUtf8());
    const QString other = support::writeFile(elsewhere.filePath("other.html"), ask.toUtf8());
    const QString first = support::writeFile(folder.filePath("first.html"), ask.toUtf8());
    JSApiBrowserSettings settings;
    settings.allowsAllOrigins = true;
    const auto client = open("file://" + first, settings);
    EXPECT_TRUE(waitFor([&] { return client->title == "read"; }));
    for (const auto& [path, title] :
         {std::pair(other, "refused"), std::pair(next, "read"), std::pair(other, "refused")}) {
        client->title.clear();
        client->browser->GetMainFrame()->ExecuteJavaScript("location = 'file://" + path + "'", {}, 0);
        EXPECT_TRUE(waitFor([&] { return client->title == title; })) << qPrintable(path);
        // Before that, the engine replaces the entry in its history.
        EXPECT_TRUE(waitFor([&] { return !client->browser->IsLoading(); }));
    }
    client->browser->GetMainFrame()->ExecuteJavaScript("history.back()", {}, 0);
    EXPECT_TRUE(waitFor([&] { return client->title == "read"; }, 5000))
        << qPrintable(client->title + client->loaded.join(" ") + client->browser->GetMainFrame()->GetURL());
}

TEST_F(PageResourcesTest, AFileThatPretendsToLeaveReadsNoOthers)
{
    write("secret", "secret");
    write("frame.html", R"(<script>
        const request = new XMLHttpRequest
        request.onloadend = () => console.log('read: ' + request.responseText)
        request.open('GET', 'secret')
        request.send()</script>)");
    // A file that the engine can't show is downloaded, and the page stays.
    const QString data = support::writeFile(krt::dirs::diviveData() + "/data.bin", QByteArray(100, '\0'));
    write("page.html", QString(R"(<body><script>
        location = '%1'
        setTimeout(() => document.body.append(
            Object.assign(document.createElement('iframe'), {src: 'frame.html'})), 300)</script>)")
                           .arg(QUrl::fromLocalFile(data).toString())
                           .toUtf8());
    client = open(QUrl::fromLocalFile(folder.filePath("page.html")).toString());
    const auto answers = [&] { return client->console.filter("read: "); };
    ASSERT_TRUE(waitFor([&] { return !answers().isEmpty(); }));
    EXPECT_EQ(answers(), QStringList("read: "));
    // The page can't read the file while the program loads another address, either.
    client->browser->GetMainFrame()->LoadURL(QUrl::fromLocalFile(data).toString());
    client->console.clear();
    client->browser->GetMainFrame()->ExecuteJavaScript(
        "const frame = document.createElement('iframe'); frame.src = 'frame.html';"
        "document.body.append(frame); setTimeout(() => console.log('end'), 500)",
        {}, 0);
    EXPECT_TRUE(waitFor([&] { return client->console.contains("end"); }));
    EXPECT_FALSE(client->console.contains("read: secret"));
}

TEST_F(PageResourcesTest, AFileReadsNoOthersAsAFrameOfTheSuitesPage)
{
    write("secret", "secret");
    write("frame.html", R"(<script>
        const request = new XMLHttpRequest
        request.onloadend = () => top.opener.postMessage('read: ' + request.responseText, '*')
        request.open('GET', 'secret')
        request.send()</script>)");
    const QString own =
        support::writeFile(krt::dirs::diviveData() + "/own.html",
                           "<iframe></iframe><script>opener.postMessage('open', '*')</script>");
    write("page.html", QString(R"(<script>
        onmessage = ({data}) => {
            console.log(data)
            if (data !== 'open')
                return
            own.frames[0].location = new URL('frame.html', location).href
            setTimeout(() => console.log('end'), 500)
        }
        const own = open('%1')</script>)")
                           .arg(QUrl::fromLocalFile(own).toString())
                           .toUtf8());
    JSApiBrowserSettings settings;
    settings.notifiesPopup = true;
    client = open(QUrl::fromLocalFile(folder.filePath("page.html")).toString(), settings);
    EXPECT_TRUE(waitFor([&] { return client->console.contains("end"); }));
    EXPECT_EQ(client->console.filter("read: "), QStringList());
}

struct IconClient : ListeningClient
{
    void OnFaviconURLChange(IJSApiCefBrowser*, const QStringList& addresses) override { icon = addresses[0]; }
    QString icon;
};

TEST_F(PageResourcesTest, OtherProgramsCantKeepPagesFromTheirFilesAndStorage)
{
    QImage(16, 16, QImage::Format_RGB32).save(folder.filePath("icon.png"));
    write("page.html", "<link rel=icon href='icon.png'><script>console.log(location.origin)</script>");
    serveFolder("https", "pages.example");
    // Pages have stored data under this address since earlier versions, which also listened there.
    QTcpServer earlierVersion;
    earlierVersion.listen(QHostAddress("127.202.15.217"), 50774); // fails if another test has the address
    const auto first = open<IconClient>("https://pages.example/page.html", {}, context.get());
    ASSERT_TRUE(waitFor([&] { return !first->console.isEmpty() && !first->icon.isEmpty(); }));
    EXPECT_EQ(first->console[0], "http://127.202.15.217:50774");
    const QUrl server(first->icon);
    ASSERT_EQ(server.host(), "127.0.0.1") << qPrintable(server.toString());
    const QString connection = QString("</dev/tcp/%1/%2").arg(server.host()).arg(server.port());
    QProcess silent;
    silent.start("bash", {"-c", "read " + connection});
    EXPECT_TRUE(waitFor([&] { return silent.state() == QProcess::NotRunning; }));
    const std::vector<pid_t> flood = {startFlood(server), startFlood(server)};
    // The new context has no connections yet.
    core->GetJSApiCefService()->CreateRequestContext({}, context.receive());
    serveFolder("https", "pages.example");
    client = open("https://pages.example/page.html", {}, context.get());
    EXPECT_TRUE(waitFor([&] { return !client->console.isEmpty(); }));
    for (const pid_t stranger : flood) {
        ::kill(stranger, SIGKILL);
        ::waitpid(stranger, nullptr, 0);
    }
}

class OtherSwitchesTest : public CoreTest
{
protected:
    void expectProgramsPages()
    {
        // The usual address of the first page.
        QTcpServer otherProgram;
        otherProgram.listen(QHostAddress("127.202.15.217"), 50774); // fails if another test has the address
        const auto client = open("about:blank");
        // The engine doesn't load a longer text without the server.
        const QString page = "<script>console.log('loaded')</script>" + QString(2'000'000, 'x');
        for (const char* const address : {"https://pages.example/", "https://other.example/"}) {
            client->console.clear();
            client->browser->GetMainFrame()->LoadString(page, address);
            EXPECT_TRUE(waitFor([&] { return !client->console.isEmpty(); }));
            EXPECT_EQ(client->console, QStringList("loaded")) << address;
        }
    }
};

TEST_F(OtherSwitchesTest, ProgramsPagesLoadIfTheProgramHasStartedTheEngine)
{
    // The tests aren't linked with the engine.
    const auto start =
        QLibrary::resolve("Qt5WebEngineWidgets", 5, "_ZN17QWebEngineProfile14defaultProfileEv");
    ASSERT_TRUE(start);
    start();
    expectProgramsPages();
}

TEST_F(OtherSwitchesTest, ProgramsPagesLoadIfTheUserHasSetRulesForHosts)
{
    qputenv("QTWEBENGINE_CHROMIUM_FLAGS", "\"--host-resolver-rules=MAP a.example 127.0.0.1\"");
    expectProgramsPages();
}

} // namespace
