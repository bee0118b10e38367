/*
 * OwnPool and QtPool give both thread pools the same start(), so each benchmark is written once as
 * a template. The tasks count down an atomic that lives on the benchmark's stack, and the
 * benchmark waits for zero before that variable goes out of scope. Leaving earlier would let tasks
 * write to memory that is gone.
 */
#include "Beside.h"
#include "runtime/threads/KThreadPool.h"

#include <benchmark/benchmark.h>

#include <QThread>
#include <QThreadPool>

#include <algorithm>
#include <atomic>
#include <chrono>
#include <thread>
#include <vector>

// Runs a million empty tasks in the library's thread pool, and measures the time until a task starts,
// compared with QThreadPool with the same number of threads.

namespace {

constexpr int Tasks = 1000000;
constexpr int Posts = 20000;

struct OwnPool
{
    corvane::KThreadPool pool{QThread::idealThreadCount(), QThread::idealThreadCount(), "bench", 200};
    template<typename Function>
    void start(Function function)
    {
        pool.start(new corvane::KTask(std::move(function)));
    }
};

struct QtPool
{
    // Needs no setting, as QThreadPool's default maximum is idealThreadCount().
    QThreadPool pool;
    template<typename Function>
    void start(Function function)
    {
        pool.start(std::move(function));
    }
};

} // namespace

template<typename Pool>
static void EmptyTasks(benchmark::State& state)
{
    Pool pool;
    for (auto _ : state) {
        // Starts at the full number; counting up while posting could show zero while tasks are
        // still to come.
        std::atomic<int> left{Tasks};
        // Relaxed order is enough here, because the tasks hand over no data besides the count.
        for (int i = 0; i < Tasks; ++i)
            pool.start([&left] { left.fetch_sub(1, std::memory_order_relaxed); });
        while (left > 0)
            std::this_thread::yield();
    }
    state.SetItemsProcessed(state.iterations() * Tasks);
}
BENCHMARK_TEMPLATE(EmptyTasks, OwnPool)->Unit(benchmark::kMillisecond)->UseRealTime();
BENCHMARK_TEMPLATE(EmptyTasks, QtPool)->Unit(benchmark::kMillisecond)->UseRealTime();

// Runs small groups of tasks with pauses between them, as in a program that isn't busy.
template<typename Pool>
static void PostToStart(benchmark::State& state)
{
    using Clock = std::chrono::steady_clock;
    // Must divide Posts, or the last group would write past the end of the vector: 8 makes 2500
    // full groups.
    const int group = int(state.range(0));
    Pool pool;
    std::vector<double> delays;
    for (auto _ : state) {
        // Has its full size from the start, so the addresses given to the tasks stay valid and
        // each task writes to an element of its own without a lock.
        std::vector<Clock::duration> measured(Posts);
        std::atomic<int> left{0};
        for (int i = 0; i < Posts; i += group) {
            left = group;
            // The clock is read while the function object is built, so the delay includes the cost
            // of start() itself.
            for (int task = i; task < i + group; ++task)
                pool.start([&left, posted = Clock::now(), delay = &measured[task]] {
                    *delay = Clock::now() - posted;
                    // Comes after the delay is stored and uses the default, strict order, so the
                    // waiting thread sees all delays once it reads zero.
                    --left;
                });
            while (left > 0)
                std::this_thread::yield();
            // Gives the pool's threads time to go idle, so that the next group also measures
            // waking them.
            std::this_thread::sleep_for(std::chrono::microseconds(20));
        }
        for (const auto& delay : measured)
            delays.push_back(std::chrono::duration<double, std::micro>(delay).count());
    }
    std::sort(delays.begin(), delays.end());
    state.counters["median_us"] = delays[delays.size() / 2];
    // Multiplied before dividing, as these are integers. For the 20,000 delays of one iteration
    // the index is 19,800, and the median's is 10,000.
    state.counters["p99_us"] = delays[delays.size() * 99 / 100];
}
BENCHMARK_TEMPLATE(PostToStart, OwnPool)->Arg(1)->Arg(8)->Unit(benchmark::kMillisecond)->UseRealTime();
BENCHMARK_TEMPLATE(PostToStart, QtPool)->Arg(1)->Arg(8)->Unit(benchmark::kMillisecond)->UseRealTime();

// The table appends the argument to the work, which completes the second text: "tasks at once: 8".
static const Beside besides[] = {
    {"Empty tasks", "EmptyTasks<OwnPool>", "QThreadPool", "EmptyTasks<QtPool>"},
    {"From a post to its start, tasks at once", "PostToStart<OwnPool>", "QThreadPool", "PostToStart<QtPool>"},
};
