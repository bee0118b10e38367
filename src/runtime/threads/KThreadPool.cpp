#include "runtime/threads/KThreadPool.h"

#include "platform/krt/krt.h"
#include "runtime/KxLoggerLite.h"
#include "runtime/TypeName.h"
#include "runtime/threads/KNameThread.h"

#include <QTimer>

#include <atomic>
#include <chrono>
#include <condition_variable>
#include <deque>
#include <memory_resource>
#include <mutex>
#include <thread>

namespace corvane {

namespace {

using Items = std::vector<KRunnable*>;
// Null when nobody is to be woken.
using Call = std::shared_ptr<QSemaphore>;

using namespace std::chrono_literals;
using Clock = std::chrono::steady_clock;

constexpr auto ExpiryTimeout = 30s;
// About what it takes to wake a thread.
constexpr Clock::duration WakingTime = 5us;
// About what it takes to fall asleep and be woken again.
constexpr Clock::duration LookoutTime = 20us;
constexpr int DefaultPollInterval = 200;

void drop(const Items& items)
{
    for (KRunnable* item : items) {
        if (item->canAutoDelete())
            delete item;
    }
}

// The pool's lock is held for some 50 ns at a time. Going to sleep for it would take a hundred times that,
// for the one who has it too.
std::unique_lock<std::mutex> lockSoon(std::mutex& mutex)
{
    constexpr int Attempts = 200;
    constexpr int Pauses = 10;
    std::unique_lock lock(mutex, std::defer_lock);
    for (int pause = 0; pause < Pauses; ++pause) {
        for (int attempt = 0; attempt < Attempts; ++attempt) {
            if (lock.try_lock())
                return lock;
        }
        std::this_thread::yield();
    }
    lock.lock();
    return lock;
}

} // namespace

struct KThreadPool::Private
{
    int maximumThreadCount;
    int keepAliveCount;
    QString name;
    int waitMilliseconds;

    // One drain at a time; taken before the other mutex.
    std::mutex draining;

    // Guards everything below.
    mutable std::mutex mutex;
    // A worker has finished an item or ended.
    std::condition_variable workerChanged;
    // Its own memory, since asking for some can take a system call.
    std::pmr::unsynchronized_pool_resource queueMemory;
    std::pmr::deque<KRunnable*> queue{&queueMemory};
    std::vector<KNameThread*> threads;
    // Who fell asleep last is woken first: its caches are warm, and the others can expire.
    std::vector<KNameThread*> sleepers;
    // They take no work any more and are still to be joined.
    std::vector<KNameThread*> endedThreads;
    int idleCount = 0;
    // Woken, and not there yet.
    int awakening = 0;
    // A thread that has run out of work stays awake for a moment. It needn't be woken.
    bool hasLookout = false;
    // Tells the lookout, who hasn't the lock.
    std::atomic<bool> hasNewItem{false};
    // What an item takes, as a moving average.
    Clock::duration itemTime = 1ms;
    bool stopping = false;
    bool deletesItself = false;

    void lookOut(std::unique_lock<std::mutex>& lock, Clock::time_point begin);
    Call callWorker();
    Call takeLastSleeper();
    Items stop();
    KRunnable* nextItem(KNameThread& worker, std::unique_lock<std::mutex>& lock, Clock::time_point& now);
    void joinEndedThreads(std::unique_lock<std::mutex>& lock);
};

KThreadPool::KThreadPool(int maximumThreadCount, int keepAliveCount, const QString& name,
                         int waitMilliseconds, QObject* parent)
    : QObject(parent)
    , d(new Private)
{
    d->maximumThreadCount = std::max(maximumThreadCount, 1);
    d->keepAliveCount = std::min(keepAliveCount, d->maximumThreadCount);
    d->name = name;
    d->waitMilliseconds = waitMilliseconds;
}

KThreadPool::~KThreadPool()
{
    waitForDone();
}

KThreadPool* KThreadPool::globalInstance()
{
    static KThreadPool pool(QThread::idealThreadCount(), 1, QStringLiteral("global"),
                            krt::isVldTurnedOn() ? 0 : 200);
    return &pool;
}

bool KThreadPool::start(KRunnable* item)
{
    std::unique_lock lock = lockSoon(d->mutex);
    if (d->stopping || !item)
        return false;
    d->queue.push_back(item);
    d->hasNewItem.store(true, std::memory_order_relaxed);
    const Call call = d->callWorker();
    addThread();
    if (d->threads.empty()) {
        // The system has no thread to give.
        d->queue.pop_back();
        return false;
    }
    lock.unlock();
    if (call)
        call->release();
    return true;
}

void KThreadPool::addThread()
{
    if (int(d->queue.size()) <= d->idleCount || threadCount() >= d->maximumThreadCount)
        return;
    auto* thread = new KNameThread(this);
    thread->setObjectName(d->name);
    connect(thread, &KNameThread::signalThreadFinished, this, &KThreadPool::onThreadFinished);
    thread->start();
    if (!thread->isRunning()) {
        delete thread;
        return;
    }
    d->threads.push_back(thread);
    ++d->idleCount;
}

bool KThreadPool::work(KNameThread& worker)
{
    std::unique_lock lock(d->mutex);
    auto begin = Clock::now();
    while (KRunnable* item = d->nextItem(worker, lock, begin)) {
        --d->idleCount;
        worker.item = item;
        const Call call = d->callWorker();
        lock.unlock();
        if (call)
            call->release();

        // Asked before the run: afterwards the item may already be gone.
        bool autoDelete;
        if (auto* task = qobject_cast<KTask*>(item)) {
            autoDelete = task->canAutoDelete();
            task->m_function();
        } else {
            autoDelete = item->autoDelete();
            item->run();
        }
        if (autoDelete)
            delete item;
        const auto end = Clock::now();

        lock = lockSoon(d->mutex);
        d->itemTime += (end - begin - d->itemTime) / 8;
        begin = end;
        worker.item = nullptr;
        ++d->idleCount;
        d->workerChanged.notify_all();
    }

    // From here on the worker is neither idle nor alive, so that new work gets a new thread.
    --d->idleCount;
    d->threads.erase(std::find(d->threads.begin(), d->threads.end(), &worker));
    d->endedThreads.push_back(&worker);
    d->workerChanged.notify_all();
    return !d->stopping;
}

// Wakes a thread for queued work. While items take less time than that, the threads that are awake get on
// faster alone, with one more on its way.
Call KThreadPool::Private::callWorker()
{
    const bool areItemsShort = itemTime < WakingTime;
    const int coming = awakening + int(hasLookout);
    if (!sleepers.empty() && int(queue.size()) > coming && (coming == 0 || !areItemsShort))
        return takeLastSleeper();
    return nullptr;
}

// Work often follows work. One thread at a time looks out for it; with a single processor it would only be in
// the way.
void KThreadPool::Private::lookOut(std::unique_lock<std::mutex>& lock, Clock::time_point begin)
{
    static const bool hasOtherProcessors = QThread::idealThreadCount() > 1;
    if (hasLookout || !hasOtherProcessors)
        return;
    hasLookout = true;
    hasNewItem = false;
    lock.unlock();
    while (!hasNewItem.load(std::memory_order_relaxed) && Clock::now() - begin < LookoutTime) {
    }
    lock = lockSoon(mutex);
    hasLookout = false;
}

Call KThreadPool::Private::takeLastSleeper()
{
    KNameThread* worker = sleepers.back();
    sleepers.pop_back();
    ++awakening;
    worker->isCalled = true;
    return worker->call;
}

// Waits for work; null when the worker has to leave. Reads the clock again only when it had to wait.
KRunnable* KThreadPool::Private::nextItem(KNameThread& worker, std::unique_lock<std::mutex>& lock,
                                          Clock::time_point& now)
{
    if (queue.empty() && !stopping) {
        lookOut(lock, now);
        // Set once, so that being woken for nothing doesn't prolong an idle worker's life.
        const auto deadline = now + ExpiryTimeout;
        bool expired = false;
        while (queue.empty() && !stopping) {
            const bool isSpare = int(threads.size()) > keepAliveCount;
            if (isSpare && expired)
                return nullptr;
            worker.isCalled = false;
            sleepers.push_back(&worker);
            lock.unlock();
            const auto patience = std::chrono::ceil<std::chrono::milliseconds>(deadline - Clock::now());
            expired = !worker.call->tryAcquire(1, isSpare ? std::max(int(patience.count()), 0) : -1);
            lock = lockSoon(mutex);
            if (worker.isCalled)
                --awakening;
            else
                sleepers.erase(std::find(sleepers.begin(), sleepers.end(), &worker));
        }
        now = Clock::now();
    }
    if (stopping)
        return nullptr;
    KRunnable* item = queue.front();
    queue.pop_front();
    return item;
}

// Ends the workers' waiting and hands out what they won't run any more.
Items KThreadPool::Private::stop()
{
    stopping = true;
    while (!sleepers.empty())
        takeLastSleeper()->release();
    const Items dropped(queue.begin(), queue.end());
    queue.clear();
    return dropped;
}

// Joins without the lock, which a thread may still need on its way out.
void KThreadPool::Private::joinEndedThreads(std::unique_lock<std::mutex>& lock)
{
    std::vector<KNameThread*> ended;
    ended.swap(endedThreads);
    lock.unlock();
    for (KNameThread* thread : ended) {
        thread->wait();
        delete thread;
    }
    lock.lock();
}

void KThreadPool::onThreadFinished()
{
    std::unique_lock lock(d->mutex);
    d->joinEndedThreads(lock);
}

bool KThreadPool::deleteTask(KRunnable* item)
{
    bool queued;
    int queueLength;
    {
        const std::lock_guard lock(d->mutex);
        queueLength = int(d->queue.size());
        const auto position = std::find(d->queue.begin(), d->queue.end(), item);
        queued = position != d->queue.end();
        if (queued)
            d->queue.erase(position);
    }
    // Only a queued item surely still exists and can be asked for its class.
    const QString className = queued ? typeName(typeid(*item))
                              : item ? QStringLiteral("UnknownType")
                                     : QString();
    KxLoggerLite::writeInfo(
        "kthreadpool",
        QStringLiteral("corvane::KThreadPool::deleteTask [%1] threadName [%2] in tasks[%3] taskSize %4")
            .arg(d->name, className, QString::number(queued), QString::number(queueLength)));
    return queued;
}

void KThreadPool::waitForTask(const KRunnable* item)
{
    std::unique_lock lock(d->mutex);
    d->workerChanged.wait(lock, [this, item] {
        return std::none_of(d->threads.begin(), d->threads.end(),
                            [item](const KNameThread* thread) { return thread->item == item; });
    });
}

void KThreadPool::waitForDone()
{
    const std::lock_guard draining(d->draining);
    std::unique_lock lock(d->mutex);
    const Items dropped = d->stop();
    lock.unlock();
    drop(dropped);
    lock.lock();

    const auto allEnded = [this] { return d->threads.empty(); };
    if (d->waitMilliseconds > 0 &&
        !d->workerChanged.wait_for(lock, std::chrono::milliseconds(d->waitMilliseconds), allEnded)) {
        const int running = threadCount();
        lock.unlock();
        KxLoggerLite::writeInfo("kthreadpool",
                                QStringLiteral("[%1] waits for running tasks: %2").arg(d->name).arg(running));
        lock.lock();
    }
    d->workerChanged.wait(lock, allEnded);
    d->joinEndedThreads(lock);
    d->stopping = d->deletesItself;
}

void KThreadPool::asyncStopAndAutoDelete()
{
    Items dropped;
    {
        const std::lock_guard lock(d->mutex);
        dropped = d->stop();
        d->deletesItself = true;
    }
    drop(dropped);
    // In the pool's own thread: the calling one may have no timers.
    QMetaObject::invokeMethod(this, &KThreadPool::checkThreadFinished, Qt::QueuedConnection);
}

void KThreadPool::checkThreadFinished()
{
    const int interval = d->waitMilliseconds >= 1 ? d->waitMilliseconds : DefaultPollInterval;
    QTimer::singleShot(interval, this, &KThreadPool::onCheckThreadFinished);
}

void KThreadPool::onCheckThreadFinished()
{
    const std::lock_guard lock(d->mutex);
    if (threadCount() > 0)
        checkThreadFinished();
    else
        deleteLater();
}

bool KThreadPool::hasTasks() const
{
    const std::lock_guard lock(d->mutex);
    return !d->queue.empty();
}

bool KThreadPool::isIdle() const
{
    const std::lock_guard lock(d->mutex);
    return d->queue.empty() && d->idleCount == threadCount();
}

int KThreadPool::activeThreadCount() const
{
    const std::lock_guard lock(d->mutex);
    return threadCount() - d->idleCount;
}

// The caller holds the mutex.
int KThreadPool::threadCount() const
{
    return int(d->threads.size());
}

} // namespace corvane

#include "moc_KThreadPool.cpp"
