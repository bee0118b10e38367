#include "runtime/threads/KNameThread.h"

#include "runtime/threads/KThreadPool.h"

namespace corvane {

KNameThread::KNameThread(KThreadPool* pool)
    : m_pool(pool)
{}

void KNameThread::run()
{
    if (m_pool->work(*this))
        Q_EMIT signalThreadFinished();
}

} // namespace corvane

#include "moc_KNameThread.cpp"
