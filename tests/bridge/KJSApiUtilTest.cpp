/*
 * Checks the conversion between Qt values and the variants that pages exchange, and the helpers
 * that check arguments, build answers and expand paths. Most conversions are tested as a round
 * trip or by setting a variant's type and payload by hand. The argument helpers report through an
 * error variant that stays empty on success and otherwise holds the text for the page. Answers are
 * maps with a code, an error message and a result.
 */
#include "web/bridge/values/KJSApiUtil.h"
#include "platform/kbase/SAFEARRAY.h"
#include "web/engine/KJSONValue.h"

#include <gtest/gtest.h>

#include <QDateTime>
#include <QJsonDocument>
#include <QJsonObject>

namespace {

QVariant thereAndBack(const QVariant& value)
{
    const KJSVariant converted = KJSApiUtil::ConvertQVariantToJSVariant(value);
    return KJSApiUtil::ConvertJSVariantToQVariant(&converted);
}

// Takes a pointer to a member of VARIANT, so that one helper can fill whichever payload belongs to
// the type. The caller must pass a type and a payload that fit together.
template<typename Payload>
QVariant read(VARTYPE type, Payload VARIANT::*payload, Payload content)
{
    VARIANT value;
    value.type = type;
    value.*payload = content;
    return KJSApiUtil::ConvertJSVariantToQVariant(&value);
}

QVariant toQt(const KJSVariant& value)
{
    return KJSApiUtil::ConvertJSVariantToQVariant(&value);
}

} // namespace

TEST(KJSApiUtil, KeepsValuesOfPagesWhateverTheyNest)
{
    const QVariantMap inner = {{"empty", QVariantList()}, {"text", QString::fromUtf8("a\0b", 3)}};
    const QVariantMap map = {{"list", QVariantList{7, "two", inner}}, {"no", false}, {"real", 0.5}};
    EXPECT_EQ(thereAndBack(map), map);
    // A string list doesn't keep its Qt type: it comes back as a list of variants.
    EXPECT_EQ(thereAndBack(QStringList{"a", "b"}), QVariantList({"a", "b"}));

    const KJSVariant list = KJSApiUtil::ConvertQVariantToJSVariant(QVariantList{7, "two", inner});
    ASSERT_EQ(list.type, VT_ARRAY | VT_VARIANT);
    // This is 1 for a list of three, so it isn't the count. elements itself is still indexed from
    // 0.
    EXPECT_EQ(list.array->bounds.front().first, 1);
    EXPECT_EQ(list.array->elements[0].type, VT_I4);
    EXPECT_EQ(list.array->elements[1].type, VT_BSTR);
    EXPECT_EQ(list.array->elements[2].type, VT_UNKNOWN);
}

TEST(KJSApiUtil, GivesPagesNumbersThatTheyHave)
{
    // 2^53 + 1 = 9007199254740993 has no exact double. It becomes 9007199254740992, which is
    // TooPrecise - 1.
    constexpr qint64 TooPrecise = (1LL << 53) + 1;
    EXPECT_EQ(thereAndBack(TooPrecise), double(TooPrecise - 1));
    // The largest 64-bit number, 2^64 - 1, rounds up to 2^64 as a double.
    EXPECT_EQ(read(VT_UI8, &VARIANT::uint64, ~quint64()), std::ldexp(1.0, 64));
    EXPECT_EQ(read(VT_I2, &VARIANT::int16, qint16(-2)), -2);
    // The bits are those of -2 in 16 bits, but the unsigned type must keep them as 65534.
    EXPECT_EQ(read(VT_UI2, &VARIANT::uint16, quint16(0xFFFE)), 0xFFFE);
    EXPECT_EQ(read(VT_UI4, &VARIANT::uint32, 0xFFFFFFFEu), 0xFFFFFFFEu);
    // VT_DATE counts days from 30 December 1899, so 25569 is 1 January 1970. The remaining half
    // day is 12 * 3600 * 1000 = 43,200,000 ms.
    EXPECT_EQ(read(VT_DATE, &VARIANT::float64, 25569.5), QDateTime::fromMSecsSinceEpoch(43'200'000));
}

TEST(KJSApiUtil, TreatsInvalidVariantsAsEmpty)
{
    int data = 0;
    for (const int kind : {0, 1, 9, 0x8001, 0x8008, 0x8009, 0x800D, 0x2008, 0x200D}) {
        VARIANT odd;
        odd.type = VARTYPE(kind);
        // The payload is the address of a plain int. These types must be turned away by their
        // number, because following the pointer as a string, object or array would read memory
        // that isn't one.
        odd.pointer = &data;
        EXPECT_FALSE(KJSApiUtil::ConvertJSVariantToQVariant(&odd).isValid()) << std::hex << kind;
        EXPECT_TRUE(KJSApiUtil::convertJSVariantToQVariantMap(&odd).isEmpty()) << std::hex << kind;
    }
    EXPECT_TRUE(read(VT_UNKNOWN, &VARIANT::object, static_cast<IUnknown*>(nullptr)).toMap().isEmpty());
    // Dates are converted in one direction: VT_DATE is read above, but a QDateTime becomes an
    // empty variant.
    EXPECT_EQ(KJSApiUtil::ConvertQVariantToJSVariant(QDateTime::currentDateTime()).type, VT_EMPTY);
}

TEST(KJSApiUtil, FollowsReferences)
{
    KJSVariant map = KJSApiUtil::ConvertQVariantToJSVariant(QVariantMap{{"a", 1}});
    KJSVariant list = KJSApiUtil::ConvertQVariantToJSVariant(QVariantList{1, 2});
    KJSVariant reference;
    reference.type = VT_BYREF | VT_VARIANT;
    reference.variant = &map;
    KJSVariant error;
    EXPECT_EQ(toQt(reference), QVariantMap({{"a", 1}}));
    EXPECT_TRUE(KJSApiUtil::isJsonArgs({1, &reference}, error));
    reference.variant = &list;
    EXPECT_EQ(KJSApiUtil::getArgList(reference, error).size(), 2u);
    EXPECT_EQ(error.type, VT_EMPTY);

    // A reference to itself has no value at its end. Following it must stop and give an invalid
    // result instead of looping.
    reference.variant = &reference;
    EXPECT_FALSE(toQt(reference).isValid());
    reference.variant = nullptr;
    EXPECT_FALSE(toQt(reference).isValid());
}

TEST(KJSApiUtil, TellsPagesWhatIsWrongWithTheirArguments)
{
    KJSVariant error;
    KJSVariantList arguments = {KJSApiUtil::ConvertQVariantToJSVariant(5), KJSVariant()};
    // The call holds just a count and a pointer into the list, so arguments must outlive it.
    const JSApiArguments call = {2, arguments.data()};
    EXPECT_TRUE(KJSApiUtil::argsNumCheck(call, error, 2));
    EXPECT_EQ(error.type, VT_EMPTY);
    EXPECT_FALSE(KJSApiUtil::argsNumCheck(call, error, 3));
    EXPECT_EQ(toQt(error), "wrong number of arguments");
    EXPECT_FALSE(KJSApiUtil::isJsonArgs(call, error));
    EXPECT_EQ(toQt(error), "empty json obj");
    EXPECT_FALSE(KJSApiUtil::isJsonArgs({}, error));
    EXPECT_EQ(toQt(error), "empty param");

    KJSVariant array;
    // Only the type is set in both cases. The second has the right type but no array behind it,
    // and gets a message of its own.
    for (const auto& [type, reason] : {std::pair(VARTYPE(VT_SAFEARRAY), "not an array"),
                                       std::pair(VARTYPE(VT_ARRAY | VT_VARIANT), "empty array")}) {
        array.type = type;
        EXPECT_TRUE(KJSApiUtil::getArgList(array, error).empty());
        EXPECT_EQ(toQt(error), reason);
    }

    kbase::xo_comptr<IJSONValue> object;
    EXPECT_FALSE(KJSApiUtil::reqJsonArgsCheck(object, {"a"}));
    KJSApiUtil::genRetJson({{"a", "1"}, {"b", ""}}, object.receive());
    // A key with an empty value counts as present, and the order of the required keys doesn't
    // matter. The case of a key does, as "A" shows below.
    EXPECT_TRUE(KJSApiUtil::reqJsonArgsCheck(object, {"b", "a"}));
    EXPECT_TRUE(KJSApiUtil::reqJsonArgsCheck(object, {}));
    EXPECT_FALSE(KJSApiUtil::reqJsonArgsCheck(object, {"A"}));
}

TEST(KJSApiUtil, AnswersWithACodeAnErrorAndAResult)
{
    const auto expect = [](const KJSVariant& answer, bool code, const QString& error,
                           const QVariant& result) {
        EXPECT_EQ(toQt(answer), QVariantMap({{"code", code}, {"errormsg", error}, {"result", result}}));
    };
    KJSVariant out = KJSApiUtil::ConvertQVariantToJSVariant("before");
    KJSApiUtil::setRetVal(out, VARIANT_TRUE, "", QString("done"));
    expect(out, true, "", "done");
    KJSApiUtil::setRetVal(out, VARIANT_FALSE, "why", true);
    expect(out, false, "why", true);
    kbase::xo_comptr<IJSONValue> object;
    KJSApiUtil::genRetJson({{"a", "1"}}, object.receive());
    KJSApiUtil::setRetVal(out, VARIANT_TRUE, "", object.get());
    expect(out, true, "", QVariantMap{{"a", "1"}});
    // The result and this pointer each hold a reference.
    object->AddRef();
    EXPECT_EQ(object->Release(), 2u);
    // A result can contain its own former value.
    KJSApiUtil::setRetVal(out, VARIANT_TRUE, "", out);
    EXPECT_EQ(toQt(out).toMap()["result"].toMap()["result"], QVariantMap({{"a", "1"}}));

    KJSVariantList list = {KJSApiUtil::ConvertQVariantToJSVariant(1)};
    expect(KJSApiUtil::formatKJSVariantList(list, VARIANT_TRUE, "").at(0), true, "",
           QVariantMap{{"data", QVariantList{1}}});
    expect(KJSApiUtil::getAsynRetValList(1, "", QVariantMap{{"a", 1}}).at(0), true, "",
           QVariantMap{{"a", 1}});
    // A string result makes the whole answer one JSON text, while the map above gives an object.
    EXPECT_EQ(toQt(KJSApiUtil::getAsynRetValList(1, "", QString("abc")).at(0)),
              R"({"code":true,"errormsg":"","result":"abc"})");
}

TEST(KJSApiUtil, TakesPathsOnlyWhenTheyLeadSomewhere)
{
    qputenv("FOLDER", "/folder");
    qunsetenv("MISSING");
    struct Case
    {
        const char* path;
        const char* expected; // empty if refused
    };
    // Placeholders are replaced and backslashes become slashes before the path is judged, so
    // %FOLDER%\x\.\y gives /folder/x/y. A single percent sign, as in 100%, stays. Paths that
    // remain relative, climb above the root or name an unset variable are refused, all with the
    // same message.
    for (const Case& test : std::initializer_list<Case>{
             {"/a/b", "/a/b"},
             {"a/b", ""},
             {"../../a/b", ""},
             {"%FOLDER%\\x\\.\\y", "/folder/x/y"},
             {"../%FOLDER%/x", "/folder/x"},
             {"%FOLDER%/../../etc", ""},
             {"%FOLDER%/100%/x", "/folder/100%/x"},
             {"%MISSING%/x", ""},
             {"%%/x", ""},
         }) {
        KJSVariant error;
        EXPECT_EQ(KJSApiUtil::handleCustomePath(test.path, error), test.expected) << test.path;
        EXPECT_EQ(toQt(error).toString(), *test.expected ? "" : "relative path not allowed") << test.path;
    }
}
