#include "Neighbour.h"

#include "ipc/KChannelNotifyHandler.h"
#include "ipc/KIPCClientChannel.h"

#include <thrift/protocol/TBinaryProtocol.h>

#include <QCoreApplication>
#include <QStringList>

#include <cstdio>
#include <cstdlib>
#include <vector>

// callers <clients> <calls> <neighbour>...: runs clients that each make calls to one of the neighbours.
// Prints "half" when a client has made half of its calls. At the end, prints for each client its neighbour,
// the number of calls with exactly one correct response, and the number of wrong responses.

namespace {

constexpr int CallsAtOnce = 8;

apache::thrift::protocol::TBinaryProtocolFactory protocols;

class Client : public KChannelNotifyHandler
{
public:
    explicit Client(int calls)
        : m_answers(std::size_t(calls))
    {}

    static std::shared_ptr<Client> start(const QString& neighbour, int calls)
    {
        const auto client = std::make_shared<Client>(calls);
        client->m_neighbour = neighbour;
        client->m_channel = std::make_shared<KIPCClientChannel>(client);
        client->m_caller = std::make_unique<neighbour::NeighbourCobClient>(client->m_channel, &protocols);
        client->m_channel->connectToServer(neighbour.toStdWString());
        for (int i = 0; i < CallsAtOnce; ++i)
            client->callNext();
        return client;
    }

    void onDisconnected() override { finish(); }
    void onError(LocalSocketError) override { finish(); }

    static int running;

private:
    void callNext()
    {
        if (m_next == int(m_answers.size()))
            return;
        if (m_next == int(m_answers.size()) / 2) {
            std::puts("half");
            std::fflush(stdout);
        }
        const int call = m_next++;
        std::string text;
        for (int word = 0; word < call % 50; ++word)
            text += "word ";
        m_caller->countWords([this, call](neighbour::NeighbourCobClient* caller) { take(call, *caller); },
                             text);
    }

    void take(int call, neighbour::NeighbourCobClient& caller)
    {
        if (m_isFinished)
            return;
        try {
            if (caller.recv_countWords() == call % 50)
                ++m_answers[std::size_t(call)];
            else
                ++m_wrong;
        } catch (const std::exception&) {
            return; // not sent, because the connection is ending
        }
        if (++m_answered == int(m_answers.size()))
            finish();
        else
            callNext();
    }

    void finish()
    {
        if (m_isFinished)
            return;
        m_isFinished = true;
        const auto once = std::count(m_answers.begin(), m_answers.end(), 1);
        const auto never = std::count(m_answers.begin(), m_answers.end(), 0);
        std::printf("%s %d %d\n", qPrintable(m_neighbour), int(once),
                    m_wrong + int(m_answers.size()) - int(once) - int(never));
        if (--running == 0)
            QCoreApplication::quit();
    }

    QString m_neighbour;
    std::shared_ptr<KIPCClientChannel> m_channel;
    std::unique_ptr<neighbour::NeighbourCobClient> m_caller;
    std::vector<int> m_answers; // one per call
    int m_next = 0;
    int m_answered = 0;
    int m_wrong = 0;
    bool m_isFinished = false;
};

int Client::running = 0;

} // namespace

int main(int argc, char** argv)
{
    QCoreApplication application(argc, argv);
    const QStringList arguments = application.arguments();
    Client::running = arguments[1].toInt();
    std::vector<std::shared_ptr<Client>> clients;
    for (int i = 0; i < arguments[1].toInt(); ++i)
        clients.push_back(Client::start(arguments[3 + i % (arguments.size() - 3)], arguments[2].toInt()));
    return application.exec();
}
