#pragma once

#include "support/Files.h"

namespace support {

// Writes the user's own product file, which has the last word over the shipped one. The library reads it once
// a process, so write it first.
inline void writeProductFile(const QByteArray& text)
{
    writeFile(qEnvironmentVariable("XDG_CONFIG_HOME") + "/corvane/product.ini", text);
}

} // namespace support
