/*
 * Kills a child process at random moments while it writes a database or a cache file, then opens
 * the same files in this process and checks their contents. The files stay in place from one kill
 * to the next, so each child also starts from what the previous one left behind. The pipe in
 * killWhileRunning makes sure that the required rounds are complete before the random delay
 * begins.
 */
#include "runtime/cachefile/KCacheFile.h"
#include "runtime/database/KDB.h"
#include "support/ChildProcess.h"
#include "support/Files.h"

#include <QDir>
#include <QTemporaryDir>

#include <csignal>
#include <random>
#include <unistd.h>

// Programs are killed while they write. The next start must be able to use their files in any state.

namespace {

constexpr int kills = 200;

// Repeats the work in another process, and kills that at a random moment after this number of rounds.
template<typename Work>
void killWhileRunning(Work work, int rounds, int microseconds)
{
    int done[2];
    ASSERT_EQ(::pipe(done), 0);
    const pid_t writer = support::inProcess([&] {
        // Never ends by itself: after the required rounds the child goes on working, so that the
        // kill interrupts it. With 0 rounds the pipe closes before the first work.
        for (int round = 0;; ++round) {
            if (round == rounds)
                ::close(done[1]);
            work(round);
        }
    });
    ::close(done[1]);
    char nothing;
    // Returns 0, the end of the pipe, once no process holds the write end. That is why this
    // process had to close its own copy first; otherwise the read would block forever.
    EXPECT_EQ(::read(done[0], &nothing, 1), 0);
    ::close(done[0]);
    ::usleep(useconds_t(microseconds));
    ::kill(writer, SIGKILL);
    support::wait(writer);
}

class KilledWriterSlow : public ::testing::Test
{
protected:
    int someTime() { return std::uniform_int_distribution<int>(500, 15'000)(random); }

    QTemporaryDir folder;
    std::mt19937 random{std::random_device()()};
};

} // namespace

TEST_F(KilledWriterSlow, LeavesAUsableDatabase)
{
    const QString path = folder.filePath("local.db");
    int written = 0;
    for (int kill = 0; kill < kills; ++kill) {
        killWhileRunning(
            [&](int) {
                corvane::KDB database;
                database.open(path, true);
                database.execDML("CREATE TABLE IF NOT EXISTS t (text)");
                // Both rows go in with one call, so an odd count afterwards means that only part
                // of it was stored.
                database.insertItems("t", "text", {{QString(5000, 'a')}, {QString(5000, 'b')}});
            },
            1, someTime());

        corvane::KDB database;
        ASSERT_TRUE(database.open(path, true));
        ASSERT_TRUE(database.execDML("CREATE TABLE IF NOT EXISTS t (text)"));
        int rows = 0;
        ASSERT_TRUE(database.getCount("t", rows));
        ASSERT_EQ(rows % 2, 0) << "half a transaction";
        // Rows counted after an earlier kill have to survive all later ones; the count may only
        // grow.
        ASSERT_GE(rows, written) << "lost rows";
        written = rows;
        ASSERT_TRUE(database.backup(folder.filePath("copy.db"))) << "not sound";
    }
    EXPECT_GT(written, 0);
    EXPECT_TRUE(QDir(folder.path()).entryList({"*.damaged-*"}).isEmpty());
}

TEST_F(KilledWriterSlow, LeavesAUsableDatabaseWithinARebuild)
{
    const QString path = folder.filePath("local.db");
    const QByteArray damaged(8192, 'x');
    for (int kill = 0; kill < kills; ++kill) {
        // Each turn starts from a file that is no database, so opening it has to set up a new one.
        support::writeFile(path, damaged);
        killWhileRunning(
            [&](int) {
                corvane::KDB database;
                database.open(path, true);
            },
            0, someTime() / 5);

        corvane::KDB database;
        ASSERT_TRUE(database.open(path, true));
        ASSERT_TRUE(database.execDML("CREATE TABLE IF NOT EXISTS t (text)"));
        // Whether the child or this process moved the file aside, each turn adds exactly one: 1
        // after the first kill, 200 after the last.
        ASSERT_EQ(QDir(folder.path()).entryList({"*.damaged-*"}).size(), kill + 1)
            << "each was moved aside once";
    }
}

TEST_F(KilledWriterSlow, LeavesAUsableCacheFile)
{
    const QString merged = folder.filePath("cache/merged");
    QStringList sources;
    for (int i = 0; i < 20; ++i) {
        sources.append(folder.filePath(QString::number(i) + ".kui"));
        support::writeFile(sources.last(), QByteArray(20'000, char('a' + i)));
    }
    int usable = 0;
    for (int kill = 0; kill < kills; ++kill) {
        killWhileRunning(
            [&](int round) {
                KCacheFile cache(nullptr, merged);
                cache.initialize();
                for (int i = 0; i < sources.size(); ++i) {
                    cache.getFileContent(sources[i]);
                    // Each round drops another fifth of the files, for example 1, 6, 11 and 16 in
                    // round 1, so the cache's contents keep changing.
                    if (i % 5 == round % 5)
                        cache.removeFile(sources[i]);
                }
            },
            1, someTime());

        const bool wasWritten = QFile::exists(merged);
        KCacheFile cache(nullptr, merged);
        cache.initialize();
        // Initializing must neither remove a file the killed child left nor create one.
        ASSERT_EQ(QFile::exists(merged), wasWritten) << "was refused";
        for (int i = 0; i < sources.size(); ++i) {
            const CacheFileData data = cache.getFileContent(sources[i]);
            // The content must be right whether or not the merged file could supply it.
            ASSERT_EQ(QByteArray(data.data, data.size), QByteArray(20'000, char('a' + i)));
            // Summed over all turns, because a single kill may come too early to leave anything
            // usable.
            usable += data.storage;
        }
    }
    EXPECT_GT(usable, 0);
    EXPECT_LT(QDir(folder.filePath("cache")).entryList(QDir::Files).size(), 3) << "unfinished files pile up";
}
