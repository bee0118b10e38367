#include "web/bridge/dispatch/PageRequestQueue.h"

#include "web/bridge/dispatch/PageHttpAccess.h"
#include "web/bridge/dispatch/PageLimits.h"

namespace corvane {

void PageRequestQueue::add(int size, std::function<PageHttpAccess*()> send)
{
    m_size += size;
    m_waiting.push_back({size, std::move(send)});
    sendNext();
}

bool PageRequestQueue::isFull() const
{
    return m_waiting.size() >= limits::MostWaitingRequests || m_size >= limits::LongestRequests;
}

void PageRequestQueue::sendNext()
{
    if (m_waiting.empty() || m_sentCount >= limits::MostRequestsAtOnce)
        return;
    const auto [size, send] = std::move(m_waiting.front());
    m_waiting.pop_front();
    ++m_sentCount;
    connect(send(), &QObject::destroyed, this, [this, size = size] {
        m_size -= size;
        --m_sentCount;
        sendNext();
    });
}

} // namespace corvane
