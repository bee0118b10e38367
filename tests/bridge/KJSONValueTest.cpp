/*
 * Checks the key and value object that pages and native code exchange: typed reading with
 * defaults, the order of items, and the lifetime of nested objects. Each test starts with a fresh
 * object from the fixture. A default is returned for a missing or null value, whereas a value that
 * exists but can't be converted gives zero or an empty string.
 */
#include "web/engine/KJSONValue.h"

#include <gtest/gtest.h>

namespace {

class KJSONValueTest : public ::testing::Test
{
protected:
    KJSONValueTest() { KJSONValue::Create(json.receive()); }

    kbase::xo_comptr<IJSONValue> json;
};

} // namespace

TEST_F(KJSONValueTest, ReadsValuesAsTheTypeThatIsAskedFor)
{
    const QString text = QString::fromUtf8("5\0a", 3);
    json->SetString("text", text);
    json->SetString("number", "42");
    json->SetString("letters", "abc");
    json->SetInt("zero", 0);
    json->SetInt64("large", 1LL << 40);
    json->SetDouble("half", 0.5);
    json->SetBool("yes", true);
    KJSVariant null;
    null.type = VT_NULL;
    json->SetValue("null", null);

    EXPECT_EQ(json->GetString("text", ""), text);
    EXPECT_EQ(json->GetString("large", ""), "1099511627776");
    EXPECT_EQ(json->GetInt("number", 7), 42);
    // The key exists, so text that isn't a number gives 0 and not the default 7. The same holds
    // for 2^40 below, which doesn't fit into an int.
    EXPECT_EQ(json->GetInt("letters", 7), 0);
    EXPECT_EQ(json->GetInt("large", 7), 0);
    EXPECT_EQ(json->GetInt64("large", 7), 1LL << 40);
    EXPECT_EQ(json->GetDouble("half", 7), 0.5);
    EXPECT_TRUE(json->GetBool("yes", false));
    EXPECT_FALSE(json->GetBool("zero", true));
    // "Yes" counts as missing because keys are case-sensitive; the stored key is "yes".
    for (const char* key : {"null", "missing", "Yes"}) {
        EXPECT_TRUE(json->GetBool(key, true)) << key;
        EXPECT_EQ(json->GetInt(key, 7), 7) << key;
        EXPECT_EQ(json->GetString(key, "default"), "default") << key;
    }
}

TEST_F(KJSONValueTest, GivesItsItemsInTheOrderOfTheirKeys)
{
    json->SetInt("b", 1);
    json->SetInt("a", 2);
    json->SetInt("b", 3);
    KJSVariant keys[3];
    KJSVariant values[3];
    // There is room for three items but just two exist, since the second "b" replaced the first.
    // The call still succeeds and leaves the third slot empty.
    EXPECT_EQ(json->GetItems(3, keys, values), S_OK);
    EXPECT_EQ(fromBSTR(keys[0].string), "a");
    EXPECT_EQ(values[1].int32, 3);
    EXPECT_EQ(keys[2].type, VT_EMPTY);
    EXPECT_EQ(json->GetCount(), 2u);

    json->Clear();
    EXPECT_EQ(json->GetValue("a", &values[0]), E_FAIL);
    EXPECT_EQ(values[0].type, VT_EMPTY);
}

TEST_F(KJSONValueTest, HandsOutTheObjectsInIt)
{
    kbase::xo_comptr<IJSONValue> inner;
    KJSONValue::Create(inner.receive());
    KJSVariant value;
    value.type = VT_UNKNOWN;
    value.object = inner.get();
    // value releases a reference in Clear() below, so it needs one of its own besides that of
    // inner.
    inner->AddRef();
    json->SetValue("inner", value);
    json->SetInt("number", 1);
    KJSVariant reference;
    reference.type = VT_BYREF | VT_VARIANT;
    reference.variant = &value;
    json->SetValue("reference", reference);

    for (const char* key : {"inner", "reference"}) {
        kbase::xo_comptr<IJSONValue> found;
        EXPECT_EQ(json->GetJSONValue(key, found.receive()), S_OK) << key;
        EXPECT_EQ(found.get(), inner.get()) << key;
    }
    IJSONValue* none = nullptr;
    EXPECT_EQ(json->GetJSONValue("number", &none), E_FAIL);
    EXPECT_EQ(json->GetJSONValue("missing", &none), E_FAIL);
    EXPECT_EQ(json->GetJSONValue("inner", nullptr), E_FAIL);
    EXPECT_EQ(json->GetString("inner", "default"), "");
    json->Clear();
    value.Clear();
    // AddRef() returns the new count, so 2 means that inner was the last holder. Release()
    // restores that count.
    EXPECT_EQ(inner->AddRef(), 2u) << "nobody else holds it any more";
    inner->Release();
}
