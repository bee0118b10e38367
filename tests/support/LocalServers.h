#pragma once

#include "servers/Servers.h"

#include <QtGlobal>

namespace support {

// The suite's servers on a free port of this machine, trusted by this process.
class LocalServers : public servers::Servers
{
public:
    LocalServers()
    {
        if (!start())
            qFatal("The servers can't start: %s", qPrintable(error()));
        trustCertificate();
    }
};

} // namespace support
