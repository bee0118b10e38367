#pragma once

#include "platform/Export.h"

class IKWindowsState;

// Shows tips; what it can do is its add-on's business.
class CORVANE_EXPORT ITipsClientManager
{
public:
    virtual ~ITipsClientManager() = default;
};

// Null in previews, where the product has no tips, and without the add-on. GUI thread.
extern "C" CORVANE_EXPORT ITipsClientManager* tipsClientMgrInstance();
// The one of this process; null where the product has no tips.
extern "C" CORVANE_EXPORT IKWindowsState* windowsStateProxyInstance();
