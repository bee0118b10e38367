#include "platform/WholeFile.h"

#include "platform/UnfinishedFile.h"
#include "support/ChildProcess.h"
#include "support/Files.h"
#include "support/FullDisk.h"

#include <QDir>
#include <QFile>
#include <QTemporaryDir>

#include <gtest/gtest.h>

#include <algorithm>
#include <atomic>
#include <cerrno>
#include <csignal>
#include <thread>
#include <vector>

#include <grp.h>
#include <sched.h>
#include <sys/stat.h>
#include <sys/xattr.h>
#include <unistd.h>

using platform::writeWholeFile;

namespace {

QStringList entriesOf(const QString& folder)
{
    return QDir(folder).entryList(QDir::Files | QDir::Hidden);
}

} // namespace

TEST(WholeFile, ReplacesAFileWithItsPermissionsWhereItStands)
{
    const QTemporaryDir home;
    const QString path = home.filePath("new/folder/file.dat");
    ASSERT_TRUE(writeWholeFile(path, QByteArray("first and longer")));
    QFile::setPermissions(path, QFile::ReadOwner | QFile::WriteOwner);
    const QString link = home.filePath("link");
    ASSERT_TRUE(QFile::link(path, link));

    QString error = "of an earlier call";
    EXPECT_TRUE(writeWholeFile(link, QByteArray("second"), &error));

    EXPECT_EQ(support::contentOf(path), "second");
    EXPECT_EQ(error, "");
    EXPECT_TRUE(QFileInfo(link).isSymLink());
    EXPECT_EQ(QFile::permissions(path) & (QFile::ReadGroup | QFile::ReadOther), 0);
    EXPECT_EQ(entriesOf(QFileInfo(path).path()), QStringList("file.dat"));
}

TEST(WholeFile, APrivateFileIsForItsUserAlone)
{
    const QTemporaryDir home;
    const QString path = home.filePath("secret");
    const auto others = QFile::ReadGroup | QFile::WriteGroup | QFile::ReadOther | QFile::WriteOther;
    EXPECT_TRUE(platform::writePrivateFile(path, "first"));
    EXPECT_EQ(QFile::permissions(path) & others, 0);
    // The file becomes private again if other users were given access.
    QFile::setPermissions(path, QFile::ReadOwner | QFile::WriteOwner | others);
    EXPECT_TRUE(platform::writePrivateFile(path, "second"));
    EXPECT_EQ(QFile::permissions(path) & others, 0);
    EXPECT_EQ(support::contentOf(path), "second");
}

TEST(WholeFile, ALinkUnderTheUnfinishedFilesNameLeadsNowhere)
{
    const QTemporaryDir home;
    const QString letter = support::writeFile(home.filePath("letter"), "Dear Ann");
    ASSERT_TRUE(QFile::link(letter, home.filePath(".file.dat.new")));
    EXPECT_FALSE(writeWholeFile(home.filePath("file.dat"), QByteArray("new")));
    EXPECT_EQ(support::contentOf(letter), "Dear Ann");
}

TEST(WholeFile, AWriteProtectedFileStays)
{
    // The folder must be accessible to another user, because root can write to protected files.
    const QTemporaryDir home("/tmp/protected-XXXXXX");
    const QString path = support::writeFile(home.filePath("file.dat"), "old");
    ASSERT_EQ(::chmod(QFile::encodeName(home.path()).constData(), 0777), 0);
    ASSERT_TRUE(QFile::setPermissions(path, QFile::ReadOwner | QFile::ReadOther));
    // Returns the reason why an ordinary user can't write the file.
    const auto problemWith = [&](const char* name) {
        return support::wait(support::inProcess([&] {
            if (::getuid() == 0 && ::setuid(support::Nobody) != 0)
                return EACCES; // in some containers, root can't act as other users
            return writeWholeFile(home.filePath(name), QByteArray("new")) ? 0 : errno;
        }));
    };
    EXPECT_EQ(problemWith("file.dat"), EACCES);
    EXPECT_EQ(support::contentOf(path), "old");
    ASSERT_EQ(::chmod(QFile::encodeName(home.path()).constData(), 0555), 0);
    EXPECT_EQ(problemWith("new.dat"), EACCES);
    ASSERT_EQ(::chmod(QFile::encodeName(home.path()).constData(), 0755), 0);
}

TEST(WholeFile, WhoCouldAccessASharedFileStillCan)
{
    constexpr uid_t colleague = 1000;
    constexpr gid_t team = 3000;
    const QTemporaryDir folder("/tmp/shared-XXXXXX");
    const QByteArray folderPath = QFile::encodeName(folder.path());
    ASSERT_EQ(::chmod(folderPath.constData(), 0777), 0);
    const QByteArray path = QFile::encodeName(support::writeFile(folder.filePath("file.dat"), "old"));
    if (::chown(path.constData(), support::Nobody, team) != 0)
        GTEST_SKIP() << "Only root can do this, and not in each container.";
    const auto replaceAs = [&](uid_t user, gid_t group) {
        return support::wait(support::inProcess([&] {
            const bool isUser = ::setgroups(1, &group) == 0 && ::setgid(user) == 0 && ::setuid(user) == 0;
            return isUser && writeWholeFile(path, QByteArray("new")) ? 0 : 1;
        }));
    };
    struct stat state;

    // The owner and a colleague may read and write, and nobody else. Not all file systems have such lists.
    constexpr char name[] = "system.posix_acl_access";
    const quint32 list[] = {2, 0x60001, ~0u, 0x60002, colleague, 0x4, ~0u, 0x60010, ~0u, 0x20, ~0u};
    quint32 kept[std::size(list)] = {};
    const bool hasList = ::setxattr(path.constData(), name, list, sizeof list, 0) == 0;
    EXPECT_TRUE(writeWholeFile(path, QByteArray("by root")));
    ASSERT_EQ(::stat(path.constData(), &state), 0);
    EXPECT_EQ(state.st_uid, support::Nobody);
    if (hasList) {
        EXPECT_EQ(::getxattr(path.constData(), name, kept, sizeof kept), ssize_t(sizeof list));
        EXPECT_TRUE(std::equal(std::begin(list), std::end(list), kept));
        for (const uid_t user : {colleague, support::Nobody, colleague})
            EXPECT_EQ(replaceAs(user, user), 0) << user;
        ASSERT_EQ(::removexattr(path.constData(), name), 0);
    }

    // Another user of the team was killed while writing the file. The folder gives new files a list.
    support::writeFile(folder.filePath(".file.dat.new"), "unfinished");
    ::setxattr(folderPath.constData(), "system.posix_acl_default", list, sizeof list, 0);
    ASSERT_EQ(::chown(path.constData(), 0, team), 0);
    ASSERT_EQ(::chmod(path.constData(), 0660), 0);
    EXPECT_EQ(replaceAs(support::Nobody, team), 0);
    ASSERT_EQ(::stat(path.constData(), &state), 0);
    EXPECT_EQ(state.st_gid, team);
    EXPECT_EQ(state.st_mode & 0777, 0660u);
    EXPECT_LT(::getxattr(path.constData(), name, kept, sizeof kept), 0);
    EXPECT_EQ(support::contentOf(path), "new");
}

TEST(WholeFile, AGroupGainsNoAccessIfTheListOfUsersCantBeCopied)
{
    const QTemporaryDir folder;
    const QByteArray path = QFile::encodeName(support::writeFile(folder.filePath("file.dat"), "old"));
    // The owner and user 1000 may read and write, but not the group.
    const quint32 list[] = {2, 0x60001, ~0u, 0x60002, 1000, 0x4, ~0u, 0x60010, ~0u, 0x20, ~0u};
    if (::setxattr(path.constData(), "system.posix_acl_access", list, sizeof list, 0) != 0)
        GTEST_SKIP() << "Not all file systems have such lists.";
    constexpr int noContainer = 2;
    const int result = support::wait(support::inProcess([&] {
        // In a container without user 1000, the list isn't valid.
        const QByteArray user = "0 " + QByteArray::number(::getuid()) + " 1";
        const QByteArray group = "0 " + QByteArray::number(::getgid()) + " 1";
        const auto write = [](const char* name, const QByteArray& text) {
            QFile file(name);
            return file.open(QFile::WriteOnly | QFile::Unbuffered) && file.write(text) == text.size();
        };
        if (::unshare(CLONE_NEWUSER) != 0 || !write("/proc/self/setgroups", "deny") ||
            !write("/proc/self/uid_map", user) || !write("/proc/self/gid_map", group))
            return noContainer;
        return writeWholeFile(path, QByteArray("new")) ? 0 : 1;
    }));
    if (result == noContainer)
        GTEST_SKIP() << "This system doesn't allow containers.";
    EXPECT_EQ(result, 0);
    struct stat state;
    ASSERT_EQ(::stat(path.constData(), &state), 0);
    EXPECT_EQ(state.st_mode & 0777, 0600u);
}

TEST(WholeFile, ADiskThatRunsFullLeavesTheOldFile)
{
    const QTemporaryDir home;
    const QString path = home.filePath("file.dat");
    ASSERT_TRUE(writeWholeFile(path, QByteArray("old")));
    // A small file fails when the buffer is written, a large one is cut off before.
    for (const int size : {2000, 200'000}) {
        QString error;
        {
            const support::FullDisk disk(1000);
            EXPECT_FALSE(writeWholeFile(path, QByteArray(size, 'x'), &error)) << size;
            // The failure is noticed even if the function ignores it.
            EXPECT_FALSE(writeWholeFile(path, [size](QIODevice& file) {
                file.write(QByteArray(size, 'x'));
                return true;
            })) << size;
        }
        EXPECT_NE(error, "") << size;
    }
    EXPECT_EQ(support::contentOf(path), "old");
    EXPECT_EQ(entriesOf(home.path()), QStringList("file.dat"));
}

TEST(WholeFile, WritersThatAreKilledLeaveOneOfTheirFilesWhole)
{
    constexpr int kills = 50;
    const QTemporaryDir home;
    const QString path = home.filePath("file.dat");
    ASSERT_TRUE(writeWholeFile(path, QByteArray(300'000, 'z')));
    for (int i = 0; i < kills; ++i) {
        pid_t writers[2];
        for (int writer = 0; writer < 2; ++writer) {
            writers[writer] = support::inProcess([&] {
                for (;;)
                    writeWholeFile(path, QByteArray(200'000 + writer * 100'000, char('a' + writer)));
            });
        }
        ::usleep(useconds_t(i * 200));
        for (const pid_t writer : writers) {
            ::kill(writer, SIGKILL);
            support::wait(writer);
        }
        const QByteArray content = support::contentOf(path);
        ASSERT_TRUE(!content.isEmpty() && content.count(content[0]) == content.size());
        ASSERT_EQ(content.size(), content[0] == 'a' ? 200'000 : 300'000);
    }
    ASSERT_TRUE(writeWholeFile(path, QByteArray("last")));
    EXPECT_EQ(entriesOf(home.path()), QStringList("file.dat"));
}

TEST(WholeFile, CanBeWrittenWhileItIsDownloaded)
{
    const QTemporaryDir home;
    const QString path = home.filePath("file");
    const auto download = [&] {
        platform::UnfinishedFile file(path, platform::UnfinishedFile::Others::PassBy);
        return file.isOpen() && file.finish();
    };
    const auto write = [&] { return writeWholeFile(path, QByteArray("whole")); };
    std::atomic<int> failures{0};
    std::vector<std::thread> writers;
    for (int i = 0; i < 6; ++i) {
        writers.emplace_back([&, i] {
            for (int round = 0; round < 200; ++round)
                failures += !(i % 2 ? download() : write());
        });
    }
    for (std::thread& writer : writers)
        writer.join();
    EXPECT_EQ(failures, 0);
    EXPECT_EQ(entriesOf(home.path()), QStringList("file"));
}

TEST(WholeFile, TheLockKeepsOthersAwayFromTheSameFileOnly)
{
    const QTemporaryDir home;
    const platform::WholeFileLock writer(home.filePath("a"));
    ASSERT_TRUE(writer.isHeld());
    EXPECT_FALSE(platform::WholeFileLock(home.filePath("./a"), 0).isHeld());
    EXPECT_TRUE(platform::WholeFileLock(home.filePath("b"), 0).isHeld());
}
