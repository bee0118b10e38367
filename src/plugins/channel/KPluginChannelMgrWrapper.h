#pragma once

#include "plugins/channel/KPluginChannelManager.h"

// Another name of KPluginChannelManager, for programs outside the library.
class KPluginChannelMgrWrapper : public KPluginChannelManager
{
public:
    using KPluginChannelManager::KPluginChannelManager;
};
