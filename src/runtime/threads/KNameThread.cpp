#include "runtime/threads/KNameThread.h"

namespace corvane {

KNameThread::KNameThread(std::function<bool(KNameThread&)> work)
    : m_work(std::move(work))
{}

void KNameThread::run()
{
    if (m_work(*this))
        Q_EMIT signalThreadFinished();
}

} // namespace corvane

#include "moc_KNameThread.cpp"
