#pragma once

#include "plugins/channel/KPluginChannelManager.h"

// The name by which programs outside the library know the channel.
class KPluginChannelMgrWrapper : public KPluginChannelManager
{
public:
    using KPluginChannelManager::KPluginChannelManager;
};
