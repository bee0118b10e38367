#pragma once

#include "platform/Export.h"

#include <string>

namespace apache::thrift {
class TBase;
}

// Returns the message in Thrift's binary protocol, or an empty string if it is null. Throws Thrift's
// exceptions. libcorvane.so finds this function by name, because it only loads Thrift when necessary.
extern "C" CORVANE_EXPORT std::string serializeThriftArg(const apache::thrift::TBase* message);

// Reads a message from `bytes`. If they aren't valid, returns false, and `message` has the values that were
// read before the error.
CORVANE_EXPORT bool readThriftArg(const std::string& bytes, apache::thrift::TBase& message);
