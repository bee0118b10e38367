#pragma once

#include "platform/Export.h"

#include <memory>
#include <optional>

namespace platform {
class SharedMemory;
}

// Shares the result of a program's first request to the channel's servers with programs that don't send
// requests themselves. The result is available while the program that wrote it is running.
class CORVANE_EXPORT KPluginChannelFirstRequestResult
{
public:
    KPluginChannelFirstRequestResult();
    ~KPluginChannelFirstRequestResult();

    bool writeResultToSharedMemory(bool result);
    // Returns the result, or nothing if no running program has written one.
    static std::optional<bool> readResultSharedMemory();

private:
    std::unique_ptr<platform::SharedMemory> m_memory;
};
