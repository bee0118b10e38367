#pragma once

#include "platform/Export.h"
#include "web/engine/host/ScriptValues.h"

class WarShmBuffer;

// Lists of values as messages between processes. Numbers, texts, arrays and JSON objects travel by their
// content, everything else as a reference that only its own process can follow.

// False when the buffer had no room.
CORVANE_EXPORT bool writeRequest(const KJSVariantList& values, WarShmBuffer& buffer);
// Appends what came. False for a message that is damaged; then nothing is appended.
CORVANE_EXPORT bool readReply(WarShmBuffer& buffer, KJSVariantList& values);
