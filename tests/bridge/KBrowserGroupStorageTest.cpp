/*
 * Tests the storage of keyed values that a group of browsers shares. It covers the order and
 * lookup of keys, objects that call the storage again while being deleted, and values added by
 * reference. Leaver makes the second case visible: it removes its own key in its destructor and
 * counts the deletion, so Add(), Remove() and RemoveAll() must all cope with being entered again.
 */
#include "web/bridge/values/KBrowserGroupStorage.h"
#include "platform/kbase/KComObject.h"

#include <gtest/gtest.h>

namespace {

KJSVariant text(const std::u16string& content)
{
    KJSVariant value;
    value.setString(content.data(), unsigned(content.size()));
    return value;
}

// Removes an entry from the storage when it is deleted, as a page's object may do.
class Leaver : public IUnknown
{
public:
    Leaver(IJSBrowserGroupStorage& storage, int& leftCount)
        : m_storage(storage)
        , m_leftCount(leftCount)
    {}
    ~Leaver() override
    {
        // This runs while the storage is letting go of the object. The count rises only after the
        // nested Remove() has returned.
        m_storage.Remove(u"object");
        ++m_leftCount;
    }
    HRESULT QueryInterface(const GUID& identifier, void** object) override
    {
        return kbase::queryInterface<IUnknown>(this, identifier, object);
    }

private:
    IJSBrowserGroupStorage& m_storage;
    int& m_leftCount;
};

} // namespace

TEST(KBrowserGroupStorage, KeepsItemsInTheOrderOfTheirKeysCodeUnits)
{
    const auto storage = kbase::create<KBrowserGroupStorage>();
    // The last key is above U+FFFF, so its UTF-16 units are smaller than U+FF5E.
    for (const char16_t* key : {u"b", u"ab", u"a", u"A", u"\uFF5E", u"\U0001F600"})
        storage->Add(key, text(key));
    std::u16string keys;
    std::u16string key;
    for (int i = 0; storage->ItemKey(i, key); ++i)
        keys += key + u' ';
    // U+1F600 is stored as the units D83D and DE00, and D83D is less than FF5E. A capital A (41)
    // likewise comes before a small a (61).
    EXPECT_EQ(keys, u"A a ab b \U0001F600 \uFF5E ");
    EXPECT_FALSE(storage->ItemKey(-1, key));
    // A failed ItemKey() leaves the key as it was, here from the last successful turn of the loop.
    EXPECT_EQ(key, u"\uFF5E");

    KJSVariant value;
    // Keys are compared with regard to case, so B isn't found although b exists, and the value
    // stays empty.
    EXPECT_FALSE(storage->Find(u"B", value));
    EXPECT_EQ(value.type, VT_EMPTY);
    EXPECT_TRUE(storage->Find(u"b", value));
    EXPECT_EQ(fromBSTR(value.string), "b");
    EXPECT_TRUE(storage->Remove(u"b"));
    EXPECT_FALSE(storage->Remove(u"b"));
    EXPECT_EQ(storage->Count(), 5);
}

TEST(KBrowserGroupStorage, LetsObjectsGoThatComeBackToIt)
{
    const auto storage = kbase::create<KBrowserGroupStorage>();
    int leftCount = 0;
    const auto add = [&] {
        KJSVariant value;
        value.type = VT_UNKNOWN;
        // The new reference passes to value, which gives it up when the lambda ends. The count of
        // 0 after the first call therefore shows that the storage holds a reference of its own.
        value.object = kbase::create<Leaver>(*storage, leftCount).detach();
        storage->Add(u"object", value);
    };
    add();
    EXPECT_EQ(leftCount, 0);
    storage->Add(u"object", text(u"other"));
    EXPECT_EQ(leftCount, 1);
    add();
    storage->Remove(u"object");
    EXPECT_EQ(leftCount, 2);
    add();
    storage->RemoveAll();
    EXPECT_EQ(leftCount, 3);
}

TEST(KBrowserGroupStorage, KeepsWhatAReferenceLedTo)
{
    const auto storage = kbase::create<KBrowserGroupStorage>();
    auto original = std::make_unique<KJSVariant>(text(u"kept"));
    KJSVariant reference;
    reference.type = VT_BYREF | VT_VARIANT;
    reference.variant = original.get();
    storage->Add(u"variant", reference);
    auto number = std::make_unique<qint32>(42);
    reference.type = VT_BYREF | VT_I4;
    reference.pointer = number.get();
    storage->Add(u"number", reference);
    // Both originals are deleted before the first Find(), so the storage must have copied their
    // contents when they were added.
    original.reset();
    number.reset();

    KJSVariant value;
    storage->Find(u"variant", value);
    EXPECT_EQ(fromBSTR(value.toBSTR()), "kept");
    storage->Find(u"number", value);
    // The flag VT_BYREF is gone as well: the number comes back as a plain value, not as a pointer.
    EXPECT_EQ(value.type, VT_I4);
    EXPECT_EQ(value.int32, 42);
}
