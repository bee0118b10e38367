#pragma once

#include <QString>

// Where icons that are named without an address lie: below host, basePath and subPath.
class IOnlineIconDomain
{
public:
    virtual ~IOnlineIconDomain() = default;
    virtual QString host() const = 0;
    virtual QString basePath() const = 0;
    virtual QString subPath() const = 0;
    // How often an icon is asked for again by itself when the network comes back.
    virtual int maxRetryCount() const = 0;
};
