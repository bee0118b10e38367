#pragma once

#include "runtime/sharing/KSharedMemoryWrapper.h"

class KSystemMutexImpl;

// The shared memory of one project's state, and the lock for writing it. It has the largest size that can be
// needed, so it never grows.
class KHexfoldSharedMemory : public KSharedMemoryWrapper
{
public:
    static constexpr int HeadSize = 8;
    static constexpr int MostBytes = 0x80000;

    explicit KHexfoldSharedMemory(const QString& suffix);
    ~KHexfoldSharedMemory() override;

    bool isLocked() const;
    bool lock(int milliseconds);
    void unlock();

    // Returns null if there is no memory of this size.
    const char* attachedConstData();
    bool isWritable() { return attachedConstData(); }
    // Writes `bytes` completely, or nothing if they don't fit. Call while you hold the lock.
    void writeAll(const QByteArray& bytes, int offset);

private:
    const std::unique_ptr<KSystemMutexImpl> m_lock;
    bool m_isUsable = false;
};
