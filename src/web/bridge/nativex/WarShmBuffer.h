#pragma once

#include "platform/Export.h"
#include "platform/kbase/xo_comptr.h"

#include <vector>

// Where messages to another process are written and those that came from it are read.
class CORVANE_EXPORT WarShmBuffer
{
public:
    virtual ~WarShmBuffer();

    // The message that came, null when there is none. It is the other process's memory, which may change.
    virtual const char* readBuffer(quint32* length) = 0;
    // Room for a message of that length, null when there is none to be had.
    virtual char* writeBuffer(quint32 length) = 0;

    // What went out as a mere number with the last message. The other side may name these objects until the
    // next one is written.
    std::vector<kbase::xo_comptr<IUnknown>> sentObjects;
};
