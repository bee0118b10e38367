#pragma once

#include "platform/kbase/xo_apartment.h"

#include <chrono>
#include <condition_variable>
#include <map>
#include <mutex>
#include <thread>
#include <vector>

// An apartment with ordinary threads, for work in the background.
class ThreadApartment : public xo_apartment
{
public:
    ThreadApartment(const char* name, int threadCount);
    ~ThreadApartment() override;

    const char* name() const override { return m_name; }
    int kind() const override { return m_threadCount == 1 ? 1 : 2; }
    int threadCount() const override { return m_threadCount; }
    bool isSingleThreaded() const override { return m_threadCount == 1; }

    void requestStop() override;
    void waitForStop() override;
    bool isStopRequested() const override;
    bool isStopped() const override;
    // Accepts tasks again after a stop.
    void restart();

    quint32 post(Task task) override;
    quint32 postDelayed(Task task, int priority, int milliseconds) override;
    void cancel(quint32 taskNumber) override;

    bool runUntil(const Predicate& predicate) override;
    bool wakeUp() override;

private:
    using Clock = std::chrono::steady_clock;
    // Tasks are sorted by the time at which they are due, then by the order in which they were posted.
    using Due = std::pair<Clock::time_point, quint32>;

    void startThreads();
    void work();
    // Runs the first task that is due. Releases the lock meanwhile.
    bool runNext(std::unique_lock<std::mutex>& lock);

    const char* const m_name;
    const int m_threadCount;
    mutable std::mutex m_mutex;
    std::condition_variable m_changed;
    std::map<Due, Task> m_tasks;
    std::vector<std::thread> m_threads;
    // The number of threads that haven't ended, including those that are being joined.
    int m_workingCount = 0;
    quint32 m_lastNumber = 0;
    quint32 m_finishedCount = 0;
    bool m_stopRequested = false;
};
