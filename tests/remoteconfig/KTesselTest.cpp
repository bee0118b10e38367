#include "FeatureTest.h"

#include "platform/WholeFile.h"
#include "platform/krt/dirs.h"
#include "platform/krt/settings.h"
#include "services/remoteconfig/KTesselDataEx.h"
#include "support/SignIn.h"

#include <thread>

namespace {

const QByteArray Features = R"({"projects":{"60":{
    "modules":{
        "1001":{"values":{"sync":true}},
        "1002":{"values":{"for":"linux"},"for":{"osname":["linux"],"version":{"from":"6.0","until":"7"}}},
        "1003":{"values":{"for":"others"},"for":{"osname":["beos"]}},
        "1004":{"values":{"old":1},"until":1000},
        "1005":{"values":{"later":1},"from":4000000000,"until":4100000000}},
    "groups":{
        "100":{"name":"all","modules":[1003,1002,1001,1004,1005,7],"groups":[101],"key":"everything"},
        "101":{"name":"in circles","groups":[100],"modules":[1001]}},
    "translations":{"title":{"en_US":"Title","de_DE":"Titel"}}}}})";

class KTesselTest : public FeatureTest, public ::testing::WithParamInterface<const char*>
{};

TEST_P(KTesselTest, AnswersWhatTheServerHasForThisMachineNow)
{
    serve(Features);
    start(GetParam());
    Hearer early;
    tessel()->addInitFinishedWatch(60, &early, SLOT(hearProject(qint64)));
    tessel()->addWatch(60, 1001, &early, SLOT(hear(qint64, qint64)));
    ASSERT_TRUE(waitFor([&] { return early.heard.contains("60") && early.heard.contains("60/1001"); }));

    EXPECT_EQ(values(1001), R"({"sync":true})");
    EXPECT_EQ(values(1002), R"({"for":"linux"})");
    for (const qint64 id : {1003, 1004, 1005, 7})
        EXPECT_EQ(values(id), "none") << id;
    const auto group = tessel()->getData(100);
    ASSERT_TRUE(group);
    ASSERT_EQ(group->children().size(), 3);
    EXPECT_EQ(group->children()[0]->id(), 101);
    EXPECT_EQ(group->children()[0]->children().size(), 1)
        << "the module is in both, the group isn't in itself";
    EXPECT_EQ(group->effectiveCount(), 3);

    const auto extended = tessel()->getDataEx(1001);
    ASSERT_TRUE(extended);
    EXPECT_EQ(extended->version(), "6.0.0");
    EXPECT_EQ(extended->filters().size(), 12);

    bool isKnown = false;
    bool hasData = true;
    tessel()->checkProjectInited(119, isKnown, hasData);
    EXPECT_TRUE(isKnown);
    EXPECT_FALSE(hasData);
    EXPECT_EQ(tessel()->translateContext("title", kzw::ProjectType::Default, "?"), "Title");
    EXPECT_EQ(tessel()->translateContext("nothing", kzw::ProjectType::Default, "?"), "?");
    tessel()->setI18nCacheToConfigCenter("title", kzw::ProjectType::Default);
    EXPECT_EQ(tessel()->getI18nCacheFromConfigCenter("title"), "Title");
}

TEST_P(KTesselTest, TellsWhoWatchesWhatHasChanged)
{
    serve(Features);
    startAndWait(GetParam());
    Hearer hearer;
    for (const qint64 id : {1001, 1002, 100, 1003})
        tessel()->addWatch(60, id, &hearer, SLOT(hear(qint64, qint64)));
    tessel()->addWatch(1001, &hearer, SLOT(hear(qint64, qint64)));
    tessel()->removeWatch(60, 1002, &hearer, SLOT(hear(qint64, qint64)));

    serve(QByteArray(Features).replace("\"linux\"}", "\"penguins\"}").replace("beos", "linux"));
    tessel()->pushMessage({{"event", "weather"}}, {});
    tessel()->pushMessage({{"event", "features"}}, "{}");
    ASSERT_TRUE(waitFor([&] { return hearer.heard.size() >= 2; }));
    EXPECT_EQ(hearer.heard, QStringList({"60/100", "60/1003"}));
    EXPECT_EQ(values(1002), R"({"for":"penguins"})");
    EXPECT_EQ(values(1003), R"({"for":"others"})");

    hearer.heard.clear();
    serve(R"({"projects":{}})");
    tessel()->pushMessage({{"event", "features"}}, {});
    ASSERT_TRUE(waitFor([&] { return hearer.heard.contains("60/1001"); })) << "it was withdrawn";
    EXPECT_EQ(values(1001), "none");
    serve(Features);
    tessel()->pushMessage({{"event", "features"}}, {});
    EXPECT_TRUE(waitFor([this] { return values(1001) != "none"; }));
}

TEST_P(KTesselTest, GroupsThatMultiplyWithEachLevelAreGivenUp)
{
    QByteArray groups;
    for (int id = 200; id < 260; ++id) {
        const QByteArray next = QByteArray::number(id + 1);
        groups += '"' + QByteArray::number(id) + R"(":{"groups":[)" + next + ',' + next + "]},";
    }
    serve(QByteArray(Features).replace(R"("groups":{)", R"("groups":{)" + groups));
    startAndWait(GetParam());
    EXPECT_EQ(values(200), "none");
    EXPECT_NE(values(255), "none");
}

TEST_P(KTesselTest, KeepsTheLastGoodDataWhenTheServerFails)
{
    servers.spoil("/features", servers::Fault::wrong({500}), 100);
    start(GetParam());
    EXPECT_TRUE(waitFor([this] { return tessel()->hasInitFinished(); }));
    EXPECT_EQ(values(1001), "none");
    servers.heal();
    tessel()->pushMessage({{"event", "features"}}, {});
    ASSERT_TRUE(waitFor([this] { return tessel()->getData(60, 1001); }));

    serve("{\"projects\":");
    const size_t asked = servers.requests("/features").size();
    tessel()->pushMessage({{"event", "features"}}, {});
    ASSERT_TRUE(waitFor([&] { return servers.requests("/features").size() > asked; }));
    EXPECT_NE(values(1001), "none");
    serve(Features);
    tessel()->pushMessage({{"event", "features"}}, {});
    EXPECT_TRUE(waitFor([this] { return values(1001) == R"({"sync":true})"; }));
}

TEST_P(KTesselTest, FollowsWhoIsSignedIn)
{
    serve(Features);
    startAndWait(GetParam());
    ASSERT_EQ(support::signIn("Ann"), "");
    const QByteArray ann = corvane::currentAccount()->userId().toUtf8();
    Hearer hearer;
    tessel()->addWatch(1003, &hearer, SLOT(hear(qint64, qint64)));
    serve(QByteArray(Features).replace("\"osname\":[\"beos\"]", "\"user_id\":[\"" + ann + "\"]"));
    tessel()->pushMessage({{"event", "features"}}, {});
    ASSERT_TRUE(waitFor([&] { return hearer.heard.size() == 1; }));
    EXPECT_NE(values(1003), "none");
    ASSERT_EQ(support::signIn("Bea"), "");
    ASSERT_TRUE(waitFor([&] { return hearer.heard.size() == 2; }));
    EXPECT_EQ(values(1003), "none");
    ASSERT_EQ(support::signIn("Ann", support::Password, false), "");
    EXPECT_TRUE(waitFor([&] { return values(1003) != "none"; }));
    corvane::accountSdk()->logout({});
    EXPECT_TRUE(waitFor([&] { return values(1003) == "none"; }));
}

TEST_P(KTesselTest, HearsWhatAnotherProgramHasFetched)
{
    serve(Features);
    startAndWait(GetParam());
    Hearer hearer;
    tessel()->addWatch(1001, &hearer, SLOT(hear(qint64, qint64)));
    const QString kept = krt::dirs::localHalvaneHome() + "/features/features.json";
    ASSERT_TRUE(
        platform::writeWholeFile(kept, QByteArray(Features).replace("\"sync\":true", "\"sync\":false")));
    ASSERT_TRUE(waitFor([&] { return !hearer.heard.isEmpty(); }));
    EXPECT_EQ(values(1001), R"({"sync":false})");
}

TEST_P(KTesselTest, StartsForUsersWhoseStartIsMeasured)
{
    krt::KPluginsSettings().setValue("vizozo/fakeuuid_f371036b", "0003"); // one of the measured users
    serve(Features);
    m_argumentCount = 1;
    start(GetParam());
    application->getThreadTiming()->notifyThreadTiming();
    EXPECT_TRUE(waitFor([this] { return values(1001) != "none"; }));
}

INSTANTIATE_TEST_SUITE_P(Both, KTesselTest, ::testing::Values("ktessel", "khexfold"),
                         [](const auto& info) { return std::string(info.param); });

using SharedDataTest = FeatureTest;

TEST_F(SharedDataTest, OnlySharedDataHasNamesForGroups)
{
    serve(Features);
    startAndWait("khexfold");
    EXPECT_EQ(tessel()->getHexfoldConfig("everything", kzw::ProjectType::Default),
              QJsonObject({{"for", "linux"}}));
    EXPECT_TRUE(tessel()->getHexfoldConfig("nothing", kzw::ProjectType::Default).isEmpty());
    EXPECT_EQ(tessel()->getMostApplicableGroupConfig(60, 101), QJsonObject({{"sync", true}}));
}

TEST_F(SharedDataTest, BothAddOnsSendOneRequestForAMessage)
{
    serve(Features);
    startAndWait("both");
    const size_t asked = servers.requests("/features").size();
    serve(QByteArray(Features).replace("true", "false"));
    tessel()->pushMessage({{"event", "features"}}, {});
    ASSERT_TRUE(waitFor([this] { return values(1001) == R"({"sync":false})"; }));
    EXPECT_EQ(servers.requests("/features").size(), asked + 1);
}

TEST_F(SharedDataTest, AWatchMayBeAddedWhenAnotherProjectBegins)
{
    serve(QByteArray(Features).replace("\"60\"", "\"119\""));
    m_argumentCount = 1;
    start("khexfold");
    Hearer hearer;
    hearer.onProject = [&] {
        if (hearer.heard.size() == 1)
            tessel()->addWatch(119, 1001, &hearer, SLOT(hear(qint64, qint64)));
    };
    tessel()->addInitFinishedWatch(60, &hearer, SLOT(hearProject(qint64)));
    application->getThreadTiming()->notifyThreadTiming();
    EXPECT_TRUE(waitFor([&] { return hearer.heard.contains("119/1001"); }));
}

TEST_F(SharedDataTest, FollowsSignInsAfterAFirstCallFromAWorker)
{
    serve(QByteArray(Features).replace("\"60\"", "\"119\""));
    m_argumentCount = 1;
    start("both");
    std::thread([this] { EXPECT_EQ(values(1001, 119), "none"); }).join();
    application->getThreadTiming()->notifyThreadTiming();
    ASSERT_TRUE(waitFor([this] { return values(1001, 119) != "none"; }));
    ASSERT_EQ(support::signIn("Ann"), "");
    const QString ann = corvane::currentAccount()->userId();
    EXPECT_TRUE(waitFor([&] {
        const auto data = tessel()->getDataEx(119, 1001);
        return data && data->filters()["user_id"] == ann;
    }));
}

} // namespace
