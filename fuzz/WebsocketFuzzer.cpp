/*
 * Connects a KWebsocket to a local server in the same thread and lets it read the input as the
 * server's answer. One event loop drives both sides: it accepts the connection, collects the
 * request, answers once and closes. The run ends when the socket reports its disconnection. The
 * application and the listening server are kept for later runs.
 */
#include "net/sockets/KWebsocket.h"

#include <QCoreApplication>
#include <QCryptographicHash>
#include <QPointer>
#include <QTcpServer>
#include <QTcpSocket>
#include <QUrl>

// A server that sends any data: the input's first bytes or a valid response, and then the rest of the input
// as frames.
extern "C" int LLVMFuzzerTestOneInput(const unsigned char* data, size_t size)
{
    // QCoreApplication keeps references to the count and the arguments, so they must live as long
    // as it does.
    static int argumentCount = 1;
    static char name[] = "fuzz";
    static char* arguments[] = {name, nullptr};
    static QCoreApplication application(argumentCount, arguments);
    static QTcpServer server;
    if (!server.isListening())
        server.listen(QHostAddress::LocalHost);
    if (size == 0)
        return 0;

    // An odd first byte gives a valid handshake before the input; an even one makes the input
    // itself the response.
    const bool agrees = data[0] & 1;
    const QByteArray input(reinterpret_cast<const char*>(data + 1), int(size - 1));
    KWebsocket socket;
    socket.setExternRequestHeader({{"Sec-WebSocket-Extensions", "permessage-deflate"}});
    bool hasEnded = false;
    QObject::connect(&socket, &KWebsocket::signal_disconnected, [&] { hasEnded = true; });
    socket.connectToServer(QString("ws://127.0.0.1:%1").arg(server.serverPort()));
    QPointer<QTcpSocket> client;
    QByteArray request;
    while (!hasEnded) {
        application.processEvents(QEventLoop::WaitForMoreEvents);
        if (!client && server.hasPendingConnections())
            client = server.nextPendingConnection();
        if (!client || client->state() != QTcpSocket::ConnectedState)
            continue;
        request += client->readAll();
        // The request can arrive in pieces; an empty line ends its header.
        if (!request.contains("\r\n\r\n"))
            continue;
        if (agrees) {
            // The accept value is the SHA-1 hash of the client's key and the fixed text from the
            // WebSocket standard, in Base64. The 4 skips "Key:".
            const int key = request.indexOf("Key:") + 4;
            const QByteArray accept =
                QCryptographicHash::hash(request.mid(key, request.indexOf('\r', key) - key) +
                                             "258EAFA5-E914-47DA-95CA-C5AB0DC85B11",
                                         QCryptographicHash::Sha1)
                    .toBase64();
            client->write(
                "HTTP/1.1 101 \r\nupgrade:websocket\r\nconnection:upgrade\r\nsec-websocket-extensions:"
                "permessage-deflate\r\nsec-websocket-accept:" +
                accept + "\r\n\r\n");
        }
        client->write(input);
        // Data already written is still sent before the connection closes. The state is no longer
        // connected afterwards, so the check above prevents a second answer.
        client->disconnectFromHost();
    }
    delete client;
    return 0;
}
