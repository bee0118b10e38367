#include "CoreTest.h"

#include "web/engine/KJSCommonDataResourceHandler.h"
#include "web/engine/KJSCommonFileResourceHandlerFactory.h"

#include <QBuffer>
#include <QFile>
#include <QImage>
#include <QTemporaryDir>

namespace {

// A red picture whatever is asked; remembers who asked for what.
class Pictures : public IJSApiResourceHandlerFactory
{
public:
    HRESULT QueryInterface(const GUID& identifier, void** object) override
    {
        return kbase::queryInterface<IJSApiResourceHandlerFactory>(this, identifier, object);
    }
    HRESULT Create(IJSApiCefBrowser* browser, IJSApiCefFrame*, IJSApiCefRequest* request,
                   IJSApiResourceHandler** handler) override
    {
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
};

class PageResourcesTest : public CoreTest
{
protected:
    PageResourcesTest() { core->GetJSApiCefService()->CreateRequestContext({}, context.receive()); }
    void write(const QString& name, const QByteArray& content)
    {
        QFile file(folder.filePath(name));
        ASSERT_TRUE(file.open(QFile::WriteOnly));
        file.write(content);
    }
    void serveFolder(const QString& scheme, const QString& host)
    {
        const auto files = kbase::create<KJSCommonFileResourceHandlerFactory>();
        files->setUrlPrefixAndRoot(scheme + "://" + host, folder.path());
        context->RegisterSchemes({{scheme, host, files.get()}});
    }

    QTemporaryDir folder;
    kbase::xo_comptr<IJSApiCefRequestContext> context;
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

    const auto client = open("https://pages.example/sub/page.html?q=%2F", {}, context.get());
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
    const auto client = open(url, {}, context.get());
    QWidget* widget = client->browser->GetHost()->GetWidget();
    EXPECT_TRUE(waitFor([&] { return widget->grab().toImage().pixelColor(200, 150) == QColor(Qt::red); }));
    EXPECT_EQ(pictures->asked, QStringList(QString::number(client->browser->GetIdentifier()) +
                                           " quillimg://skin/icon/8/8/open"));
}

} // namespace
