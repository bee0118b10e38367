// Makes calls one after the other, through the cloud service or through a QLocalSocket with the same bytes,
// and prints the microseconds of one. CloudCallBenchmark.cpp starts it.

#include "core/KCoreApplication.h"
#include "ipc/SerializeThriftArg.h"
#include "services/cloud/KCloudSvrProxy.h"
#include "services/cloud/messages/CloudMessages.h"

#include <QElapsedTimer>
#include <QEventLoop>
#include <QLocalServer>
#include <QLocalSocket>
#include <QProcess>

#include <cstdio>

using namespace vek::zarn;

namespace {

constexpr int Warm = 200;
constexpr int Calls = 5000;

ZarnIpcArg question()
{
    ZarnIpcArg argument;
    argument.method = "getSanboxCloudCacheSize";
    argument.argMap = {{"userId", ""}, {"fileIdWhiteList", "one,another"}};
    return argument;
}

template<typename Call>
void measure(Call call)
{
    for (int i = 0; i < Warm; ++i)
        call();
    QElapsedTimer timer;
    timer.start();
    for (int i = 0; i < Calls; ++i)
        call();
    std::printf("%f\n", double(timer.nsecsElapsed()) / Calls / 1000);
}

class Receiver : public QObject
{
    Q_OBJECT

public:
    QEventLoop loop;

public Q_SLOTS:
    void take(bool, const QString&, const vek::zarn::ZarnIpcResult&) { loop.quit(); }
};

void callService()
{
    KCloudSvrProxy cloud;
    Receiver receiver;
    const ZarnIpcArg argument = question();
    measure([&] {
        cloud.asynCallEx("zarnIpcCall", Q_ARG(ZarnIpcArg, argument), &receiver, "take");
        receiver.loop.exec();
    });
}

// Ends with its client.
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
    std::puts("ready");
    std::fflush(stdout);
    return QCoreApplication::exec();
}

void callOverSocket()
{
    const QString name = QString("cloud-call-%1").arg(QCoreApplication::applicationPid());
    QProcess other;
    other.start(QCoreApplication::applicationFilePath(), {"echo", name});
    other.waitForReadyRead(-1);
    const ZarnIpcArg argument = question();
    const QByteArray bytes = QByteArray::fromStdString(serializeThriftArg(&argument));
    {
        QLocalSocket socket;
        socket.connectToServer(name);
        QEventLoop loop;
        QObject::connect(&socket, &QLocalSocket::readyRead, &loop, [&] {
            if (socket.bytesAvailable() >= bytes.size())
                loop.quit();
        });
        measure([&] {
            socket.write(bytes);
            loop.exec();
            socket.readAll();
        });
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
    way == "service" ? callService() : callOverSocket();
}

#include "CloudCallProbe.moc"
