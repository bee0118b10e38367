/*
 * Checks what the resource factories give for an address: a file, headers or a server address. A
 * test writes files into a folder, hands a made-up request and frame straight to a factory through
 * ask(), and inspects the handler that comes back, so no browser takes part. fileOf() tells three
 * outcomes apart: a path, an empty string where a handler exists but has no file, and "none" where
 * there is no file handler. The last two tests use a factory for one folder and a handler for data
 * in memory instead.
 */
#include "support/Files.h"
#include "web/engine/addresses/KJSLocalUrlResourceHandlerFactory.h"

#include "platform/kbase/KComObject.h"
#include "platform/krt/dirs.h"
#include "platform/krt/kcc.h"
#include "plugins/services/kpluginplatformutil.h"
#include "services/domains/appconfig/kappconfig.h"
#include "support/HostTest.h"
#include "web/engine/addresses/ImagePathToken.h"
#include "web/engine/addresses/KJSCommonDataResourceHandler.h"
#include "web/engine/addresses/KJSCommonFileResourceHandlerFactory.h"
#include "web/engine/addresses/KJSLocalUrlConfigMgr.h"

#include <QTemporaryDir>
#include <QUrl>

namespace {

using kbase::xo_comptr;

class Request : public IJSApiCefRequest
{
public:
    Request(const QString& url, ResourceType type)
        : m_url(url)
        , m_type(type)
    {}
    HRESULT QueryInterface(const GUID& identifier, void** object) override
    {
        return kbase::queryInterface<IJSApiCefRequest>(this, identifier, object);
    }
    QString GetURL() override { return m_url; }
    ResourceType GetResourceType() override { return m_type; }
    // Request headers play no part in these tests: the map is empty, and what a handler sets is
    // dropped.
    QMap<QString, QString> GetHeaderMap() override { return {}; }
    void SetHeaderMap(const QMap<QString, QString>&) override {}

private:
    QString m_url;
    ResourceType m_type;
};

class Frame : public IJSApiCefFrame
{
public:
    explicit Frame(const QString& url)
        : m_url(url)
    {}
    HRESULT QueryInterface(const GUID& identifier, void** object) override
    {
        return kbase::queryInterface<IJSApiCefFrame>(this, identifier, object);
    }
    // True even for requests of type SubFrame, so where an image and a frame get different answers
    // below, the resource type alone makes the difference.
    bool IsMain() override { return true; }
    qint64 GetIdentifier() override { return 1; }
    QString GetName() override { return {}; }
    QString GetURL() override { return m_url; }
    void LoadURL(const QString&) override {}
    void ExecuteJavaScript(const QString&, const QString&, int) override {}

private:
    QString m_url;
};

xo_comptr<IJSApiResourceHandler> ask(IJSApiResourceHandlerFactory& factory, const QString& url,
                                     IJSApiCefRequest::ResourceType type = IJSApiCefRequest::Image,
                                     const QString& askingPage = {})
{
    xo_comptr<IJSApiResourceHandler> handler;
    // The frame and the request are temporaries that live until this statement ends, so a handler
    // that needs them later must hold its own reference. The result code is dropped because a null
    // handler already shows the refusal.
    factory.Create(nullptr, kbase::create<Frame>(askingPage).get(), kbase::create<Request>(url, type).get(),
                   handler.receive());
    return handler;
}

// Returns the file that the handler reads, "none" without a handler, or an empty string without a file.
QString fileOf(const xo_comptr<IJSApiResourceHandler>& handler)
{
    const auto file = handler.query<IJSApiFileResourceHandler>();
    return file ? file->GetFilePath() : "none";
}

QByteArray contentOf(IJSApiDataResourceHandler& handler)
{
    // Ten bytes more than the reported size let a single read reach the end, and keep the buffer
    // from being empty when there is no data.
    QByteArray content(int(handler.GetSize()) + 10, 0);
    qint64 count = 0;
    bool isAtEnd = false;
    EXPECT_EQ(handler.Read(content.data(), content.size(), &count, &isAtEnd), 0);
    EXPECT_TRUE(isAtEnd);
    return content.left(int(count));
}

class LocalUrlTest : public support::HostTest
{
protected:
    QTemporaryDir folder;
    const QString host = "https://" + corvane::localUrlHost() + '/';
    xo_comptr<kbase::KComObject<KJSLocalUrlResourceHandlerFactory>> factory =
        kbase::create<KJSLocalUrlResourceHandlerFactory>();
};

TEST_F(LocalUrlTest, FilesOfPlugInsAreFoundInTheirFolderOnly)
{
    corvane::GetLocalUrlConfigMgr()->setPluginResourcePath("sample", folder.path() + "/sample");
    const QString file = support::writeFile(folder.path() + "/sample/pages/a b.html", "a");
    // "sample.old" begins with the name of the plug-in's folder, so comparing paths as plain
    // strings would wrongly accept it.
    support::writeFile(folder.path() + "/sample.old/secret.html", "secret");
    support::writeFile(folder.path() + "/secret.html", "secret");

    // The path is decoded, "a%20b" to "a b", and the query and fragment are cut off before the
    // file is looked up.
    EXPECT_EQ(fileOf(ask(*factory, host + "addons/sample/pages/a%20b.html?x=1#y")), file);
    // These addresses do belong to the local host, so a handler answers, but without a file: steps
    // to the parent folder (with a plain or an encoded slash), the folder itself, an unregistered
    // plug-in and an empty path.
    for (const char* url :
         {"addons/sample/../secret.html", "addons/sample/..%2Fsecret.html", "addons/sample/", "addons/sample",
          "addons/sample/../sample.old/secret.html", "addons/other/a", "common/"})
        EXPECT_EQ(fileOf(ask(*factory, host + url)), "") << url;
    for (const char* url : {"https://elsewhere.example/Common/a", "https://elsewhere.example/", "nonsense"})
        EXPECT_EQ(fileOf(ask(*factory, url)), "none") << url;
}

TEST_F(LocalUrlTest, ImagesAreNamedByTokensAndMustBeImages)
{
    const QString data = kpluginplatformutil::getAbsolutePluginPlatformPath(PluginPlatformPath::Data, true);
    // The literal starts with the eight bytes of the PNG signature. What follows is no image data,
    // so the file passes by its beginning.
    const QByteArray png = "\x89PNG\r\n\x1A\n and more";
    const auto url = [&](const QString& path) { return host + "imgpath/" + ImagePathToken::encode(path); };
    EXPECT_EQ(fileOf(ask(*factory, url("a/b.PNG"))),
              support::writeFile(data + "/a/b.PNG", png).replace("//", "/"));
    // Equal paths must give equal tokens; otherwise one image would have many addresses, and a
    // cache that goes by address would miss it.
    EXPECT_EQ(ImagePathToken::encode("a/b.PNG"), ImagePathToken::encode("a/b.PNG"));

    // PNG content under the name of a JPEG: a known extension isn't enough, the content has to
    // match it.
    support::writeFile(data + "/fake.jpg", png);
    support::writeFile(data + "/text.txt", "text");
    // A proper image, but beside the data folder, so only its place can be the reason to refuse
    // it.
    support::writeFile(data + "/../outside.png", png);
    // Only the absence of an existing file is checked, so a handler may still name a path for
    // missing.png.
    for (const char* path : {"fake.jpg", "text.txt", "missing.png", "../outside.png"})
        EXPECT_FALSE(QFileInfo(fileOf(ask(*factory, url(path)))).isFile()) << path;
    EXPECT_EQ(fileOf(ask(*factory, host + "imgpath/AAAA")), "");
    // The token that was accepted for an image above gives no file to a frame.
    EXPECT_EQ(fileOf(ask(*factory, url("a/b.PNG"), IJSApiCefRequest::SubFrame)), "");
}

TEST_F(LocalUrlTest, DownloadedIconsAreNoPages)
{
    const QString icon = support::writeFile(kappconfig::getGeneralCachePath() + "/appicon/a.svg", "<svg/>");
    EXPECT_EQ(fileOf(ask(*factory, host + "appicons/a.svg")), icon);
    // An SVG may contain scripts. Shown as a page it would run them with the rights of the local
    // host, whereas as an image it can't.
    for (const auto type : {IJSApiCefRequest::MainFrame, IJSApiCefRequest::SubFrame})
        EXPECT_EQ(fileOf(ask(*factory, host + "appicons/a.svg", type)), "");
}

TEST_F(LocalUrlTest, AnyFileIsForTheSuitesOwnPagesWhereThatIsOn)
{
    krt::kcc::flushWrite(krt::kcc::pluginPerfix() + "cef/localurl/enablePathUrl", true);
    const QString file = support::writeFile(folder.path() + "/a.txt", "a");
    // The folder is one segment of the address. Ordinary Base64 may contain a slash, which would
    // split that segment, hence the URL variant.
    const QString url =
        host + "path/" + folder.path().toUtf8().toBase64(QByteArray::Base64UrlEncoding) + "/a.txt";
    const QByteArray suitesFile = QUrl::fromLocalFile(krt::dirs::diviveData() + "/page.html").toEncoded();
    for (const char* page :
         {"", "qrc:/page.html", suitesFile.constData(), "https://account.halvane.example/in"})
        EXPECT_EQ(fileOf(ask(*factory, url, IJSApiCefRequest::Image, page)), file) << page;
    EXPECT_EQ(fileOf(ask(*factory, url, IJSApiCefRequest::Image, host + "common/page.html")), file);
    // Another port makes another origin, although the host is the same. The array has a name
    // because the list below keeps only a pointer to its characters.
    const QByteArray otherPort = "https://" + corvane::localUrlHost().toUtf8() + ":8443/page.html";
    // "null" is how browsers write an origin that they keep secret. The fifth address merely
    // contains a permitted host at its beginning, and the last one is a different subdomain.
    for (const char* page :
         {"file:///home/page.html", "https://elsewhere.example/", "null", otherPort.constData(),
          "http://account.halvane.example.evil.example/", "https://pages-of-users.halvane.example/"})
        EXPECT_EQ(fileOf(ask(*factory, url, IJSApiCefRequest::Image, page)), "") << page;
}

TEST_F(LocalUrlTest, AnswersSayWhatTheEngineMayDoWithThem)
{
    using Type = IJSApiCefRequest::ResourceType;
    const auto headers = [&](Type type) { return ask(*factory, host + "common/a/b.js", type)->GetHeaders(); };
    const JSApiHeaders page = headers(Type::MainFrame);
    EXPECT_EQ(page.count("Is-Needs-Sign-Verify"), 1u);
    EXPECT_EQ(page.find("Access-Control-Allow-Origin")->second, "*");
    // 31536000 seconds are 365 days.
    EXPECT_EQ(page.find("Cache-Control")->second, "public, max-age=31536000");
    EXPECT_TRUE(page.find("Date")->second.endsWith(" GMT"));
    EXPECT_EQ(headers(Type::Media).count("Accept-Ranges"), 1u);
    // Fixes the exact number, so a header added for images has to be counted here.
    EXPECT_EQ(headers(Type::Image).size(), 3u);
    // Files that aren't on this machine are requested from the server.
    EXPECT_EQ(ask(*factory, host + "common/a/b.js")->GetRemoteAddress(),
              "https://cdn.halvane.example/a/b.js");
    // Unlike the common files, those of plug-ins have no server to fall back on.
    EXPECT_EQ(ask(*factory, host + "addons/x/b.js")->GetRemoteAddress(), "");
}

TEST_F(LocalUrlTest, AFolderStandsForAnAddress)
{
    const auto files = kbase::create<KJSCommonFileResourceHandlerFactory>();
    EXPECT_EQ(fileOf(ask(*files, "http://docs.example/a.html")), "none");
    files->setUrlPrefixAndRoot("http://docs.example", folder.path() + "/page");
    const QString file = support::writeFile(folder.path() + "/page/a.html", "a");
    support::writeFile(folder.path() + "/page.old/a.html", "a");
    EXPECT_EQ(fileOf(ask(*files, "http://docs.example/a.html?b#c")), file);
    for (const char* url : {"http://docs.example.evil.org/a.html", "HTTP://docs.example/../page.old/a.html",
                            "http://docs.example/%2E%2E/page.old/a.html", "http://docs.example.old/a.html"})
        EXPECT_EQ(fileOf(ask(*files, url)), "none") << url;
}

TEST_F(LocalUrlTest, DataIsReadAndSkipped)
{
    const auto handler = kbase::create<KJSCommonDataResourceHandler>();
    EXPECT_FALSE(handler->IsOpen());
    handler->init(nullptr, nullptr, nullptr, "0123456789", "text/plain", "txt");
    qint64 skipped = 0;
    qint64 position = 0;
    // Skipping past the end is refused as a whole: with 10 bytes, a skip of 100 moves nothing
    // rather than stopping at 10.
    handler->Skip(100, &skipped, &position);
    EXPECT_EQ(skipped + position, 0);
    handler->Skip(4, &skipped, &position);
    EXPECT_EQ(position, 4);
    EXPECT_EQ(contentOf(*handler), "456789");
    // A second init replaces the data and starts again at position 0. Empty data is at its end
    // with the first read.
    handler->init(nullptr, nullptr, nullptr, {}, {}, {});
    EXPECT_EQ(contentOf(*handler), "");
}

} // namespace
