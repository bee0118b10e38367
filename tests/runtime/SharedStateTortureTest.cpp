#include "platform/krt/settings.h"
#include "runtime/KSharedMemoryCommon.h"
#include "runtime/KWinSystemMutex.h"

#include <gmock/gmock.h>

#include <array>
#include <chrono>
#include <csignal>
#include <random>
#include <sys/wait.h>
#include <unistd.h>

// Two processes count in one block of memory under one mutex, and one of them is killed and started again all
// the time.

namespace {

// Many pages: the system may end a process between two of them.
using Block = std::array<quint32, 16384>;
using Clock = std::chrono::steady_clock;

constexpr int LockPatience = 5000;

enum Outcome { Sound = 0, TornValue = 1, LockStaysTaken = 2, NoMemory = 3 };

Outcome count(const QString& name, Clock::time_point end)
{
    KWinSystemMutex mutex(name);
    KSharedMemoryCommon memory(name);
    if (!memory.attach(IKSharedMemoryWrapper::ReadWrite))
        return NoMemory;
    while (Clock::now() < end) {
        if (!mutex.lock(LockPatience))
            return LockStaysTaken;
        Block block;
        memory.read(&block, sizeof block, memory.headerSize());
        for (quint32& value : block) {
            if (value != block[0])
                return TornValue;
        }
        block.fill(block[0] + 1);
        if (!memory.writeLocked(&block, sizeof block, 0, LockPatience))
            return LockStaysTaken;
        mutex.unlock();
    }
    return Sound;
}

pid_t startCounting(const QString& name, Clock::time_point end)
{
    const pid_t process = ::fork();
    if (process == 0)
        ::_exit(count(name, end));
    return process;
}

} // namespace

TEST(SharedStateSlow, SurvivesAProcessThatIsKilledAtRandom)
{
    krt::KCommonSettings().setValue("disablemavlog", 1);
    const QString name = "torture";
    KSharedMemoryCommon memory(name);
    ASSERT_TRUE(memory.create(sizeof(Block), IKSharedMemoryWrapper::ReadWrite));
    const auto end = Clock::now() + std::chrono::seconds(10);
    std::mt19937 random{std::random_device()()};

    const pid_t steady = startCounting(name, end);
    int kills = 0;
    int status = 0;
    while (Clock::now() < end) {
        const pid_t victim = startCounting(name, end);
        ::usleep(std::uniform_int_distribution<useconds_t>(1'000, 30'000)(random));
        ::kill(victim, SIGKILL);
        ::waitpid(victim, &status, 0);
        ASSERT_TRUE(WIFSIGNALED(status) || WEXITSTATUS(status) == Sound) << WEXITSTATUS(status);
        ++kills;
    }
    ::waitpid(steady, &status, 0);
    EXPECT_TRUE(WIFEXITED(status));
    EXPECT_EQ(WEXITSTATUS(status), Sound);
    EXPECT_GT(kills, 100);
    quint32 counted = 0;
    memory.read(&counted, sizeof counted, memory.headerSize());
    EXPECT_GT(counted, 1000u);
}
