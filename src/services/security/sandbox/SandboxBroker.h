#pragma once

#include "platform/KernelEvent.h"
#include "services/security/sandbox/SandboxReports.h"

#include <memory>
#include <mutex>

namespace corvane {

// Receives the sandbox's messages on a separate thread. The thread can run longer than the object that stops
// it, so both share ownership of the broker. Reports are sent through the thread pool, whose tasks the
// application object waits for.
class SandboxBroker : public std::enable_shared_from_this<SandboxBroker>
{
public:
    explicit SandboxBroker(ISandboxManager& manager);

    // Returns false if the system can't create a thread.
    bool start();
    // Stops the thread and waits for it up to the given time. Nothing is reported afterwards.
    void stop(int milliseconds);

private:
    void work();
    void post(const QString& event, const SandboxReports::Values& values, KDcProbability probability);

    ISandboxManager& m_manager;
    SandboxReports m_reports;
    std::mutex m_mutex;
    bool m_isOver = false; // whether reports are dropped
    platform::KernelEvent m_isStopping{platform::KernelEvent::Reset::Manual};
    platform::KernelEvent m_hasEnded{platform::KernelEvent::Reset::Manual};
};

} // namespace corvane
