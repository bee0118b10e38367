#pragma once

#include "StartNotices.h"

#include "services/security/sandbox/SandboxInterface.h"

#include <atomic>
#include <set>
#include <string>

// The sandbox of this process. Used by the library and by the functions that start programs.
class SandboxManager final : public ISandboxManager
{
public:
    // Returns the object, which exists until the process ends.
    static SandboxManager& instance();

    bool install(const SandboxExecArgs& arguments);

    // Returns whether the program may be started. If not, notifies the broker. If this process can't find the
    // program at `path`, `file` must be another path to it. Can be called in a forked child.
    bool mayStart(unsigned function, const char* path, const void* caller, const char* file = nullptr);

    void setBrokerEnabled(bool isEnabled) override;
    platform::KernelHandle messageEvent() override { return m_notices.handle(); }
    SandboxMessage* takeMessage() override;
    void releaseMessage(SandboxMessage* message) override;
    bool destructionOk() override;

private:
    // Not changed any more when programs can be started.
    std::set<std::string, std::less<>> m_forbidden;
    std::set<std::string, std::less<>> m_unchecked;
    bool m_isChecking = false;
    bool m_isInstalled = false;

    std::atomic<bool> m_hasBroker{false};
    StartNotices m_notices;
};
