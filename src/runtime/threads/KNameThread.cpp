#include "runtime/threads/KNameThread.h"

#include "runtime/threads/ThreadsAtEnd.h"

#include <QScopedValueRollback>

namespace corvane {

KNameThread::KNameThread(std::function<bool(KNameThread&)> work, std::function<void()> waitForOthers)
    : waitForOthers(std::move(waitForOthers))
    , m_work(std::move(work))
{}

void KNameThread::run()
{
    // If a function calls exit(), C++ destroys this object before all static ones.
    struct FirstAtExit
    {
        KNameThread* thread = nullptr; // null outside its functions
        ~FirstAtExit()
        {
            if (!thread)
                return;
            thread->isExiting = true;
            endThreads();
        }
    };
    static thread_local FirstAtExit first;
    // Only exit() doesn't leave this scope. A thread that is terminated does, and ends alone.
    const QScopedValueRollback<KNameThread*> running(first.thread, this);
    if (m_work(*this))
        Q_EMIT signalThreadFinished();
}

} // namespace corvane

#include "moc_KNameThread.cpp"
