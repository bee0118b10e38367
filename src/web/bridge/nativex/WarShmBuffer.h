#pragma once

#include "web/engine/KJSVariant.h"

// The memory for messages to and from another process.
class CORVANE_EXPORT WarShmBuffer
{
public:
    virtual ~WarShmBuffer();

    // Returns the received message, or null if there is none. The other process can change its memory at any
    // time.
    virtual const char* readBuffer(quint32* length) = 0;
    // Returns memory for a message of that length, or null if there isn't enough.
    virtual char* writeBuffer(quint32 length) = 0;

    // The values that the last message refers to. They are kept until the reply has been read, because it
    // may refer to them, too.
    KJSVariantList sentReferences;
};
