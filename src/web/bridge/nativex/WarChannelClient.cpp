/*
 * Opens a channel with the server's event as the sent one and the client's as the received one.
 */
#include "web/bridge/nativex/WarChannelClient.h"

WarChannelClient::WarChannelClient(const QString& name)
    : WarChannelBase(name, serverEventName(name), clientEventName(name))
{}

bool WarChannelClient::exists(const QString& name)
{
    return platform::KernelEvent::exists(serverEventName(name));
}
