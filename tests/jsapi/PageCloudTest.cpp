// Tests of pages' calls to the cloud service, which is a process of its own, as in a real program.

#include "PageTest.h"

#include "cloud/CloudTest.h"
#include "platform/WholeFile.h"
#include "platform/krt/dirs.h"
#include "services/account/AccountInterfaces.h"
#include "support/LocalServers.h"
#include "support/ProductFile.h"
#include "support/SignIn.h"

namespace {

// Makes this machine one of the suite's servers, for the cloud service, too.
struct OwnServer
{
    // The member local is ready before this body runs, and as the first base of PageCloudTest this
    // struct is built before CloudTest, so both configuration files exist when CloudTest's
    // constructor starts.
    OwnServer()
    {
        const QString file = qEnvironmentVariable("XDG_CONFIG_HOME") + "/domains.json";
        const QByteArray domains = R"({"services": [{"name": "drive", "servings": [{"zoneGroup": "DEFAULT",
            "addresses": {"ROOT": {"scheme": "http", "host": "localhost"}}}]}]})";
        EXPECT_TRUE(platform::writeWholeFile(file, domains));
        // The product file gets the path of the domains file as seen from the frameworks folder,
        // not the absolute one.
        const QString path = QDir(krt::dirs::frameworks()).relativeFilePath(file);
        support::writeProductFile("[Support]\nDomainCfgLocalCustomNoCrypt=true\n"
                                  "[Value/DomainCfgLocalCustomPath]\nurl=\"" +
                                  path.toUtf8() + "\"\n");
    }
    support::LocalServers local;
};

class PageCloudTest : protected OwnServer, public support::CloudTest
{
protected:
    // The page is released first, while the servers and everything that CloudTest holds still
    // exist.
    ~PageCloudTest() override { own.reset(); }

    std::unique_ptr<support::StandInPage> own = std::make_unique<support::StandInPage>();
};

} // namespace

TEST_F(PageCloudTest, TheServiceSendsRequestsWithTheSessionToTheSuitesServersOnly)
{
    // The echoed body and the unusual status 201 show that the page receives the server's own
    // answer rather than a made-up success.
    local.on("POST", "/who", "", [](const servers::Request& request) {
        return servers::Answer::json({{"body", QString(request.body)}}, 201);
    });
    ASSERT_EQ(support::signIn("Ann"), "");
    const QByteArray session = corvane::currentAccount()->sessionInfo().sessionId.toLatin1();
    // Returns the cookies that the server received.
    const auto cookies = [&](const QString& url) {
        // An old answer would end the wait below at once, so earlier calls are dropped before
        // sending.
        own->calls.clear();
        own->send("common.network.httpRequestZarn", {{"url", url},
                                                     {"method", "post"},
                                                     {"data", "text"},
                                                     {"content_type", "text/plain"},
                                                     {"header", R"({"X-Mine": "yes"})"}});
        EXPECT_TRUE(waitFor([&] { return !own->calls.isEmpty(); }));
        const std::vector<servers::Request> requests = local.requests("/who");
        return requests.empty() ? QByteArray("nothing was sent") : requests.back().headers["cookie"];
    };
    const QString url = local.url("/who", "http");
    EXPECT_TRUE(cookies(url).contains("vek_sid=" + session));
    // A JSON body reaches the page as an object under "data", not as text.
    EXPECT_EQ(own->answer(), (QJsonObject{{"callstatus", "ok"},
                                          {"data", QJsonObject{{"body", "text"}}},
                                          {"datatype", "application/json"},
                                          {"statuscode", 201}}));
    EXPECT_EQ(local.requests("/who").back().headers["x-mine"], "yes");
    // This is the same server under another name. The domains file lists only localhost, so the
    // request must arrive without the session.
    EXPECT_FALSE(cookies(QString(url).replace("localhost", "127.0.0.1")).contains(session));
    cookies("file:///etc/hostname");
    EXPECT_EQ(own->answer()["callstatus"], "error");
}

TEST_F(PageCloudTest, APageHearsWhatTheServiceCantDo)
{
    // A page can ask beforehand; the loop below shows that trying anyway gets an answer with a
    // false result instead of silence.
    EXPECT_EQ(own->ask("common.vekcloud.isSupportSendFileToMyDevice")["support"], false);
    const std::pair<const char*, QJsonObject> calls[] = {
        {"vekcloud.sendFileToMyDevice", {{"fileId", "1"}}},
        {"payment.upgradeCompanyPackage", {{"src", "page"}}}};
    for (const auto& [method, parameters] : calls) {
        own->calls.clear();
        own->send(QString("common.") + method, parameters);
        ASSERT_TRUE(waitFor([&] { return !own->calls.isEmpty(); })) << method;
        EXPECT_EQ(own->answer()["result"], false) << method;
    }
}

// The listener and the monitor are registered before the service starts. Ann is signed in before
// the service is awaited, so the change to Bea happens while it is running.
TEST_F(PageCloudTest, PagesAreNotifiedOfAccountChanges)
{
    own->send("common.event.addEventListener",
              {{"eventName", "event.util.filesyncstatuschanged"}, {"callbackName", "heard"}});
    EXPECT_EQ(own->ask("common.util.regRoamingModeMonitor")["result"], true);
    cloud.startZarnProcess(QString(), false);
    ASSERT_EQ(support::signIn("Ann"), "");
    ASSERT_TRUE(waitForService());
    ASSERT_EQ(support::signIn("Bea"), "");
    EXPECT_TRUE(waitFor([&] { return !own->texts("heard").isEmpty(); }));
}

TEST_F(PageCloudTest, TheMembershipComesAsAnEvent)
{
    ASSERT_EQ(support::signIn("Ann"), "");
    // Listening comes before asking, so that the event can't pass unheard. The direct answer
    // carries just a task id; the membership itself arrives through the callback "heard".
    own->send("common.event.addEventListener",
              {{"eventName", "event.account.vipinfofinished"}, {"callbackName", "heard"}});
    EXPECT_FALSE(own->ask("common.account.getUserVipInfo")["taskId"].toString().isEmpty());
    EXPECT_TRUE(waitFor([&] { return !own->texts("heard").isEmpty(); }));
    EXPECT_EQ(own->answer("heard")["result"]["vipInfo"]["memberid"], 0);
}
