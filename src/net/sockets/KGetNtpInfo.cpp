#include "net/sockets/KGetNtpInfo.h"

#include <QUdpSocket>
#include <QtEndian>

namespace {

constexpr int Timeout = 4000;
constexpr int MessageSize = 48;
constexpr int TransmitTime = 40; // position in a message
constexpr int Stratum = 1;
constexpr int MostDatagrams = 3;
// The seconds from 1900 to 1970.
constexpr qint64 EpochDistance = 2208988800;
constexpr qint64 EraLength = qint64(1) << 32;

} // namespace

KGetNtpInfo::KGetNtpInfo(QObject* parent, const QString& server, quint16 port)
    : QObject(parent)
    , m_server(server)
    , m_port(port)
{
    m_timeout.setSingleShot(true);
    m_timeout.setInterval(Timeout);
    connect(&m_timeout, &QTimer::timeout, this, &KGetNtpInfo::onTimeout);
}

void KGetNtpInfo::run()
{
    if (m_state != Idle)
        return;
    m_elapsed.start();
    syncInternetTime();
}

void KGetNtpInfo::syncInternetTime()
{
    m_socket = new QUdpSocket(this);
    connect(m_socket, &QUdpSocket::connected, this, &KGetNtpInfo::onConnectsucess);
    connect(m_socket, &QUdpSocket::readyRead, this, &KGetNtpInfo::onReadPendingDatagrams);
    m_state = Connecting;
    m_timeout.start();
    m_socket->connectToHost(m_server, m_port);
}

void KGetNtpInfo::onConnectsucess()
{
    m_state = Requested;
    requestTime();
}

void KGetNtpInfo::requestTime()
{
    QByteArray message(MessageSize, '\0');
    message[0] = 0x1b; // version 3, client
    message[2] = 4;
    message[3] = char(0xfa);
    message[5] = 1;
    message[9] = 1;
    const qint64 seconds = QDateTime::currentSecsSinceEpoch() + EpochDistance;
    qToBigEndian(quint32(seconds), message.data() + TransmitTime);
    m_socket->flush();
    m_socket->write(message);
    m_socket->flush();
}

void KGetNtpInfo::onReadPendingDatagrams()
{
    if (isFinished())
        return;
    m_elapsed.restart();
    qint64 total = 0;
    int count = 0;
    QByteArray answer;
    while (m_socket->hasPendingDatagrams() && count < MostDatagrams) {
        total += m_socket->pendingDatagramSize();
        if (total > MessageSize)
            break;
        QByteArray datagram(int(m_socket->pendingDatagramSize()), '\0');
        datagram.truncate(int(qMax<qint64>(0, m_socket->readDatagram(datagram.data(), datagram.size()))));
        answer += datagram;
        ++count;
    }
    if (answer.size() < MessageSize || total > MessageSize || count >= MostDatagrams)
        return finish(Failed);
    qint64 seconds = qFromBigEndian<quint32>(answer.constData() + TransmitTime);
    // A server that rejects the request or doesn't know the time sets one of these to 0.
    if (answer.at(Stratum) == 0 || seconds == 0)
        return finish(Failed);
    // The seconds start at 0 again in 2036.
    if (seconds < EpochDistance)
        seconds += EraLength;
    m_syncedTime = (seconds - EpochDistance) * 1000;
    finish(Succeeded);
}

void KGetNtpInfo::onTimeout()
{
    if (isFinished())
        return;
    if (m_retriesLeft == 0)
        return finish(Failed);
    --m_retriesLeft;
    if (m_state == Requested)
        requestTime();
    m_timeout.start();
}

void KGetNtpInfo::finish(State state)
{
    m_timeout.stop();
    m_state = state;
    m_socket->abort();
    Q_EMIT finished(state == Succeeded);
}

qint64 KGetNtpInfo::getLastSyncInternetMSecsSinceEpoch() const
{
    return m_state == Succeeded ? m_syncedTime + m_elapsed.elapsed() : 0;
}

QDateTime KGetNtpInfo::getLastSyncInternetTime() const
{
    return m_state == Succeeded ? QDateTime::fromMSecsSinceEpoch(getLastSyncInternetMSecsSinceEpoch())
                                : QDateTime();
}

#include "moc_KGetNtpInfo.cpp"
