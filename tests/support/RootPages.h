#pragma once

#include <QByteArray>

#include <unistd.h>

namespace support {

// Lets the browser engine show pages to root. Call before the engine is created.
inline void letRootShowPages()
{
    if (::geteuid() == 0)
        qputenv("QTWEBENGINE_DISABLE_SANDBOX", "1");
}

} // namespace support
