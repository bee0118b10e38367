#pragma once

#include "platform/Export.h"

#include <string>

namespace apache::thrift {
class TBase;
}

// The message as the bytes of Thrift's binary protocol; nothing for null. Thrift's exceptions come through.
// Found by its name from libcorvane.so, which doesn't load Thrift before it has something to say.
extern "C" CORVANE_EXPORT std::string serializeThriftArg(const apache::thrift::TBase* message);

// The way back. False when the bytes aren't such a message; it holds then what was read before.
CORVANE_EXPORT bool readThriftArg(const std::string& bytes, apache::thrift::TBase& message);
