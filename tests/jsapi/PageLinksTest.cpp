// Tests for addresses that pages open through the program.

#include "PageTest.h"

#include "services/cloud/KClientSvrProxy.h"
#include "web/jsapi/util/KxJSApiUtilHandler.h"

#include <QDesktopServices>

namespace {

// A program with a browser.
class Client : public KClientSvrProxy
{
public:
    // The mark " with tools" lets a test compare address and tool bar in one string.
    void addBrowserPage(QWidget*, const QString& url, bool hasToolBar, const QVariantMap&) override
    {
        opened << url + (hasToolBar ? " with tools" : "");
    }
    QStringList opened;
};

class Program : public KCoreApplication
{
public:
    using KCoreApplication::KCoreApplication;
    // The client is a member, so the pointer is valid for as long as the program is.
    KClientSvrProxy* clientService() override { return &client; }
    Client client;
};

// The desktop's browser.
class Browser : public QObject
{
    Q_OBJECT
public:
    // The handler applies to the whole process and calls the slot by its name, so "open" must stay
    // a slot under that name.
    Browser() { QDesktopServices::setUrlHandler("https", this, "open"); }
    // Without this, QDesktopServices would keep a pointer to a destroyed object.
    ~Browser() override { QDesktopServices::unsetUrlHandler("https"); }
    QList<QUrl> opened;

public Q_SLOTS:
    void open(const QUrl& url) { opened << url; }
};

class PageLinksTest : public support::ProgramTest<Program>
{
protected:
    support::StandInPage page;
};

QString base64(const QByteArray& text)
{
    return text.toBase64();
}

} // namespace

TEST_F(PageLinksTest, LinksOfTheSuiteOpenInItsBrowser)
{
    auto* const util = qobject_cast<KxJSApiUtilHandler*>(page.object->findHandler("common.util.").second);
    ASSERT_TRUE(util);
    // Returns what this one address opened, or an empty string if it opened nothing.
    const auto open = [&](const QString& url) {
        application.client.opened.clear();
        util->openJsContextPage(url);
        return application.client.opened.join('|');
    };
    const QString description = base64(R"({"url": "https://a.example/", "toolbar": true})");
    // The encoding is nested: the JSON description is Base64 within the command, which is Base64
    // again as the value of cmd.
    const QString command = base64("/quillane plugin://pageBrowser?" + description.toLatin1());
    // The source loses its trailing slash, and the absent component is still added, but empty.
    EXPECT_EQ(open("mavzarn:////type=x&source=menu/&cmd=" + command),
              "https://a.example/?source=menu&component= with tools");
    EXPECT_EQ(open("MAVZARN:////cmd=" + command + "&source=menu"),
              "https://a.example/?source=&component= with tools")
        << "what follows comes too late";
    // Only pageBrowser opens something here, and a plain web address isn't a command for this
    // method at all.
    EXPECT_EQ(open("mavzarn:////cmd=" + base64("/quillane plugin://pageOther?a")), "");
    EXPECT_EQ(open("https://a.example/"), "");

    page.send("common.util.innerOpenUrl", {{"url", "https://b.example/"}, {"urlToolbarVisible", false}});
    EXPECT_EQ(application.client.opened, QStringList("https://b.example/"));
}

TEST_F(PageLinksTest, TheSuitesSitesOpenWithoutACloudService)
{
    // It must exist before the pages send, as otherwise the real browser of the desktop would be
    // asked.
    const Browser browser;
    const QUrl urls[] = {QUrl("https://halvane.example/help"), QUrl("https://site.example/")};
    for (const QUrl& url : urls)
        page.send("common.util.openZarnUrl", {{"url", url.toString()}});
    EXPECT_THAT(browser.opened, ::testing::ElementsAreArray(urls));
}

#include "PageLinksTest.moc"
