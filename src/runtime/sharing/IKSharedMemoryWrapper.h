#pragma once

#include "platform/Export.h"

#include <QByteArray>
#include <QString>

// Memory by name that processes share, with the length of its data in front.
class CORVANE_EXPORT IKSharedMemoryWrapper
{
public:
    enum AccessMode { ReadOnly = 0, ReadWrite = 1 };

    virtual ~IKSharedMemoryWrapper();

    virtual void setKey(const QString& name) = 0;
    virtual QString key() const = 0;
    // The same name.
    virtual void setNativeKey(const QString& name) = 0;
    virtual QString nativeKey() const = 0;

    // Makes the memory, or opens it when it exists.
    virtual bool create(int size, int accessMode) = 0;
    virtual int size() const = 0;
    virtual bool attach(int accessMode) = 0;
    virtual bool isAttached() const = 0;
    virtual bool detach() = 0;

    // Null when the memory isn't attached, or for data() in read-only mode.
    virtual void* data() = 0;
    virtual const void* constData() = 0;

    // Always 0 and empty; failures are told by the results.
    virtual int error() const = 0;
    virtual QString errorString() const = 0;

    virtual int headerSize() const = 0;
    // -1 when unknown.
    virtual int dataSize() const = 0;
    virtual bool setDataSize(int size) = 0;

    // An offset counts from the beginning, header included; -1 goes on where the last access ended. What goes
    // beyond the end of the memory is left off.
    virtual QByteArray read(int length, int offset) = 0;
    virtual int read(void* buffer, int length, int offset) = 0;
    virtual int write(const void* data, int length, int offset) = 0;

    // Keeps the memory in a file, for data that is too large for the main memory. Said before create and
    // attach.
    virtual void setBackedByFile(bool backedByFile) = 0;
};
