/*
 * Has a steady child process and a series of victims add one to every element of a shared block,
 * under one named mutex. Each victim is killed after 1 to 30 ms, wherever it happens to be. The
 * steady one must still get the lock, find all elements equal, and end with Sound once the shared
 * flag is set.
 */
#include "platform/krt/settings.h"
#include "runtime/sharing/KSharedMemoryCommon.h"
#include "runtime/sharing/KWinSystemMutex.h"
#include "support/ChildProcess.h"

#include <gmock/gmock.h>

#include <array>
#include <atomic>
#include <csignal>
#include <random>
#include <sys/mman.h>
#include <unistd.h>

// Two processes count in shared memory with one mutex, while one of them is repeatedly killed and started
// again.

namespace {

// The block has many pages, because a process may be killed between two of them.
using Block = std::array<quint32, 16384>;

constexpr int LockPatience = 120'000;

enum Outcome { Sound = 0, TornValue = 1, LockStaysTaken = 2, NoMemory = 3 };

Outcome count(const QString& name, const std::atomic_bool& isOver)
{
    KWinSystemMutex mutex(name);
    KSharedMemoryCommon memory(name);
    if (!memory.attach(IKSharedMemoryWrapper::ReadWrite))
        return NoMemory;
    while (!isOver) {
        if (!mutex.lock(LockPatience))
            return LockStaysTaken;
        Block block;
        // Reading counts from the start of the memory, so the header is skipped here, while
        // writeLocked takes 0 for the same place.
        memory.read(&block, sizeof block, memory.headerSize());
        for (quint32& value : block) {
            if (value != block[0])
                return TornValue;
        }
        // A block of sevens becomes one of eights. A kill during the write must not leave a
        // mixture, since the next reader would return TornValue.
        block.fill(block[0] + 1);
        if (!memory.writeLocked(&block, sizeof block, 0, LockPatience))
            return LockStaysTaken;
        mutex.unlock();
    }
    return Sound;
}

pid_t startCounting(const QString& name, const std::atomic_bool& isOver)
{
    return support::inProcess([&] { return count(name, isOver); });
}

} // namespace

TEST(SharedStateSlow, SurvivesAProcessThatIsKilledAtRandom)
{
    krt::KCommonSettings().setValue("disablemavlog", 1);
    const QString name = "torture";
    KSharedMemoryCommon memory(name);
    ASSERT_TRUE(memory.create(sizeof(Block), IKSharedMemoryWrapper::ReadWrite));
    // A flag that all processes share.
    void* const shared =
        ::mmap(nullptr, sizeof(std::atomic_bool), PROT_READ | PROT_WRITE, MAP_SHARED | MAP_ANONYMOUS, -1, 0);
    ASSERT_NE(shared, MAP_FAILED);
    auto& isOver = *new (shared) std::atomic_bool(false);
    std::mt19937 random{std::random_device()()};

    const pid_t steady = startCounting(name, isOver);
    quint32 counted = 0;
    // Goes on until there were 500 kills and the count has reached 1000, so a run in which hardly
    // anything was counted doesn't pass.
    for (int kills = 0; kills < 500 || counted < 1000; ++kills) {
        const pid_t victim = startCounting(name, isOver);
        ::usleep(std::uniform_int_distribution<useconds_t>(1'000, 30'000)(random));
        ::kill(victim, SIGKILL);
        const int code = support::wait(victim);
        ASSERT_TRUE(code == -1 || code == Sound) << code;
        memory.read(&counted, sizeof counted, memory.headerSize());
    }
    isOver = true;
    EXPECT_EQ(support::wait(steady), Sound);
}
