#pragma once

#include "platform/Export.h"
#include "web/engine/host/ScriptValues.h"

class WarShmBuffer;

// Writes the values as a message for another process. Numbers, strings, arrays and JSON objects are copied;
// other values are sent as references that only this process can resolve. Returns false if the buffer has
// no room.
CORVANE_EXPORT bool writeRequest(const KJSVariantList& values, WarShmBuffer& buffer);
// Reads a message and appends its values. If the message is damaged, returns false and leaves `values`
// unchanged.
CORVANE_EXPORT bool readReply(WarShmBuffer& buffer, KJSVariantList& values);
