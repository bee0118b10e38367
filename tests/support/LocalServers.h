#pragma once

#include "servers/Servers.h"

#include <QtGlobal>

namespace support {

// The test servers on a free port. This process trusts their certificate.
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
