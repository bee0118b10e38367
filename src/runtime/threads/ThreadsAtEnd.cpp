#include "runtime/threads/ThreadsAtEnd.h"

#include "platform/krt/krt.h"
#include "runtime/KxLoggerLite.h"

#include <QCoreApplication>
#include <QElapsedTimer>
#include <QThread>

#include <atomic>
#include <cstdio>
#include <cstdlib>

#include <unistd.h>

namespace corvane {

namespace {

constexpr int MillisecondsBetweenCalls = 10;

std::atomic<bool> isProgramEnding{false};
std::atomic<bool> hasLeftThreads{false};

bool isGuiThread()
{
    const QCoreApplication* const application = QCoreApplication::instance();
    return application && application->thread() == QThread::currentThread();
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
    krt::clear(); // calls the functions that were registered for the exit
    flushFreeStream(stdout);
    flushFreeStream(stderr);
    ::_exit(status);
}

void leaveThreads()
{
    // Called before static objects are destroyed, which the threads may use.
    static const bool isRegistered = ::on_exit(endWithoutThreads, nullptr) == 0;
    hasLeftThreads = isRegistered;
}

} // namespace

void setProgramEnding(bool isEnding)
{
    isProgramEnding = isEnding;
}

bool awaitThreads(const std::function<bool(int)>& haveFinished, int patience, const char* who)
{
    QElapsedTimer waited;
    waited.start();
    bool isReported = false;
    while (!haveFinished(MillisecondsBetweenCalls)) {
        if (isGuiThread())
            QCoreApplication::sendPostedEvents(nullptr, QEvent::MetaCall);
        if (patience < 1 || !waited.hasExpired(patience))
            continue;
        if (!std::exchange(isReported, true))
            KxLoggerLite::writeWarning("threads", QString("%1: a function takes long to finish").arg(who));
        if (isProgramEnding) {
            leaveThreads();
            return false;
        }
    }
    return true;
}

void awaitThreadsAtEnd(std::function<bool(int)> haveFinished, int patience, const char* who)
{
    krt::KAtExit::registerAtExit([haveFinished = std::move(haveFinished), patience, who] {
        isProgramEnding = true;
        awaitThreads(haveFinished, patience, who);
    });
}

bool areThreadsLeft()
{
    return hasLeftThreads;
}

} // namespace corvane
