#include "runtime/threads/ThreadsAtEnd.h"

#include "platform/download/NetworkLibrary.h"
#include "platform/krt/krt.h"
#include "runtime/KxLoggerLite.h"
#include "runtime/threads/KMainApartment.h"
#include "runtime/threads/KNameThread.h"
#include "runtime/threads/KThreadPool.h"
#include "runtime/threads/PostedCalls.h"

#include <QCoreApplication>
#include <QElapsedTimer>
#include <QThread>

#include <algorithm>
#include <atomic>
#include <cstdio>
#include <cstdlib>

#include <unistd.h>

namespace corvane {

namespace {

constexpr int MillisecondsBetweenCalls = 10;
constexpr int LongWait = 1000;
// No window is being destroyed any more.
constexpr int WaitBeforeCallsAtEnd = 100;

std::atomic<ProgramStage> stage{ProgramStage::Running};
std::atomic<bool> hasGivenUp{false}; // since the program has begun to end
std::atomic<bool> hasLeftThreads{false};
std::atomic<pid_t> process{0}; // the process that has the threads

bool isGuiThread()
{
    const QCoreApplication* const application = QCoreApplication::instance();
    return application && application->thread() == QThread::currentThread();
}

bool isEnding()
{
    if (stage == ProgramStage::HasQuit)
        return isGuiThread() && QThread::currentThread()->loopLevel() == 0;
    return stage != ProgramStage::Running;
}

// Returns whether this process is a copy of the one with the threads, and has none of them.
bool isForkedChild()
{
    return process != 0 && process != ::getpid();
}

// A thread that was left running may be writing to the stream, which it then has locked.
void flushFreeStream(std::FILE* stream)
{
    if (::ftrylockfile(stream) != 0)
        return;
    ::fflush_unlocked(stream);
    ::funlockfile(stream);
}

void endWithoutThreads(int status, void*)
{
    if (!hasLeftThreads)
        return;
    if (!isForkedChild())
        krt::clear(); // calls the functions that were registered for the exit
    flushFreeStream(stdout);
    flushFreeStream(stderr);
    ::_exit(status);
}

void leaveThreads()
{
    hasGivenUp = true;
    // Called before static objects are destroyed, which the threads may use.
    if (::on_exit(endWithoutThreads, nullptr) == 0)
        hasLeftThreads = true;
}

} // namespace

void endThreads()
{
    if (isForkedChild())
        return leaveThreads();
    // The application object may still exist, and functions may wait for posted calls.
    setProgramStage(ProgramStage::Ending);
    // Ended first, because functions may wait for responses.
    if (platform::network::createExchange.isLoaded() || platform::network::createTransfer.isLoaded())
        platform::network::endRequests();
    auto* const ownThread = qobject_cast<KNameThread*>(QThread::currentThread());
    if (ownThread)
        ownThread->waitForOthers();
    KThreadPool& pool = *KThreadPool::globalInstance();
    pool.waitForDone();
    stopBackgroundApartments();
    // The last functions may have started others.
    pool.waitForDone();
    // If a function of a pool has called exit(), the other threads still use static objects.
    if (ownThread)
        return leaveThreads();
    setProgramStage(ProgramStage::Exiting);
}

void setProgramStage(ProgramStage newStage)
{
    if (stage == ProgramStage::Exiting)
        return;
    stage = newStage;
    if (newStage == ProgramStage::Running || newStage == ProgramStage::HasQuit)
        hasGivenUp = false;
}

bool awaitThreads(const std::function<bool(int)>& haveFinished, const char* who, int limit)
{
    QElapsedTimer waited;
    waited.start();
    bool isReported = false;
    int interval = MillisecondsBetweenCalls;
    while (!haveFinished(interval)) {
        if (isGuiThread() && stage != ProgramStage::Exiting) {
            QObject* const receiver = receiverOfBlockingCall();
            // A function that has waited for one call often waits for another one next.
            interval = receiver ? 1 : MillisecondsBetweenCalls;
            if (waited.hasExpired(stage == ProgramStage::Ending ? WaitBeforeCallsAtEnd : LongWait))
                runPostedCalls(nullptr);
            else if (receiver)
                runPostedCalls(receiver);
        }
        if (waited.hasExpired(LongWait) && !std::exchange(isReported, true))
            KxLoggerLite::writeWarning("threads", QString("%1: a function takes long to finish").arg(who));
        if (limit > 0 && isEnding() && waited.hasExpired(hasGivenUp ? std::min(limit, LongWait) : limit)) {
            leaveThreads();
            return false;
        }
    }
    return true;
}

void awaitThreadsAtEnd(std::function<bool(int)> haveFinished, const char* who, int limit)
{
    krt::KAtExit::registerAtExit([haveFinished = std::move(haveFinished), who, limit] {
        setProgramStage(ProgramStage::Ending);
        awaitThreads(haveFinished, who, limit);
    });
}

void endThreadsAtExit()
{
    noteOwnThreads();
    static const bool isRegistered = std::atexit(endThreads) == 0;
    Q_UNUSED(isRegistered)
    // Functions use static objects that were created later than any registration. C++ destroys the objects of
    // the thread that calls exit() before all of them.
    struct FirstAtExit
    {
        ~FirstAtExit() { endThreads(); }
    };
    if (::gettid() == ::getpid()) {
        static thread_local const FirstAtExit ofThisThread;
        Q_UNUSED(ofThisThread)
    }
}

void noteOwnThreads()
{
    process = ::getpid();
}

bool areThreadsLeft()
{
    return hasLeftThreads;
}

} // namespace corvane
