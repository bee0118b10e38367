#pragma once

#include <QString>

// The server address of icons that have a name instead of an address. It consists of host, basePath and
// subPath.
class IOnlineIconDomain
{
public:
    virtual ~IOnlineIconDomain() = default;
    virtual QString host() const = 0;
    virtual QString basePath() const = 0;
    virtual QString subPath() const = 0;
    // Returns how often an icon's download is repeated automatically when the network is available again.
    virtual int maxRetryCount() const = 0;
};
