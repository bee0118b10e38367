/*
 * Tests the client of the configuration service at two levels. The fixture sends real requests
 * through KQtServerModel to local servers and checks status codes, signatures and that each reply
 * reports once. The plain tests need no server: they feed response bodies to the parsing functions
 * and read the settings that choose server, version and cache time.
 */
#include "platform/krt/settings.h"
#include "services/domains/appconfig/kappconfig.h"
#include "services/domains/appconfig/network/KQtServerModel.h"
#include "services/domains/appconfig/network/KServerReply.h"
#include "support/EventLoopTest.h"
#include "support/LocalServers.h"
#include "support/ProductFile.h"

#include <QJsonDocument>

namespace {

using namespace std::chrono_literals;
using servers::Fault;

class AppConfigService : public support::EventLoopTest
{
protected:
    AppConfigService() { support::writeProductFile(local.productText()); }

    struct Result
    {
        // Differs from 0, which a request without an HTTP answer reports, so a missing report
        // can't pass for one.
        int code = -1;
        QByteArray body;
    };

    // Waits until the connection has ended, too, so that a second report would be noticed.
    Result wait(KServerReply* asked)
    {
        // Takes over the reply, which is deleted when this method returns.
        const std::unique_ptr<KServerReply> reply(asked);
        Result result;
        int reports = 0;
        // The handler refers to local variables, which is sound only because the reply is
        // destroyed before them or no longer reports.
        QObject::connect(asked, &KServerReply::requestFinished,
                         [&](const QByteArray& body, const ServerErrorInfo& error) {
                             result = {error.code, body};
                             ++reports;
                         });
        EXPECT_TRUE(waitFor([&] { return reply->isFinished() && !reply->innerReply(); }));
        EXPECT_EQ(reports, 1);
        return result;
    }

    support::LocalServers local;
    // QCoreApplication keeps a reference to this count, so it must be declared before the
    // application and outlive it.
    int argumentCount = 0;
    QCoreApplication application{argumentCount, nullptr};
    KQtServerModel& model = *KQtServerModel::getInstance();
};

} // namespace

TEST_F(AppConfigService, AnswersSignedRequestsOnly)
{
    // The path mixes escaped characters with a bare space, so client and server must agree on the
    // form that is signed.
    const QString url = kappconfig::getServerUrl() + "/appconfig/Ic%C3%B6ns %26";
    EXPECT_EQ(wait(model.get(kappconfig::getGeneralServerParam(url, "GET", {}))).code, 200);
    // The digests of these bodies are an ordinary one, one with a zero byte, and one that begins with a byte
    // order mark.
    for (const QByteArray body : {"a", "8337", "21113506"}) {
        const Result result = wait(model.post(kappconfig::getGeneralServerParam(url, "POST", body)));
        EXPECT_EQ(result.code, 200) << body.constData();
        EXPECT_TRUE(kappconfig::checkServerDatavalidity(result.body));
    }

    // The parameters were made for the body "a"; changing the body afterwards leaves a signature
    // that no longer fits.
    ServerParam forged = kappconfig::getGeneralServerParam(url, "POST", "a");
    forged.body = "b";
    const Result refused = wait(model.post(forged));
    EXPECT_EQ(refused.code, 401);
    EXPECT_EQ(refused.body, "");
}

TEST_F(AppConfigService, AReplyReportsOnceAlsoWhenItsTimeIsUp)
{
    const auto get = [&](const QString& path, int timeout) {
        return wait(model.get({local.url(path), timeout})).code;
    };
    EXPECT_EQ(get("/nothing", 60), 404);
    // The answer would take ten minutes, so the limit of 1 ends the request first. Without an HTTP
    // status the code is 0.
    local.spoil("/files/1.bin", Fault::late(10min));
    EXPECT_EQ(get("/files/1.bin", 1), 0);
    local.setPlugged(false);
    EXPECT_EQ(get("/files/1.bin", 0), 0);
}

TEST(kappconfig, AnswersHaveAnEnvelope)
{
    struct Case
    {
        QByteArray body;
        QByteArray data;
        int minutes;
    };
    // The data counts only if the message is "success", in any case of letters, and the object
    // isn't empty. Its expire value is turned from seconds into whole minutes, rounded down: 3599
    // / 60 gives 59. Without a usable value the result is -1.
    const Case cases[] = {
        {R"({"message": "Success", "data": {"a": 1, "expire": 3599}})", R"({"a":1,"expire":3599})", 59},
        {R"({"message": "success", "data": {"a": 1}})", R"({"a":1})", -1},
        {R"({"message": "failed", "data": {"expire": 60}})", "", -1},
        {R"({"message": "success", "data": {}})", "", -1},
        {R"({"data": {"expire": 60}})", "", -1},
        {"<html>", "", -1},
    };
    for (const Case& next : cases) {
        EXPECT_EQ(kappconfig::extractServerData(next.body), next.data) << next.body.constData();
        EXPECT_EQ(kappconfig::extractCacheValidMinuteFromServerData(next.body), next.minutes);
    }
}

TEST(kappconfig, UsersSettingsHaveTheLastWord)
{
    krt::KPluginsSettings settings;
    settings.beginGroup("kappconfig");
    settings.setValue("isTest", "True");
    settings.setValue("version", "7.1");
    // Not a number, so the default of 360 applies.
    settings.setValue("cacheValidityMinute", "soon");
    EXPECT_EQ(kappconfig::getServerUrl(), "https://appconfig-test.halvane.example");
    EXPECT_EQ(kappconfig::version(), "7.1");
    EXPECT_EQ(kappconfig::getCacheValidityMinute(), 360);
    kappconfig::updateCacheValidMinute(R"({"message": "success", "data": {"expire": 600}})");
    // 600 seconds become 10 minutes, which replace the unusable text.
    EXPECT_EQ(settings.value("cacheValidityMinute").toInt(), 10);
}
