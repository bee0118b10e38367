#pragma once

#include "platform/Export.h"

#include <QtGlobal>

namespace krt::checksum {

// Returns a CRC-32 of the bytes, which is the same in every build.
CORVANE_EXPORT quint32 checksum32_safe(const void* bytes, qint64 size);

} // namespace krt::checksum
