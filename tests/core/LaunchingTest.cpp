#include "core/Launching.h"

#include <gmock/gmock.h>

#include <QFile>
#include <QFileInfo>
#include <QProcess>
#include <QTemporaryDir>
#include <QThread>

#include <csignal>

using ::testing::Contains;
using ::testing::Not;

TEST(Launching, JoinsArgumentsWithQuotesWhereTheyNeedThem)
{
    EXPECT_EQ(corvane::joinCommandLineParam({"plain", "with blank", "\"has one already", "both ends\""}),
              "plain \"with blank\" \"has one already both ends\"");
    EXPECT_EQ(corvane::joinCommandLineParam({}), "");
}

TEST(Launching, KnowsRunningProgramsByTheirExactName)
{
    QTemporaryDir folder;
    const QString program = folder.filePath("Sleeper");
    ASSERT_TRUE(QFile::copy("/bin/sleep", program));
    QProcess sleeper;
    sleeper.start(program, {"60"});
    ASSERT_TRUE(sleeper.waitForStarted());
    const auto processId = quint32(sleeper.processId());

    EXPECT_TRUE(corvane::isProcessRunning(processId));
    EXPECT_THAT(corvane::getProcessIDByName("Sleeper"), Contains(processId));
    EXPECT_THAT(corvane::getProcessIDByName("sleeper"), Not(Contains(processId)));

    // Without an event loop nobody has collected it yet.
    ASSERT_EQ(::kill(pid_t(processId), SIGKILL), 0);
    for (int i = 0; i < 500 && corvane::isProcessRunning(processId); ++i)
        QThread::msleep(10);
    EXPECT_FALSE(corvane::isProcessRunning(processId));
    sleeper.waitForFinished();
    EXPECT_FALSE(corvane::isProcessRunning(processId));
}

TEST(Launching, TellsWhenThisProcessStarted)
{
    const QDateTime started = corvane::getCurProcessStartDateTime();
    const qint64 age = started.msecsTo(QDateTime::currentDateTime());
    EXPECT_GE(age, -20);
    EXPECT_LT(age, 60'000);
    EXPECT_EQ(corvane::getCurProcessStartDateTime(), started);
}

TEST(Launching, OpensNothingThatIsRefusedOrMissing)
{
    EXPECT_FALSE(corvane::gotoUri("file:///etc/passwd"));
    EXPECT_FALSE(corvane::openFilePath("/no/such/folder", false));
}
