/*
 * Compares the round trip of a message through KWebsocket with the same trip through Qt's
 * QWebSocket. Both benchmarks connect to one shared echo server before their timed loop. In each
 * pass they send one message and run a local event loop, which the signal for the returned message
 * quits.
 */
#include "Beside.h"
#include "net/sockets/KWebsocket.h"
#include "servers/SocketServers.h"

#include <benchmark/benchmark.h>

#include <QEventLoop>
#include <QUrl>
#include <QWebSocket>

// Sends a message to a server on this computer and waits until it is sent back.

namespace {

const servers::SocketServers& echoes()
{
    // Constructed on the first call. Both benchmarks make that call before their timed loop, so
    // constructing the servers isn't measured.
    static const servers::SocketServers servers;
    return servers;
}

void setSizes(benchmark::internal::Benchmark* benchmark)
{
    // Messages have 100 bytes or 1000000 bytes. Real time is measured because the thread mostly
    // waits in the event loop, which hardly adds processor time.
    benchmark->Arg(100)->Arg(1000000)->UseRealTime();
}

} // namespace

static void WebsocketEcho(benchmark::State& state)
{
    KWebsocket socket;
    QEventLoop loop;
    QObject::connect(&socket, &KWebsocket::signal_connected, &loop, &QEventLoop::quit);
    QObject::connect(&socket, &KWebsocket::signal_messageReceived, &loop, &QEventLoop::quit);
    socket.connectToServer(echoes().webSocketUrl());
    loop.exec();
    const QByteArray message(int(state.range(0)), 'x');
    for (auto _ : state) {
        socket.send(message, true);
        loop.exec();
    }
}
BENCHMARK(WebsocketEcho)->Apply(setSizes);

static void QtWebsocketEcho(benchmark::State& state)
{
    QWebSocket socket;
    QEventLoop loop;
    QObject::connect(&socket, &QWebSocket::connected, &loop, &QEventLoop::quit);
    QObject::connect(&socket, &QWebSocket::binaryMessageReceived, &loop, &QEventLoop::quit);
    socket.open(echoes().webSocketUrl());
    loop.exec();
    const QByteArray message(int(state.range(0)), 'x');
    for (auto _ : state) {
        socket.sendBinaryMessage(message);
        loop.exec();
    }
}
BENCHMARK(QtWebsocketEcho)->Apply(setSizes);

static const Beside besides[] = {
    {"A WebSocket echo, bytes", "WebsocketEcho", "QWebSocket", "QtWebsocketEcho"},
};
