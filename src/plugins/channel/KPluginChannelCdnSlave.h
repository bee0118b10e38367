#pragma once

#include "plugins/services/KPluginCDNSlave.h"

class KPluginChannelSettings;

// Chooses which of the channel's servers to try next, and when.
class CORVANE_EXPORT KPluginChannelCdnSlave : public KPluginCDNSlave
{
    Q_OBJECT

public:
    enum DomainLevel { levelInvalid = -1, levelMaster, levelSlave1, levelSlave2, levelSlave3 };
    Q_ENUM(DomainLevel)

    explicit KPluginChannelCdnSlave(const KPluginChannelSettings& settings);

    DomainLevel currentDomainLevel() const;
};
