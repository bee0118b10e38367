// The process that the suite's programs share for their browsers. It shows that it is running, accepts
// connections, and ends when the last program has disconnected. Pages run in the browser engine's own
// processes.

#include "platform/KernelEvent.h"
#include "platform/LocalPipe.h"
#include "web/engine/KJSBrowserProcess.h"

#include <QCoreApplication>
#include <QLocalServer>
#include <QLocalSocket>
#include <QTimer>

namespace {

// In milliseconds. The program that has started the process connects immediately, unless it was killed.
constexpr int LongestWaitForFirstClient = 60000;

QString pipeName(const QStringList& arguments)
{
    const QString option = "--server=";
    for (const QString& argument : arguments) {
        if (argument.startsWith(option))
            return argument.mid(option.size());
    }
    return {};
}

} // namespace

int main(int argumentCount, char** arguments)
{
    QCoreApplication application(argumentCount, arguments);
    const QString name = pipeName(application.arguments());
    const QString path = name.isEmpty() ? QString() : platform::pipePath(name);
    const QString holdEvent = KJSBrowserProcess::holdEventName(name);
    if (path.isEmpty() || platform::KernelEvent::exists(holdEvent))
        return 1;

    QLocalServer server;
    server.setSocketOptions(QLocalServer::UserAccessOption);
    // Removes the socket of a process that was killed.
    QLocalServer::removeServer(path);
    if (!server.listen(path))
        return 1;
    const platform::KernelEvent hold(holdEvent, platform::KernelEvent::Reset::Manual);
    if (!hold.isValid())
        return 1;

    int clientCount = 0;
    QTimer::singleShot(LongestWaitForFirstClient, &application, [&] {
        if (clientCount == 0)
            QCoreApplication::quit();
    });
    QObject::connect(&server, &QLocalServer::newConnection, &application, [&] {
        while (QLocalSocket* client = server.nextPendingConnection()) {
            ++clientCount;
            QObject::connect(client, &QLocalSocket::readyRead, client, [client] { client->readAll(); });
            QObject::connect(client, &QLocalSocket::disconnected, &application, [&, client] {
                client->deleteLater();
                if (--clientCount == 0)
                    QCoreApplication::quit();
            });
        }
    });
    return QCoreApplication::exec();
}
