#include "runtime/threads/KTasksExecutor.h"

#include <gmock/gmock.h>

#include <QStringList>

TEST(KTasksExecutor, RunsEachTaskOnceInOrderAndSkipsStoppedOnes)
{
    QStringList ran;
    KTasksExecutor executor;
    KTasksExecutor::KTask stopped([&] { ran << "stopped"; });
    stopped.setStop();
    KTasksExecutor::KTask stoppedTooLate([&] { ran << "last"; });

    executor.addTask(KTasksExecutor::KTask([&] {
        ran << "first";
        executor.addTask(KTasksExecutor::KTask([&] { ran << "added"; }));
        executor.exec();
        ran << "first ends";
    }));
    executor.addTask(stopped);
    executor.addTask(stoppedTooLate);
    stoppedTooLate.setStop();
    executor.exec();
    executor.exec();

    EXPECT_EQ(ran, QStringList({"first", "last", "added", "first ends"}));
}
