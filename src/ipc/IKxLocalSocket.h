#pragma once

#include "ipc/LocalSocketState.h"

#include <QtGlobal>

// One end of a named pipe between two processes of a user.
class IKxLocalSocket
{
public:
    enum OpenMode : quint32 { Read = 1, Write = 2, ReadWrite = 3 };

    // The size of the largest message that write() accepts, in bytes.
    static constexpr quint32 LargestMessage = 0x40000;
    // The maximum number of pending messages.
    static constexpr quint32 LargestQueue = 1024;

    virtual ~IKxLocalSocket() = default;

    virtual void connectToServer(const wchar_t* pipeName, quint32 openMode) = 0;
    virtual void disconnectFromServer() = 0;
    virtual void init() = 0;
    virtual void term() = 0;
    virtual LocalSocketState state() const = 0;
    // Always returns true.
    virtual bool isValid() const = 0;
    // Returns `size`, or -1 if the message is rejected and nothing is sent.
    virtual int write(const char* data, quint32 size) = 0;
    // Waits until all messages have been written. Returns false if some are still pending after the time, or
    // will never be sent.
    virtual bool waitForBytesWritten(quint32 milliseconds) = 0;
};
