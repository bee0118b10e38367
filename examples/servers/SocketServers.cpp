#include "servers/SocketServers.h"

#include <QDateTime>
#include <QNetworkDatagram>
#include <QThread>
#include <QUdpSocket>
#include <QWebSocket>
#include <QWebSocketServer>
#include <QtEndian>

namespace servers {

namespace {

constexpr qint64 From1900To1970 = 2208988800;

void echo(QWebSocketServer& server)
{
    while (QWebSocket* client = server.nextPendingConnection()) {
        client->setParent(&server);
        QObject::connect(client, &QWebSocket::textMessageReceived, client, &QWebSocket::sendTextMessage);
        QObject::connect(client, &QWebSocket::binaryMessageReceived, client, &QWebSocket::sendBinaryMessage);
        QObject::connect(client, &QWebSocket::disconnected, client, &QObject::deleteLater);
    }
}

void tellTime(QUdpSocket& socket)
{
    while (socket.hasPendingDatagrams()) {
        const QNetworkDatagram question = socket.receiveDatagram();
        QByteArray answer(48, '\0');
        answer[0] = 0x1c; // version 3, server
        answer[1] = 1;
        const qint64 now = QDateTime::currentMSecsSinceEpoch();
        qToBigEndian(quint32(now / 1000 + From1900To1970), answer.data() + 40);
        qToBigEndian(quint32((now % 1000 << 32) / 1000), answer.data() + 44);
        socket.writeDatagram(question.makeReply(answer));
    }
}

} // namespace

struct SocketServers::Private
{
    QThread thread;
    quint16 webSocketPort = 0;
    quint16 timePort = 0;
};

SocketServers::SocketServers(quint16 webSocketPort, quint16 timePort)
    : d(std::make_unique<Private>())
{
    auto* home = new QObject;
    home->moveToThread(&d->thread);
    QObject::connect(&d->thread, &QThread::finished, home, &QObject::deleteLater);
    d->thread.start();
    const auto open = [&] {
        auto* echoes = new QWebSocketServer("corvane", QWebSocketServer::NonSecureMode, home);
        QObject::connect(echoes, &QWebSocketServer::newConnection, echoes, [echoes] { echo(*echoes); });
        if (echoes->listen(QHostAddress::LocalHost, webSocketPort))
            d->webSocketPort = echoes->serverPort();
        auto* clock = new QUdpSocket(home);
        QObject::connect(clock, &QUdpSocket::readyRead, clock, [clock] { tellTime(*clock); });
        if (clock->bind(QHostAddress::LocalHost, timePort))
            d->timePort = clock->localPort();
    };
    QMetaObject::invokeMethod(home, open, Qt::BlockingQueuedConnection);
}

SocketServers::~SocketServers()
{
    d->thread.quit();
    d->thread.wait();
}

quint16 SocketServers::webSocketPort() const
{
    return d->webSocketPort;
}

quint16 SocketServers::timePort() const
{
    return d->timePort;
}

QString SocketServers::webSocketUrl() const
{
    return QString("ws://127.0.0.1:%1").arg(d->webSocketPort);
}

} // namespace servers
