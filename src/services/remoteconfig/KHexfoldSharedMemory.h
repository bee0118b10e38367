#pragma once

#include "runtime/sharing/KSharedMemoryWrapper.h"

class KSystemMutexImpl;

// The memory of one project's shared data, and the lock of who writes it. Larger than all that it may hold,
// so that it never grows.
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

    // Null when there is no memory of this size.
    const char* attachedConstData();
    bool isWritable() { return attachedConstData(); }
    // All or nothing, for who holds the lock.
    void writeAll(const QByteArray& bytes, int offset);

private:
    const std::unique_ptr<KSystemMutexImpl> m_lock;
    bool m_isUsable = false;
};
