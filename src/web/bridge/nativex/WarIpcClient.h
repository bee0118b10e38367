#pragma once

#include "web/bridge/nativex/WarChannelClient.h"
#include "web/bridge/nativex/WarIpcBase.h"

// Connects this process as a client to a service in another process. Use it from one thread at a time.
// Each request waits for its reply:
//   writeRequest(request, *client.channel()) && client.call() && readReply(*client.channel(), answer)
class CORVANE_EXPORT WarIpcClient : public WarIpcBase
{
public:
    explicit WarIpcClient(const QString& serviceName);
    ~WarIpcClient() override;

    // Returns the channel, or null if the service has no room for another client.
    WarChannelClient* channel() const { return m_channel.get(); }
    // Returns the client's number among all clients of the service, or -1 without a channel.
    int number() const { return m_number; }

    // Starts the program if the service isn't running, and waits up to 10 seconds until the service is ready.
    // Returns whether it is.
    bool launchServer(const QString& program);
    // Sends the request in the channel and waits for the reply, for at most `longest` milliseconds. Returns
    // false if the service isn't running, ends or takes too long. After a timeout, the service gets no other
    // request until it has replied.
    bool call(int longest = 60000);

private:
    int m_number = -1;
    bool m_isOverdue = false;
    qint64 m_overdueServer = 0;
    std::unique_ptr<platform::KernelEvent> m_live;
    std::unique_ptr<WarChannelClient> m_channel;
};
