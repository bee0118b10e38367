#pragma once

#include "platform/HardwareIdentity.h"
#include "services/telemetry/DeviceIdentifier.h"

#include <QString>

#include <future>
#include <memory>
#include <mutex>

class IKProcessLockInstance;

// Hands out the machine's identifier of one generation. It is kept in the settings and looked at anew once a
// day, in the background, by one process of the user. May be used from any thread, and lives as long as the
// process.
class CORVANE_EXPORT KHdidMgr
{
public:
    explicit KHdidMgr(HdidGeneration generation,
                      const platform::HardwareIdentity& hardware = platform::HardwareIdentity());

    // Returns the process's own one of the generation. Use it unless the hardware is another machine's.
    static KHdidMgr& shared(HdidGeneration generation);

    // Waits only while there is no identifier yet, that long at most for other processes and as long again
    // for the first look. Empty when there still is none.
    QString query(int milliseconds);

private:
    QString stored() const;
    std::shared_future<void> startRefresh(std::shared_ptr<IKProcessLockInstance> processLock);

    const HdidGeneration m_generation;
    const platform::HardwareIdentity m_hardware;
    std::mutex m_mutex;
    std::shared_future<void> m_refresh; // the one that runs, or the last one
};
