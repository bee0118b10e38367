#pragma once

#include <QString>

namespace platform {

// Returns whether the string is an IPv4 or IPv6 address.
bool isIpAddress(const QString& text);

} // namespace platform
