#include "FeatureTest.h"

#include "services/remoteconfig/IKCloudFuncCfg.h"

namespace {

class KCloudFuncCfgTest : public FeatureTest
{
protected:
    QVariant value(const QString& name)
    {
        QVariant found;
        const auto take = [&](const QVariant& answer) { found = answer; };
        EXPECT_EQ(application->cloudFuncCfgPtr()->queryFuncValue(take, 1000, name, "default"), 1);
        return found;
    }
};

const QByteArray Functions = R"({"projects":{"60":{
    "modules":{"1001":{"values":{"on":true,"off":false,"no":5,"list":["a",1,true],"map":{"b":{}}}}},
    "groups":{"1000":{"modules":[1001]}}}}})";

TEST_F(KCloudFuncCfgTest, QuestionsThatComeEarlyAreAnsweredInTheirOrder)
{
    serve(Functions);
    start("ktessel", "[Support]\n");
    QStringList answers;
    const auto ask = [&](const QString& name, bool defaultValue) {
        return application->cloudFuncCfgPtr()->queryFuncSwitch(
            [&, name](const QVariant& answer) { answers << name + ' ' + answer.toString(); }, 1000, name,
            defaultValue);
    };
    EXPECT_EQ(ask("off", true), 2);
    EXPECT_EQ(ask("on", false), 2);
    EXPECT_EQ(ask("missing", true), 2);
    ASSERT_TRUE(waitFor([&] { return answers.size() == 3; }));
    EXPECT_EQ(answers, QStringList({"off false", "on true", "missing true"}));

    EXPECT_EQ(value("no"), 5.0);
    EXPECT_EQ(value("no").type(), QVariant::Double);
    EXPECT_EQ(value("list"), R"(["a",1,true])");
    EXPECT_EQ(value("map"), R"({"b":{}})");
    EXPECT_EQ(value("missing"), "default");
    EXPECT_EQ(value(""), R"({"list":["a",1,true],"map":{"b":{}},"no":5,"off":false,"on":true})");
}

TEST_F(KCloudFuncCfgTest, TheProductHasTheLastWord)
{
    platform::Settings("HKEY_CURRENT_USER/Software/Halvane/Divive/6.0/Common").setValue("1000_on", false);
    serve(Functions);
    start("ktessel");
    ASSERT_TRUE(waitFor([this] { return tessel()->hasInitFinished(); }));
    QVariant answer;
    application->cloudFuncCfgPtr()->queryFuncSwitch([&](const QVariant& value) { answer = value; }, 1000,
                                                    "on", true);
    EXPECT_EQ(answer, false);
}

TEST_F(KCloudFuncCfgTest, WithoutARemoteConfigurationTheDefaultsCount)
{
    start("ktessel", "[Support]\nTessel=false\n");
    ASSERT_TRUE(waitFor([this] { return tessel()->hasInitFinished(); }));
    EXPECT_EQ(value("on"), "default");
}

} // namespace
