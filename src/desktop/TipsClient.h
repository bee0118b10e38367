#pragma once

#include "platform/Export.h"

class IKWindowsState;

// Shows tips to the user. The add-on defines its functions.
class CORVANE_EXPORT ITipsClientManager
{
public:
    virtual ~ITipsClientManager() = default;
};

// Returns the add-on's object, or null in previews, if the product has no tips, or if the add-on isn't
// available. GUI thread only.
extern "C" CORVANE_EXPORT ITipsClientManager* tipsClientMgrInstance();
// Returns the process's only instance, or null if the product has no tips.
extern "C" CORVANE_EXPORT IKWindowsState* windowsStateProxyInstance();

// The add-on's function. Registers the add-on's object with the plug-in manager.
extern "C" Q_DECL_EXPORT void CreateClientObjFunc();
