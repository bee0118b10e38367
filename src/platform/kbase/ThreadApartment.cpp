/*
 * Runs posted tasks in the order in which they are due, on threads that start with the first post.
 * The worker threads and callers of runUntil() both take tasks through runNext(). One mutex guards
 * the shared state, and m_changed reports new tasks, finished tasks, ended threads and stops. A
 * stop drops the waiting tasks but lets running ones finish; posts are then refused until
 * restart().
 */
#include "platform/kbase/ThreadApartment.h"

#include <algorithm>

ThreadApartment::ThreadApartment(const char* name, int threadCount)
    : m_name(name)
    , m_threadCount(threadCount)
{}

ThreadApartment::~ThreadApartment()
{
    requestStop();
    waitForStop();
}

void ThreadApartment::requestStop()
{
    // Declared outside the lock's scope, so that the tasks are destroyed without the lock. Their
    // content may call this object again.
    std::map<Due, Task> dropped;
    {
        std::lock_guard lock(m_mutex);
        m_stopRequested = true;
        dropped.swap(m_tasks);
    }
    m_changed.notify_all();
}

void ThreadApartment::waitForStop()
{
    // Each thread is joined by the one caller that took it from m_threads. The lock must be free
    // meanwhile, because work() needs it to end.
    std::vector<std::thread> threads;
    {
        std::lock_guard lock(m_mutex);
        threads.swap(m_threads);
    }
    for (std::thread& thread : threads)
        thread.join();
    // Another thread may be joining them.
    std::unique_lock lock(m_mutex);
    m_changed.wait(lock, [this] { return m_workingCount == 0; });
}

bool ThreadApartment::isStopRequested() const
{
    std::lock_guard lock(m_mutex);
    return m_stopRequested;
}

bool ThreadApartment::isStopped() const
{
    std::lock_guard lock(m_mutex);
    return m_stopRequested && m_workingCount == 0;
}

void ThreadApartment::restart()
{
    std::lock_guard lock(m_mutex);
    m_stopRequested = false;
}

quint32 ThreadApartment::post(Task task)
{
    return postDelayed(std::move(task), 0, 0);
}

// Ignores the priority and treats a negative delay as 0. Returns the number that cancel() takes,
// or 0 after a stop.
quint32 ThreadApartment::postDelayed(Task task, int, int milliseconds)
{
    const auto due = Clock::now() + std::chrono::milliseconds(std::max(milliseconds, 0));
    std::lock_guard lock(m_mutex);
    if (m_stopRequested)
        return 0;
    startThreads();
    m_tasks.emplace(Due(due, ++m_lastNumber), std::move(task));
    // Wakes all threads, because a single one could be in runUntil() and about to leave it.
    m_changed.notify_all();
    return m_lastNumber;
}

void ThreadApartment::cancel(quint32 taskNumber)
{
    // Destroyed after the lock is released, because the task's content may post other tasks.
    Task cancelled;
    std::lock_guard lock(m_mutex);
    const auto place = std::find_if(m_tasks.begin(), m_tasks.end(), [taskNumber](const auto& entry) {
        return entry.first.second == taskNumber;
    });
    if (place == m_tasks.end())
        return;
    cancelled = std::move(place->second);
    m_tasks.erase(place);
}

bool ThreadApartment::runUntil(const Predicate& predicate)
{
    std::unique_lock lock(m_mutex);
    for (;;) {
        // Read before the predicate runs without the lock. If a task finishes during that time,
        // its notification reaches nobody here, and only the changed count prevents a wait for
        // something that has already happened.
        const quint32 finishedBefore = m_finishedCount;
        lock.unlock();
        const bool holds = predicate();
        lock.lock();
        if (holds)
            return true;
        // A task that has finished meanwhile may have changed the predicate's result.
        if (m_finishedCount != finishedBefore)
            continue;
        // False can also mean that runNext() only waited, so the loop ends just if a stop was
        // requested.
        if (!runNext(lock) && m_stopRequested)
            return false;
    }
}

bool ThreadApartment::wakeUp()
{
    // Even an empty task makes runUntil() check its predicate again.
    return post([] {}) != 0;
}

void ThreadApartment::startThreads()
{
    for (; m_workingCount < m_threadCount; ++m_workingCount)
        m_threads.emplace_back([this] { work(); });
}

void ThreadApartment::work()
{
    __set_current_thread_apartment(this);
    std::unique_lock lock(m_mutex);
    while (!m_stopRequested)
        runNext(lock);
    --m_workingCount;
    m_changed.notify_all();
}

bool ThreadApartment::runNext(std::unique_lock<std::mutex>& lock)
{
    if (m_stopRequested)
        return false;
    if (m_tasks.empty()) {
        m_changed.wait(lock);
        return false;
    }
    const auto first = m_tasks.begin();
    if (const auto due = first->first.first; due > Clock::now()) {
        // An earlier task may be posted during the wait, so the caller must look for the first
        // task again.
        m_changed.wait_until(lock, due);
        return false;
    }
    Task task = std::move(first->second);
    m_tasks.erase(first);
    lock.unlock();
    task();
    // Destroys the task's content before the lock is taken again, because its destructors may post
    // or cancel tasks.
    task = nullptr;
    lock.lock();
    ++m_finishedCount;
    m_changed.notify_all();
    return true;
}
