#include "runtime/KPreReadImages.h"
#include "runtime/KPrereadBatch.h"

#include "platform/ReadAhead.h"
#include "platform/krt/settings.h"
#include "runtime/cachefile/KCacheFile.h"

#include <QDateTime>
#include <QDir>
#include <QTemporaryDir>

#include <fcntl.h>
#include <sys/mman.h>
#include <unistd.h>

namespace {

constexpr qint64 MebiByte = 1024 * 1024;
constexpr wchar_t Key[] = L"Software\\Halvane\\Divive\\6.0\\Common\\Preread";

class KPreReadImagesTest : public ::testing::Test
{
protected:
    // Removes the times of earlier runs.
    KPreReadImagesTest() { settings.remove(""); }

    // Creates a file that isn't in the system's file cache.
    QString coldFile(const QString& name, qint64 size = MebiByte)
    {
        const QString path = installation + '/' + name;
        QDir().mkpath(QFileInfo(path).path());
        QFile file(path);
        EXPECT_TRUE(file.open(QIODevice::WriteOnly));
        file.write(QByteArray(int(size), 'x'));
        file.flush();
        ::fsync(file.handle());
        ::posix_fadvise(file.handle(), 0, 0, POSIX_FADV_DONTNEED);
        file.close();
        EXPECT_EQ(cachedBytes(path), 0) << "can't tell anything on this file system";
        return path;
    }

    static qint64 cachedBytes(const QString& path)
    {
        QFile file(path);
        EXPECT_TRUE(file.open(QIODevice::ReadOnly));
        uchar* view = file.map(0, file.size());
        const qint64 pageSize = ::sysconf(_SC_PAGESIZE);
        std::vector<unsigned char> pages(std::size_t((file.size() + pageSize - 1) / pageSize));
        ::mincore(view, std::size_t(file.size()), pages.data());
        return std::count_if(pages.begin(), pages.end(), [](unsigned char page) { return page & 1; }) *
               pageSize;
    }

    void setItems(const QString& items) { settings.setValue("prereadimages_vek", items.toUtf8()); }
    bool run(bool isSynchronous)
    {
        return corvane::PrereadComponent(L"vek", isSynchronous, installation.toStdWString().c_str(), Key);
    }

    // The folder must be on a disk, because files in memory are always cached.
    QTemporaryDir folder{QDir::currentPath() + "/preread"};
    const QString installation = folder.filePath("6.0.1/office");
    platform::Settings settings{QString::fromWCharArray(Key)};
};

} // namespace

TEST_F(KPreReadImagesTest, ReadsTheItemsOfTheRunAtMostEvery20Minutes)
{
    const QString whole = coldFile("whole.so");
    const QString later = coldFile("later.so");
    const QString parts = coldFile("parts.so", 8 * MebiByte);
    setItems("sowhole.so;polater.so;soparts.so:=0~65536,bad,4194304~4259840;x;;solater.so:=bad;sqlater.so");
    EXPECT_TRUE(run(true));
    EXPECT_EQ(cachedBytes(whole), MebiByte);
    EXPECT_EQ(cachedBytes(later), 0);
    EXPECT_GE(cachedBytes(parts), 2 * 65536);
    EXPECT_LT(cachedBytes(parts), 4 * MebiByte);

    EXPECT_FALSE(run(true));
    EXPECT_TRUE(run(false)) << "has a time of its own";
    EXPECT_EQ(cachedBytes(later), MebiByte);

    const qint64 now = QDateTime::currentSecsSinceEpoch();
    settings.setValue("prereadimage_time_vek_sync", quint32(now - 1201));
    EXPECT_TRUE(run(true));
    settings.setValue("prereadimage_time_vek_sync", quint32(platform::bootTime() - 1));
    EXPECT_TRUE(run(true)) << "the system was started since";
}

TEST_F(KPreReadImagesTest, ReadsAComponentOnlyIfItWasNotPrefetched)
{
    krt::KHKSoftwareSettings tool(0, "ZOdaVaridoRir/0");
    tool.setValue("BootComponent", 0);
    tool.setValue("Prefetched", 0);
    EXPECT_TRUE(run(true));
    EXPECT_TRUE(run(true));
    tool.setValue("Prefetched", 1);
    settings.remove("prereadimage_time_vek_sync");
    EXPECT_FALSE(run(true));
    tool.setValue("BootComponent", 1);
    EXPECT_TRUE(run(true));
}

TEST_F(KPreReadImagesTest, LeavesOutUpdatedAddOnsAndLargeMergedCaches)
{
    const QString updated = coldFile("addons/kold/libkold.so");
    const QString current = coldFile("addons/knew/libknew.so");
    krt::KCommonSettings common(QSettings::UserScope);
    common.setValue("ResourceManager/setupPluginUpdate/kold", 1);
    common.setValue("ResourceManager/setupPluginUpdate/knew", 0);

    const QString merged = KCacheFile::genCachePath("6.0.1", "binvek");
    const QString large = KCacheFile::genCachePath("6.0.1", "binplix");
    QDir().mkpath(QFileInfo(merged).path());
    ASSERT_TRUE(QFile::rename(coldFile("merged"), merged));
    QFile largeFile(large);
    ASSERT_TRUE(largeFile.open(QIODevice::WriteOnly) && largeFile.resize(41 * MebiByte));

    setItems("soaddons\\kold\\libkold.so;soaddons\\knew\\libknew.so;smbw;smbs;smb;sm:");
    EXPECT_TRUE(run(true));
    EXPECT_EQ(cachedBytes(updated), 0);
    EXPECT_EQ(cachedBytes(current), MebiByte);
    EXPECT_EQ(cachedBytes(merged), MebiByte);
    EXPECT_EQ(cachedBytes(large), 0);
}

TEST_F(KPreReadImagesTest, ReadsASingleFileOnceAndNothingWhenSwitchedOff)
{
    const QString path = coldFile("plugin.so");
    const QVector<KPrereadRange> ranges{{0, 4096}};
    KPreReadImages::recordPrereadTime(path.toStdWString().c_str(), &ranges);
    EXPECT_GT(cachedBytes(path), 0);
    const qint64 cached = cachedBytes(path);
    KPreReadImages::recordPrereadTime(path.toStdWString().c_str());
    EXPECT_EQ(cachedBytes(path), cached) << "not again within 20 minutes";
    krt::KCommonSettings common(QSettings::UserScope);
    common.beginGroup("ResourceManager/Images");
    EXPECT_EQ(common.childKeys().size(), 1);
}

TEST(KPrereadBatch, CutsRangesIntoRequests)
{
    QTemporaryDir folder;
    QFile file(folder.filePath("file"));
    ASSERT_TRUE(file.open(QIODevice::WriteOnly));
    file.resize(25 * MebiByte);
    KPrereadBatch batch;
    EXPECT_EQ(batch.addRange(file.fileName(), 0, 25 * MebiByte), 3);
    EXPECT_EQ(batch.addRange(file.fileName(), 10, 10), 0);
    EXPECT_EQ(batch.addRange(folder.filePath("missing"), 0, 10), 0);
    EXPECT_EQ(batch.issueAll(), 3);
    EXPECT_TRUE(batch.waitAll());
    EXPECT_EQ(batch.issueAll(), 0);
}
