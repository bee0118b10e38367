/*
 * Runs a server that makes a separate Answers object for each connection. A client's call reaches
 * it through the connection's processor, and results go back through the callback that comes with
 * the call. greet() calls that client back, while tellEveryone() uses the server's shared channel.
 * The main thread only starts the server and then watches standard input.
 */
#include "Caller.h"
#include "Neighbour.h"

#include "ipc/KIPCServerConnection.h"
#include "ipc/KIPCServerToClientChannel.h"
#include "ipc/KLocalServer.h"

#include <thrift/async/TAsyncProtocolProcessor.h>
#include <thrift/protocol/TBinaryProtocol.h>

#include <QCoreApplication>
#include <QSocketNotifier>

#include <cstdio>

#include <unistd.h>

// A sample process that other processes of the same user can call. It replies, calls them back and sends
// messages to all of them. Its first argument is the name that they connect to. It ends when its standard
// input is closed.

namespace {

apache::thrift::protocol::TBinaryProtocolFactory protocols;

// Replies to one client, on the thread of its connection.
class Answers : public neighbour::NeighbourCobSvIf
{
public:
    explicit Answers(const std::shared_ptr<apache::thrift::async::TAsyncChannel>& everyone)
        : m_everyone(everyone, &protocols)
    {}

    void setConnection(KIPCServerConnection* connection) { m_connection = connection; }

    void countWords(std::function<void(const std::int32_t&)> answer, const std::string& text) override
    {
        // Only spaces separate words and empty parts are skipped: "a  b" gives 2 and an empty text
        // gives 0.
        answer(QString::fromStdString(text).split(' ', Qt::SkipEmptyParts).size());
    }

    void greet(std::function<void(const std::string&)> answer) override
    {
        // Created at the first greeting, because the connection isn't known yet in the
        // constructor. Later greetings use it again.
        if (!m_caller) {
            m_caller = std::make_unique<neighbour::CallerCobClient>(
                std::make_shared<KIPCServerToClientChannel>(m_connection), &protocols);
        }
        // The reply is sent only when the client has told its name, after greet() has returned.
        // The function therefore holds its own copy of the callback.
        m_caller->name([answer](neighbour::CallerCobClient* caller) {
            std::string name;
            caller->recv_name(name);
            answer("Good day, " + name + "!");
        });
    }

    void tellEveryone(std::function<void()> done, const std::string& text) override
    {
        // Nothing is done with the clients' responses, and done() doesn't wait for them.
        m_everyone.hear([](neighbour::CallerCobClient*) {}, text);
        done();
    }

private:
    neighbour::CallerCobClient m_everyone;
    KIPCServerConnection* m_connection = nullptr;
    std::unique_ptr<neighbour::CallerCobClient> m_caller;
};

class Server : public KLocalServer
{
public:
    using KLocalServer::KLocalServer;

protected:
    std::shared_ptr<KIPCServerConnection> createConnection(quintptr pipe) override
    {
        const auto answers = std::make_shared<Answers>(channel());
        const auto processor = std::make_shared<apache::thrift::async::TAsyncProtocolProcessor>(
            std::make_shared<neighbour::NeighbourAsyncProcessor>(answers),
            std::make_shared<apache::thrift::protocol::TBinaryProtocolFactory>());
        const auto connection = std::make_shared<KIPCServerConnection>(processor, pipe);
        // The connection needs the processor, which needs the answers, so they can learn of the
        // connection only afterwards. They get a plain pointer, as a shared one would let the
        // objects keep each other alive.
        answers->setConnection(connection.get());
        return connection;
    }
};

} // namespace

int main(int argc, char** argv)
{
    QCoreApplication application(argc, argv);
    if (argc != 2) {
        std::fputs("usage: neighbour <name>\n", stderr);
        return 1;
    }
    Server server(argv[1]);
    server.serve();
    if (!server.isListening()) {
        std::fprintf(stderr, "neighbour: another process listens under the name \"%s\"\n", argv[1]);
        return 1;
    }
    std::puts("ready");
    // Output to a pipe is buffered, so a parent process that waits for this line wouldn't get it
    // without the flush.
    std::fflush(stdout);

    QSocketNotifier input(STDIN_FILENO, QSocketNotifier::Read);
    QObject::connect(&input, &QSocketNotifier::activated, &application, [] {
        char ignored[64];
        // 0 means that the input was closed and a negative result is an error; both end the
        // program. Anything typed is discarded, and input beyond 64 bytes activates the notifier
        // again.
        if (::read(STDIN_FILENO, ignored, sizeof(ignored)) <= 0)
            QCoreApplication::quit();
    });
    return application.exec();
}
