#include "services/remoteconfig/KHexfoldSharedData.h"
#include "platform/krt/kcc.h"
#include "support/ChildProcess.h"

#include <gtest/gtest.h>

#include <QFile>
#include <QThread>

#include <csignal>
#include <unistd.h>

namespace {

using SharedData = ::testing::Test;

TEST_F(SharedData, TellsOthersWhichModulesAreBeingWritten)
{
    KHexfoldSharedData publisher("60");
    KHexfoldSharedData reader("60");
    EXPECT_FALSE(reader.isLocked());
    ASSERT_TRUE(publisher.lock(0));
    EXPECT_TRUE(reader.isLocked());
    publisher.setUpdateIds(2, {"1", "2"});
    EXPECT_EQ(reader.mode(), 0) << "not before it is said";
    publisher.setMode(2);
    EXPECT_EQ(reader.mode(), 2);
    EXPECT_EQ(reader.updateIds(), QStringList({"1", "2"}));
    // If the IDs don't fit, everything is updated.
    publisher.setUpdateIds(2, {QString(600000, 'x')});
    EXPECT_EQ(reader.mode(), 1);
    EXPECT_EQ(reader.updateIds(), QStringList());
    publisher.setUpdateIds(0, {"3"});
    EXPECT_EQ(reader.mode(), 0);
    publisher.unlock();
    EXPECT_FALSE(reader.isLocked());
}

QMap<QString, QVariantMap> generation(int number)
{
    QVariantMap data;
    for (int i = 0; i < 300; ++i)
        data[QString::number(i) + "/value"] = number;
    return {{"kzw_60_data", data}, {"kzw_60_ids", {{"ids/x", number}}}};
}

int read(const QString& owner, const QString& key)
{
    return krt::kcc::flushRead(key, -1, {0, owner}).toInt();
}

TEST(ProjectGroupsSlow, KilledPublishersLeaveCompleteData)
{
    ASSERT_TRUE(krt::kcc::replaceProject("kzw_60", generation(0)));
    int written[2];
    ASSERT_EQ(::pipe(written), 0);
    for (int round = 1; round <= 200; ++round) {
        // In the other rounds, the process may be killed before it has written anything.
        const bool isAwaited = round % 2;
        const pid_t publisher = support::inProcess([&] {
            KHexfoldSharedData others("60");
            for (int number = round * 1000; others.lock(-1); ++number) {
                others.setUpdateIds(0, {});
                krt::kcc::replaceProject("kzw_60", generation(number));
                others.unlock();
                if (isAwaited && number == round * 1000 && ::write(written[1], "x", 1) != 1)
                    break;
            }
        });
        char nothing;
        if (isAwaited) {
            ASSERT_EQ(::read(written[0], &nothing, 1), 1);
        }
        QThread::usleep(500 + (round * 37) % 4000);
        ::kill(publisher, SIGKILL);
        support::wait(publisher);

        const int first = read("kzw_60_data", "0/value");
        EXPECT_GE(first, 0);
        EXPECT_EQ(read("kzw_60_data", "299/value"), first);
        EXPECT_EQ(read("kzw_60_ids", "ids/x"), first);
        EXPECT_FALSE(KHexfoldSharedData("60").isLocked());
    }
    EXPECT_GT(read("kzw_60_data", "0/value"), 0) << "some got to write";
    const QString settings = platform::Settings::fileName(QSettings::UserScope);
    EXPECT_FALSE(QFile::exists(settings)) << "the common settings stay small";
}

} // namespace
