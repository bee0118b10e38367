#include "runtime/KThreadPool.h"

#include "platform/krt/krt.h"
#include "runtime/KNameThread.h"
#include "runtime/KxLoggerLite.h"
#include "runtime/TypeName.h"

#include <QTimer>

#include <chrono>
#include <condition_variable>
#include <deque>
#include <mutex>

namespace corvane {

namespace {

using namespace std::chrono_literals;

constexpr auto ExpiryTimeout = 30s;
constexpr int DefaultPollInterval = 200;

void log(const QString& text)
{
    KxLoggerLite::writeInfo(L"kthreadpool", text.toStdWString());
}

void drop(const std::deque<KRunnable*>& items)
{
    for (KRunnable* item : items) {
        if (item->canAutoDelete())
            delete item;
    }
}

} // namespace

struct KThreadPool::Private
{
    int maximumThreadCount;
    int keepAliveCount;
    QString name;
    int waitMilliseconds;

    std::mutex
        draining; // one drain at a time; taken before the mutex below, which guards everything after it
    mutable std::mutex mutex;
    std::condition_variable workAvailable;
    std::condition_variable workerChanged; // a worker has finished an item or ended
    std::deque<KRunnable*> queue;
    std::vector<KNameThread*> threads;      // those that take work
    std::vector<KNameThread*> endedThreads; // left the work loop, still to be joined
    int idleCount = 0;
    bool stopping = false;
    bool deletesItself = false;

    KRunnable* nextItem(std::unique_lock<std::mutex>& lock);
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
    const std::lock_guard lock(d->mutex);
    if (d->stopping || !item)
        return false;
    d->queue.push_back(item);
    d->workAvailable.notify_one();
    addThread();
    return true;
}

void KThreadPool::addThread()
{
    if (int(d->queue.size()) <= d->idleCount || threadCount() >= d->maximumThreadCount)
        return;
    auto* thread = new KNameThread(this);
    thread->setObjectName(d->name);
    connect(thread, &KNameThread::signalThreadFinished, this, &KThreadPool::onThreadFinished);
    d->threads.push_back(thread);
    ++d->idleCount;
    thread->start();
}

bool KThreadPool::work(KNameThread& worker)
{
    std::unique_lock lock(d->mutex);
    while (KRunnable* item = d->nextItem(lock)) {
        --d->idleCount;
        worker.item = item;
        if (!d->queue.empty())
            d->workAvailable.notify_one();
        lock.unlock();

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

        lock.lock();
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

// Waits for work; null when the worker has to leave.
KRunnable* KThreadPool::Private::nextItem(std::unique_lock<std::mutex>& lock)
{
    if (queue.empty() && !stopping) {
        // Set once, so that being woken for nothing doesn't prolong an idle worker's life.
        const auto deadline = std::chrono::steady_clock::now() + ExpiryTimeout;
        bool expired = false;
        while (queue.empty() && !stopping) {
            if (int(threads.size()) <= keepAliveCount)
                workAvailable.wait(lock);
            else if (expired)
                return nullptr;
            else
                expired = workAvailable.wait_until(lock, deadline) == std::cv_status::timeout;
        }
    }
    if (stopping)
        return nullptr;
    KRunnable* item = queue.front();
    queue.pop_front();
    return item;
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
    log(QStringLiteral("corvane::KThreadPool::deleteTask [%1] threadName [%2] in tasks[%3] taskSize %4")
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
    std::deque<KRunnable*> dropped;
    std::unique_lock lock(d->mutex);
    d->stopping = true;
    dropped.swap(d->queue);
    d->workAvailable.notify_all();
    lock.unlock();
    drop(dropped);
    lock.lock();

    const auto allEnded = [this] { return d->threads.empty(); };
    if (d->waitMilliseconds > 0 &&
        !d->workerChanged.wait_for(lock, std::chrono::milliseconds(d->waitMilliseconds), allEnded)) {
        const int running = threadCount();
        lock.unlock();
        log(QStringLiteral("[%1] waits for %2 running tasks").arg(d->name).arg(running));
        lock.lock();
    }
    d->workerChanged.wait(lock, allEnded);
    d->joinEndedThreads(lock);
    d->stopping = d->deletesItself;
}

void KThreadPool::asyncStopAndAutoDelete()
{
    std::deque<KRunnable*> dropped;
    {
        const std::lock_guard lock(d->mutex);
        d->stopping = true;
        d->deletesItself = true;
        dropped.swap(d->queue);
        d->workAvailable.notify_all();
    }
    drop(dropped);
    checkThreadFinished();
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
