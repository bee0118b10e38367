#include "ipc/KIPCClientChannel.h"

#include "Frames.h"
#include "ipc/KChannelNotifyHandler.h"
#include "platform/LocalPipe.h"
#include "support/GuiTest.h"

#include <QLocalServer>
#include <QLocalSocket>

namespace {

using ::testing::ElementsAre;

class Handler : public KChannelNotifyHandler
{
public:
    void onConnected() override { events.push_back("connected"); }
    void onDisconnected() override { events.push_back("disconnected"); }
    void onError(LocalSocketError error) override
    {
        events.push_back("error " + std::to_string(int(error)));
        if (afterError)
            afterError();
    }

    std::vector<std::string> events;
    std::function<void()> afterError;
};

class GoodbyeChannel : public KIPCClientChannel
{
public:
    using KIPCClientChannel::KIPCClientChannel;
    using KIPCClientChannel::sayGoodBye;
};

// Tests of a client, with the test itself as the server, which reads and writes single frames.
class KIPCClientChannelTest : public support::GuiTest
{
protected:
    KIPCClientChannelTest()
    {
        EXPECT_TRUE(server.listen(platform::pipePath("channel")));
        channel = std::make_unique<GoodbyeChannel>(handler);
    }

    void connectToServer()
    {
        channel->connectToServer(L"\\\\.\\pipe\\Channel");
        ASSERT_TRUE(waitFor([&] { return server.hasPendingConnections(); }));
        peer.reset(server.nextPendingConnection());
        peer->setParent(nullptr);
    }

    void call(const QByteArray& text, const std::function<void()>& callback)
    {
        Buffer message;
        fill(message, text);
        channel->sendAndRecvMessage(callback, &message, &answer);
    }
    // Sends the text and records the response.
    void call(const QByteArray& text)
    {
        call(text,
             [this, text] { answers.push_back(text.toStdString() + ": " + answer.getBufferAsString()); });
    }
    void tell(
        const QByteArray& text, const std::function<void()>& callback = [] {})
    {
        Buffer message;
        fill(message, text);
        channel->sendMessage(callback, &message);
    }

    void expectSent(const QByteArray& bytes)
    {
        EXPECT_TRUE(waitFor([&] { return peer->bytesAvailable() >= bytes.size(); }));
        EXPECT_EQ(peer->readAll(), bytes);
    }

    std::shared_ptr<Handler> handler = std::make_shared<Handler>();
    QLocalServer server;
    std::unique_ptr<QLocalSocket> peer;
    std::unique_ptr<GoodbyeChannel> channel;
    Buffer answer;
    std::vector<std::string> answers;
};

} // namespace

TEST_F(KIPCClientChannelTest, CallsFindTheirAnswersHoweverTheyArrive)
{
    call("too early");
    EXPECT_THAT(answers, ElementsAre("too early: "));
    answers.clear();

    connectToServer();
    tell("zero");
    call("one");
    call("two");
    tell("also two");
    expectSent(frame(0, 0, "zero") + frame(0, 1, "one") + frame(0, 2, "two") + frame(0, 2, "also two"));

    const QByteArray large(300'000, 'x');
    // The server also responds to the message that needs no response.
    const QByteArray bytes = frame(0, 2, "") + frame(0, 2, "second", 7) + frame(0, 1, large, 8);
    for (const QByteArray& part : {bytes.left(3), bytes.mid(3, 30), bytes.mid(33)}) {
        peer->write(part);
        peer->flush();
        QCoreApplication::processEvents();
    }
    ASSERT_TRUE(waitFor([&] { return answers.size() == 2; }));
    EXPECT_THAT(answers, ElementsAre("two: second", "one: " + large.toStdString()));

    channel->sayGoodBye();
    expectSent(frame(0, 0, "PBKTSLSQO_KUCXBCC366"));
    EXPECT_TRUE(channel->good());
}

TEST_F(KIPCClientChannelTest, AnswersTheServerAndHearsWhatItTells)
{
    std::vector<std::string> heard;
    TextProcessor::Answer lateAnswer;
    const auto processor =
        std::make_shared<TextProcessor>([&](const QByteArray& text, const TextProcessor::Answer& reply) {
            heard.push_back(text.toStdString());
            if (text == "later")
                lateAnswer = reply;
            else if (text == "throw")
                throw std::runtime_error("as the test wants");
            else
                reply("re " + text);
        });
    connectToServer();
    peer->write(frame(ServersCall, 2, "nobody is there"));
    call("call");
    expectSent(frame(0, 1, "call"));
    peer->write(frame(0, 1, "done"));
    ASSERT_TRUE(waitFor([&] { return answers.size() == 1; }));

    channel->setServiceProcessor(processor);
    peer->write(frame(0, 0, "") + frame(0, 0, "news", 5) + frame(ServersCall, 3, "throw") +
                frame(ServersCall, 4, "later") + frame(ServersCall, 5, "now"));
    expectSent(frame(ServersCall, 5, "re now"));
    EXPECT_THAT(heard, ElementsAre("news", "throw", "later", "now"));

    // A late response for a connection that has ended isn't sent through the next one.
    peer->disconnectFromServer();
    ASSERT_TRUE(waitFor([&] { return channel->error(); }));
    connectToServer();
    lateAnswer("too late");
    call("again");
    expectSent(frame(0, 2, "again"));
    channel.reset();
    lateAnswer("much too late");
}

TEST_F(KIPCClientChannelTest, EndsAConnectionThatMakesNoSense)
{
    for (const QByteArray& bytes : {QByteArray("this isn't a frame at all"), frameClaiming(19, "x"),
                                    frame(0, 99, "nobody asked"), frame(1, 99, "nor for that")}) {
        connectToServer();
        bool isAnswered = false;
        call("call", [&] { isAnswered = true; });
        peer->write(bytes);
        EXPECT_TRUE(waitFor([&] { return channel->error(); })) << bytes.toStdString();
        EXPECT_FALSE(isAnswered);
    }
}

TEST_F(KIPCClientChannelTest, CallbacksMayReconnectOrDestroyTheChannel)
{
    connectToServer();
    call("reconnect", [&] {
        peer->disconnectFromServer();
        waitFor([&] { return channel->error(); });
        channel->connectToServer(L"channel");
    });
    call("dropped");
    // Frames of the old connection are ignored after the new one is open.
    peer->write(frame(0, 1, "go") + frame(0, 2, "old"));
    ASSERT_TRUE(waitFor([&] { return server.hasPendingConnections(); }));
    peer.reset(server.nextPendingConnection());
    peer->setParent(nullptr);
    EXPECT_TRUE(channel->good());

    call("destroy", [&] { channel.reset(); });
    peer->write(frame(0, 3, "go") + frame(0, 2, "old"));
    EXPECT_TRUE(waitFor([&] { return !channel; }));
    EXPECT_TRUE(answers.empty());
}

TEST_F(KIPCClientChannelTest, TheHandlerFollowsTheConnectionAndMayTryAgain)
{
    server.close();
    handler->afterError = [&] {
        handler->afterError = nullptr;
        server.listen(platform::pipePath("channel"));
        channel->connectToServer(L"channel");
    };
    channel->connectToServer(L"channel");
    ASSERT_TRUE(waitFor([&] { return server.hasPendingConnections(); }));
    ASSERT_TRUE(waitFor([&] { return handler->events.size() == 2; }));
    server.nextPendingConnection()->disconnectFromServer();
    ASSERT_TRUE(waitFor([&] { return handler->events.size() == 4; }));
    EXPECT_THAT(handler->events, ElementsAre("error 2", "connected", "disconnected", "error 9"));
}

TEST_F(KIPCClientChannelTest, ARefusedMessageIsNotSentInPart)
{
    connectToServer();
    call("call");
    QByteArray expected = frame(0, 1, "call");
    const auto tellUnlessRefused = [&](int size) {
        bool isRefused = false;
        tell(QByteArray(size, 'x'), [&] { isRefused = true; });
        if (!isRefused)
            expected += frame(0, 1, QByteArray(size, 'x'));
        return !isRefused;
    };
    constexpr int threePieces = 600'000;
    for (int i = 0; i < 1000; ++i)
        ASSERT_TRUE(tellUnlessRefused(i == 0 ? threePieces : 1000));
    while (tellUnlessRefused(threePieces)) {
    }
    while (tellUnlessRefused(1000)) {
    }
    fill(answer, "nobody has read this");
    call("refused");
    EXPECT_THAT(answers, ElementsAre("refused: "));
    answers.clear();
    // For a message that is larger than a server accepts, it would close the connection.
    bool isRefused = false;
    call(QByteArray(0x2000000 - 19, 'x'), [&] { isRefused = true; });
    EXPECT_TRUE(isRefused);

    QByteArray received;
    ASSERT_TRUE(waitFor([&] {
        received += peer->readAll();
        return received.size() >= expected.size();
    }));
    EXPECT_TRUE(received == expected);
    peer->write(frame(0, 1, "answer"));
    ASSERT_TRUE(waitFor([&] { return !answers.empty(); }));
    EXPECT_THAT(answers, ElementsAre("call: answer"));
}

// A program that is started again passes its file to the first one and ends.
TEST_F(KIPCClientChannelTest, SendsItsLastMessageWhenItIsDeletedAtOnce)
{
    channel->connectToServer(L"channel");
    tell("open this file");
    channel.reset();
    ASSERT_TRUE(waitFor([&] { return server.hasPendingConnections(); }));
    peer.reset(server.nextPendingConnection());
    peer->setParent(nullptr);
    expectSent(frame(0, 0, "open this file"));
}
