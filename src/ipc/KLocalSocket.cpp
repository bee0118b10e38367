/*
 * Passes each operation on to KxLocalSocketImpl, which keeps the implementation out of the header.
 * On the way it converts arguments, such as a wide-character name to a QString.
 */
#include "ipc/KLocalSocket.h"

#include "ipc/KxLocalSocketImpl.h"

KLocalSocket::KLocalSocket(::IKxLocalSocketNotify* owner)
    : KLocalSocketBase(owner)
    , m_impl(std::make_unique<KxLocalSocketImpl>())
{}

KLocalSocket::~KLocalSocket() = default;

void KLocalSocket::connectToServer(const wchar_t* pipeName, quint32 openMode)
{
    m_impl->connectToServer(QString::fromWCharArray(pipeName), openMode);
}

void KLocalSocket::disconnectFromServer()
{
    m_impl->disconnectFromServer();
}

void KLocalSocket::init()
{
    // Tells the implementation whom to notify, so call this before the socket is used.
    m_impl->init(notifications());
}

void KLocalSocket::term()
{
    m_impl->term();
}

LocalSocketState KLocalSocket::state() const
{
    return m_impl->state();
}

int KLocalSocket::write(const char* data, quint32 size)
{
    // Returns the full size or -1, never a part: 100 bytes give 100 or -1. Anything above
    // LargestMessage is refused before it reaches the implementation.
    return size <= LargestMessage && m_impl->write(QByteArray(), data, size) ? int(size) : -1;
}

bool KLocalSocket::writeAll(const QByteArray& start, const char* data, quint32 size)
{
    // Doesn't compare the size with LargestMessage, unlike write().
    return m_impl->write(start, data, size);
}

bool KLocalSocket::waitForBytesWritten(quint32 milliseconds)
{
    return m_impl->waitForBytesWritten(milliseconds);
}

quint32 KLocalSocket::room() const
{
    return m_impl->room();
}

void KLocalSocket::setSocketDescriptor(quintptr pipe)
{
    m_impl->setSocketDescriptor(int(pipe));
}

void KLocalSocket::startReading()
{
    m_impl->startReading();
}

void KLocalSocket::receiveInto(const std::pair<char*, quint32>& place)
{
    m_impl->receiveInto(place.first, place.second);
}

void KLocalSocket::setDetached(bool isDetached)
{
    m_impl->setDetached(isDetached);
}
