/*
 * Checks a cache that joins the contents of many source files in one merged file, so that the next
 * run can serve them from there. Within a run, each request compares the cached entry with its
 * source; when the KCacheFile is destroyed, the merged file is brought up to date. The tests read
 * its bytes, change or damage files between runs and look at storage, which is 1 for data from the
 * merged file. The last two go through KCacheFileManager, which decides by path what is merged.
 */
#include "runtime/cachefile/KCacheFile.h"
#include "runtime/cachefile/KCacheFileManager.h"

#include "platform/krt/dirs.h"
#include "platform/krt/info.h"
#include "platform/krt/settings.h"
#include "support/Files.h"
#include "support/GuiTest.h"

#include <QDateTime>
#include <QDirIterator>
#include <QTemporaryDir>
#include <QThread>
#include <QtEndian>

namespace {

class KCacheFileTest : public support::GuiTest
{
protected:
    // Writes a file whose time is an hour ago, plus the seconds.
    QString source(const QString& name, const QByteArray& content, int seconds = 0)
    {
        const QString path = folder.filePath(name);
        QFile file(path);
        EXPECT_TRUE(file.open(QIODevice::WriteOnly));
        file.write(content);
        // Flushed first, since bytes written at closing would set the time to now again.
        file.flush();
        file.setFileTime(QDateTime::currentDateTime().addSecs(seconds - 3600),
                         QFileDevice::FileModificationTime);
        return path;
    }

    // Uses the merged file as one run of a program does.
    template<typename Run>
    void run(Run use)
    {
        // Being local, file is destroyed on return, and the merged file is then complete for the
        // next run() or mergedBytes().
        KCacheFile file(nullptr, merged);
        file.initialize();
        use(file);
    }

    QByteArray mergedBytes() const { return support::contentOf(merged); }

    void setMergedBytes(const QByteArray& bytes) const { support::writeFile(merged, bytes); }

    QTemporaryDir folder;
    const QString merged = folder.filePath("cache/merged");
};

std::string text(const CacheFileData& data)
{
    return std::string(data.data, std::size_t(data.size));
}

} // namespace

TEST_F(KCacheFileTest, ServesTheFilesOfTheLastRunFromItsView)
{
    const QString first = source("first.kui", "<first/>");
    const QString second = source("second.ini", "[second]");
    run([&](KCacheFile& file) {
        EXPECT_EQ(text(file.getFileContent(first)), "<first/>");
        EXPECT_EQ(text(file.getFileContent(second)), "[second]");
        EXPECT_EQ(file.getFileContent(folder.filePath("missing.ini")).size, 0);
        EXPECT_EQ(file.getFileContent(source("empty.ini", "")).data, nullptr);
    });

    const QByteArray bytes = mergedBytes();
    const auto number = [&bytes](int offset) { return qFromLittleEndian<quint32>(bytes.data() + offset); };
    // The header takes 52 bytes and an index entry 540, so two entries end at 52 + 2 * 540 = 1132,
    // and two contents of 8 bytes follow. The missing and the empty file get no entry. This is
    // asserted because the reads below rely on the length.
    ASSERT_EQ(bytes.size(), 1132 + 16);
    EXPECT_EQ(bytes.left(4).toHex(), "5eaa2f01");
    EXPECT_EQ(number(4), 2u);
    EXPECT_EQ(number(8), 1132u) << "end of the index";
    EXPECT_EQ(number(12), 2u) << "entries";
    EXPECT_EQ(number(16), 1148u) << "size";
    EXPECT_EQ(number(52 + 520), 1133u) << "first byte, counted from 1";
    EXPECT_EQ(number(52 + 524), 1140u) << "last byte";

    run([&](KCacheFile& file) {
        const CacheFileData data = file.getFileContent(second);
        EXPECT_EQ(text(data), "[second]");
        EXPECT_EQ(data.storage, 1);
        // The first request of a run finds the data untouched, and a second one no longer does.
        EXPECT_TRUE(data.untouched);
        EXPECT_FALSE(file.getFileContent(second).untouched);
        EXPECT_TRUE(file.removeFile(first));
        EXPECT_FALSE(file.removeFile(first));
    });
    EXPECT_EQ(mergedBytes().size(), 592 + 8) << "written anew without the first";
}

TEST_F(KCacheFileTest, ReloadsChangedFilesAndKeepsOldDataValid)
{
    const QString path = source("theme.kui", "old");
    run([&](KCacheFile& file) { file.getFileContent(path); });
    run([&](KCacheFile& file) {
        // Has to stay readable while the source is replaced four times and then removed, because a
        // caller may hold such data for the whole run.
        const CacheFileData former = file.getFileContent(path);
        source("theme.kui", "new", 1);
        EXPECT_EQ(text(file.getFileContent(path)), "new");
        // Quick writes may have the same time.
        for (const char* content : {"one", "two", "six"}) {
            // Like the text before, these have three bytes, so with equal times neither size nor
            // time gives the change away and the content has to be compared.
            support::writeFile(path, content);
            EXPECT_EQ(text(file.getFileContent(path)), content);
        }
        EXPECT_EQ(text(former), "old");
        QFile::remove(path);
        EXPECT_EQ(file.getFileContent(path).size, 0);
    });
    EXPECT_FALSE(QFile::exists(merged)) << "nothing is left to merge";
}

TEST_F(KCacheFileTest, KeepsTheEntryOfASourceThatWasOnlyTouched)
{
    const QString path = source("theme.kui", "same");
    run([&](KCacheFile& file) {
        const CacheFileData data = file.getFileContent(path);
        source("theme.kui", "same", 1);
        EXPECT_EQ(file.getFileContent(path).data, data.data);
    });
}

TEST_F(KCacheFileTest, NeverServesFromADamagedFile)
{
    const QString first = source("first.kui", "<first/>");
    const QString second = source("second.ini", "[second]");
    const auto expectRightBytes = [&](KCacheFile& file) {
        EXPECT_EQ(text(file.getFileContent(first)), "<first/>");
        EXPECT_EQ(text(file.getFileContent(second)), "[second]");
    };
    run(expectRightBytes);
    const QByteArray sound = mergedBytes();
    // Takes two runs: the first must deliver the right bytes in spite of the damage and leave a
    // sound file behind, which the second proves by finding second.ini there.
    const auto expectRepair = [&](const QByteArray& damaged, int position) {
        setMergedBytes(damaged);
        run(expectRightBytes);
        EXPECT_FALSE(HasFailure()) << "damaged at " << position;
        run([&](KCacheFile& file) { EXPECT_EQ(file.getFileContent(second).storage, 1); });
    };
    for (int position = 0; position < sound.size() && !HasFailure(); ++position) {
        QByteArray flipped = sound;
        // Flips one bit per byte, and the bit moves on with the position: at byte 10 it is 1 << 2.
        // Each case starts from the sound bytes, not from a repaired file.
        flipped[position] = char(flipped[position] ^ (1 << position % 8));
        expectRepair(flipped, position);
    }
    // Cuts the file at 0, 7, 14 and so on up to 1141 bytes, thus inside the header, the index and
    // the contents.
    for (int size = 0; size < sound.size() && !HasFailure(); size += 7)
        expectRepair(sound.left(size), size);
}

TEST_F(KCacheFileTest, LimitsTheSizeOfTheMergedFile)
{
    const auto large = [this](const char* name, qint64 size) {
        const QString path = source(name, "x");
        QFile(path).resize(size);
        return path;
    };
    const qint64 limit = 12 * 1024 * 1024;
    const QString paths[] = {large("a.rcc", limit), large("b.rcc", limit), large("c.rcc", limit)};
    run([&](KCacheFile& file) {
        for (const QString& path : paths)
            EXPECT_EQ(file.getFileContent(path).size, limit);
        // A file of exactly 12 MiB is still accepted, and one more byte gives no data.
        EXPECT_EQ(file.getFileContent(large("d.rcc", limit + 1)).size, 0);
    });
    EXPECT_GT(mergedBytes().size(), 3 * limit);
    run([&](KCacheFile& file) {
        file.getFileContent(paths[1]);
        QMetaObject::invokeMethod(&file, "onAppQuit");
    });
    // Only b.rcc was requested in this run, so the other two are dropped: 52 + 540 bytes for
    // header and entry, then its 12 MiB.
    EXPECT_EQ(mergedBytes().size(), 592 + limit);
}

TEST_F(KCacheFileTest, CachesOtherFilesWithoutMergingThem)
{
    KCacheFileManager manager;
    const QString path = source("user.ini", "one");
    EXPECT_FALSE(KCacheFileManager::isEnableMerge(path, true));
    const CacheFileData first = manager.getFileCache(path);
    EXPECT_EQ(text(first), "one");
    // There is no folder x, so the path matches only once its text has been cleaned. The equal
    // pointers show that both spellings share one entry.
    EXPECT_EQ(manager.getFileCache(folder.path() + "/./x/../user.ini").data, first.data);

    source("user.ini", "two", 1);
    EXPECT_EQ(text(manager.getFileCache(path)), "two");
    EXPECT_EQ(manager.getFileContent(path), "two");
    EXPECT_EQ(text(first), "one");
    EXPECT_TRUE(manager.removeRemainContent(path));
    EXPECT_FALSE(manager.removeRemainContent(path));
    EXPECT_EQ(manager.getFileCache(folder.filePath("missing")).data, nullptr);

    auto* published = application.property("__KCacheFileManager__").value<QObject*>();
    const char* data = nullptr;
    int size = 0;
    // Callers need nothing but the names of the property and the method. Qt matches the argument
    // types by their spelling, so const char* and int* must be written as in the declaration.
    ASSERT_TRUE(QMetaObject::invokeMethod(published, "getFileCacheData", Q_RETURN_ARG(const char*, data),
                                          Q_ARG(QString, path), Q_ARG(int*, &size)));
    EXPECT_EQ(std::string(data, std::size_t(size)), "two");
}

TEST_F(KCacheFileTest, AManagerMergesResourceFiles)
{
    QDirIterator files(krt::dirs::resources(), {"*.ini"}, QDir::Files, QDirIterator::Subdirectories);
    ASSERT_TRUE(files.hasNext());
    const QString path = files.next();
    EXPECT_TRUE(KCacheFileManager::isEnableMerge(path, true));
    EXPECT_FALSE(KCacheFileManager::isEnableMerge(krt::dirs::resources() + "/picture.svg", true));
    // This folder's name merely begins like that of the resources, so a plain prefix comparison
    // would be wrong. In the next line, the ending counts in upper case too.
    EXPECT_FALSE(KCacheFileManager::isEnableMerge(krt::dirs::resources() + "-other/a.ini", true));
    EXPECT_TRUE(KCacheFileManager::isEnableMerge(krt::dirs::resources() + "/A.QM", true));

    QFile file(path);
    ASSERT_TRUE(file.open(QIODevice::ReadOnly));
    const QByteArray content = file.readAll();
    {
        // Has to be gone before the next manager starts, because that one expects the content in
        // the merged file already.
        KCacheFileManager manager;
        EXPECT_EQ(manager.getFileContent(path), content);
    }
    KCacheFileManager manager;
    const CacheFileData data = manager.getFileCache(path);
    EXPECT_EQ(data.storage, 1);
    EXPECT_EQ(text(data), content.toStdString());

    // On another thread, the content is read from the file itself.
    CacheFileData elsewhere;
    std::unique_ptr<QThread> thread(QThread::create([&] { elsewhere = manager.getFileCache(path); }));
    thread->start();
    // The thread writes elsewhere, so it may be read only after this.
    thread->wait();
    EXPECT_EQ(elsewhere.storage, 0);
    EXPECT_EQ(text(elsewhere), content.toStdString());
    EXPECT_TRUE(manager.removeFileCache(path));
}
