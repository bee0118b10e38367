/*
 * Runs KxConfigHelper against local servers. A first question starts the download of a table and
 * is answered with false; later questions are answered from that table, and a copy of it is
 * written to disk. The second test replaces the helper before each response, so that every round
 * begins with an empty one, and checks that bad responses change neither its answers nor the copy.
 */
#include "platform/download/HttpRequest.h"
#include "platform/krt/dirs.h"
#include "platform/krt/settings.h"
#include "services/domains/ground/KxConfigHelper.h"
#include "support/Files.h"
#include "support/HostTest.h"
#include "support/LocalServers.h"
#include "support/ProductFile.h"

namespace {

using servers::Answer;

// Starts the servers and writes the product file, which must exist before the application.
class ServersFirst
{
protected:
    ServersFirst() { support::writeProductFile(local.productText()); }

    support::LocalServers local;
};

// Base classes are constructed in the order listed. ServersFirst must stay in front of HostTest,
// or the application would start without the product file.
class KxConfigHelperTest : protected ServersFirst, public support::HostTest
{
protected:
    static QByteArray copy()
    {
        return support::contentOf(krt::dirs::diviveData() + "/groundconfig/_groundconfig.dat");
    }

    // Returns a new helper, as in a program that has just started.
    KxConfigHelper& next()
    {
        // The instance hangs on this property of the application, so emptying it makes instance()
        // create another.
        application.setProperty("_CORVANE_CONFIGLOADER_HELPER_", QVariant());
        return *KxConfigHelper::instance();
    }

    // Sets the server's reply to the next request.
    void answer(const Answer& answer)
    {
        // The handler runs after this method has returned, so it holds its own copy of the answer.
        local.on("GET", "/ground", "", [answer](const servers::Request&) { return answer; });
        krt::KCommonSettings().setValue("UrlConfig/config_url", local.url("/ground"));
    }
};

} // namespace

TEST_F(KxConfigHelperTest, TheFirstQuestionFetchesTheTableForAll)
{
    KxConfigHelper& helper = *KxConfigHelper::instance();
    EXPECT_EQ(&helper, KxConfigHelper::instance());
    EXPECT_FALSE(helper.queryConfigInfo(""));
    EXPECT_FALSE(helper.queryConfigInfo("help"));
    EXPECT_FALSE(helper.isConfig());
    ASSERT_TRUE(waitFor([&] { return helper.queryConfigInfo("help"); }));
    EXPECT_TRUE(helper.isConfig());
    QSharedPointer<KxGroundInfo> info;
    EXPECT_TRUE(helper.queryConfigInfo(info, "academy"));
    EXPECT_EQ(info->url, local.url("/academy"));
    EXPECT_FALSE(helper.queryConfigInfo(info, "nobody"));
    EXPECT_FALSE(info);
    // All the questions asked before the table arrived shared a single request.
    EXPECT_EQ(local.requests("/config/").size(), 1u);
    EXPECT_TRUE(waitFor([] { return copy().contains("academy"); }));
}

TEST_F(KxConfigHelperTest, IgnoresInvalidResponsesAndDelaysTheNextTry)
{
    answer({200, R"({"code": 0, "data": [{"key": "a", "title": "A", "url": "u"}, 5, {"key": "b"}]})"});
    KxConfigHelper& first = next();
    ASSERT_TRUE(waitFor([&] { return first.queryConfigInfo("a"); }));
    EXPECT_TRUE(first.queryConfigInfo("a")->isValid());
    EXPECT_FALSE(first.queryConfigInfo("b")->isValid());
    ASSERT_TRUE(waitFor([] { return copy() != "(no file)"; }));
    const QByteArray good = copy();

    // An error status with a list in its body, a body that isn't JSON, and an object where the
    // list belongs.
    for (const Answer& wrong : {Answer{500, R"({"data": [{"key": "a"}]})"}, Answer{200, "<html>"},
                                Answer{200, R"({"data": {"key": "a"}})"}}) {
        answer(wrong);
        const size_t before = local.requests("/ground").size();
        KxConfigHelper& helper = next();
        helper.initConfig();
        // The request is a child of the helper. Its answer needs the event loop, which runs only
        // in waitFor, so connecting after initConfig() is early enough.
        auto* const request = helper.findChild<platform::HttpRequest*>();
        ASSERT_TRUE(request);
        bool isAnswered = false;
        QObject::connect(request, &platform::HttpRequest::finished, [&] { isAnswered = true; });
        ASSERT_TRUE(waitFor([&] { return isAnswered; }));
        EXPECT_FALSE(helper.queryConfigInfo("a"));
        EXPECT_FALSE(helper.isConfig());
        // The question just asked after the failure has not started a second request.
        EXPECT_EQ(local.requests("/ground").size(), before + 1);
    }
    EXPECT_EQ(copy(), good);
}
