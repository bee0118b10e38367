#include "runtime/threads/KNameThread.h"

#include "runtime/threads/ThreadsAtEnd.h"

#include <QScopedValueRollback>

namespace corvane {

KNameThread::KNameThread(std::function<bool(KNameThread&)> work)
    : m_work(std::move(work))
{}

void KNameThread::run()
{
    // If a function calls exit(), C++ destroys this object before all static ones.
    struct FirstAtExit
    {
        bool isInFunction = false;
        ~FirstAtExit()
        {
            if (isInFunction)
                endThreads();
        }
    };
    static thread_local FirstAtExit first;
    // Only exit() doesn't leave this scope. A thread that is terminated does, and ends alone.
    const QScopedValueRollback<bool> running(first.isInFunction, true);
    if (m_work(*this))
        Q_EMIT signalThreadFinished();
}

} // namespace corvane

#include "moc_KNameThread.cpp"
