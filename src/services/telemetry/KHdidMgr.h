#pragma once

#include "platform/HardwareIdentity.h"
#include "services/telemetry/DeviceIdentifier.h"

#include <QString>

#include <future>
#include <memory>
#include <mutex>

class IKProcessLockInstance;

// Provides one version of the device ID. The ID is stored in the settings and checked once a day in the
// background, by one process of the user. Exists until the process ends. Thread-safe.
class CORVANE_EXPORT KHdidMgr
{
public:
    explicit KHdidMgr(HdidGeneration generation,
                      const platform::HardwareIdentity& hardware = platform::HardwareIdentity());

    // Returns the process's instance for the version. Use it unless the hardware is another machine's.
    static KHdidMgr& shared(HdidGeneration generation);

    // Returns the ID, or an empty string if there is none. If it isn't stored yet, waits up to the given time
    // for other processes, and then up to the same time until the ID is created.
    QString query(int milliseconds);

private:
    QString stored() const;
    std::shared_future<void> startRefresh(std::shared_ptr<IKProcessLockInstance> processLock);

    const HdidGeneration m_generation;
    const platform::HardwareIdentity m_hardware;
    std::mutex m_mutex;
    std::shared_future<void> m_refresh; // the current check, or the last one
};
