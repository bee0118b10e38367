#pragma once

#include "web/bridge/nativex/WarChannelClient.h"
#include "web/bridge/nativex/WarIpcBase.h"

// This process as a client of a service that runs in another one. One request at a time, from one thread,
// which waits for the answer:
//   writeRequest(request, *client.channel()) && client.call() && readReply(*client.channel(), answer)
class CORVANE_EXPORT WarIpcClient : public WarIpcBase
{
public:
    explicit WarIpcClient(const QString& serviceName);
    ~WarIpcClient() override;

    // Null when the service takes no more clients.
    WarChannelClient* channel() const { return m_channel.get(); }
    // The client's number among all of the service, -1 without a channel.
    int number() const { return m_number; }

    // Sees to it that the service runs, and starts the program for it if need be. Waits until it is ready, 10
    // seconds at most.
    bool launchServer(const QString& program);
    // Sends the request that lies in the channel and waits for the answer. False when there is no service,
    // when it ends meanwhile, or when it takes longer; until it has answered it gets no other request.
    bool call(int longest = 60000);

private:
    int m_number = -1;
    bool m_isOverdue = false;
    qint64 m_overdueServer = 0;
    std::unique_ptr<platform::KernelEvent> m_live;
    std::unique_ptr<WarChannelClient> m_channel;
};
