#pragma once

#include "platform/Export.h"

#include <QByteArray>
#include <QString>

// Named memory that processes share. The length of the data is stored before the data.
class CORVANE_EXPORT IKSharedMemoryWrapper
{
public:
    enum AccessMode { ReadOnly = 0, ReadWrite = 1 };

    virtual ~IKSharedMemoryWrapper();

    virtual void setKey(const QString& name) = 0;
    virtual QString key() const = 0;
    // Sets the name, like setKey().
    virtual void setNativeKey(const QString& name) = 0;
    virtual QString nativeKey() const = 0;

    // Creates the memory, or opens it if it exists. Returns false if that fails.
    virtual bool create(int size, int accessMode) = 0;
    virtual int size() const = 0;
    virtual bool attach(int accessMode) = 0;
    virtual bool isAttached() const = 0;
    virtual bool detach() = 0;

    // Returns the memory for writing, or null if it isn't attached or is read-only.
    virtual void* data() = 0;
    // Returns the memory for reading, or null if it isn't attached.
    virtual const void* constData() = 0;

    // Always returns 0. The functions' results report errors.
    virtual int error() const = 0;
    virtual QString errorString() const = 0;

    virtual int headerSize() const = 0;
    // Returns the length of the data, or -1 if it is unknown.
    virtual int dataSize() const = 0;
    virtual bool setDataSize(int size) = 0;

    // Reads data. `offset` begins at the header; -1 continues after the last access. If the range exceeds the
    // memory, the result is shorter.
    virtual QByteArray read(int length, int offset) = 0;
    virtual int read(void* buffer, int length, int offset) = 0;
    virtual int write(const void* data, int length, int offset) = 0;

    // Stores the memory in a file, for data that is too large for the main memory. Call before create() and
    // attach().
    virtual void setBackedByFile(bool backedByFile) = 0;
};
