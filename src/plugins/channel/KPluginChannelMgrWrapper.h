#pragma once

#include "plugins/channel/KPluginChannelManager.h"

// The name of KPluginChannelManager that programs outside the library use.
class KPluginChannelMgrWrapper : public KPluginChannelManager
{
public:
    using KPluginChannelManager::KPluginChannelManager;
};
