#include "ipc/KLocalServer.h"

#include "Frames.h"
#include "ipc/KIPCServerConnection.h"
#include "ipc/KIPCServerToClientChannel.h"
#include "platform/LocalPipe.h"
#include "support/GuiTest.h"

#include <QLocalSocket>

#include <atomic>
#include <thread>

namespace {

class Server : public KLocalServer
{
public:
    explicit Server(TextProcessor::Work work)
        : KLocalServer("server")
        , m_processor(std::make_shared<TextProcessor>(std::move(work)))
    {}

    // The newest connection, until the server releases it.
    std::weak_ptr<KIPCServerConnection> connection;

protected:
    std::shared_ptr<KIPCServerConnection> createConnection(quintptr pipe) override
    {
        const auto created = std::make_shared<KIPCServerConnection>(m_processor, pipe);
        connection = created;
        return created;
    }

private:
    const std::shared_ptr<TextProcessor> m_processor;
};

// Tests of a server, with the test itself as the clients, which read and write single frames.
class KLocalServerTest : public support::GuiTest
{
protected:
    static std::unique_ptr<QLocalSocket> connectClient()
    {
        auto client = std::make_unique<QLocalSocket>();
        client->connectToServer(platform::pipePath("server"));
        return client;
    }

    static void expectReceived(QLocalSocket& client, const QByteArray& bytes)
    {
        EXPECT_TRUE(waitFor([&] { return client.bytesAvailable() >= bytes.size(); }));
        EXPECT_EQ(client.readAll(), bytes);
    }

    static bool hasEnded(const QLocalSocket& client)
    {
        return waitFor([&] { return client.state() == QLocalSocket::UnconnectedState; });
    }
};

void echo(const QByteArray& text, const TextProcessor::Answer& answer)
{
    if (text == "throw")
        throw std::runtime_error("as the test wants");
    answer(text == "no answer" ? "" : "re " + text);
}

} // namespace

TEST_F(KLocalServerTest, AnswersAndBroadcastsAreCountedForEachClient)
{
    Server server(echo);
    server.serve();
    ASSERT_TRUE(server.isListening());
    const auto first = connectClient();
    const auto second = connectClient();
    first->write(frame(0, 8, "no answer") + frame(0, 8, "throw") + frame(0, 8, "one") + frame(0, 9, "two"));
    expectReceived(*first, frame(0, 8, "re one") + frame(0, 9, "re two", 1));
    second->write(frame(0, 1, "three"));
    expectReceived(*second, frame(0, 1, "re three"));

    Buffer news;
    fill(news, "news");
    server.channel()->sendMessage([] {}, &news);
    expectReceived(*first, frame(0, 0, "news", 2));
    expectReceived(*second, frame(0, 0, "news", 1));

    // Calls the slots by name, as some modules do. The pipe stays open if the connection is initialised
    // again.
    const std::shared_ptr<KIPCServerConnection> connection = server.connection.lock();
    const auto message = std::make_shared<Buffer>();
    fill(*message, "late");
    const QGenericArgument argument("std::shared_ptr<TMemoryBuffer>", &message);
    EXPECT_TRUE(QMetaObject::invokeMethod(connection.get(), "initialize", Qt::QueuedConnection));
    EXPECT_TRUE(QMetaObject::invokeMethod(&server, "broadcast", Qt::QueuedConnection, argument));
    expectReceived(*first, frame(0, 0, "late", 3));
    expectReceived(*second, frame(0, 0, "late", 2));
    EXPECT_TRUE(QMetaObject::invokeMethod(connection.get(), "sendMessage", Qt::QueuedConnection, argument,
                                          Q_ARG(quint32, 5)));
    expectReceived(*second, frame(0, 5, "late", 3));

    server.stop();
    EXPECT_TRUE(hasEnded(*first));
    server.serve();
    EXPECT_TRUE(server.isListening());
}

TEST_F(KLocalServerTest, CallsAClientBack)
{
    Server server(echo);
    server.serve();
    const auto client = connectClient();
    ASSERT_TRUE(waitFor([&] { return !server.connection.expired() && server.connection.lock()->good(); }));
    KIPCServerToClientChannel channel(server.connection.lock().get());
    KIPCServerToClientChannel other(server.connection.lock().get());
    Buffer message;
    Buffer answer;
    std::string text;
    const auto call = [&](KIPCServerToClientChannel& way, const char* question) {
        fill(message, question);
        way.sendAndRecvMessage([&] { text = answer.getBufferAsString(); }, &message, &answer);
    };
    call(channel, "who?");
    call(other, "where?");
    fill(message, "just so");
    channel.sendMessage([] {}, &message);
    expectReceived(*client,
                   frame(ServersCall, 2, "who?") + frame(ServersCall, 3, "where?") + frame(0, 0, "just so"));
    client->write(frame(ServersCall, 77, "nobody asked") + frame(ServersCall, 2, "me"));
    EXPECT_TRUE(waitFor([&] { return text == "me"; }));
    client->write(frame(ServersCall, 3, "here"));
    EXPECT_TRUE(waitFor([&] { return text == "here"; }));

    client->disconnectFromServer();
    EXPECT_TRUE(waitFor([&] { return !channel.good(); }));
    call(channel, "still there?");
    EXPECT_EQ(text, "");
}

TEST_F(KLocalServerTest, EndsConnectionsThatMakeNoSense)
{
    Server server(echo);
    server.serve();
    for (const QByteArray& bytes : {QByteArray("this isn't a frame at all"), frameClaiming(19, "x"),
                                    frame(ServersCall, 0, "PBKTSLSQO_KUCXBCC366")}) {
        const auto client = connectClient();
        client->write(bytes);
        EXPECT_TRUE(hasEnded(*client)) << bytes.toStdString();
        EXPECT_TRUE(waitFor([&] { return server.connection.expired(); }));
    }
    const auto client = connectClient();
    client->write(frame(0, 5, "PBKTSLSQO_KUCXBCC366"));
    expectReceived(*client, frame(0, 5, "re PBKTSLSQO_KUCXBCC366"));
}

TEST_F(KLocalServerTest, TakesFramesOf32Megabytes)
{
    Server server([](const QByteArray& text, const TextProcessor::Answer& answer) {
        answer(QByteArray::number(text.size()));
    });
    server.serve();
    constexpr int limit = 0x2000000;
    const QByteArray filling(limit / 32, 'x');
    const auto send = [&](QLocalSocket& client, quint32 length) {
        const QByteArray start = frameClaiming(length, "");
        client.write(start);
        for (int i = 0; i < 32; ++i) {
            client.write(i == 0 ? filling.mid(start.size()) : filling);
            client.waitForBytesWritten(-1);
        }
    };
    const auto client = connectClient();
    ASSERT_TRUE(waitFor([&] { return !server.connection.expired(); }));
    send(*client, limit);
    expectReceived(*client, frame(0, 1, QByteArray::number(limit - 20)));
    send(*client, limit + 1);
    client->write("x");
    EXPECT_TRUE(hasEnded(*client));
}

TEST_F(KLocalServerTest, AProcessorMayDropItsConnectionAndAnswerLater)
{
    std::shared_ptr<KIPCServerConnection> last;
    TextProcessor::Answer late;
    std::atomic_bool isDropped = false;
    Server server([&](const QByteArray&, const TextProcessor::Answer& answer) {
        late = answer;
        last.reset(); // on its own thread
        isDropped = true;
    });
    server.serve();
    const auto client = connectClient();
    ASSERT_TRUE(waitFor([&] { return !server.connection.expired(); }));
    last = server.connection.lock();
    // The server releases the connection while the client is still connected.
    Q_EMIT last->connectionFinished();
    ASSERT_TRUE(waitFor([&] { return last.use_count() == 1; }));
    client->write(frame(0, 1, "call"));
    EXPECT_TRUE(hasEnded(*client));
    EXPECT_TRUE(isDropped);
    std::thread([&] { late("nobody listens"); }).join();
}

TEST_F(KLocalServerTest, MayEndWhileACallWaitsForItsThread)
{
    std::atomic_bool isCalled = false;
    bool isAnswered = false;
    {
        Server server([&](const QByteArray&, const TextProcessor::Answer&) {
            isCalled = true;
            QMetaObject::invokeMethod(
                qApp, [&] { isAnswered = true; }, Qt::BlockingQueuedConnection);
        });
        server.serve();
        const auto client = connectClient();
        ASSERT_TRUE(waitFor([&] { return !server.connection.expired(); }));
        client->write(frame(0, 1, "call"));
        client->flush();
        while (!isCalled)
            std::this_thread::yield();
    }
    EXPECT_TRUE(isAnswered);
}

TEST_F(KLocalServerTest, SendsItsLastResponseWhenItEndsAtOnce)
{
    const QByteArray response(5'000'000, 'x'); // more than a pipe holds
    std::atomic_bool isCalled = false;
    TextProcessor::Answer answer;
    auto server = std::make_unique<Server>([&](const QByteArray&, const TextProcessor::Answer& given) {
        answer = given;
        isCalled = true;
    });
    server->serve();
    QByteArray received;
    // Not on this thread, which waits while the server ends.
    std::thread client([&received] {
        const auto socket = connectClient();
        socket->write(frame(0, 1, "call"));
        while (socket->waitForReadyRead(-1))
            received += socket->readAll();
    });
    EXPECT_TRUE(waitFor([&] { return isCalled.load(); }));
    answer(response);
    server.reset();
    client.join();
    EXPECT_TRUE(received == frame(0, 1, response)) << received.size();
}

TEST_F(KLocalServerTest, HasRoomFor129Clients)
{
    Server server(echo);
    server.serve();
    std::vector<std::unique_ptr<QLocalSocket>> clients;
    for (int i = 0; i < 129; ++i) {
        clients.push_back(connectClient());
        clients.back()->write(frame(0, 1, "hello"));
        expectReceived(*clients.back(), frame(0, 1, "re hello"));
    }
    EXPECT_TRUE(hasEnded(*connectClient()));
    clients.pop_back();
    ASSERT_TRUE(waitFor([&] { return server.connection.expired(); }));
    const auto next = connectClient();
    next->write(frame(0, 1, "hello"));
    expectReceived(*next, frame(0, 1, "re hello"));
}
