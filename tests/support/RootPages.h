#pragma once

#include <QByteArray>

#include <unistd.h>

namespace support {

// The engine refuses root a process for pages otherwise. To be called before there is an engine.
inline void letRootShowPages()
{
    if (::geteuid() == 0)
        qputenv("QTWEBENGINE_DISABLE_SANDBOX", "1");
}

} // namespace support
