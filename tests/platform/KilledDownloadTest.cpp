/*
 * Runs downloads in child processes and ends these at awkward moments: killed at a random time, or
 * while the target folder doesn't respond. In the first test the servers have a process of their
 * own, too, and send their port through a pipe. What a child leaves on the disk, or its exit code,
 * tells the parent the result.
 */
#include "platform/download/KDownloadTask.h"
#include "support/ChildProcess.h"
#include "support/GuiTest.h"
#include "support/LocalServers.h"
#include "support/SilentServer.h"

#include <QDir>
#include <QElapsedTimer>
#include <QTemporaryDir>

#include <csignal>
#include <random>

namespace {

using support::inProcess;

void kill(pid_t child)
{
    ::kill(child, SIGKILL);
    support::wait(child);
}

void download(const QString& url, const QString& path)
{
    int count = 1;
    char name[] = "tests";
    char* arguments[] = {name, nullptr};
    QCoreApplication application(count, arguments);
    KDownloadTask task;
    QObject::connect(&task, &KDownloadTask::onSuccess, &application, &QCoreApplication::quit);
    task.attach(KDownloadMgr::defaultInstance()->createTask(KDownloadParams().setUrl(url).setSavePath(path)));
    task.run();
    QCoreApplication::exec();
}

} // namespace

TEST(KilledDownloadSlow, LeavesNoFileOrAWholeOne)
{
    int address[2];
    ASSERT_EQ(::pipe(address), 0);
    const pid_t server = inProcess([&] {
        servers::Servers servers;
        servers.start();
        const quint16 port = servers.port();
        if (::write(address[1], &port, sizeof port) == sizeof port)
            ::pause();
    });
    quint16 port = 0;
    // Blocks until the child has written its port, which it does after starting the servers.
    ASSERT_EQ(::read(address[0], &port, sizeof port), ssize_t(sizeof port));
    constexpr int size = 500000;
    const QString url = QString("http://localhost:%1/files/%2.bin").arg(port).arg(size);

    const QTemporaryDir home;
    const QString path = home.filePath("package.7z");
    QElapsedTimer timer;
    timer.start();
    support::wait(inProcess([&] { download(url, path); }));
    std::mt19937 random{std::random_device()()};
    // The run before this one was left alone and timed. Kills fall between 0 and its length in
    // microseconds: after a run of 0.2 seconds, between 0 and 200000.
    std::uniform_int_distribution<int> moment(0, int(timer.nsecsElapsed() / 1000));

    int whole = 0;
    constexpr int kills = 50;
    for (int round = 0; round < kills; ++round) {
        // A whole file of an earlier round would otherwise be counted again.
        QFile::remove(path);
        const pid_t program = inProcess([&] { download(url, path); });
        ::usleep(useconds_t(moment(random)));
        kill(program);
        // No file is a valid result, as the kill may come first, but one under the final name must
        // be complete.
        if (QFile::exists(path)) {
            ASSERT_EQ(QFileInfo(path).size(), size);
            ++whole;
        }
    }
    RecordProperty("whole", whole);
    kill(server);

    // Later downloads continue the files of the killed ones and don't create more.
    EXPECT_LE(QDir(home.path()).entryList(QDir::Files | QDir::Hidden).size(), 2);
}

TEST(SilentDriveSlow, DoesntKeepAProgramFromEnding)
{
    const int result = support::wait(inProcess([] {
        const support::SilentServer drive;
        // Skipping has to happen in the parent, so the child reports a missing drive as 2.
        if (!drive.isMounted)
            return 2;
        support::LocalServers servers;
        int count = 1;
        char name[] = "tests";
        char* arguments[] = {name, nullptr};
        {
            QCoreApplication application(count, arguments);
            KDownloadTask task;
            task.attach(KDownloadMgr::defaultInstance()->createTask(
                KDownloadParams().setUrl(servers.url("/files/3.bin")).setSavePath(drive.folder() + "/a")));
            task.run();
            // If the block ended before the task runs, nothing would be left that could hold up
            // the application's end.
            while (task.status() != DownloadStatus::Running)
                QCoreApplication::processEvents();
        }
        // The next application object can download files.
        const QTemporaryDir home;
        download(servers.url("/files/3.bin"), home.filePath("a"));
        return QFile::exists(home.filePath("a")) ? 0 : 1;
    }));
    if (result == 2)
        GTEST_SKIP() << "Only root can mount a drive.";
    EXPECT_EQ(result, 0);
}
