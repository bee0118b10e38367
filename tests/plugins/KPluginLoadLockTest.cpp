#include "plugins/instance/KPluginLoadLock.h"
#include "platform/RuntimeFolder.h"
#include "support/ChildProcess.h"
#include "support/Files.h"
#include "support/GuiTest.h"

#include <csignal>
#include <unistd.h>

namespace {

class KPluginLoadLockTest : public support::GuiTest
{};

} // namespace

TEST_F(KPluginLoadLockTest, WhoWaitsGetsItWhenTheHolderGivesItUp)
{
    KPluginLoadLock first;
    KPluginLoadLock second;
    KPluginLoadLock once;
    KPluginLoadLock impatient;
    once.setOnceLock(true);
    int locked = 0;
    for (KPluginLoadLock* lock : {&first, &second, &once, &impatient})
        QObject::connect(lock, &KPluginLoadLock::locked, [&locked] { ++locked; });

    EXPECT_TRUE(first.lock("chart_1.lock"));
    EXPECT_TRUE(first.lock("Chart_1.lock"));
    EXPECT_FALSE(second.lock("chart_1.lock"));
    EXPECT_FALSE(once.lock("chart_1.lock"));
    EXPECT_FALSE(impatient.lock("chart_1.lock"));
    impatient.unlock();

    // Locking another name releases the old one.
    EXPECT_TRUE(first.lock("other.lock"));
    EXPECT_TRUE(waitFor([&] { return second.isLocked(); }));
    EXPECT_EQ(locked, 1);
    EXPECT_FALSE(impatient.isLocked());
    EXPECT_FALSE(once.isLocked());
    EXPECT_FALSE(once.lock("other.lock"));
}

TEST_F(KPluginLoadLockTest, AProgramThatIsKilledGivesItUp)
{
    int ready[2];
    ASSERT_EQ(::pipe(ready), 0);
    const pid_t holder = support::inProcess([&] {
        KPluginLoadLock lock;
        const char isHeld = lock.lock("chart_1.lock");
        if (::write(ready[1], &isHeld, 1) == 1)
            ::pause();
    });
    char isHeld = 0;
    ASSERT_EQ(::read(ready[0], &isHeld, 1), 1);
    ASSERT_TRUE(isHeld);
    KPluginLoadLock lock;
    EXPECT_FALSE(lock.lock("chart_1.lock"));
    ::kill(holder, SIGKILL);
    support::wait(holder);
    EXPECT_TRUE(waitFor([&] { return lock.isLocked(); }));
}

TEST_F(KPluginLoadLockTest, WhereNoLockCanBeHadNobodyIsWaitedFor)
{
    support::writeFile(platform::runtimeFolder() + "/locks", "in the way");
    KPluginLoadLock lock;
    EXPECT_FALSE(lock.lock("chart_1.lock"));
    EXPECT_FALSE(lock.isPossible());
}
