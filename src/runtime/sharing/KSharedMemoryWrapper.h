#pragma once

#include "runtime/sharing/IKSharedMemoryWrapper.h"

#include <memory>

namespace platform {
class SharedMemory;
}

// Shared memory with a length header of 0, 1, 2, 4 or 8 bytes. Used from one thread. Memory that one object
// both made and attached to exists until its process ends, so that it can be handed over by name.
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

    // The caller holds the memory from now on.
    virtual std::unique_ptr<platform::SharedMemory> takeHandle();
    virtual void unmapFullView();
    virtual void closeHandle();
    // The system's number of the last failure.
    virtual int lastError() const;

protected:
    // As write, but all or nothing even when this process is killed meanwhile. The caller keeps other writers
    // out.
    int writeWhole(const void* data, int length, int offset);
    // Null while not attached.
    platform::SharedMemory* memory() const;

private:
    // How much of the wanted range lies within the memory; 0 for none.
    int available(int length, int offset) const;
    template<typename Write>
    int writeWith(Write write, int length, int offset);
    const void* fullView();
    int failed();

    struct Private;
    std::unique_ptr<Private> d;
};
