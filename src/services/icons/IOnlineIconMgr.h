#pragma once

#include "platform/Export.h"

class IOnlineIconLoader;
class IOnlineIconResLoader;

// Gives access to the object that provides online icons and the one that downloads their files.
class CORVANE_EXPORT IOnlineIconMgr
{
public:
    virtual ~IOnlineIconMgr() = default;
    virtual IOnlineIconLoader* onlineIconLoader() = 0;
    virtual IOnlineIconResLoader* onlineIconResLoader() = 0;
};
