/*
 * Checks a string store that keeps a value and a stamp for each key in a database file. The
 * fixture opens a store in a temporary folder, and its helpers turn answers into short texts and
 * sorted key lists. init() must come before other calls; after unInit() reading fails until init()
 * opens the file again. Keys are found whatever their case, and a failed call leaves the caller's
 * strings as they were.
 */
#include "web/bridge/values/KxLocalStorage.h"
#include "runtime/database/KDB.h"

#include <gtest/gtest.h>

#include <QTemporaryDir>

using corvane::KxLocalStorage;

namespace {

class KxLocalStorageTest : public ::testing::Test
{
protected:
    KxLocalStorageTest() { storage.init(path); }

    // "value/stamp"
    QString get(const QString& key)
    {
        // The text from before must be gone after a successful read, even for a missing key, where
        // get() returns "/".
        QString value = "before";
        QString stamp;
        return storage.webStorageGet(key, value, stamp) ? value + '/' + stamp : "failed";
    }
    QStringList keys(const QString& pattern)
    {
        QStringList keys;
        QStringList values;
        QStringList stamps;
        EXPECT_TRUE(storage.webStorageBatchGet(pattern, keys, values, stamps));
        EXPECT_EQ(keys.size(), values.size());
        EXPECT_EQ(keys.size(), stamps.size());
        keys.sort();
        return keys;
    }

    // The order of these members matters: path is built from folder, and storage is destroyed
    // before the folder is removed.
    QTemporaryDir folder;
    const QString path = folder.filePath("storage.db");
    KxLocalStorage storage;
};

} // namespace

TEST_F(KxLocalStorageTest, StoresStringsInTheSharedFormat)
{
    const QString odd = QString::fromUtf8("it's \"%\"; -- \xE4\xB8\xAD\xF0\x9F\x98\x80\n");
    EXPECT_TRUE(storage.webStorageAdd("Theme", "dark", "1"));
    EXPECT_TRUE(storage.webStorageAdd(odd, odd, odd));
    EXPECT_TRUE(storage.webStorageAdd("nothing", QString(), QString()));
    storage.unInit();
    EXPECT_EQ(get("Theme"), "failed");

    storage.init(path);
    EXPECT_EQ(get("THEME"), "dark/1");
    EXPECT_EQ(get(odd), odd + '/' + odd);
    EXPECT_EQ(get("nothing"), "/");
    // A missing key reads like an empty value, so a caller can't tell the two apart.
    EXPECT_EQ(get("missing"), "/");
    corvane::KDBQuery row;
    ASSERT_TRUE(storage.db()->getItem("localstorage_hex_v0", row, "key = 'theme'"));
    // Values are stored as the hex digits of their bytes: d, a, r, k are 64, 61, 72, 6b.
    EXPECT_EQ(row.getStringField("value"), "6461726b");
}

TEST_F(KxLocalStorageTest, ReplacesAndRemovesByKeyWhateverItsCase)
{
    // Setting a key that doesn't exist reports success but creates nothing, as the next line
    // shows. webStorageAdd() creates or replaces.
    EXPECT_TRUE(storage.webStorageSet("Theme", "dark", "1"));
    EXPECT_EQ(keys("%"), QStringList());
    EXPECT_TRUE(storage.webStorageAdd("Theme", "dark", "1"));
    EXPECT_TRUE(storage.webStorageAdd("theme", "light", "2"));
    // The second call replaced the value and the stamp but kept the first spelling of the key.
    EXPECT_EQ(keys("%"), QStringList("Theme"));
    EXPECT_EQ(get("Theme"), "light/2");
    EXPECT_TRUE(storage.webStorageDel("THEME"));
    EXPECT_TRUE(storage.webStorageDel("THEME"));
    EXPECT_EQ(get("Theme"), "/");
}

TEST_F(KxLocalStorageTest, FindsAndRemovesKeysByPattern)
{
    for (const char* key : {"pref_a", "Prefab", "pref", "other"})
        storage.webStorageAdd(key, key, "");
    // The pattern follows SQL's LIKE: "_" stands for one character and "%" for any number.
    // "pref_%" thus needs at least five characters, which "pref" lacks, while "Prefab" matches
    // because case is ignored.
    EXPECT_EQ(keys("pref_%"), QStringList({"Prefab", "pref_a"}));
    EXPECT_TRUE(storage.webStorageBatchDel("pref_%"));
    EXPECT_EQ(keys("%"), QStringList({"other", "pref"}));
}

TEST_F(KxLocalStorageTest, AFullStorageKeepsItsStringsAndHasRoomAgainWhenOneIsRemoved)
{
    KxLocalStorage small;
    small.init(folder.filePath("small.db"), 1 << 20);
    const QString large(150000, 'a');
    QString value;
    QString stamp;
    EXPECT_TRUE(small.webStorageAdd("first", large, ""));
    EXPECT_TRUE(small.webStorageAdd("second", "b", ""));
    // The write that doesn't fit must fail as a whole and leave the former "b" readable. Removing
    // "first" then frees enough room for the same write.
    EXPECT_FALSE(small.webStorageAdd("second", large, ""));
    EXPECT_TRUE(small.webStorageGet("second", value, stamp));
    EXPECT_EQ(value, "b");
    EXPECT_TRUE(small.webStorageDel("first"));
    EXPECT_TRUE(small.webStorageAdd("second", large, ""));
}

TEST_F(KxLocalStorageTest, RefusesEmptyKeysAndEverythingWithoutADatabase)
{
    const auto expectFailures = [](KxLocalStorage& storage, const QString& key) {
        QStringList list;
        QString text = "before";
        EXPECT_FALSE(storage.webStorageAdd(key, "value", ""));
        EXPECT_FALSE(storage.webStorageSet(key, "value", ""));
        EXPECT_FALSE(storage.webStorageGet(key, text, text));
        EXPECT_FALSE(storage.webStorageDel(key));
        EXPECT_FALSE(storage.webStorageBatchGet(key, list, list, list));
        EXPECT_FALSE(storage.webStorageBatchDel(key));
        EXPECT_EQ(text, "before");
    };
    expectFailures(storage, "");
    KxLocalStorage closed;
    closed.init("");
    expectFailures(closed, "key");
    // A folder can't be opened as a database file, so the store stays closed although the path
    // exists.
    closed.init(folder.path());
    expectFailures(closed, "key");
}
