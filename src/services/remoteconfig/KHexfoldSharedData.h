#pragma once

#include "services/remoteconfig/KHexfoldSharedMemory.h"
#include "services/remoteconfig/KIHexfoldSharedData.h"

#include <mutex>

// The library's implementation of KIHexfoldSharedData. If the shared memory can't be created, there are no
// IDs and the mode is 0. Thread-safe.
class CORVANE_EXPORT KHexfoldSharedData final : public KIHexfoldSharedData
{
public:
    // `suffix` is the project's ID.
    explicit KHexfoldSharedData(const QString& suffix);
    ~KHexfoldSharedData() override;

    bool isLocked() override;
    bool lock(int timeoutMs) override;
    void unlock() override;
    void setUpdateIds(int mode, const QStringList& ids) override;
    QStringList updateIds() override;
    void setMode(int mode) override;
    int mode() override;

private:
    const std::unique_ptr<KHexfoldSharedMemory> m_memory;
    std::mutex m_mutex;
};
