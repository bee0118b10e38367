/*
 * Runs the application against a test server and checks which parameters survive an answer, a
 * failed request and a restart. Each run replaces the application and triggers an update; the
 * answer comes in later, so the tests wait until getParam_extra() sees it. The second test needs
 * no answer: it stores parameters with replaceAll() and looks at the common settings after a
 * start.
 */
#include "FeatureTest.h"
#include "platform/krt/onlineparams.h"
#include "platform/krt/settings.h"
#include "services/domains/KDomainMgr.h"

using krt::onlineparams::getParam_extra;
using OnlineParametersTest = FeatureTest;

TEST_F(OnlineParametersTest, KeepsTheServersLastParameters)
{
    const auto answer = [this](int status, const QByteArray& text) {
        servers.on("GET", "/dwParametersServer", "", [=](const servers::Request&) {
            return servers::Answer{status, text, "application/json"};
        });
    };
    const auto run = [this] {
        // The old application has to be gone before start() makes the next one. What is still
        // known afterwards comes from storage.
        application.reset();
        start("ktessel", "[Support]\nOnlineparams=true\n");
        application->getDomainMgr()->updateDomain(true, false);
    };
    QVariant value;
    answer(200, R"({"values": {"pc_httpdns": {"valid": "on"}, "plugins": {"pluginsdownload": ["a", "b"]},
                               "onlinepatent": {"tables": "on", "charts": "off"}, "greeting": "Hello"}})");
    run();
    // The request has only been started, so its answer can't be there yet.
    EXPECT_FALSE(getParam_extra("pc_httpdns", "valid", value));
    ASSERT_TRUE(waitFor([&] { return getParam_extra("pc_httpdns", "valid", value); }));
    EXPECT_EQ(value, "on");
    EXPECT_TRUE(getParam_extra("plugins", "pluginsdownload", value));
    // An array comes back as compact JSON text, without the space that the server sent.
    EXPECT_EQ(value, R"(["a","b"])");
    bool isGranted = false;
    // The return value says whether the name is known, and isGranted whether it is on. "charts" is
    // known but off, while "pictures" is unknown.
    EXPECT_TRUE(krt::onlineparams::onlinePatent("tables", isGranted) && isGranted);
    EXPECT_TRUE(krt::onlineparams::onlinePatent("charts", isGranted) && !isGranted);
    EXPECT_FALSE(krt::onlineparams::onlinePatent("pictures", isGranted));

    // The stored parameters are still available if the request fails.
    const auto asked = servers.requests("/dwParametersServer").size();
    answer(500, "{}");
    run();
    EXPECT_TRUE(getParam_extra("pc_httpdns", "valid", value));
    // The count was taken before this run, so a higher one proves that the failing request was
    // made.
    ASSERT_TRUE(waitFor([&] { return servers.requests("/dwParametersServer").size() > asked; }));

    answer(200, R"({"values": {"pc_httpdns": {"ip": "10.0.0.1"}}})");
    run();
    ASSERT_TRUE(waitFor([&] { return getParam_extra("pc_httpdns", "ip", value); }));
    // A new answer replaces a group as a whole: "ip" has come, and "valid" is gone though the
    // server never turned it off.
    EXPECT_FALSE(getParam_extra("pc_httpdns", "valid", value));
}

TEST_F(OnlineParametersTest, TheMakerBeginsNoCollectionThatTheUserHasEnded)
{
    const QString key = "disableGlobalInfoCollect";
    const auto isOffAfter = [&](const char* makersWord) {
        // The parameters are stored before the restart, because the setting is derived from them
        // while the application starts.
        EXPECT_TRUE(krt::onlineparams::replaceAll({{"pc_global_settings", {{key, makersWord}}}}));
        application.reset();
        start("ktessel", "[Support]\nOnlineparams=true\n");
        return krt::KCommonSettings().value(key).toBool();
    };
    EXPECT_TRUE(isOffAfter("on"));
    EXPECT_FALSE(isOffAfter("off"));
    // Written directly, as by the user. The same "off" that cleared the value one line above must
    // now leave it alone.
    krt::KCommonSettings().setValue(key, "1");
    EXPECT_TRUE(isOffAfter("off"));
}
