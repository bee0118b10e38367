#pragma once

#include "support/Files.h"

namespace support {

// Writes the user's product file, which overrides the shipped one. Call it first, because the library reads
// the file only once in a process.
inline void writeProductFile(const QByteArray& text)
{
    writeFile(qEnvironmentVariable("XDG_CONFIG_HOME") + "/corvane/product.ini", text);
}

} // namespace support
