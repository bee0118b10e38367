#pragma once

#include "web/engine/KJSVariant.h"

// Where messages to another process are written and those that came from it are read.
class CORVANE_EXPORT WarShmBuffer
{
public:
    virtual ~WarShmBuffer();

    // The message that came, null when there is none. It is the other process's memory, which may change.
    virtual const char* readBuffer(quint32* length) = 0;
    // Room for a message of that length, null when there is none to be had.
    virtual char* writeBuffer(quint32 length) = 0;

    // What the last message only refers to. It is there until the answer has been read, which may refer to
    // it, too.
    KJSVariantList sentReferences;
};
