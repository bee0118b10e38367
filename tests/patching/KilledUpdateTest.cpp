#include "patching/UpdatedFolders.h"
#include "support/ChildProcess.h"
#include "support/Sanitizer.h"

#include <QElapsedTimer>

#include <csignal>
#include <poll.h>
#include <random>
#include <unistd.h>

// Updates are killed at random moments. After the next update, the folder must be completely old or
// completely new.

namespace {

class KilledUpdateSlow : public UpdatedFolders
{
protected:
    // Uses a folder in memory if possible, because hundreds of updates would be slow on a disk.
    KilledUpdateSlow()
        : UpdatedFolders(20'000, QFileInfo("/dev/shm").isWritable() ? "/dev/shm" : QDir::tempPath())
    {}

    void reset(const QString& name, const Tree& tree) const
    {
        QDir(path(name)).removeRecursively();
        make(name, tree);
    }
};

bool hasInput(int file)
{
    pollfd state{file, POLLIN, 0};
    return ::poll(&state, 1, 0) > 0;
}

} // namespace

TEST_F(KilledUpdateSlow, LeavesTheOldFolderOrTheNewOneAfterTheNext)
{
    constexpr int kills = 200 / support::Slowdown;
    // The pipe reports when the new files are ready and their installation begins.
    int pipe[2];
    ASSERT_EQ(::pipe(pipe), 0);
    const auto apply = [&] {
        CUpdateBinPatchManager manager;
        prepare(manager);
        return manager.apply(
            [&](const patching::PatchProgress* progress) {
                if (progress->text == "Back up..." && progress->status == 0) {
                    EXPECT_EQ(::write(pipe[1], "i", 1), 1);
                }
            },
            1);
    };
    char installs;
    QElapsedTimer timer;
    timer.start();
    ASSERT_EQ(apply(), patching::PatchDone);
    ASSERT_EQ(treeOf("install"), second);
    const int wholeRun = int(timer.nsecsElapsed() / 1000);
    ASSERT_EQ(::read(pipe[0], &installs, 1), 1);

    std::mt19937 random{std::random_device()()};
    int interrupted = 0;
    int finished = 0;
    int kill = 0;
    for (; kill < kills || interrupted == 0; ++kill) {
        reset("install", first);
        QDir().mkpath(path("target"));
        const pid_t updater = support::inProcess(apply);
        // Most updates are killed during the installation, although it takes only a small part of the time.
        const bool isInstalling = kill % 4 != 0;
        if (isInstalling) {
            ASSERT_EQ(::read(pipe[0], &installs, 1), 1);
        }
        ::usleep(std::uniform_int_distribution<useconds_t>(0, useconds_t(wholeRun / (isInstalling ? 10 : 1)))(
            random));
        ::kill(updater, SIGKILL);
        support::wait(updater);
        interrupted += QFileInfo::exists(path("patch/RollBackDir"));
        finished += treeOf("install") == second;

        // Half of the next updates can't succeed, but must still restore the old folder.
        const bool isDamaged = kill % 2;
        const QString description = path("patch/Update.cfg");
        if (isDamaged) {
            ASSERT_TRUE(QFile::rename(description, path("patch/away")));
        }
        QDir().mkpath(path("target"));
        apply();
        if (isDamaged) {
            ASSERT_TRUE(QFile::rename(path("patch/away"), description));
        }
        const Tree left = treeOf("install");
        ASSERT_TRUE(left == second || (isDamaged && left == first)) << "after kill " << kill;
        while (hasInput(pipe[0]))
            ASSERT_EQ(::read(pipe[0], &installs, 1), 1);
    }
    EXPECT_LT(finished, kill);
    RecordProperty("interrupted", interrupted);
    RecordProperty("finished", finished);
}
