#include "services/remoteconfig/KHexfoldDataExImpl.h"
#include "services/remoteconfig/KHexfoldDataImpl.h"
#include "services/remoteconfig/TesselValues.h"

#include <gtest/gtest.h>

#include <QDateTime>
#include <QJsonDocument>

namespace {

using Node = QSharedPointer<KHexfoldDataImpl>;

KTesselValueMap values(const char* json)
{
    KTesselValueMap values;
    jsonObjectToTesselValues(QJsonDocument::fromJson(json).object(), &values);
    return values;
}

Node node(qint64 id, bool isGroup = false, int secondsLeft = 100, const char* json = "{}")
{
    const qint64 now = QDateTime::currentSecsSinceEpoch();
    return Node::create(id, "n" + QString::number(id), now - 1000, now + secondsLeft, values(json), isGroup);
}

} // namespace

TEST(KTesselData, ValuesKeepTheirKindsFromJsonAndBack)
{
    const char json[] = R"({"a":1,"b":"text","c":true,"d":null,"e":[1,[2]],"f":{"g":2.5}})";
    const KTesselValueMap map = values(json);
    ASSERT_EQ(map.size(), 6);
    EXPECT_EQ(map["a"]->type, KTesselValue::Double);
    EXPECT_EQ(map["d"]->type, KTesselValue::Bool);
    EXPECT_EQ(map["e"]->arrayValue[1]->arrayValue[0]->doubleValue, 2);
    EXPECT_EQ(map["f"]->objectValue["g"]->doubleValue, 2.5);

    const Node module = node(1, false, 100, json);
    EXPECT_EQ(module->valuesToJsonString(), QString(json).replace("null", "false"));
    EXPECT_EQ(node(1)->valuesToJsonString(), "{}");
}

TEST(KTesselData, OnlyNumbersThatAreWholeReadAsIntegers)
{
    const struct
    {
        double number;
        std::optional<int> expected;
    } cases[] = {{4.000009, 4}, {-3, -3}, {4.00002, {}}, {2.9999999, {}}, {2.5, {}}, {1e300, {}}};
    for (const auto& each : cases) {
        KTesselValue value;
        value.type = KTesselValue::Double;
        value.doubleValue = each.number;
        EXPECT_EQ(tesselInteger(value), each.expected) << each.number;
    }
    EXPECT_EQ(tesselInteger(KTesselValue()), std::nullopt);
}

TEST(KTesselData, AGroupCountsAndFindsWhatIsBelowIt)
{
    const Node group = node(1, true);
    const Node inner = node(2, true, 100, R"({"x":1})");
    inner->addChild(node(3, false, 100, R"({"deep":true})"));
    group->addChild(inner);
    group->addChild(node(4, false, -10, R"({"old":true})"));
    group->addChild({});

    EXPECT_EQ(group->effectiveCount(), 1);
    EXPECT_EQ(group->children().size(), 2);
    EXPECT_EQ(group->find(3)->name(), "n3");
    EXPECT_EQ(group->find(5), nullptr);
    EXPECT_EQ(group->childrenValuesToJsonString(), R"([{"old":true}])");
    EXPECT_EQ(inner->children()[0]->childrenValuesToJsonString(), "");
    EXPECT_FALSE(isTesselDataInEffect(group)) << "one module has expired";
    EXPECT_TRUE(isTesselDataInEffect(inner));
}

TEST(KTesselData, ComparesWhatCallersCanSee)
{
    const auto areEqual = [](const Node& first, const Node& second) {
        return corvane::isEqualHexfoldDataImpl(first, second);
    };
    EXPECT_TRUE(areEqual({}, {}));
    EXPECT_FALSE(areEqual(node(1), {}));
    EXPECT_TRUE(areEqual(node(1, false, 100), node(1, false, 200)));
    EXPECT_FALSE(areEqual(node(1, false, 100), node(1, false, -10)));
    EXPECT_FALSE(areEqual(node(1, false, 9, R"({"a":0})"), node(1, false, 9, R"({"a":1e-300})")));
    EXPECT_FALSE(areEqual(node(1, false, 9, R"({"a":[1]})"), node(1, false, 9, R"({"a":[1,2]})")));

    const Node first = node(1, true);
    const Node second = node(1, true);
    first->addChild(node(2));
    EXPECT_FALSE(areEqual(first, second));
    second->addChild(node(2));
    EXPECT_TRUE(areEqual(first, second));
}

TEST(KTesselData, TellsWhomItWasChosenFor)
{
    const KHexfoldDataExImpl data(node(7),
                                  {{"version", "6.0"}, {"user_id", "41"}, {"distrib_number", "1000"}});
    EXPECT_EQ(data.version() + data.distribNumber(), "6.01000");
    EXPECT_EQ(data.userId(), 41);
    EXPECT_EQ(data.data()->id(), 7);
    EXPECT_EQ(KHexfoldDataExImpl({}, {{"user_id", "99999999999"}}).userId(), 0);
}
