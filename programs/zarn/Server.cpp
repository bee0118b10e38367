/*
 * Serves the calls of programs over local connections. Each connection gets its own Answers
 * object, which runs on the connection's thread and posts work that touches the server to the
 * server's thread. m_clients counts these objects: a new connection stops the idle timer, and the
 * end of the last one starts it again. start() must succeed before programs are told that the
 * process is ready.
 */
#include "Server.h"

#include "CloudProcess.h"

#include "ipc/KIPCServerConnection.h"
#include "services/cloud/messages/CloudProcessNames.h"

#include <thrift/async/TAsyncProtocolProcessor.h>
#include <thrift/protocol/TBinaryProtocol.h>

using namespace vek::zarn;

namespace {

// In milliseconds. Programs that follow each other, such as tests, share the process.
constexpr int Patience = 1000;
// In milliseconds. The program that has started the process connects as soon as possible, unless it was
// killed.
constexpr int PatienceAtFirst = 10000;

apache::thrift::protocol::TBinaryProtocolFactory protocols;

} // namespace

// Handles the calls of one client, on its connection's thread.
class Server::Answers : public CloudProcessCobSvIf
{
public:
    explicit Answers(Server& server)
        : m_server(server)
    {}
    ~Answers() override
    {
        // A QTimer may only be started on its own thread, so the count and the timer are changed
        // by a queued call. With two clients, the first to leave only lowers the count to 1; the
        // second starts the timer.
        QMetaObject::invokeMethod(
            &m_server,
            [&server = m_server] {
                if (--server.m_clients == 0)
                    server.m_idle.start(Patience);
            },
            Qt::QueuedConnection);
    }

    void state(std::function<void(const CloudState&)> answer) override
    {
        // The state is read on the server's thread. The client gets its answer before
        // clientArrived() makes others react to it.
        m_post([&server = m_server, answer] {
            answer(server.m_state());
            Q_EMIT server.clientArrived();
        });
    }
    void call(std::function<void(const CallAnswer&)> answer, const std::string& method,
              const std::vector<std::string>& texts) override
    {
        m_server.m_methods.call(method, texts, answer, m_post);
    }
    void callWith(std::function<void(const CallAnswer&)> answer, const std::string& method,
                  const std::string& argument) override
    {
        m_server.m_methods.callWith(method, argument, answer, m_post);
    }
    void runCommand(std::function<void()> done, const std::string& commandLine) override
    {
        // Answered before the command is posted, so the program learns that the command has
        // arrived, not how it went.
        done();
        m_post([&server = m_server, line = QString::fromStdString(commandLine)] {
            Q_EMIT server.commandArrived(line);
        });
    }

private:
    Server& m_server;
    // Captures the server and not this object, so copies of the function stay usable after the
    // connection has ended.
    const Methods::Post m_post = [&server = m_server](std::function<void()> work) {
        QMetaObject::invokeMethod(&server, std::move(work), Qt::QueuedConnection);
    };
};

Server::Server(const Methods& methods, State state)
    : KLocalServer(CloudPipe)
    , m_methods(methods)
    , m_state(std::move(state))
    , m_everybody(channel(), &protocols)
{
    // The timer isn't single-shot, so the signal repeats until a client connects.
    connect(&m_idle, &QTimer::timeout, this, &Server::isIdle);
}

// Ends the clients' threads first, because they use this object.
Server::~Server()
{
    m_isReady.reset();
    stop();
}

bool Server::start()
{
    serve();
    if (!isListening())
        return false;
    // Created only once the server listens, so whoever waits for the event can connect.
    m_isReady =
        std::make_unique<platform::KernelEvent>(CloudProcessIsReady, platform::KernelEvent::Reset::Manual);
    m_idle.start(PatienceAtFirst);
    return true;
}

std::shared_ptr<KIPCServerConnection> Server::createConnection(quintptr pipe)
{
    // Balanced by the destructor of the Answers object created below.
    ++m_clients;
    m_idle.stop();
    const auto processor = std::make_shared<apache::thrift::async::TAsyncProtocolProcessor>(
        std::make_shared<CloudProcessAsyncProcessor>(std::make_shared<Answers>(*this)),
        std::make_shared<apache::thrift::protocol::TBinaryProtocolFactory>());
    return std::make_shared<KIPCServerConnection>(processor, pipe);
}

void Server::tellState()
{
    m_everybody.stateChanged([](CloudClientCobClient*) {}, m_state());
}

#include "moc_Server.cpp"
