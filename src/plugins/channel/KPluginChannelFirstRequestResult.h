#pragma once

#include "platform/Export.h"

#include <memory>
#include <optional>

namespace platform {
class SharedMemory;
}

// Tells programs that don't ask the channel's servers themselves how the first request of those that do has
// ended. Known as long as the program runs that told it.
class CORVANE_EXPORT KPluginChannelFirstRequestResult
{
public:
    KPluginChannelFirstRequestResult();
    ~KPluginChannelFirstRequestResult();

    bool writeResultToSharedMemory(bool result);
    // Nothing while nobody has told.
    static std::optional<bool> readResultSharedMemory();

private:
    std::unique_ptr<platform::SharedMemory> m_memory;
};
