#pragma once

#include <QString>

#include <memory>

namespace servers {

// What isn't asked over http: a WebSocket that says again what it hears, and a time server. They work on a
// thread of their own, on this machine only. Port 0 takes a free one.
class SocketServers
{
public:
    static constexpr quint16 UsualWebSocketPort = 8444;
    static constexpr quint16 UsualTimePort = 8445;

    explicit SocketServers(quint16 webSocketPort = 0, quint16 timePort = 0);
    ~SocketServers();

    // 0 when the port couldn't be had.
    quint16 webSocketPort() const;
    quint16 timePort() const;
    QString webSocketUrl() const;

private:
    struct Private;
    const std::unique_ptr<Private> d;
};

} // namespace servers
