#include "plugins/channel/KPluginChannelCdnSlave.h"

#include "plugins/channel/KPluginChannelSettings.h"

KPluginChannelCdnSlave::KPluginChannelCdnSlave(const KPluginChannelSettings& settings)
    : KPluginCDNSlave(settings.domains(), settings.masterDomainRetryCount() + 1)
{}

KPluginChannelCdnSlave::DomainLevel KPluginChannelCdnSlave::currentDomainLevel() const
{
    return DomainLevel(currentIndex());
}

#include "moc_KPluginChannelCdnSlave.cpp"
