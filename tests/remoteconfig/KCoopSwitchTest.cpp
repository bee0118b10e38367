#include "FeatureTest.h"

#include "platform/krt/settings.h"
#include "services/remoteconfig/Cooperation.h"
#include "services/remoteconfig/KCoopSwitch.h"
#include "services/telemetry/KDcInfoCDetail.h"

namespace {

class KCoopSwitchTest : public FeatureTest
{
protected:
    void serveModes(const QByteArray& first, const QByteArray& second)
    {
        serve(R"({"projects":{"60":{"modules":{"1001":{},"19175":{"values":{"isClientCoopEnable":)" + first +
              R"(}},"19174":{"values":{"isClientCoopEnable":)" + second + "}}}}}}");
    }
};

TEST_F(KCoopSwitchTest, FollowsTheFirstModuleWithAModeAndTheUser)
{
    serveModes("null", "2");
    startAndWait("ktessel");
    KCoopSwitch* const coop = KCoopSwitch::instance();
    EXPECT_TRUE(coop->isShowCoopSwitch());
    EXPECT_FALSE(coop->isCurrCoopSwitchEnable()) << "offered, and off unless the user wants it";
    coop->setCoopSwitch(true);
    EXPECT_TRUE(coop->isCurrCoopSwitchEnable());

    serveModes("0", "1");
    tessel()->pushMessage({{"event", "features"}}, {});
    EXPECT_TRUE(waitFor([&] { return !coop->isShowCoopSwitch(); })) << "the second one has changed, too";
    EXPECT_FALSE(coop->isCurrCoopSwitchEnable());
}

TEST(Cooperation, TellsWhoEditsADocumentElsewhere)
{
    EXPECT_TRUE(coop::isFileFormatSupportCooperative("/a/b.tar.DOCX"));
    EXPECT_FALSE(coop::isFileFormatSupportCooperative("/a/b.docx.pdf"));

    const std::string here = KDcInfoCDetail::getUuid().toStdString();
    const auto member = [](const std::string& user, const std::string& device, const std::string& status) {
        return R"({"members":[{"userid":")" + user + R"(","deviceid":")" + device + R"(","deviceId":")" +
               device + R"(","status":["idle",")" + status + R"("]}]})";
    };
    const auto file = [](const std::string& users) {
        return R"({"files":[{"docteam_users":[)" + users + "]}]}";
    };
    const std::string mine = R"({"userId":"me","deviceId":"x","docteamStatus":"EDIT","clientType":"phone"})";
    const std::string other =
        R"({"userId":"you","deviceId":"y","docteamStatus":"subscribe","clientType":"web"})";
    const struct
    {
        std::string status;
        int version;
        bool isEdited;
        const char* editor;
        bool isInClient;
    } cases[] = {
        {"", 1, false, "", false},
        {"[]", 1, false, "", false},
        {member("you", "x", "edit"), 1, true, "other_user", false},
        {member("you", "x", "EDIT"), 1, false, "", false},
        {member("me", "x", "subscribe"), 1, true, "same_x", false},
        {member("me", here, "edit"), 1, false, "", false},
        {file(mine), 2, true, "same_phone", true},
        {file(mine + "," + other), 2, true, "other_user", true},
        {file(other), 2, true, "other_user", false},
        {file(""), 2, false, "", false},
    };
    for (const auto& each : cases) {
        QString editor = "";
        bool isInClient = false;
        EXPECT_EQ(coop::isDocInCooperation(each.status, each.version, "me", editor, isInClient),
                  each.isEdited)
            << each.status;
        EXPECT_EQ(editor, each.editor) << each.status;
        EXPECT_EQ(isInClient, each.isInClient) << each.status;
    }
}

} // namespace
