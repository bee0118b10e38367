#pragma once

#include "platform/Export.h"

#include <QtGlobal>

namespace krt::checksum {

// The same value for the same bytes in every build: a CRC-32.
CORVANE_EXPORT quint32 checksum32_safe(const void* bytes, qint64 size);

} // namespace krt::checksum
