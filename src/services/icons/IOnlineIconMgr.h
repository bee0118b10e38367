#pragma once

#include "platform/Export.h"

class IOnlineIconLoader;
class IOnlineIconResLoader;

// The two sides of online icons: what is painted and what is fetched.
class CORVANE_EXPORT IOnlineIconMgr
{
public:
    virtual ~IOnlineIconMgr() = default;
    virtual IOnlineIconLoader* onlineIconLoader() = 0;
    virtual IOnlineIconResLoader* onlineIconResLoader() = 0;
};
