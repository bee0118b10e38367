#pragma once

#include "platform/KernelEvent.h"
#include "services/security/sandbox/SandboxReports.h"

#include <memory>
#include <mutex>

namespace corvane {

// Takes the sandbox's messages on a thread of its own. That thread may outlive whoever stops it, so both
// share this object; what it reports goes through the thread pool, whose work the application object waits
// for.
class SandboxBroker : public std::enable_shared_from_this<SandboxBroker>
{
public:
    explicit SandboxBroker(ISandboxManager& manager);

    // False when the system has no thread left.
    bool start();
    // Waits for the thread so long at most. Afterwards nothing is reported any more.
    void stop(int milliseconds);

private:
    void work();
    void post(const QString& event, const SandboxReports::Values& values, KDcProbability probability);

    ISandboxManager& m_manager;
    SandboxReports m_reports;
    std::mutex m_mutex;
    bool m_isOver = false; // nobody takes reports any more
    platform::KernelEvent m_isStopping{platform::KernelEvent::Reset::Manual};
    platform::KernelEvent m_hasEnded{platform::KernelEvent::Reset::Manual};
};

} // namespace corvane
