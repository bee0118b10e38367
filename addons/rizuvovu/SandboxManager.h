#pragma once

#include "StartNotices.h"

#include "services/security/sandbox/SandboxInterface.h"

#include <atomic>
#include <set>
#include <string>

// The sandbox of this process, for the library and for the functions that start programs.
class SandboxManager final : public ISandboxManager
{
public:
    // Stays to the end of the process.
    static SandboxManager& instance();

    bool install(const SandboxExecArgs& arguments);

    // For whoever starts a program, also in a forked child. Tells the broker when it mustn't.
    bool mayStart(unsigned function, const char* path, const void* caller);

    void setBrokerEnabled(bool isEnabled) override;
    platform::KernelHandle messageEvent() override { return m_notices.handle(); }
    SandboxMessage* takeMessage() override;
    void releaseMessage(SandboxMessage* message) override;
    bool destructionOk() override;

private:
    // Only read once programs can start.
    std::set<std::string, std::less<>> m_forbidden;
    std::set<std::string, std::less<>> m_unchecked;
    bool m_isChecking = false;
    bool m_isInstalled = false;

    std::atomic<bool> m_hasBroker{false};
    StartNotices m_notices;
};
