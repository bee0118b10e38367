/*
 * Checks the conversions between JSON text, JsonCpp values, Qt's JSON classes and variants.
 * Expected JsonCpp values come from json(), which uses the parser under test, so a broken parser
 * makes other tests fail, too. Input of the wrong kind generally shows as an empty object, array
 * or map and not as an error, and several rows fix how null, empty containers and large numbers
 * look after a conversion.
 */
#include "runtime/JsonHelper.h"

#include <gmock/gmock.h>

#include <QJsonDocument>
#include <QPoint>

#include <json/json.h>

namespace {

Json::Value json(const std::string& text)
{
    Json::Value value;
    // The function returns a value, and ASSERT_TRUE works only in functions that return nothing. A
    // failure is therefore reported, and the test goes on.
    EXPECT_TRUE(JsonHelper::parseJsonString(value, text)) << text;
    return value;
}

} // namespace

TEST(JsonHelper, ShowsEachKindOfValueAsText)
{
    // Each element of an array is followed by a semicolon, also an inner array: [2] gives "2;" and
    // then its own ";", and null adds a bare ";", which makes "2;;;" at the end. Numbers outside
    // objects have six significant digits, so 1234567.0 is shortened to 1.23457e+06. Objects are
    // written as JSON with sorted keys, 17 digits and a line break, hence 0.10000000000000001 for
    // 0.1.
    const std::pair<const char*, const char*> texts[] = {
        {"null", ""},
        {"-9223372036854775808", "-9223372036854775808"},
        {"18446744073709551615", "18446744073709551615"},
        {"1234567.0", "1.23457e+06"},
        {"0.5", "0.5"},
        {R"("\u6587 a")", "文 a"},
        {"true", "true"},
        {"[]", ""},
        {R"([1, "a", true, [2], null])", "1;a;true;2;;;"},
        {R"({"b": [1, 0.1], "a": {}})", "{\"a\":{},\"b\":[1,0.10000000000000001]}\n"},
    };
    for (const auto& [value, text] : texts)
        EXPECT_EQ(JsonHelper::convertJsonValueToString(json(value)), QString::fromUtf8(text)) << value;
    // Serialised null is a word, while the same value shown as text is empty.
    EXPECT_EQ(JsonHelper::jsonSerialize(Json::Value()), "null\n");
    EXPECT_EQ(JsonHelper::convertVariantToString(QStringList{"a", "b"}), "a;b;");
}

TEST(JsonHelper, ParsesJsonWithCommentsAndNothingElse)
{
    Json::Value value;
    EXPECT_TRUE(JsonHelper::parseJsonString(value, QString::fromUtf8("// about\n{\"ä\": /* one */ 1}")));
    EXPECT_EQ(value["ä"].asInt(), 1);
    // An object without its end, a comma too many, a bare word, no text at all, and 5000 nested
    // arrays. The last must come back as false too, not as an exception or an overflowing stack.
    for (const std::string& text : {std::string(R"({"a": 1)"), std::string("[1,]"), std::string("plain"),
                                    std::string(), std::string(5000, '[')})
        EXPECT_FALSE(JsonHelper::parseJsonString(value, text)) << text.substr(0, 10);
}

TEST(JsonHelper, QtObjectsAndArraysCrossBothWays)
{
    const QByteArray text = QByteArrayLiteral(R"({"a":[1,"ä",null,2.5],"b":{"c":false}})");
    const QJsonObject object = JsonHelper::convertByteArrayToQJson(text);
    EXPECT_EQ(JsonHelper::convertQJsonToString(object), QString::fromUtf8(text));
    EXPECT_EQ(JsonHelper::convertJsonCppToQJson(JsonHelper::convertQJsonToJsonCpp(object)), object);
    EXPECT_EQ(JsonHelper::convertQJsonToJsonCpp(object["a"].toArray()), json(R"([1, "ä", null, 2.5])"));
    // The first number is above 2^53, where a double no longer holds each integer, and the second
    // is too large for a signed 64-bit integer. The expected value is parsed from the same text,
    // so a loss on the way through Qt's classes would show.
    const QByteArray array = R"([1234567890123456789, 10000000000000000000, 1e20, "", [], {}])";
    EXPECT_EQ(JsonHelper::convertQJsonToJsonCpp(JsonHelper::convertByteArrayToQJsonArray(array)),
              json(array.toStdString()));
    // A string that contains an object is converted like the object.
    EXPECT_EQ(JsonHelper::convertJsonCppToQJson(Json::Value(text.toStdString())), object);

    // Each function wants its own kind of value at the top. The other kind, or characters after
    // the end, give an empty result.
    EXPECT_EQ(JsonHelper::convertByteArrayToQJson("[1]"), QJsonObject());
    EXPECT_EQ(JsonHelper::convertByteArrayToQJsonArray("[1]"), QJsonArray{1});
    EXPECT_EQ(JsonHelper::convertByteArrayToQJsonArray("{}"), QJsonArray());
    EXPECT_EQ(JsonHelper::convertStringToQJson("{\"a\":1} x"), QJsonObject());
    EXPECT_EQ(JsonHelper::convertJsonCppToQJson(json("[1]")), QJsonObject());
}

TEST(JsonHelper, ValuesBecomeVariantsOfTheirWidestType)
{
    const QVariantMap map = JsonHelper::jsonValueToVariantMap(json(
        R"({"i": 1, "u": 18446744073709551615, "d": 0.5, "s": "ä", "b": true, "l": [1, null], "o": {"x": 2}})"));
    // The -1 wraps to 18446744073709551615, the largest unsigned 64-bit number. The null in the
    // list becomes an empty string.
    EXPECT_EQ(map, (QVariantMap{{"i", qlonglong(1)},
                                {"u", qulonglong(-1)},
                                {"d", 0.5},
                                {"s", QString::fromUtf8("ä")},
                                {"b", true},
                                {"l", QVariantList{qlonglong(1), QString("")}},
                                {"o", QVariantMap{{"x", qlonglong(2)}}}}));
    // Variants of different number types can compare equal, so the type needs a check of its own.
    EXPECT_EQ(map["i"].userType(), QMetaType::LongLong);
    const QVariant null = JsonHelper::jsonValueToVariant(Json::Value(), 5);
    EXPECT_EQ(null.userType(), QMetaType::QString);
    // Null becomes a string that is set, so callers can't recognise it with isNull().
    EXPECT_FALSE(null.isNull());

    EXPECT_EQ(JsonHelper::stringValueToVariantMap(R"({"a": 1})"), (QVariantMap{{"a", qlonglong(1)}}));
    EXPECT_EQ(JsonHelper::stringValueToVariantMap("[1]"), QVariantMap());
    EXPECT_EQ(JsonHelper::stringValueToVariantMap("{"), QVariantMap());
}

TEST(JsonHelper, VariantsBecomeValues)
{
    // The keys come out in alphabetical order, as the map sorts them. The string has four bytes,
    // two for "ä", then a zero and an "x"; the output ends at the zero. 0.5 and 0.25 are exact in
    // binary, so no further digits appear.
    const QVariantMap map{{"bool", true},
                          {"int", -1},
                          {"uint", 4000000000u},
                          {"qlonglong", qlonglong(-5000000000)},
                          {"qulonglong", qulonglong(-1)},
                          {"double", 0.5},
                          {"float", 0.25f},
                          {"map", QVariantMap{{"a", 1}}},
                          {"list", QVariantList{1, "b"}},
                          {"strings", QStringList{"c", "d"}},
                          {"string", QString::fromUtf8("ä\0x", 4)},
                          {"bytes", QByteArray("ef")},
                          {"json", QJsonObject{{"g", 2}}},
                          {"emptyMap", QVariantMap()},
                          {"emptyList", QVariantList()},
                          {"array", QJsonArray{1}},
                          {"object", QVariant::fromValue<QObject*>(nullptr)},
                          {"point", QPoint(1, 2)},
                          {"invalid", QVariant()}};
    // Empty maps and lists become null, and so do the types without a conversion: QJsonArray, the
    // object pointer and QPoint. QJsonObject does have one.
    EXPECT_EQ(
        JsonHelper::variantMapSerialize(map),
        R"({"array":null,"bool":true,"bytes":"ef","double":0.5,"emptyList":null,"emptyMap":null,"float":0.25,)"
        R"("int":-1,"invalid":null,"json":{"g":2},"list":[1,"b"],"map":{"a":1},"object":null,"point":null,)"
        R"("qlonglong":-5000000000,"qulonglong":18446744073709551615,"string":"\u00e4","strings":["c","d"],)"
        "\"uint\":4000000000}\n");
    EXPECT_EQ(JsonHelper::variantMapSerialize({{"b", 1}, {"a", "x"}}), "{\"a\":\"x\",\"b\":1}\n");
    EXPECT_EQ(JsonHelper::variantMapSerialize(QVariantMap()), "null\n");
}
