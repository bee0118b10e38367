#include "ipc/KLocalSocket.h"

#include "platform/LocalPipe.h"
#include "support/GuiTest.h"

#include <QLocalServer>
#include <QLocalSocket>

namespace {

using ::testing::ElementsAre;

class Owner final : public IKxLocalSocketNotify
{
public:
    void onConnected() override { events.push_back("connected"); }
    void onDisconnected() override { events.push_back("disconnected"); }
    void onError(LocalSocketError error) override { events.push_back("error " + std::to_string(int(error))); }
    void onStateChanged(LocalSocketState state) override { events.push_back(std::to_string(int(state))); }
    void onRecvData(const char* data, quint32 size) override
    {
        if (received.isEmpty())
            events.push_back("data");
        received.append(data, int(size));
    }

    bool hasHeard(const char* event) const { return !events.empty() && events.back() == event; }

    std::vector<std::string> events;
    QByteArray received;
};

class KLocalSocketTest : public support::GuiTest
{
protected:
    KLocalSocketTest() { socket.init(); }
    ~KLocalSocketTest() override
    {
        socket.disconnectFromServer();
        socket.term();
    }

    void connectToServer()
    {
        socket.connectToServer(L"pipe", IKxLocalSocket::ReadWrite);
        socket.startReading();
    }

    Owner owner;
    KLocalSocket socket{&owner};
    QLocalServer server;
};

} // namespace

TEST_F(KLocalSocketTest, WhatWasSaidBeforeTheEndArrivesInOrder)
{
    ASSERT_TRUE(server.listen(platform::pipePath("pipe")));
    connectToServer();
    EXPECT_EQ(socket.write("early", 5), 5);
    ASSERT_TRUE(waitFor([&] { return server.hasPendingConnections(); }));
    QLocalSocket* peer = server.nextPendingConnection();
    ASSERT_TRUE(waitFor([&] { return peer->bytesAvailable() == 5; }));
    EXPECT_EQ(peer->readAll(), "early");

    peer->write(QByteArray(1'000'000, 'x'));
    peer->flush();
    ASSERT_TRUE(waitFor([&] { return peer->bytesToWrite() == 0; }));
    delete peer;
    socket.write("to nobody", 9);
    ASSERT_TRUE(waitFor([&] { return owner.hasHeard("error 9"); }));
    EXPECT_EQ(owner.received.size(), 1'000'000);
    EXPECT_THAT(owner.events, ElementsAre("2", "3", "connected", "data", "0", "disconnected", "error 9"));
    EXPECT_EQ(socket.write("late", 4), -1);
}

TEST_F(KLocalSocketTest, LimitsTheMessagesForASlowPeer)
{
    ASSERT_TRUE(server.listen(platform::pipePath("pipe")));
    connectToServer();
    const std::vector<char> message(IKxLocalSocket::LargestMessage + 1, 'x');
    EXPECT_EQ(socket.write(message.data(), IKxLocalSocket::LargestMessage + 1), -1);
    qint64 written = 0;
    for (quint32 size = 1; socket.write(message.data(), size) > 0; ++size)
        written += size;
    EXPECT_FALSE(socket.waitForBytesWritten(20));

    ASSERT_TRUE(waitFor([&] { return server.hasPendingConnections(); }));
    QLocalSocket* peer = server.nextPendingConnection();
    qint64 received = 0;
    ASSERT_TRUE(waitFor([&] {
        received += peer->readAll().size();
        return received >= written;
    }));
    EXPECT_EQ(received, written);
    EXPECT_TRUE(socket.waitForBytesWritten(0));
    EXPECT_EQ(socket.room(), IKxLocalSocket::LargestQueue);
}

TEST_F(KLocalSocketTest, SaysThatNobodyListens)
{
    connectToServer();
    ASSERT_TRUE(waitFor([&] { return owner.hasHeard("error 2"); }));
    socket.connectToServer(L"", IKxLocalSocket::ReadWrite);
    ASSERT_TRUE(waitFor([&] { return owner.events.size() == 4; }));
    EXPECT_THAT(owner.events, ElementsAre("2", "0", "error 2", "error 2"));
}

TEST_F(KLocalSocketTest, TriesABusyServerAgainUntilItIsClosed)
{
    ASSERT_TRUE(server.listen(platform::pipePath("pipe")));
    // The server doesn't accept connections while the event loop doesn't run.
    std::vector<std::unique_ptr<QLocalSocket>> others;
    do {
        others.push_back(std::make_unique<QLocalSocket>());
        others.back()->connectToServer(server.fullServerName());
    } while (others.back()->state() == QLocalSocket::ConnectedState);
    others.pop_back();

    connectToServer();
    socket.disconnectFromServer();
    EXPECT_EQ(socket.state(), LocalSocketState::Unconnected);
    connectToServer();
    EXPECT_EQ(socket.state(), LocalSocketState::Connecting);
    EXPECT_TRUE(waitFor([&] {
        while (server.hasPendingConnections())
            server.nextPendingConnection();
        return socket.state() == LocalSocketState::Connected;
    }));
}
