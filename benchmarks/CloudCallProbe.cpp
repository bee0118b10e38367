// Makes one call after the other, through the cloud service or with the same bytes through a QLocalSocket,
// and prints the time of one call in microseconds. Started by CloudCallBenchmark.cpp.

#include "core/KCoreApplication.h"
#include "ipc/SerializeThriftArg.h"
#include "services/cloud/KCloudSvrProxy.h"
#include "services/cloud/messages/CloudMessages.h"

#include <QElapsedTimer>
#include <QLocalServer>
#include <QLocalSocket>
#include <QProcess>

#include <cstdio>
#include <functional>

using namespace vek::zarn;

namespace {

// The first 200 answers aren't timed, so that starting up and connecting don't distort the
// average.
constexpr int Warm = 200;
constexpr int Calls = 5000;

// Both ways send this same argument, so their times differ only by how it travels and is handled.
ZarnIpcArg question()
{
    ZarnIpcArg argument;
    argument.method = "getSanboxCloudCacheSize";
    argument.argMap = {{"userId", ""}, {"fileIdWhiteList", "one,another"}};
    return argument;
}

// Makes the next call when a response arrives.
class Rounds
{
public:
    explicit Rounds(std::function<void()> call)
        : m_call(std::move(call))
    {}

    // The first call is made before the event loop starts; each answer then triggers the next one.
    // The time runs from answer 200 to answer 5,200, which is 5,000 calls: 250,000,000 ns are
    // printed as 50 microseconds.
    void run()
    {
        m_call();
        QCoreApplication::exec();
        std::printf("%f\n", double(m_time.nsecsElapsed()) / Calls / 1000);
    }
    void answered()
    {
        ++m_answers;
        if (m_answers == Warm)
            m_time.start();
        // Answer 5,199 makes the last call, and answer 5,200 ends the loop.
        if (m_answers < Warm + Calls)
            m_call();
        else
            QCoreApplication::quit();
    }

private:
    const std::function<void()> m_call;
    QElapsedTimer m_time;
    int m_answers = 0;
};

// The service's proxy gets the slot by its name as text, so renaming take needs the same change in
// callService. The arguments are ignored: an answer that reports a failure counts like any other.
class Receiver : public QObject
{
    Q_OBJECT

public:
    Rounds* rounds = nullptr;

public Q_SLOTS:
    void take(bool, const QString&, const vek::zarn::ZarnIpcResult&) { rounds->answered(); }
};

void callService()
{
    KCloudSvrProxy cloud;
    Receiver receiver;
    const ZarnIpcArg argument = question();
    // The call needs the receiver and the receiver needs the rounds, so the pointer is set
    // afterwards, before anything runs.
    Rounds rounds([&] { cloud.asynCallEx("zarnIpcCall", Q_ARG(ZarnIpcArg, argument), &receiver, "take"); });
    receiver.rounds = &rounds;
    rounds.run();
}

// Sends back everything, and ends when the client disconnects.
int echo(const QString& name)
{
    QLocalServer server;
    QObject::connect(&server, &QLocalServer::newConnection, &server, [&server] {
        QLocalSocket* const client = server.nextPendingConnection();
        QObject::connect(client, &QLocalSocket::readyRead, client,
                         [client] { client->write(client->readAll()); });
        QObject::connect(client, &QLocalSocket::disconnected, &QCoreApplication::quit);
    });
    if (!server.listen(name))
        return 1;
    // Printed only once the server listens, since the parent connects after reading it. Output to
    // a pipe is buffered, so without the flush the parent would wait forever.
    std::puts("ready");
    std::fflush(stdout);
    return QCoreApplication::exec();
}

void callOverSocket()
{
    // The process id keeps probes that run at the same time apart.
    const QString name = QString("cloud-call-%1").arg(QCoreApplication::applicationPid());
    QProcess other;
    other.start(QCoreApplication::applicationFilePath(), {"echo", name});
    other.waitForReadyRead(-1);
    const ZarnIpcArg argument = question();
    // Serialized once, so the loop measures the transport alone.
    const QByteArray bytes = QByteArray::fromStdString(serializeThriftArg(&argument));
    {
        // The socket must be gone before the wait below: its disconnection is what ends the other
        // process.
        QLocalSocket socket;
        socket.connectToServer(name);
        Rounds rounds([&] { socket.write(bytes); });
        QObject::connect(&socket, &QLocalSocket::readyRead, [&] {
            // A stream may deliver the echo in pieces; only the complete one counts as an answer.
            if (socket.bytesAvailable() < bytes.size())
                return;
            socket.readAll();
            rounds.answered();
        });
        rounds.run();
    }
    other.waitForFinished(-1);
}

} // namespace

int main(int argc, char** argv)
{
    const QByteArray way = argc > 1 ? argv[1] : "";
    if (way == "echo") {
        QCoreApplication application(argc, argv);
        return echo(argv[2]);
    }
    KCoreApplication application(argc, argv, "cloud-call-probe", "Divive", "6.0.0");
    // Anything but "service", also no argument, measures the socket.
    way == "service" ? callService() : callOverSocket();
}

#include "CloudCallProbe.moc"
