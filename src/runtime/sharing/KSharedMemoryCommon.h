#pragma once

#include "runtime/sharing/KSharedMemoryWrapper.h"

class IKProcessLockInstance;

// Shared memory with a length header of 4 bytes, and a lock for those who write to it. Sizes and data() leave
// the header out. Who reads never finds half of a locked write whose process was killed.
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

    // Writes at an offset into the data, alone among those who write like this; at -1 it goes on where the
    // last access ended. False when the lock wasn't to be had in that time or not everything fits.
    bool writeLocked(const void* data, int length, int offset, int milliseconds);

private:
    void completeWrite();
    IKProcessLockInstance& lock();

    std::unique_ptr<IKProcessLockInstance> m_lock; // leaves a file behind: made when it is needed
};
