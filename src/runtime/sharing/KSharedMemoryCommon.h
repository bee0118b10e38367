#pragma once

#include "runtime/sharing/KSharedMemoryWrapper.h"

class IKProcessLockInstance;

// Shared memory with a header of 4 bytes for the length of the data, and a lock for writers. Sizes and data()
// don't include the header. If a process is killed during writeLocked(), readers never see an incomplete
// write.
class CORVANE_EXPORT KSharedMemoryCommon : public KSharedMemoryWrapper
{
public:
    explicit KSharedMemoryCommon(const QString& name);
    ~KSharedMemoryCommon() override;

    static QString createUniqueName();

    bool create(int size, int accessMode) override;
    int size() const override;
    void* data() override;
    const void* constData() override;
    using KSharedMemoryWrapper::read;
    int read(void* buffer, int length, int offset) override;

    // Locks the memory and writes data. `offset` begins after the header; -1 continues after the last access.
    // Returns false if the lock isn't available in time or the data doesn't fit.
    bool writeLocked(const void* data, int length, int offset, int milliseconds);

private:
    void completeWrite();
    IKProcessLockInstance& lock();

    std::unique_ptr<IKProcessLockInstance> m_lock; // leaves a file behind, so it is created when needed
};
