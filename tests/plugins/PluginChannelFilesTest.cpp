// Tests of the plug-in channel's files, without a server.

#include "plugins/channel/CacheFile.h"
#include "plugins/channel/JsonReading.h"
#include "plugins/channel/KPluginChannelCleanCache.h"
#include "plugins/channel/KPluginChannelDataCache.h"
#include "plugins/channel/KPluginChannelError.h"
#include "plugins/channel/KPluginChannelIdsCache.h"
#include "plugins/channel/KPluginChannelReporter.h"
#include "plugins/channel/KPluginChannelResolveData.h"
#include "plugins/channel/PayloadCodecs.h"
#include "support/Files.h"

#include <gmock/gmock.h>

#include <QCoreApplication>
#include <QDir>
#include <QLocale>
#include <QTemporaryDir>

namespace {

using Error = KPluginChannelError::Error;

// Gives each test a folder of its own, where a cache lies in a subfolder named after its version,
// such as "5/data". The helpers write valid caches through the real classes, and damaged ones as
// plain bytes.
class PluginChannelFilesTest : public testing::Test
{
protected:
    QString path(const QString& name = "file") const { return m_folder.filePath(name); }

    void write(const QString& name, const QByteArray& bytes) const { support::writeFile(path(name), bytes); }

    QByteArray bytesOf(const QString& name) const { return support::contentOf(path(name)); }

    // A failed ASSERT leaves only this helper; the test itself goes on.
    void saveData(qint64 version) const
    {
        KPluginChannelError error;
        const KPluginChannelDataCache cache(m_folder.path());
        ASSERT_TRUE(cache.save({version, KPluginChannelPublicData::Json, "{}"}, error));
    }

    // With these ids a version can be used without asking a server; the data alone isn't enough
    // for that.
    void saveIds(qint64 version) const
    {
        KPluginChannelError error;
        ASSERT_TRUE(
            KPluginChannelIdsCache(m_folder.path()).update({{"user_id", "1"}}, {1}, version, 60, error));
    }

    const QTemporaryDir m_folder;
};

TEST_F(PluginChannelFilesTest, AFileIsReadAsItWasWrittenOrToldToBeDamaged)
{
    KPluginChannelError error;
    ASSERT_TRUE(kpluginchannel::writeCacheFile(path(), "0123456789", 7, error));
    const QByteArray whole = bytesOf("file");
    // The content must not be readable in the file, nor the file by other users.
    EXPECT_FALSE(whole.contains("0123456789"));
    EXPECT_EQ(QFile::permissions(path()) & (QFile::ReadGroup | QFile::ReadOther), 0);
    EXPECT_EQ(kpluginchannel::readCacheFile(path(), 7, error), "0123456789");
    // Version 0 accepts a file of whatever version when reading, but isn't a version that a valid
    // file can have.
    EXPECT_EQ(kpluginchannel::readCacheFile(path(), 0, error), "0123456789");
    EXPECT_TRUE(kpluginchannel::isValidCacheFile(path(), 7));
    EXPECT_FALSE(kpluginchannel::isValidCacheFile(path(), 0));
    EXPECT_TRUE(kpluginchannel::readCacheFile(path("none"), 7, error).isEmpty());
    // A missing file gives no data but isn't an error, unlike a damaged one.
    EXPECT_FALSE(error.hasError());

    struct Case
    {
        QByteArray bytes;
        int problem;
        const char* text;
    };
    const QByteArray size = QByteArray::number(whole.size());
    // The problem text points into this array, so it has to outlive the cases.
    const QByteArray cut = size + ':' + QByteArray::number(whole.size() - 1);
    // The cases are a file of just 24 bytes, a changed first byte, a missing last byte with the
    // expected and actual size, and a whole file of version 7 read as 8. The first three also have
    // the wrong version but report their damage, so that is looked for first.
    for (const Case& damaged : {Case{whole.left(24), 1, "24"}, Case{"K" + whole.mid(1), 2, ""},
                                Case{whole.chopped(1), 3, cut.constData()}, Case{whole, 9, "8:7"}}) {
        write("file", damaged.bytes);
        error = {};
        EXPECT_TRUE(kpluginchannel::readCacheFile(path(), 8, error).isEmpty());
        EXPECT_EQ(error.error(), Error::FileError);
        EXPECT_EQ(error.detailError(), damaged.problem);
        EXPECT_EQ(error.detailErrorText(), damaged.text);
    }
}

TEST_F(PluginChannelFilesTest, WhatIsPackedHasALimit)
{
    using namespace kpluginchannel;
    QByteArray packed;
    QByteArray data;
    // Packing has no limit, unpacking has: one byte more than LargestData is refused, and the
    // output may not grow beyond the limit before that is noticed. Otherwise a small file could
    // fill the memory.
    ASSERT_TRUE(zlibCompress(QByteArray(LargestData + 1, 'a'), packed));
    EXPECT_FALSE(zlibUncompress(packed, data));
    EXPECT_LE(data.size(), LargestData);
    // qCompress() puts four bytes with the length before the zlib stream; without them it is a
    // plain stream.
    EXPECT_TRUE(zlibUncompress(qCompress("text").mid(4), data));
    EXPECT_EQ(data, "text");
    EXPECT_FALSE(zlibUncompress("no stream", data));

    const QByteArray key(16, 'k');
    // Padding turns even an empty text into a full block of 16 bytes. Decrypting it gives an empty
    // result, just as a failure does, so the two can't be told apart by the result.
    const QByteArray cipher = aesCbcEncrypt(key, key, "");
    EXPECT_EQ(cipher.size(), 16);
    EXPECT_TRUE(aesCbcDecrypt(key, key, cipher).isEmpty());
    EXPECT_EQ(aesCbcDecrypt(key, key, aesCbcEncrypt(key, key, "text")), "text");
    // A key of 15 bytes and a cipher of 17, which isn't a whole number of blocks, both give
    // nothing.
    EXPECT_TRUE(aesCbcDecrypt(key.mid(1), key, cipher).isEmpty());
    EXPECT_TRUE(aesCbcDecrypt(key, key, cipher + 'a').isEmpty());
}

TEST_F(PluginChannelFilesTest, VersionsMayBeDates)
{
    // Such a version is far beyond 32 bits, so it has to stay a 64-bit number in the folder's name
    // and in the file.
    saveData(202612240601);
    KPluginChannelError error;
    EXPECT_EQ(KPluginChannelDataCache(m_folder.path()).load(202612240601, error).version, 202612240601);
}

TEST_F(PluginChannelFilesTest, TheNewestUsableVersionIsTold)
{
    saveData(3);
    saveIds(3);
    saveData(5);
    // A damaged file doesn't count although its version is the highest, and neither 0 nor "abc" is
    // a version. That leaves 5 as the newest, while only 3 also has ids and is usable.
    write("9/data", "damaged");
    write("0/data", "");
    write("abc/data", "");
    const kpluginchannel::CachedVersions versions = kpluginchannel::findCachedVersions(m_folder.path());
    EXPECT_EQ(versions.newest, 5);
    EXPECT_EQ(versions.usable, 3);

    KPluginChannelError error;
    const KPluginChannelDataCache cache(m_folder.path());
    EXPECT_EQ(cache.load(5, error).data, "{}");
    // The file is whole but says version 5 inside, so it isn't accepted in the folder of version
    // 8.
    write("8/data", bytesOf("5/data"));
    EXPECT_EQ(cache.load(8, error).version, 0);
    EXPECT_TRUE(error.hasError());
}

TEST_F(PluginChannelFilesTest, ChoicesAreKeptForEachUserInWhateverLanguage)
{
    // German groups digits with dots, as in 3.000.000.000. Numbers that are stored as text must
    // not depend on this, or they couldn't be read back.
    QLocale::setDefault(QLocale(QLocale::German));
    KPluginChannelError error;
    KPluginChannelIdsCache cache(m_folder.path());
    // Both have the same cid, so the choices must be kept apart by the user_id.
    const QVariantMap first{{"user_id", "1"}, {"cid", "10"}};
    const QVariantMap second{{"user_id", "2"}, {"cid", "10"}};
    EXPECT_TRUE(cache.update(first, {3000000000, 2}, 7, 3600, error));
    EXPECT_TRUE(cache.update(second, {5}, 7, -1, error));
    // An empty choice is refused, and the earlier one must survive it, as the checks below show.
    EXPECT_FALSE(cache.update(first, {}, 7, 3600, error));

    // A new object has to take the choices from the disk. The order of the ids matters and is
    // kept; the first one doesn't fit into 32 bits.
    const KPluginChannelIdsCache later(m_folder.path());
    EXPECT_EQ(later.find(7, first, error).ids, QList<qint64>({3000000000, 2}));
    EXPECT_FALSE(later.find(7, first, error).isExpired());
    // An unknown user and another version simply have no ids; neither is an error.
    EXPECT_TRUE(later.find(7, {{"user_id", "3"}}, error).ids.isEmpty());
    EXPECT_TRUE(later.find(8, first, error).ids.isEmpty());
    EXPECT_FALSE(error.hasError());
}

// Wraps the instances in a document with one plug-in, whose mode "auto" and host "a" apply where
// an instance says nothing else.
QByteArray published(const QByteArray& instances)
{
    return R"({"publish_info":{"cfg":{"mode":"auto"},"plugins":[{"name":"p","cfg":{"host":"a"},"instances":[)" +
           instances + "]}]}}";
}

TEST_F(PluginChannelFilesTest, EachProgramHasTheInstanceThatCountsMost)
{
    struct Case
    {
        QList<qint64> ids;
        QMap<QString, qint64> chosen; // keyed by program
    };
    // Instance 10 names its hosts with empty parts between the semicolons, which are skipped. Its
    // "ver" wins over the "version" in its settings. Instance 40 has no settings and gets host "a"
    // from the plug-in.
    const QByteArray document = published(R"({"id":10,"ver":"1.0","cfg":{"host":";a;;b;","version":"no"}},)"
                                          R"({"id":20,"cfg":{"host":"b","mode":"manual"}},)"
                                          R"({"id":30,"cfg":{"host":"c"}},{"id":40})");
    // The order of the ids decides, not that of the document: 10 and 20 both want host "b", which
    // goes to 10 for {30, 10, 20} and to 20 for {20, 10}. An id that isn't published, such as 7,
    // gives an empty result without an error.
    for (const Case& next :
         {Case{{30, 10, 20}, {{"a", 10}, {"b", 10}, {"c", 30}}}, Case{{20, 10}, {{"a", 10}, {"b", 20}}},
          Case{{40}, {{"a", 40}}}, Case{{7}, {}}}) {
        KPluginChannelData data;
        KPluginChannelError error;
        EXPECT_TRUE(KPluginChannelResolveData::resolveData(document, next.ids, data, error));
        EXPECT_FALSE(error.hasError());
        QMap<QString, qint64> chosen;
        for (auto host = data.hosts.cbegin(); host != data.hosts.cend(); ++host)
            chosen[host.key()] = host->value("p");
        EXPECT_EQ(chosen, next.chosen);
        if (chosen.contains("b")) {
            // Instance 10 is chosen for host "a" in both cases that have a "b", so its settings
            // are there to be checked.
            EXPECT_EQ(data.configs[10]["version"], "1.0");
            EXPECT_EQ(data.configs[10]["mode"], "auto");
        }
        if (chosen.value("b") == 20) {
            EXPECT_EQ(data.configs[20]["mode"], "manual");
        }
    }

    for (const auto& [text, code] : {std::pair("{", Error::JsonParseError),
                                     {"[]", Error::JsonRootItemTypeError},
                                     {"{}", Error::JsonItemNotFound},
                                     {R"({"publish_info":{"plugins":[1]}})", Error::JsonItemTypeError}}) {
        KPluginChannelData data;
        // Something is in the result beforehand, to show that a failure doesn't clear it.
        data.hosts["a"]["p"] = 1;
        KPluginChannelError error;
        EXPECT_FALSE(KPluginChannelResolveData::resolveData(text, {1}, data, error)) << text;
        EXPECT_EQ(error.error(), code) << text;
        EXPECT_FALSE(data.hosts.isEmpty());
    }
}

TEST_F(PluginChannelFilesTest, OldCachesGoAndWhatIsOfUseStays)
{
    int count = 1;
    char name[] = "vekoffice";
    char* arguments[] = {name, nullptr};
    const QCoreApplication application(count, arguments);
    // Of the present version, the three newest valid caches are kept, and the newest that works without a
    // server.
    const QTemporaryDir all;
    const auto fill = [&](const QString& version, const QList<int>& caches) {
        for (int cache : caches) {
            KPluginChannelError error;
            KPluginChannelDataCache(all.filePath(version))
                .save({cache, KPluginChannelPublicData::Json, "{}"}, error);
        }
    };
    fill("12.1.0.100", {10, 20, 30, 40, 50, 60});
    KPluginChannelError error;
    // Only version 20 gets ids, so it is the one that works without a server and stays although
    // three newer ones are valid.
    KPluginChannelIdsCache(all.filePath("12.1.0.100")).update({{"a", "b"}}, {1}, 20, 60, error);
    // Without its data 50 isn't valid and doesn't take one of the three places. So 60, 40 and 30
    // stay, besides 20, while 10 and 50 go.
    QFile::remove(all.filePath("12.1.0.100/50/data"));
    for (const char* version : {"12.1.0.120", "12.1.0.90", "12.1.0.80", "temp"})
        fill(version, {1});

    const auto settings = std::make_shared<const KPluginChannelSettings>();
    KPluginChannelCleanCache(all.filePath("12.1.0.100"), settings).cleanCache();
    const auto foldersIn = [](const QString& path) {
        return QDir(path).entryList(QDir::Dirs | QDir::NoDotAndDotDot);
    };
    EXPECT_EQ(foldersIn(all.filePath("12.1.0.100")), QStringList({"20", "30", "40", "60"}));
    EXPECT_EQ(foldersIn(all.path()), QStringList({"12.1.0.100", "12.1.0.120", "12.1.0.90", "temp"}));

    // The cleaning runs once a day, so these caches are kept.
    fill("12.1.0.80", {1});
    // The cleaner and its settings are new objects, so the time of the last cleaning must be
    // remembered outside them.
    KPluginChannelCleanCache(all.filePath("12.1.0.100"), std::make_shared<const KPluginChannelSettings>())
        .cleanCache();
    EXPECT_TRUE(foldersIn(all.path()).contains("12.1.0.80"));
}

TEST_F(PluginChannelFilesTest, SettingsHaveLimitsExceptForTesters)
{
    kpluginchannel::KChannelSettings settings;
    // The interval is kept between 900 and 3600 seconds: 600 is raised and 5000 lowered. A value
    // of -1 gives the upper limit, not the lower one.
    for (const auto& [wanted, used] :
         {std::pair(600, 900), {5000, 3600}, {-1, 3600}, {0, 900}, {1800, 1800}}) {
        settings.setValue("IntervalTimeShrinkedInSec", wanted);
        EXPECT_EQ(KPluginChannelSettings().intervalTime(), used) << wanted;
    }
    settings.setValue("ValidPersonasDuration", 3600);
    settings.setValue("intervalTime", 60);
    // The server and its port are taken from this setting, but the path isn't.
    settings.setValue("idsUrl", "https://ids.example:8443/elsewhere");
    EXPECT_EQ(KPluginChannelSettings().validPersonasDuration(), 86400);
    EXPECT_EQ(KPluginChannelSettings().idsUrl(), QUrl("https://ids.example:8443/api/v1/plugins/vek/ids"));
    // From here on the values set above count as they are: 3600 is no longer raised to 86400, and
    // the interval of 60 seconds, ignored until now, is used.
    settings.setValue("testMagic", "Qb7LwTn2XcRu4PeYk9GdMs3HvJa6NfZh");
    EXPECT_EQ(KPluginChannelSettings().validPersonasDuration(), 3600);
    EXPECT_EQ(KPluginChannelSettings().intervalTime(), 60);

    // The answer depends only on the share and the device's number, so a device gets the same one
    // each time. Device 0 is missed at 666 per mille and hit at 667, while 999 is hit at 1
    // already. A share of 0 hits not even that one.
    for (const auto& [perMille, device, isHit] : {std::tuple(1000, 0U, true),
                                                  {0, 999U, false},
                                                  {1, 999U, true},
                                                  {1, 1000U, false},
                                                  {500, 3U, true},
                                                  {500, 2U, false},
                                                  {667, 0U, true},
                                                  {666, 0U, false}})
        EXPECT_EQ(kpluginchannel::isReportHit(perMille, device), isHit) << perMille << ' ' << device;
}

} // namespace
