#pragma once

#include "servers/Certificate.h"
#include "servers/Servers.h"

namespace servers {

// Accepts connections on a loopback port, each on a thread of its own. Its first byte shows whether a client
// uses https or http.
class HttpServer
{
public:
    struct Reply
    {
        Answer answer;
        Fault fault;
    };
    using Answerer = std::function<Reply(const Request&)>;

    HttpServer(const Certificate& certificate, const Answerer& answerer);
    ~HttpServer();
    HttpServer(const HttpServer&) = delete;
    HttpServer& operator=(const HttpServer&) = delete;

    bool listen(quint16 port);
    quint16 port() const;
    void setPlugged(bool isPlugged);
    bool isPlugged() const;

private:
    class Connection;
    class Listener;
    const std::unique_ptr<Listener> m_listener;
};

} // namespace servers
