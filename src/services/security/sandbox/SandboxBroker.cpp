#include "services/security/sandbox/SandboxBroker.h"

#include "core/UsageEvents.h"
#include "runtime/threads/KThreadPool.h"

#include <system_error>
#include <thread>

namespace corvane {

static constexpr int LongestWait = 1000;

SandboxBroker::SandboxBroker(ISandboxManager& manager)
    : m_manager(manager)
    , m_reports([this](const QString& event, const SandboxReports::Values& values,
                       KDcProbability probability) { post(event, values, probability); })
{}

bool SandboxBroker::start()
{
    try {
        std::thread([self = shared_from_this()] { self->work(); }).detach();
    } catch (const std::system_error&) {
        return false;
    }
    return true;
}

void SandboxBroker::work()
{
    m_manager.setBrokerEnabled(true);
    for (;;) {
        // Messages that arrived before the end are still reported. New ones are disabled then.
        const bool isLast = platform::isSignalled(m_isStopping.handle(), 0);
        if (isLast)
            m_manager.setBrokerEnabled(false);
        while (SandboxMessage* const message = m_manager.takeMessage()) {
            m_reports.handle(*message);
            m_manager.releaseMessage(message);
        }
        if (isLast)
            break;
        platform::isEitherSignalled(m_manager.messageEvent(), m_isStopping.handle(), LongestWait);
    }
    m_hasEnded.set();
}

void SandboxBroker::post(const QString& event, const SandboxReports::Values& values,
                         KDcProbability probability)
{
    const std::lock_guard lock(m_mutex);
    if (!m_isOver)
        KThreadPool::globalInstance()->run([=] { postUsageEvent(event, values, probability); });
}

void SandboxBroker::stop(int milliseconds)
{
    m_isStopping.set();
    m_hasEnded.wait(milliseconds);
    {
        const std::lock_guard lock(m_mutex);
        m_isOver = true;
    }
    m_manager.setBrokerEnabled(false);
}

} // namespace corvane
