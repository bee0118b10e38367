#pragma once

#include "runtime/sharing/IKSharedMemoryWrapper.h"

#include <memory>

namespace platform {
class SharedMemory;
}

// Shared memory with a header of 0, 1, 2, 4 or 8 bytes for the length of the data. Use from one thread. If
// one object both creates the memory and attaches to it, the memory exists until the process ends, so other
// processes can open it by its name.
class CORVANE_EXPORT KSharedMemoryWrapper : public IKSharedMemoryWrapper
{
public:
    explicit KSharedMemoryWrapper(int headerSize);
    ~KSharedMemoryWrapper() override;

    void setKey(const QString& name) override;
    QString key() const override;
    void setNativeKey(const QString& name) override;
    QString nativeKey() const override;

    bool create(int size, int accessMode) override;
    int size() const override;
    bool attach(int accessMode) override;
    bool isAttached() const override;
    bool detach() override;

    void* data() override;
    const void* constData() override;

    int error() const override;
    QString errorString() const override;

    int headerSize() const override;
    int dataSize() const override;
    bool setDataSize(int size) override;

    QByteArray read(int length, int offset) override;
    int read(void* buffer, int length, int offset) override;
    int write(const void* data, int length, int offset) override;

    void setBackedByFile(bool backedByFile) override;

    // Returns the memory and transfers ownership to the caller.
    virtual std::unique_ptr<platform::SharedMemory> takeHandle();
    virtual void unmapFullView();
    virtual void closeHandle();
    // Returns the system's error number for the last failure.
    virtual int lastError() const;

protected:
    // Writes all data or nothing, even if this process is killed meanwhile. Otherwise like write(). The
    // caller must prevent other writes.
    int writeWhole(const void* data, int length, int offset);
    // Returns null if the memory isn't attached.
    platform::SharedMemory* memory() const;

private:
    // Returns how many bytes of the range are in the memory.
    int available(int length, int offset) const;
    template<typename Write>
    int writeWith(Write write, int length, int offset);
    const void* fullView();
    int failed();

    struct Private;
    std::unique_ptr<Private> d;
};
