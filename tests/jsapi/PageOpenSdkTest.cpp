// Tests of the open platform's calls, such as purchases.

#include "PageTest.h"

#include "cloud/CloudTest.h"
#include "services/domains/KDomainMgr.h"
#include "support/LocalServers.h"
#include "support/ProductFile.h"
#include "support/SignIn.h"

namespace {

// A program that has a window for purchases.
class Cloud : public KCloudSvrProxy
{
public:
    // Records the address instead of showing a window, so tests can compare what the buyer would
    // see.
    void showPayWindow(const QString&, const QString& url, bool, QWidget*) override { shown << url; }
    QStringList shown;
};

class Page : public support::StandInPage
{
public:
    // The base still handles the script; the copy allows checks on the arguments that follow the
    // callback's name.
    void executeJavaScript(const QString& script) override
    {
        lastScript = script;
        StandInPage::executeJavaScript(script);
    }
    QString lastScript;
};

struct Shop
{
    // As the first base of the fixture, this writes the product file before CloudTest's
    // constructor runs.
    Shop() { support::writeProductFile(local.productText()); }
    support::LocalServers local;
};

class PageOpenSdkTest : protected Shop, public support::CloudTest
{
protected:
    PageOpenSdkTest()
    {
        // The cloud is replaced before the page is made, so the page never meets another one.
        application.cloud = std::make_unique<Cloud>();
        own = std::make_unique<Page>();
        // The addresses of purchases start with the "vip" domain, so tests may begin only once it
        // leads to the local server.
        const auto isThere = [&] {
            return application.getDomainMgr()->getDomainUrl("vip") == local.url("/vip");
        };
        EXPECT_TRUE(waitFor(isThere));
    }
    ~PageOpenSdkTest() override { own.reset(); }

    std::unique_ptr<Page> own;
};

} // namespace

TEST_F(PageOpenSdkTest, TheBuyerHearsOfTheNewMembership)
{
    // The cast holds because the fixture's constructor put a Cloud there.
    auto& cloud = static_cast<Cloud&>(*application.cloud);
    // The apostrophe in the callback's name would end a single-quoted script string, so the name
    // must come through escaping intact.
    const auto buy = [&](const QString& order) {
        own->send("common.opensdk.call", {{"url", "sdk://pay/purchase"},
                                          {"callBackName", "bought'" + order},
                                          {"params", QJsonObject{{"order_id", order}}}});
    };
    // The ampersand has to be encoded as %26 in both the address and the request body; otherwise
    // the order would be cut to "1" and a parameter "2" would follow.
    buy("1&2");
    ASSERT_TRUE(waitFor([&] { return !cloud.shown.isEmpty(); }));
    EXPECT_EQ(cloud.shown.first(), local.url("/vip/vcl_svr/static/vekpay?billno=1%262&platform=pc"));
    EXPECT_EQ(local.requests("/vip/vas_open/").back().body, "billno=1%262");

    own->calls.clear();
    // The first signal uses up the callback, so the second one causes no further call.
    Q_EMIT cloud.signal_vipInfoChanged({{"level", "3"}, {"name", "a'b"}, {"text", "3 years"}});
    Q_EMIT cloud.signal_vipInfoChanged({});
    ASSERT_EQ(own->calls.size(), 1);
    EXPECT_EQ(own->calls[0].first, "window.vekEventHandler.callback");
    EXPECT_EQ(own->calls[0].second, "bought'1&2");
    EXPECT_TRUE(own->lastScript.contains("3 years"));

    // A cancelled purchase isn't reported as paid when the user buys something else.
    buy("cancelled");
    buy("paid");
    own->calls.clear();
    Q_EMIT cloud.signal_vipInfoChanged({});
    // A cancelled order that was still waiting would be reported by this second signal.
    Q_EMIT cloud.signal_vipInfoChanged({});
    ASSERT_EQ(own->calls.size(), 1);
    EXPECT_EQ(own->calls[0].second, "bought'paid");

    // Pages of other sites are only told that the purchase succeeded.
    buy("3");
    // The level changes between the purchase and its success, so what the page may learn is
    // decided when the result is reported. The membership level must be missing from the script.
    own->object->setSecurityLevel(KxWebViewSecurity_Foreign);
    Q_EMIT cloud.signal_vipInfoChanged({{"level", "3"}});
    EXPECT_TRUE(own->lastScript.endsWith(R"("{\"state\":\"ok\"}");)")) << qPrintable(own->lastScript);
}

TEST_F(PageOpenSdkTest, PagesGetACodeForTheUserWhoIsSignedIn)
{
    const auto authorize = [&](const QJsonObject& parameters) {
        own->calls.clear();
        own->send("common.opensdk.authorize", parameters);
        EXPECT_TRUE(waitFor([&] { return !own->calls.isEmpty(); }));
        return own->answer();
    };
    // Nobody is signed in yet, so there is no user to give a code for.
    EXPECT_EQ(authorize({{"client_id", "a"}})["callstatus"], "error");
    ASSERT_EQ(support::signIn("Ann"), "");
    // The client id tries to smuggle in a second parameter, and the page also asks for a token
    // openly. Neither may change the kind of answer, which remains a code of 32 characters.
    const QJsonObject answer =
        authorize({{"client_id", "a&response_type=token"}, {"response_type", "token"}});
    EXPECT_EQ(answer["callstatus"], "ok");
    EXPECT_EQ(answer["code"].toString().size(), 32);
    // The body is valid JSON, so the status 500 has to be enough to make the call fail.
    local.spoil("/openapi/", servers::Fault::wrong({500, "{\"a\": 1}"}));
    EXPECT_EQ(authorize({{"client_id", "a"}})["callstatus"], "error");
}
