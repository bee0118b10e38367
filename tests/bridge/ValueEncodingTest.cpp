#include "web/bridge/nativex/ValueEncoding.h"
#include "platform/kbase/SAFEARRAY.h"
#include "runtime/sharing/KSharedMemoryWrapper.h"
#include "support/LocalMessage.h"
#include "web/bridge/nativex/KJSObjectWarp.h"
#include "web/engine/KJSONValue.h"

#include <gmock/gmock.h>

namespace {

using Json = kbase::xo_comptr<IJSONValue>;
using Message = support::LocalMessage;

template<typename... Numbers>
QByteArray raw(Numbers... numbers)
{
    QByteArray bytes;
    (bytes.append(reinterpret_cast<const char*>(&numbers), sizeof numbers), ...);
    return bytes;
}

QByteArray element(quint32 kind, const QByteArray& content)
{
    return raw(kind, quint32(8 + content.size())) + content;
}

KJSVariant number(VARTYPE type, qint64 value)
{
    return jsValue(type, &VARIANT::int64, value);
}

KJSVariant object(IUnknown* object)
{
    object->AddRef();
    KJSVariant value;
    value.type = VT_UNKNOWN;
    value.object = object;
    return value;
}

Json newJson()
{
    Json json;
    KJSONValue::Create(json.receive());
    return json;
}

Json toJson(KJSVariant value)
{
    return kbase::xo_comptr<IUnknown>(value.toUnknown()).query<IJSONValue>();
}

KJSVariantList sendAndRead(const KJSVariantList& values)
{
    Message message;
    KJSVariantList received;
    EXPECT_TRUE(writeRequest(values, message));
    EXPECT_TRUE(readReply(message, received));
    return received;
}

// Returns what is read from a message with this element as its only value.
KJSVariant readElement(const QByteArray& element)
{
    Message message;
    message.bytes = raw(quint32(1)) + element;
    KJSVariantList received;
    EXPECT_TRUE(readReply(message, received));
    return received.empty() ? KJSVariant() : received.front();
}

class Unknown : public Jarvex_RefCountWarp<IUnknown>
{
public:
    HRESULT QueryInterface(const GUID& identifier, void** object) override
    {
        return kbase::queryInterface<IUnknown>(this, identifier, object);
    }
};

} // namespace

TEST(ValueEncoding, AMessageIsACountAndElementsWithKindAndLength)
{
    Message message;
    ASSERT_TRUE(writeRequest({number(VT_I4, 4), number(VT_I8, 7)}, message));
    EXPECT_EQ(message.bytes,
              raw(quint32(2), quint32(3), quint32(12), qint32(4), quint32(20), quint32(16), qint64(7)));
}

TEST(ValueEncoding, PlainValuesArriveAsTheyWere)
{
    for (const VARTYPE type : {VT_I1, VT_UI1, VT_I2, VT_UI2, VT_BOOL, VT_I4, VT_UI4, VT_INT, VT_R4, VT_ERROR,
                               VT_I8, VT_UI8, VT_R8, VT_DATE, VT_BYREF}) {
        const KJSVariant received = sendAndRead({number(type, 0x55)}).at(0);
        EXPECT_EQ(received.type, type);
        EXPECT_EQ(received.int64, 0x55) << type;
    }
    // Messages don't have these types of numbers, so they are converted.
    const KJSVariantList others = sendAndRead({number(VT_UINT, 0xFFFFFFFF), number(VT_CY, 15000)});
    EXPECT_EQ(others.at(0).type, VT_UI4);
    EXPECT_EQ(others.at(0).uint32, 0xFFFFFFFF);
    EXPECT_EQ(others.at(1).type, VT_R8);
    EXPECT_EQ(others.at(1).float64, 1.5);
    KJSVariant decimal = number(VT_DECIMAL, 0x0123456789ABCDEF);
    decimal.reserved[1] = 7;
    const KJSVariant received = sendAndRead({decimal}).at(0);
    EXPECT_EQ(received.type, VT_DECIMAL);
    EXPECT_EQ(received.reserved[1], 7);
    EXPECT_EQ(received.int64, decimal.int64);

    const QString words = QStringLiteral("Grüße\0𝄞");
    EXPECT_EQ(fromBSTR(sendAndRead({jsValue(words)}).at(0).string), words);
    EXPECT_EQ(sendAndRead({jsValue("")}).at(0).string, nullptr);
    EXPECT_EQ(sendAndRead({number(VT_NULL, 0)}).at(0).type, VT_EMPTY);
}

TEST(ValueEncoding, AnArrayKeepsItsDimensions)
{
    KJSVariant array;
    array.type = VT_ARRAY | VT_VARIANT;
    array.array = SafeArrayCreate({{2, 0}, {3, 5}});
    KJSVariantList cells(6, jsValue("cell"));
    cells[4] = number(VT_I4, 9);
    fillSafeArray(array.array, cells);

    const KJSVariant received = sendAndRead({array, jsValue("behind")}).at(0);
    ASSERT_EQ(received.type, array.type);
    ASSERT_EQ(received.array->bounds.size(), 2u);
    KJSVariant cell;
    EXPECT_EQ(SafeArrayGetElement(received.array, std::array<qint32, 2>{2, 2}.data(), &cell), S_OK);
    EXPECT_EQ(cell.int32, 9);
    EXPECT_EQ(SafeArrayGetElement(received.array, std::array<qint32, 2>{3, 1}.data(), &cell),
              DISP_E_BADINDEX);
}

TEST(ValueEncoding, AJsonObjectThatAppearsTwiceTravelsOnce)
{
    const Json inner = newJson(), outer = newJson();
    inner->SetString("name", "Ä");
    outer->SetValue("inner", object(inner.get()));
    const KJSVariantList received =
        sendAndRead({object(outer.get()), object(inner.get()), object(outer.get())});

    Json receivedInner;
    ASSERT_EQ(toJson(received[0])->GetJSONValue("inner", receivedInner.receive()), S_OK);
    EXPECT_EQ(receivedInner->GetString("name", {}), "Ä");
    EXPECT_EQ(toJson(received[1]).get(), receivedInner.get());
    EXPECT_EQ(toJson(received[2]).get(), toJson(received[0]).get());
}

TEST(ValueEncoding, KeepsReferencesToJavaScriptObjects)
{
    const auto reference = kbase::xo_comptr<IUnknown>::adopt(new KJSObjectWarp(1ull << 40, 2, -3));
    KJSVariant received = sendAndRead(sendAndRead({object(reference.get())})).at(0);
    const auto found = kbase::xo_comptr<IUnknown>(received.toUnknown()).query<IJSObjectWarp>();
    ASSERT_TRUE(found);
    EXPECT_EQ(found->GetIdentifier(), 1ull << 40);
    EXPECT_EQ(found->GetKind(), 2u);
    EXPECT_EQ(found->GetValue(), -3);
}

TEST(ValueEncoding, PointersAreFollowedOnlyInReplies)
{
    const auto own = kbase::xo_comptr<IUnknown>::adopt(new Unknown);
    const QByteArray itsName = raw(quint32(1)) + element(0x8001, raw(quint64(own.get())));
    Message message;
    ASSERT_TRUE(writeRequest({object(own.get())}, message));
    KJSVariantList received;
    // The other side gets a number in place of the pointer.
    Message there;
    there.bytes = message.bytes;
    ASSERT_TRUE(readReply(there, received));
    EXPECT_EQ(received[0].type, KJSVariant_FirstKind);
    ASSERT_TRUE(writeRequest(received, there));
    EXPECT_EQ(there.bytes, itsName);

    for (const VARTYPE expected : {VT_DISPATCH, VT_EMPTY}) {
        message.bytes = itsName;
        received.clear();
        ASSERT_TRUE(readReply(message, received));
        EXPECT_EQ(received[0].type, expected);
        EXPECT_EQ(received[0].object, expected == VT_EMPTY ? nullptr : own.get());
    }
}

TEST(ValueEncoding, ReadsLongStringsFromSharedMemory)
{
    KSharedMemoryWrapper memory(0);
    memory.setNativeKey("long text");
    const QByteArray words = raw(u'l', u'o', u'n', u'g', u'\0', u'?');
    ASSERT_TRUE(memory.create(8 + words.size(), IKSharedMemoryWrapper::ReadWrite));
    const auto read = [](const QString& name) {
        const QByteArray characters(reinterpret_cast<const char*>(name.utf16()), name.size() * 2);
        return fromBSTR(readElement(element(0x800D, raw(quint8(0), quint64(3)) + characters)).string);
    };
    const std::pair<qint64, QString> cases[] = {
        {2, "lo"}, {-1, "long"}, {0, ""}, {1ll << 60, QStringLiteral("long\0?")}};
    for (const auto& [length, expected] : cases) {
        memory.write((raw(length) + words).constData(), 8 + words.size(), 0);
        EXPECT_EQ(read("long text"), expected);
    }
    EXPECT_EQ(read("../shared/long text"), "");
    EXPECT_EQ(read("another"), "");
}

TEST(ValueEncoding, UnknownTypesAndCircularObjectsBecomeNothing)
{
    const KJSVariant unknown = readElement(element(0x8FFF, "any"));
    EXPECT_EQ(unknown.type, VT_BYREF);
    EXPECT_EQ(unknown.int64, 0);

    const QByteArray itself = element(0x8008, raw(quint64(0)));
    const KJSVariant json =
        readElement(element(0x8004, raw(quint64(2)) + element(VT_BSTR, raw(u'k')) + itself));
    KJSVariant member;
    ASSERT_EQ(toJson(json)->GetValue("k", &member), S_OK);
    EXPECT_EQ(member.type, VT_EMPTY);
}

TEST(ValueEncoding, ADamagedMessageIsRefusedAsAWhole)
{
    const Json json = newJson();
    json->SetInt("n", 1);
    KJSVariant array;
    listToSafeArray({jsValue("x"), number(VT_I8, 2)}, array);
    Message whole;
    ASSERT_TRUE(writeRequest({number(VT_I4, 1), array, jsValue("yz"), object(json.get())}, whole));

    std::vector<QByteArray> damaged;
    for (int length = 0; length < whole.bytes.size(); ++length)
        damaged.push_back(whole.bytes.left(length));
    const auto single = [&](const QByteArray& element) { damaged.push_back(raw(quint32(1)) + element); };
    single(raw(quint32(VT_I4), quint32(7)));
    single(raw(quint32(VT_EMPTY), quint32(-1)));
    single(element(0x8004, raw(quint64(1) << 61)));
    // The product of these counts is 0 in 64 bits.
    single(element(VT_SAFEARRAY, raw(quint16(2), quint32(1) << 31, quint32(1) << 31, quint32(1) << 31)));
    single(element(VT_SAFEARRAY, raw(quint16(3), quint32(1) << 31, quint32(1) << 31, quint32(4))));
    QByteArray nested = element(VT_EMPTY, {});
    for (int depth = 0; depth < 5000; ++depth)
        nested.prepend(raw(quint32(VT_SAFEARRAY), quint32(0), quint16(1), quint32(1)));
    for (int start = 0; start < nested.size() - 8; start += 14) {
        const quint32 length = quint32(nested.size() - start);
        memcpy(nested.data() + start + 4, &length, sizeof length);
    }
    single(nested);

    for (const QByteArray& bytes : damaged) {
        Message message;
        message.bytes = bytes;
        KJSVariantList received(1);
        EXPECT_FALSE(readReply(message, received)) << bytes.left(100).toHex().constData();
        EXPECT_EQ(received.size(), 1u);
    }
}
