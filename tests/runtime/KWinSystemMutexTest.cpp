/*
 * Checks a mutex that objects and processes share by its name. A child process holds it in the
 * second test, so that the kernel, not a destructor, has to end the hold.
 */
#include "runtime/sharing/KWinSystemMutex.h"

#include "support/ChildProcess.h"
#include "support/LoggedLines.h"

#include <gmock/gmock.h>

#include <csignal>
#include <unistd.h>

TEST(KWinSystemMutex, LetsOneHolderInAndSaysSo)
{
    KWinSystemMutex first("update");
    KWinSystemMutex second("update");
    KWinSystemMutex other("other");
    KWinSystemMutex path("../update");
    // isLocked tells about the name, not this object: it turns true below once first holds
    // "update".
    EXPECT_FALSE(second.isLocked());
    second.unlock();
    EXPECT_TRUE(first.lock(0) && first.lock(0) && other.lock(0));
    EXPECT_FALSE(path.lock(0) || path.isLocked());
    EXPECT_TRUE(second.isLocked());
    EXPECT_FALSE(second.lock(0));
    // One unlock frees the name although first has locked it twice.
    first.unlock();
    EXPECT_TRUE(second.lock(1000));

    std::string all;
    for (const std::string& line : support::loggedLines())
        all += line;
    using namespace testing;
    EXPECT_THAT(all, HasSubstr("KWinSystemMutex::isLocked,update has been locked"));
    EXPECT_THAT(all, HasSubstr("KWinSystemMutex::lock,update lock failed"));
    EXPECT_THAT(all, HasSubstr("KWinSystemMutex::unlock,update unlocked"));
}

TEST(KWinSystemMutex, IsFreeAfterItsHolderWasKilled)
{
    int ready[2];
    ASSERT_EQ(::pipe(ready), 0);
    const pid_t holder = support::inProcess([&] {
        KWinSystemMutex mutex("held");
        const char answer = mutex.lock(0) ? 'y' : 'n';
        (void)!::write(ready[1], &answer, 1);
        ::pause();
    });
    char answer = 0;
    // Blocks until the child has answered, so the lock is held before this process tries it.
    ASSERT_EQ(::read(ready[0], &answer, 1), 1);
    ASSERT_EQ(answer, 'y');
    KWinSystemMutex mutex("held");
    EXPECT_FALSE(mutex.lock(0));
    ::kill(holder, SIGKILL);
    support::wait(holder);
    EXPECT_TRUE(mutex.lock(1000));
}
