/*
 * Checks who owns what in a KJSVariant: text, objects and shared memory live until the last copy
 * lets go, and a detached plain VARIANT is cleared by its holder. Further tests cover conversions,
 * types that merely resemble text or objects, and the way from a list to an array and back.
 */
#include "web/engine/KJSVariant.h"
#include "platform/kbase/KComObject.h"
#include "platform/kbase/SAFEARRAY.h"

#include <gtest/gtest.h>

namespace {

// Keeps a count of living instances in the caller's variable, which therefore has to outlive each
// Thing.
class Thing : public IUnknown
{
public:
    explicit Thing(int& alive)
        : m_alive(alive)
    {
        ++m_alive;
    }
    ~Thing() override { --m_alive; }
    HRESULT QueryInterface(const GUID& identifier, void** object) override
    {
        return kbase::queryInterface<IUnknown>(this, identifier, object);
    }

private:
    int& m_alive;
};

KJSVariant text(const QString& content)
{
    KJSVariant value;
    value.setString(reinterpret_cast<const char16_t*>(content.utf16()), unsigned(content.size()));
    return value;
}

KJSVariant number(qint32 content)
{
    KJSVariant value;
    value.type = VT_I4;
    value.int32 = content;
    return value;
}

KJSVariant object(int& alive)
{
    KJSVariant value;
    value.type = VT_DISPATCH;
    // detach() hands the reference over without releasing it, so the value owns the single one.
    value.object = kbase::create<Thing>(alive).detach();
    return value;
}

} // namespace

TEST(KJSVariant, SharesItsTextWithCopiesUntilTheLastOneGoes)
{
    KJSVariant first = text("shared");
    const BSTR characters = first.string;
    KJSVariant second(first);
    KJSVariant third;
    third = second;
    EXPECT_EQ(third.string, characters);
    first.Clear();
    second = std::move(third);
    EXPECT_EQ(third.type, VT_EMPTY);
    // Assigns the value to itself in a way compilers don't warn about. The text must not be
    // released before it is taken over.
    second = *&second;
    EXPECT_EQ(second.string, characters);
    EXPECT_EQ(fromBSTR(second.toBSTR()), "shared");

    // A value can be set to a part of its own string, and to itself as a plain value.
    second.setString(second.string + 2, 3);
    // From "shared", 3 characters after the first 2 are "are". The source lies in the string being
    // replaced, so it has to be copied before the old string is freed.
    EXPECT_EQ(fromBSTR(second.string), "are");
    second = static_cast<const VARIANT&>(second);
    EXPECT_EQ(fromBSTR(second.string), "are");

    VARIANT plain;
    ASSERT_EQ(second.Detach(&plain), S_OK);
    EXPECT_EQ(second.type, VT_EMPTY);
    second = plain;
    // A plain VARIANT can't share its text, so assigning one makes a copy that outlasts
    // VariantClear() on the original.
    EXPECT_NE(second.string, plain.string);
    VariantClear(&plain);
    EXPECT_EQ(fromBSTR(second.string), "are");
}

TEST(KJSVariant, KeepsObjectsForAsLongAsAnyValueHasThem)
{
    int alive = 0;
    KJSVariant value = object(alive);
    KJSVariant copy = value;
    value = KJSVariant();
    EXPECT_EQ(alive, 1);

    // References to a value or to its object lead to the object.
    KJSVariant reference;
    reference.type = VT_BYREF | VT_VARIANT;
    reference.variant = &copy;
    EXPECT_EQ(reference.toUnknown(), copy.object);
    reference.type = VT_BYREF | VT_DISPATCH;
    reference.pointer = &copy.object;
    EXPECT_EQ(reference.toUnknown(), copy.object);
    reference.Clear();

    VARIANT plain;
    ASSERT_EQ(copy.Detach(&plain), S_OK);
    // Detach() has moved the reference to the plain value, so clearing the emptied copy must not
    // release the object.
    copy.Clear();
    EXPECT_EQ(alive, 1);
    VariantClear(&plain);
    EXPECT_EQ(alive, 0);
}

TEST(KJSVariant, IsATextOrAnObjectOnlyWhenItSaysSo)
{
    KJSVariant value = number(42);
    EXPECT_EQ(value.toUnknown(), nullptr);
    EXPECT_EQ(value.int32, 42);
    EXPECT_EQ(fromBSTR(value.toBSTR()), "42");
    EXPECT_EQ(value.ChangeType(VT_I4), S_OK);
    EXPECT_EQ(value.int32, 42);
    value = text("abc");
    EXPECT_EQ(value.ChangeType(VT_I4), DISP_E_TYPEMISMATCH);
    EXPECT_EQ(fromBSTR(value.string), "abc");

    // The low bits of these types look like a string's or an object's, but the values are neither.
    int data = 0;
    for (const int kind : {0x8001, 0x8008, 0x8009, 0x800D, 0x2008, 0x200D}) {
        VARIANT raw;
        raw.type = VARTYPE(kind);
        // The array types get a null pointer, and the others point to an int, which would be
        // misread if it were taken for text or an object.
        raw.pointer = kind < 0x8000 ? nullptr : &data;
        KJSVariant odd;
        // Assigns the base part directly, which keeps the odd type from being converted or refused
        // by KJSVariant's own assignment.
        static_cast<VARIANT&>(odd) = raw;
        EXPECT_EQ(odd.toBSTR(), nullptr) << std::hex << kind;
        EXPECT_EQ(odd.toUnknown(), nullptr) << std::hex << kind;
        EXPECT_EQ(odd.type, kind);
    }
}

TEST(KJSVariant, ReleasesSharedMemoryWithTheLastCopy)
{
    int released = 0;
    int section = 0;
    KJSVariant value;
    value.setPayload(KJSVariant_SectionA, std::shared_ptr<void>(&section, [&](void*) { ++released; }));
    KJSVariant copy = value;
    VARIANT plain;
    // A plain VARIANT has no place for the shared ownership, so detaching is refused and the
    // target is left empty.
    EXPECT_EQ(copy.Detach(&plain), DISP_E_BADVARTYPE);
    EXPECT_EQ(plain.type, VT_EMPTY);
    copy = static_cast<const VARIANT&>(value);
    EXPECT_EQ(copy.type, VT_EMPTY);
    copy = value;
    value.setBool(VARIANT_TRUE);
    // The first value has let go, but the copy still holds the memory. It is released when the
    // copy becomes a number.
    EXPECT_EQ(released, 0);
    EXPECT_EQ(copy.pointer, &section);
    copy.setDouble(1);
    EXPECT_EQ(released, 1);
}

TEST(KJSVariant, ListsBecomeArraysAndBack)
{
    int alive = 0;
    KJSVariantList list = {text("a"), number(2), object(alive)};
    KJSVariant array;
    listToSafeArray(list, array);
    ASSERT_EQ(array.type, VT_ARRAY | VT_VARIANT);
    // The array counts from 1, unlike the list.
    EXPECT_EQ(array.array->bounds.front().first, 1);
    list.clear();
    EXPECT_EQ(alive, 1);

    flattenSafeArray(array.array, list);
    // A null array has to leave the list as it is; the three elements are counted below.
    flattenSafeArray(nullptr, list);
    array.Clear();
    ASSERT_EQ(list.size(), 3u);
    EXPECT_EQ(fromBSTR(list[0].toBSTR()), "a");
    EXPECT_EQ(list[1].int32, 2);
    list.clear();
    EXPECT_EQ(alive, 0);

    listToSafeArray({}, array);
    EXPECT_TRUE(array.array->elements.empty());
}
