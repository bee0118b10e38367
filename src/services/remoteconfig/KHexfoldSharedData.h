#pragma once

#include "services/remoteconfig/KHexfoldSharedMemory.h"
#include "services/remoteconfig/KIHexfoldSharedData.h"

#include <mutex>

// Without memory there are no ids and the mode is 0. From any thread.
class CORVANE_EXPORT KHexfoldSharedData final : public KIHexfoldSharedData
{
public:
    // The suffix is the project's id.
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
