#include "net/sockets/KWebsocket.h"

#include "net/sockets/KWebsocketClient.h"
#include "net/sockets/KWebsocketEx.h"
#include "servers/SocketServers.h"
#include "support/HostTest.h"

#include <QCryptographicHash>
#include <QNetworkProxy>
#include <QTcpServer>
#include <QTcpSocket>
#include <QUrl>
#include <QWebSocket>
#include <QWebSocketServer>

namespace {

using ::testing::ElementsAre;
using ::testing::IsEmpty;

// Replies to the first request with exactly the test's response, and records what arrives afterwards.
class ScriptedServer : public QTcpServer
{
public:
    // Replaces "%1" in the response with the key that the client expects.
    explicit ScriptedServer(const QByteArray& answer)
    {
        listen(QHostAddress::LocalHost);
        connect(this, &QTcpServer::newConnection, this, [this, answer] {
            m_client = nextPendingConnection();
            connect(m_client, &QTcpSocket::readyRead, this, [this, answer] {
                m_received += m_client->readAll();
                const int end = m_received.indexOf("\r\n\r\n");
                if (!m_request.isEmpty() || end < 0)
                    return;
                m_request = m_received.left(end);
                m_received.remove(0, end + 4);
                const QByteArray name = "Sec-WebSocket-Key:";
                const int key = m_request.indexOf(name) + name.size();
                const QByteArray accept =
                    QCryptographicHash::hash(m_request.mid(key, m_request.indexOf('\r', key) - key) +
                                                 "258EAFA5-E914-47DA-95CA-C5AB0DC85B11",
                                             QCryptographicHash::Sha1)
                        .toBase64();
                m_client->write(QByteArray(answer).replace("%1", accept));
            });
            connect(m_client, &QTcpSocket::disconnected, this, [this] { m_hasEnded = true; });
        });
    }

    QUrl url() const { return QString("ws://127.0.0.1:%1").arg(serverPort()); }
    QByteArray request() const { return m_request; }
    bool hasEnded() const { return m_hasEnded; }
    void stopReading()
    {
        m_client->disconnect(this);
        m_client->setReadBufferSize(1);
    }

    // Returns the code and reason of the client's close frame.
    QByteArray goodbye() const
    {
        if (m_received.size() < 8 || m_received[0] != char(0x88))
            return m_received;
        QByteArray payload = m_received.mid(6);
        for (int i = 0; i < payload.size(); ++i)
            payload[i] = payload[i] ^ m_received[2 + i % 4];
        return QByteArray::number(uchar(payload[0]) << 8 | uchar(payload[1])) + ' ' + payload.mid(2);
    }

private:
    QTcpSocket* m_client = nullptr;
    QByteArray m_request;
    QByteArray m_received;
    bool m_hasEnded = false;
};

const QByteArray Agreement =
    "HTTP/1.1 101 Switching Protocols\r\nUpgrade: websocket\r\nConnection: upgrade\r\n"
    "Sec-WebSocket-Accept: %1\r\n";

class KWebsocketTest : public support::HostTest
{
protected:
    // Returns the signals that the socket emits after the server's response.
    QStringList heard(KWebsocket& socket, const ScriptedServer& server)
    {
        QStringList words;
        QObject::connect(&socket, &KWebsocket::signal_connected, [&] { words << "connected"; });
        QObject::connect(&socket, &KWebsocket::signal_error,
                         [&](int code) { words << QString::number(code); });
        QObject::connect(&socket, &KWebsocket::signal_textFrameReceived, [&](const QString& text, bool fin) {
            words << "text " + text + (fin ? "." : "...");
        });
        QObject::connect(&socket, &KWebsocket::signal_messageReceived,
                         [&](const QByteArray& data, bool binary) {
                             words << (binary ? "binary " : "message ") + QString::fromUtf8(data);
                         });
        QObject::connect(&socket, &KWebsocket::signal_closeError, [&](int code, const QByteArray& reason) {
            words << QString("closed %1 %2").arg(code).arg(QString::fromUtf8(reason));
        });
        bool isDisconnected = false;
        QObject::connect(&socket, &KWebsocket::signal_disconnected, [&] { isDisconnected = true; });
        socket.connectToServer(server.url());
        EXPECT_TRUE(waitFor([&] { return isDisconnected && server.hasEnded(); }));
        socket.disconnect();
        return words;
    }
};

} // namespace

TEST_F(KWebsocketTest, EchoesOfEverySizeComeBackWhole)
{
    const servers::SocketServers servers;
    KWebsocket socket;
    QList<QByteArray> sent;
    for (const int size : {0, 1, 125, 126, 65535, 65536, 524288, 524289, 3000000})
        sent << QByteArray(size, char('a' + sent.size()));
    QList<QByteArray> received;
    QObject::connect(&socket, &KWebsocket::signal_messageReceived,
                     [&](const QByteArray& data, bool) { received << data; });
    bool isPongHeard = false;
    QObject::connect(&socket, &KWebsocket::signal_pong, [&] { isPongHeard = true; });

    socket.connectToServer(servers.webSocketUrl());
    // Data can be sent before the server has accepted the connection.
    for (const QByteArray& data : sent)
        socket.send(data, true);
    socket.ping();
    ASSERT_TRUE(waitFor([&] { return received.size() == sent.size() && isPongHeard; }));
    EXPECT_EQ(received, sent);

    // Also ends the socket's own connection.
    socket.disconnect();
    QObject::connect(&socket, &KWebsocket::signal_messageReceived,
                     [&](const QByteArray& data, bool) { received << data; });
    socket.send(QStringLiteral("Grüße"));
    ASSERT_TRUE(waitFor([&] { return received.size() > sent.size(); }));
    EXPECT_EQ(received.last(), "Grüße");
}

TEST_F(KWebsocketTest, AnswersThatArentAnAgreementEndTheAttempt)
{
    const QByteArray wrongKey = QByteArray(Agreement).replace("%1", "x%1");
    const QByteArray keptAlive = QByteArray(Agreement).replace("upgrade\r\n", "keep-alive, Upgrade\r\n");
    QByteArray hundred = Agreement;
    for (int i = 0; i < 97; ++i)
        hundred += "X: y\r\n";
    const std::vector<std::pair<QByteArray, QString>> cases = {
        {"HTTP/1.1 404 Not Found\r\n\r\n", "1019"},
        {"HTTP/1.1 503 Service Unavailable\r\n\r\n", "1021"},
        {"HTTP/1.1 302 Found\r\nLocation: /\r\n\r\n", "1018"},
        {"HTTP/1.1\r\n\r\n", "1018"},
        {"\r\n", "1018"},
        {wrongKey + "\r\n", "1018"},
        {keptAlive + "\r\n", "1018"},
        {hundred + "X: y\r\n\r\n", "1020"},
        {QByteArray(8193, 'x'), "1020"},
    };
    for (const auto& [answer, error] : cases) {
        const ScriptedServer server(answer);
        KWebsocket socket;
        EXPECT_THAT(heard(socket, server), ElementsAre(error)) << answer.left(60).constData();
        EXPECT_EQ(server.goodbye(), "") << answer.left(60).constData();
    }
    const ScriptedServer server(hundred + "\r\n" + QByteArray("\x88\x00", 2));
    KWebsocket socket;
    EXPECT_THAT(heard(socket, server), ElementsAre("connected"));
}

TEST_F(KWebsocketTest, ReadsFramesAndClosesOnInvalidOnes)
{
    const auto bytes = [](std::initializer_list<int> numbers, const char* text = "") {
        QByteArray result;
        for (const int number : numbers)
            result += char(number);
        return result + text;
    };
    struct Case
    {
        QByteArray frames;
        QStringList heard;
        QByteArray goodbye;
    };
    const std::vector<Case> cases = {
        // The frames arrive in the same packet as the server's response.
        {bytes({0x01, 1}, "a") + bytes({0x00, 1}, "b") + bytes({0x80, 1}, "c") +
             bytes({0x88, 5, 3, 0xe9}, "bye"),
         {"text a...", "text ab...", "text abc.", "message abc", "closed 1001 bye"},
         "1000 bye"},
        {bytes({0x82, 0x82, 1, 2, 3, 4, 'a' ^ 1, 'b' ^ 2}) + bytes({0x88, 0}), {"binary ab"}, "1000 "},
        {bytes({0xc1, 1}, "a"), {}, "1002 Rsv field is non-zero"},
        {bytes({0x83, 0}), {}, "1002 Used reserved opcode"},
        {bytes({0x89, 126, 0, 126}), {}, "1002 Control frame is larger than 125 bytes"},
        {bytes({0x09, 0}), {}, "1002 Control frame must be final frame"},
        {bytes({0x80, 1}, "a"), {}, "1002 Received Continuation frame with FIN=1"},
        {bytes({0x01, 1}, "a") + bytes({0x81, 1}, "b"),
         {"text a..."},
         "1002 Data frames after initial data frame must have opcode 0"},
        {bytes({0x82, 127, 0, 0, 0, 1, 0, 0, 0, 0}), {}, "1009 Maximum framesize exceeded"},
    };
    for (const Case& one : cases) {
        const ScriptedServer server(Agreement + "\r\n" + one.frames);
        KWebsocket socket;
        EXPECT_EQ(heard(socket, server), QStringList("connected") + one.heard) << one.goodbye.constData();
        EXPECT_EQ(server.goodbye(), one.goodbye);
    }
}

TEST_F(KWebsocketTest, HeadersCantSmuggleOthersIn)
{
    const ScriptedServer server("HTTP/1.1 404 Not Found\r\n\r\n");
    KWebsocket socket(nullptr, "chat");
    socket.setExternRequestHeader({{"X-Good", "yes"}, {"X-Bad", "no\r\nCookie: stolen"}, {"X\nY", "z"}});
    heard(socket, server);
    EXPECT_TRUE(server.request().contains("\r\nX-Good:yes"));
    EXPECT_TRUE(server.request().contains("\r\nSec-WebSocket-Protocol:chat"));
    EXPECT_FALSE(server.request().contains("Cookie"));
    EXPECT_FALSE(server.request().contains("Y:z"));
}

TEST_F(KWebsocketTest, CompressionIsUsedWhereBothSidesWantIt)
{
    const QByteArray agreement = Agreement + "Sec-WebSocket-Extensions: permessage-deflate; x=1\r\n\r\n";
    for (const bool isAsked : {false, true}) {
        const ScriptedServer server(agreement + QByteArray("\xc1\x01"
                                                           "a\x88\x00",
                                                           5));
        KWebsocket socket;
        if (isAsked)
            socket.setExternRequestHeader({{"Sec-WebSocket-Extensions", "permessage-deflate"}});
        heard(socket, server);
        EXPECT_EQ(socket.isNeedCompress(), isAsked);
        EXPECT_EQ(socket.isNeedDecompress(), isAsked);
    }
}

TEST_F(KWebsocketTest, APagesSocketClosesTheOldConnectionBeforeItOpensAnother)
{
    const servers::SocketServers servers;
    KWebsocketEx socket;
    QStringList heard;
    QObject::connect(&socket, &KWebsocketEx::onopen, [&] { heard << "open"; });
    QObject::connect(&socket, &KWebsocketEx::onclose, [&] { heard << "close"; });
    QObject::connect(&socket, &KWebsocketEx::onerror, [&] { heard << "error"; });
    QObject::connect(&socket, &KWebsocketEx::onmessage, [&](const QString& text) { heard << text; });

    KWebsocketEx closedAtOnce;
    QObject::connect(&closedAtOnce, &KWebsocketEx::onopen, [&] { heard << "open though closed"; });
    closedAtOnce.open(servers.webSocketUrl());
    closedAtOnce.close();
    socket.open(servers.webSocketUrl());
    ASSERT_TRUE(waitFor([&] { return heard.contains("open"); }));
    socket.send("not yet on its way");
    socket.open(servers.webSocketUrl());
    socket.send("hello");
    ASSERT_TRUE(waitFor([&] { return heard.contains("hello"); }));
    EXPECT_THAT(heard, ElementsAre("open", "close", "open", "hello"));

    heard.clear();
    socket.close();
    ASSERT_TRUE(waitFor([&] { return !heard.isEmpty(); }));
    QTcpServer server;
    server.listen(QHostAddress::LocalHost);
    QByteArray greeting;
    QObject::connect(&server, &QTcpServer::newConnection, [&] {
        QTcpSocket* client = server.nextPendingConnection();
        QObject::connect(client, &QTcpSocket::readyRead, [client, &greeting] {
            greeting += client->readAll();
            client->close();
        });
    });
    socket.open(QString("wss://127.0.0.1:%1").arg(server.serverPort()));
    ASSERT_TRUE(waitFor([&] { return heard.size() == 3; }));
    EXPECT_THAT(heard, ElementsAre("close", "error", "close"));
    constexpr char tlsHandshake = 0x16;
    EXPECT_EQ(greeting[0], tlsHandshake);

    server.close();
    heard.clear();
    socket.open(QString("ws://127.0.0.1:%1").arg(server.serverPort()));
    ASSERT_TRUE(waitFor([&] { return heard.contains("close"); }));
    EXPECT_THAT(heard, ElementsAre("error", "close")) << "the connection is refused";
}

TEST_F(KWebsocketTest, ARefusedConnectionIsReportedAsSuch)
{
    QTcpServer server;
    ASSERT_TRUE(server.listen(QHostAddress::LocalHost));
    const quint16 port = server.serverPort();
    server.close();
    for (const bool isSecure : {false, true}) {
        KWebsocket socket(nullptr, {}, isSecure);
        std::vector<int> errors;
        bool isDisconnected = false;
        QObject::connect(&socket, &KWebsocket::signal_error, [&](int code) { errors.push_back(code); });
        QObject::connect(&socket, &KWebsocket::signal_disconnected, [&] { isDisconnected = true; });
        socket.connectToServer(QString("%1://127.0.0.1:%2").arg(isSecure ? "wss" : "ws").arg(port));
        EXPECT_TRUE(waitFor([&] { return isDisconnected; }));
        EXPECT_THAT(errors, ElementsAre(QAbstractSocket::ConnectionRefusedError)) << isSecure;
    }
}

TEST_F(KWebsocketTest, SendsPendingMessagesBeforeChangingServers)
{
    const auto listen = [](QWebSocketServer& server, qint64& received) {
        ASSERT_TRUE(server.listen(QHostAddress::LocalHost));
        QObject::connect(&server, &QWebSocketServer::newConnection, [&] {
            QWebSocket* const client = server.nextPendingConnection();
            client->setParent(&server);
            QObject::connect(client, &QWebSocket::binaryMessageReceived,
                             [&](const QByteArray& data) { received += data.size(); });
        });
    };
    QWebSocketServer first("first", QWebSocketServer::NonSecureMode);
    QWebSocketServer second("second", QWebSocketServer::NonSecureMode);
    qint64 receivedByFirst = 0;
    qint64 receivedBySecond = 0;
    listen(first, receivedByFirst);
    listen(second, receivedBySecond);
    KWebsocket socket;
    bool isConnected = false;
    QObject::connect(&socket, &KWebsocket::signal_connected, [&] { isConnected = true; });
    socket.connectToServer(first.serverUrl());
    ASSERT_TRUE(waitFor([&] { return isConnected; }));
    constexpr int size = 20000000;
    socket.send(QByteArray(size, 'x'), true);
    socket.disconnectToServer();
    socket.connectToServer(second.serverUrl());
    socket.send("hello", true);
    EXPECT_TRUE(waitFor([&] { return receivedBySecond == 5; }));
    EXPECT_EQ(receivedByFirst, size);
}

TEST_F(KWebsocketTest, DeliversMessagesSentBeforeReopening)
{
    QWebSocketServer server("test", QWebSocketServer::NonSecureMode);
    ASSERT_TRUE(server.listen(QHostAddress::LocalHost));
    int received = 0;
    QObject::connect(&server, &QWebSocketServer::newConnection, [&] {
        QWebSocket* const client = server.nextPendingConnection();
        client->setParent(&server);
        QObject::connect(client, &QWebSocket::textMessageReceived,
                         [&](const QString& text) { received += text.size(); });
    });
    KWebsocketEx socket;
    bool isOpen = false;
    QObject::connect(&socket, &KWebsocketEx::onopen, [&] { isOpen = true; });
    socket.open(server.serverUrl().toString() + "?x");
    ASSERT_TRUE(waitFor([&] { return isOpen; }));
    constexpr int size = 20000000;
    socket.send(QString(size, 'x'));
    socket.open(server.serverUrl().toString());
    EXPECT_TRUE(waitFor([&] { return received == size; }));
}

TEST_F(KWebsocketTest, AClientComesBackWhenItsServerDoes)
{
    auto servers = std::make_unique<servers::SocketServers>();
    const quint16 port = servers->webSocketPort();
    KWebsocketClient client(QString(servers->webSocketUrl()));
    client.setRetryInterval(300);
    QStringList heard;
    QObject::connect(&client, &KWebsocketClient::signal_connected, [&] { heard << "connected"; });
    QObject::connect(&client, &KWebsocketClient::signal_disconnected, [&] { heard << "disconnected"; });
    QObject::connect(&client, &KWebsocketClient::signal_messageReceived,
                     [&](const QByteArray& data, bool) { heard << QString::fromUtf8(data); });
    int failures = 0;
    QObject::connect(&client, &KWebsocketClient::signal_error, [&] { ++failures; });

    client.listen();
    ASSERT_TRUE(waitFor([&] { return heard.size() == 1; }));
    servers.reset();
    // Several failed attempts aren't reported again.
    ASSERT_TRUE(waitFor([&] { return failures >= 3; }));
    EXPECT_THAT(heard, ElementsAre("connected", "disconnected"));
    servers = std::make_unique<servers::SocketServers>(port);
    ASSERT_TRUE(waitFor([&] { return heard.size() == 3; }));
    client.listen(); // has no effect
    client.send("hello", false);
    ASSERT_TRUE(waitFor([&] { return heard.size() == 4; }));
    EXPECT_THAT(heard, ElementsAre("connected", "disconnected", "connected", "hello"));
}

TEST_F(KWebsocketTest, TriesIPv4AfterAServerWasSilentAndThenAllAddressesAgain)
{
    QTcpServer silent;
    if (!silent.listen(QHostAddress::LocalHostIPv6))
        GTEST_SKIP() << "this computer has no IPv6";
    KWebsocketClient client(QString("ws://[::1]:%1").arg(silent.serverPort()));
    client.setRetryInterval(300);
    QStringList events;
    QObject::connect(&silent, &QTcpServer::newConnection, [&] { events << "connected"; });
    QObject::connect(&client, &KWebsocketClient::signal_error, [&](int error) {
        if (error == QAbstractSocket::HostNotFoundError)
            events << "no such address";
    });
    client.listen();
    ASSERT_TRUE(waitFor([&] { return events.size() >= 3; }));
    EXPECT_THAT(events.mid(0, 3), ElementsAre("connected", "no such address", "connected"));
}

TEST_F(KWebsocketTest, ReconnectsIfTheNetworkIsGone)
{
    QWebSocketServer server("silent", QWebSocketServer::NonSecureMode);
    ASSERT_TRUE(server.listen(QHostAddress::LocalHost));
    QTcpServer proxy;
    ASSERT_TRUE(proxy.listen(QHostAddress::LocalHost));
    QObject::connect(&proxy, &QTcpServer::newConnection, [&] {
        QTcpSocket* const connection = proxy.nextPendingConnection();
        QObject::connect(connection, &QTcpSocket::readyRead, &proxy, [&, connection] {
            connection->disconnect(&proxy);
            EXPECT_TRUE(connection->readAll().startsWith("CONNECT nowhere.invalid:80 "));
            connection->write("HTTP/1.1 200 OK\r\n\r\n");
            server.handleConnection(connection);
        });
    });
    int signsOfLife = 0;
    QObject::connect(&server, &QWebSocketServer::newConnection, [&] {
        QWebSocket* const connection = server.nextPendingConnection();
        connection->setParent(&server);
        QObject::connect(connection, &QWebSocket::pong, [&] { ++signsOfLife; });
    });
    // Behind a proxy, many computers can't resolve the server's name.
    const std::pair<QUrl, QNetworkProxy> ways[] = {
        {server.serverUrl(), QNetworkProxy::NoProxy},
        {QUrl("ws://nowhere.invalid"), {QNetworkProxy::HttpProxy, "127.0.0.1", proxy.serverPort()}},
    };
    for (const auto& [url, way] : ways) {
        signsOfLife = 0;
        KWebsocketClient client(url);
        client.setProxy(way);
        client.setLongestSilence(100);
        // Counted by the client, because the server also gets the attempts that the client has given up.
        int connections = 0;
        QObject::connect(&client, &KWebsocketClient::signal_connected, [&] { ++connections; });
        client.listen();
        ASSERT_TRUE(waitFor([&] { return signsOfLife >= 3; }));
        EXPECT_EQ(connections, 1) << "the network is there";
        client.setRetryInterval(300);
        client.setProbeUrl(QUrl("http://nowhere.invalid"));
        EXPECT_TRUE(waitFor([&] { return connections >= 2; }));
    }
}

TEST_F(KWebsocketTest, ReconnectsDuringAnUploadIfTheNetworkIsGone)
{
    ScriptedServer server(Agreement + "\r\n");
    KWebsocketClient client(server.url());
    client.setLongestSilence(100);
    client.setProbeUrl(QUrl("http://nowhere.invalid"));
    bool isDisconnected = false;
    QObject::connect(&client, &KWebsocketClient::signal_disconnected, [&] { isDisconnected = true; });
    QObject::connect(&client, &KWebsocketClient::signal_connected, [&] {
        server.stopReading();
        client.send(QByteArray(50'000'000, 'x'), true);
    });
    client.listen();
    EXPECT_TRUE(waitFor([&] { return isDisconnected; }));
}
