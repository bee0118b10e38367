#include "AssistantTest.h"

#include "platform/krt/kcc.h"

// Tests for the user's AI points on a page.

namespace {

using support::at;
using ::testing::ElementsAre;

const QString Points = "common.aienergy.";

class AssistantPointsTest : public AssistantTest
{
protected:
    void SetUp() override
    {
        AssistantTest::SetUp();
        ASSERT_EQ(support::signIn("Ann"), "");
    }
    // Changes the points and waits until listeners are notified.
    void setPoints(int amount, int used)
    {
        const int before = own.texts("heard").size();
        const QVariantMap points{{"amount", amount}, {"used", used}};
        QMetaObject::invokeMethod(
            corvane::accountSdk()->getInternealSdk(), "changeAccount",
            Q_ARG(QVariantMap, (QVariantMap{{"privileges", QVariantMap{{"ai_points_cn", points}}}})));
        EXPECT_TRUE(!isListening || waitFor([&] { return own.texts("heard").size() > before; }));
    }
    void configure()
    {
        own.calls.clear();
        own.send(Points + "getOrRinConfig", {{"show_position", "ai_task_pane"}});
        ASSERT_EQ(answers(1)[0]["callstatus"], "ok");
        EXPECT_EQ(at(own.answer(), "result.midValue"), 0.3);
    }
    void listen()
    {
        own.send(Points + "addEventListener",
                 {{"eventName", "notityShowConsumeTip"}, {"callbackName", "heard"}});
        isListening = true;
    }
    QJsonObject state()
    {
        own.calls.clear();
        own.send(Points + "updatePrivilegeInfo", {{"requestType", "query"}});
        return answers(1)[0]["result"].toObject();
    }
    // Returns the last notice's text, or an empty string.
    QString notice() const { return at(own.answer("heard"), "result.tips_text").toString(); }

    bool isListening = false;
};

} // namespace

TEST_F(AssistantPointsTest, APageShowsWhatIsLeft)
{
    setPoints(100, 0);
    EXPECT_EQ(state(), (QJsonObject{{"showWidget", false}}));
    EXPECT_EQ(at(own.ask(Points + "openCustomConfigDialog", {{"DlgType", "privilegeDlg"}}), "result.msg"),
              "jumpUrl or config from orrin is empty");
    configure();
    const std::tuple<int, int, const char*, int> cases[] = {
        {100, 0, "100%", 0}, {100, 70, "30%", 1}, {1000, 999, "1%", 2}, {100, 120, "0%", 2}, {0, 0, "0%", 2}};
    for (const auto& [amount, used, ratio, status] : cases) {
        setPoints(amount, used);
        const QJsonObject shown = state();
        EXPECT_EQ(shown["energyRatio"], ratio) << amount << ' ' << used;
        EXPECT_EQ(shown["energyStatus"], status) << amount << ' ' << used;
        EXPECT_EQ(shown["totalEnergy"], amount);
    }
    EXPECT_EQ(state()["tips_text"], "Your AI points are used up.");
    EXPECT_EQ(at(state(), "collectInfo.energy_value_count"), "0");
}

TEST_F(AssistantPointsTest, EachNoticeAppearsOnceUntilThereAreMorePoints)
{
    setPoints(100, 0);
    configure();
    listen();
    const std::pair<int, int> balances[] = {{100, 40}, {100, 60},   {100, 65},   {100, 75},
                                            {100, 76}, {1000, 100}, {1000, 550}, {1000, 560}};
    QStringList notices;
    for (const auto& [amount, used] : balances) {
        setPoints(amount, used);
        notices << notice();
    }
    const char* const half = "Half of your AI points are used.";
    EXPECT_THAT(notices, ElementsAre("", half, "", "Your AI points are running low.", "", "", half, ""));

    EXPECT_EQ(
        own.ask(Points + "removeEventListener", {{"eventName", "notityShowConsumeTip"}})["removedCount"], 1);
    // Without a listener, the notice waits for the next one.
    isListening = false;
    setPoints(1000, 950);
    listen();
    setPoints(1000, 960);
    EXPECT_EQ(notice(), "Your AI points are nearly used up.");
}

TEST_F(AssistantPointsTest, OtherSitesLearnNothing)
{
    for (const char* method :
         {"getOrRinConfig", "updatePrivilegeInfo", "openCustomConfigDialog", "addEventListener"})
        EXPECT_EQ(foreign.ask(Points + method, {{"requestType", "query"}})["errormsg"], "permission denied.");
    EXPECT_EQ(own.ask(Points + "openCustomConfigDialog", {{"DlgType", ""}}),
              (QJsonObject{{"result", QJsonObject()}, {"callstatus", "error"}}));
}
