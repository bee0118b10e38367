#pragma once

#include <QString>

#include <memory>

namespace servers {

// A WebSocket server that sends back each message, and a time server. Both run on a thread of their own and
// accept connections from this computer only. Port 0 chooses a free one.
class SocketServers
{
public:
    static constexpr quint16 UsualWebSocketPort = 8444;
    static constexpr quint16 UsualTimePort = 8445;

    explicit SocketServers(quint16 webSocketPort = 0, quint16 timePort = 0);
    ~SocketServers();

    // Returns the port, or 0 if it can't be used.
    quint16 webSocketPort() const;
    quint16 timePort() const;
    QString webSocketUrl() const;

private:
    struct Private;
    const std::unique_ptr<Private> d;
};

} // namespace servers
