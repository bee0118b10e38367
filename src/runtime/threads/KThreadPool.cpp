#include "runtime/threads/KThreadPool.h"

#include "platform/krt/krt.h"
#include "runtime/KxLoggerLite.h"
#include "runtime/TypeName.h"
#include "runtime/threads/KNameThread.h"
#include "runtime/threads/ThreadsAtEnd.h"

#include <QTimer>

#include <algorithm>
#include <chrono>
#include <condition_variable>
#include <deque>
#include <functional>
#include <mutex>

namespace corvane {

namespace {

using Clock = std::chrono::steady_clock;

constexpr auto ExpiryTimeout = std::chrono::seconds(30);
constexpr int DefaultPollInterval = 200;

} // namespace

struct KThreadPool::Private
{
    int maximumThreadCount;
    int keepAliveCount;
    QString name;
    int waitMilliseconds;

    // Guards all members below.
    mutable std::mutex mutex;
    std::condition_variable workArrived;   // for idle threads
    std::condition_variable workerChanged; // a thread has finished an item or has ended
    std::deque<KRunnable*> queue;
    std::vector<KNameThread*> threads;
    std::vector<KNameThread*> endedThreads; // take no more work, and must still be joined
    int idleCount = 0;
    int sleepingCount = 0;
    bool isWaking = false; // a thread is being woken, which wakes the next one if there is more work
    int drainCount = 0;
    bool deletesItself = false;

    bool isStopping() const { return drainCount > 0 || deletesItself; }
    bool wakeWorker();
    void stop(std::unique_lock<std::mutex>& lock);
    int longestWait() const { return waitMilliseconds > 0 ? LongestWait : 0; } // see awaitThreads()
    void await(const std::function<bool()>& isDone, int limit);
    void drain(int limit);
    bool work(KNameThread& worker);
    KRunnable* nextItem(std::unique_lock<std::mutex>& lock);
    void joinEndedThreads(std::unique_lock<std::mutex>& lock);
};

KThreadPool::KThreadPool(int maximumThreadCount, int keepAliveCount, const QString& name,
                         int waitMilliseconds, QObject* parent)
    : QObject(parent)
    , d(std::make_shared<Private>())
{
    d->maximumThreadCount = std::max(maximumThreadCount, 1);
    d->keepAliveCount = std::min(keepAliveCount, d->maximumThreadCount);
    d->name = name;
    d->waitMilliseconds = waitMilliseconds;
}

KThreadPool::~KThreadPool()
{
    d->drain(d->longestWait());
    const std::lock_guard lock(d->mutex);
    // A thread that was left running ends after its item.
    d->deletesItself = true;
}

KThreadPool* KThreadPool::globalInstance()
{
    static KThreadPool pool(QThread::idealThreadCount(), 1, QStringLiteral("global"),
                            krt::isVldTurnedOn() ? 0 : 200);
    static const bool areThreadsEnded = (endThreadsAtExit(), true);
    Q_UNUSED(areThreadsEnded)
    return &pool;
}

bool KThreadPool::start(KRunnable* item)
{
    std::unique_lock lock(d->mutex);
    if (d->isStopping() || !item)
        return false;
    d->queue.push_back(item);
    if (int(d->queue.size()) > d->idleCount && int(d->threads.size()) < d->maximumThreadCount) {
        auto* thread = new KNameThread([d = d](KNameThread& worker) { return d->work(worker); },
                                       [d = d] { d->drain(LongestWait); });
        thread->setObjectName(d->name);
        noteOwnThreads();
        connect(thread, &KNameThread::signalThreadFinished, this, &KThreadPool::onThreadFinished);
        thread->start();
        if (thread->isRunning()) {
            d->threads.push_back(thread);
            ++d->idleCount;
        } else {
            delete thread;
        }
    }
    if (d->threads.empty()) {
        // The system can't create more threads.
        d->queue.pop_back();
        return false;
    }
    const bool isWoken = d->wakeWorker();
    lock.unlock();
    if (isWoken)
        d->workArrived.notify_one();
    return true;
}

// Returns whether the caller must notify an idle thread, preferably after releasing the mutex.
bool KThreadPool::Private::wakeWorker()
{
    const bool isNeeded = !isWaking && sleepingCount > 0 && !queue.empty();
    isWaking |= isNeeded;
    return isNeeded;
}

// Runs until the thread ends. Returns whether it ends because there was nothing to do.
bool KThreadPool::Private::work(KNameThread& worker)
{
    std::unique_lock lock(mutex);
    while (KRunnable* item = nextItem(lock)) {
        --idleCount;
        worker.item = item;
        const bool isWoken = wakeWorker();
        lock.unlock();
        if (isWoken)
            workArrived.notify_one();

        // Determined before the run, because the item may be deleted afterwards.
        auto* const task = qobject_cast<KTask*>(item);
        const bool isDeleted = task ? task->canAutoDelete() : item->autoDelete();
        if (task)
            task->m_function();
        else
            item->run();
        if (isDeleted)
            delete item;

        lock.lock();
        worker.item = nullptr;
        ++idleCount;
        workerChanged.notify_all();
    }

    // From now on, the thread isn't idle or alive, so new work gets a new thread.
    --idleCount;
    threads.erase(std::find(threads.begin(), threads.end(), &worker));
    endedThreads.push_back(&worker);
    workerChanged.notify_all();
    return !isStopping();
}

// Waits for work. Returns null if the thread must end.
KRunnable* KThreadPool::Private::nextItem(std::unique_lock<std::mutex>& lock)
{
    if (queue.empty() && !isStopping()) {
        // Set once, so that waking an idle thread without work doesn't extend its life.
        const auto deadline = Clock::now() + ExpiryTimeout;
        bool isExpired = false;
        while (queue.empty() && !isStopping()) {
            const bool isSpare = int(threads.size()) > keepAliveCount;
            if (isSpare && isExpired)
                return nullptr;
            ++sleepingCount;
            if (isSpare)
                isExpired = workArrived.wait_until(lock, deadline) == std::cv_status::timeout;
            else
                workArrived.wait(lock);
            --sleepingCount;
            isWaking = false;
        }
    }
    if (isStopping())
        return nullptr;
    KRunnable* item = queue.front();
    queue.pop_front();
    return item;
}

// Wakes all threads and drops the items that won't be run. The caller has marked the pool as stopping.
void KThreadPool::Private::stop(std::unique_lock<std::mutex>& lock)
{
    const std::vector<KRunnable*> dropped(queue.begin(), queue.end());
    queue.clear();
    workArrived.notify_all();
    // Deleting an item may call functions of the pool.
    lock.unlock();
    for (KRunnable* item : dropped) {
        if (item->canAutoDelete())
            delete item;
    }
    lock.lock();
}

// Waits for a change of the threads after which isDone returns true. Locks the mutex for isDone.
void KThreadPool::Private::await(const std::function<bool()>& isDone, int limit)
{
    const auto haveFinished = [this, &isDone](int milliseconds) {
        std::unique_lock lock(mutex);
        return workerChanged.wait_for(lock, std::chrono::milliseconds(milliseconds), isDone);
    };
    awaitThreads(haveFinished, name.toUtf8().constData(), limit);
}

void KThreadPool::Private::drain(int limit)
{
    std::unique_lock lock(mutex);
    ++drainCount;
    stop(lock);
    lock.unlock();
    // A function of a pool that calls exit() doesn't wait for itself or for others that do so.
    const auto* const caller = qobject_cast<KNameThread*>(QThread::currentThread());
    const auto haveOthersEnded = [this, caller] {
        return std::all_of(threads.begin(), threads.end(), [caller](const KNameThread* thread) {
            return caller && (thread == caller || thread->isExiting);
        });
    };
    await(haveOthersEnded, limit);
    lock.lock();
    joinEndedThreads(lock);
    --drainCount;
}

// Releases the lock while it joins threads, because they may need it to end.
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
    // Only a queued item is sure to exist, so only its class can be determined.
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
    const auto isDone = [this, item] {
        return std::none_of(d->threads.begin(), d->threads.end(),
                            [item](const KNameThread* thread) { return thread->item == item; });
    };
    d->await(isDone, d->longestWait());
}

void KThreadPool::waitForDone()
{
    d->drain(d->longestWait());
}

void KThreadPool::asyncStopAndAutoDelete()
{
    std::unique_lock lock(d->mutex);
    d->deletesItself = true;
    d->stop(lock);
    lock.unlock();
    // Called on the pool's own thread, because the current one may not support timers.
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
    if (d->threads.empty())
        deleteLater();
    else
        checkThreadFinished();
}

bool KThreadPool::hasTasks() const
{
    const std::lock_guard lock(d->mutex);
    return !d->queue.empty();
}

bool KThreadPool::isIdle() const
{
    const std::lock_guard lock(d->mutex);
    return d->queue.empty() && d->idleCount == int(d->threads.size());
}

int KThreadPool::activeThreadCount() const
{
    const std::lock_guard lock(d->mutex);
    return int(d->threads.size()) - d->idleCount;
}

} // namespace corvane

#include "moc_KThreadPool.cpp"
