#include "runtime/threads/KNameThread.h"

#include "runtime/threads/ThreadsAtEnd.h"

namespace corvane {

KNameThread::KNameThread(std::function<bool(KNameThread&)> work)
    : m_work(std::move(work))
{}

void KNameThread::run()
{
    // If a function calls exit(), C++ destroys this object before all static ones.
    struct FirstAtExit
    {
        bool isInFunction = true;
        ~FirstAtExit()
        {
            if (isInFunction)
                endThreads();
        }
    };
    static thread_local FirstAtExit first;
    const bool wasIdle = m_work(*this);
    first.isInFunction = false;
    if (wasIdle)
        Q_EMIT signalThreadFinished();
}

} // namespace corvane

#include "moc_KNameThread.cpp"
