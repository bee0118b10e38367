#include "ipc/KxLocalSocketImpl.h"

#include "ipc/LogPieces.h"
#include "platform/LocalPipe.h"
#include "runtime/KxLoggerLite.h"

#include <QDeadlineTimer>
#include <QPointer>

#include <cerrno>

namespace {

constexpr wchar_t Tag[] = L"KLocalSocket";
// The number of bytes per read. Small, because the beginning of a large message is copied. Its rest is read
// directly into its buffer.
constexpr int ReadSize = 0x4000;
constexpr int ReadsAtOnce = 16;
// The maximum number of stored buffers for pending messages. Allocating new ones would be slower than using
// them.
constexpr std::size_t LargestSpare = 16;

} // namespace

KxLocalSocketImpl::~KxLocalSocketImpl()
{
    stopConnecting();
    close();
}

template<typename Notice>
void KxLocalSocketImpl::post(Notice notice)
{
    const auto deliver = [this, notice] {
        if (!m_isDetached && m_target)
            notice(*m_target); // which may delete this
    };
    QMetaObject::invokeMethod(m_mailbox.get(), deliver, Qt::QueuedConnection);
}

void KxLocalSocketImpl::init(IKxLocalSocketNotify& target)
{
    if (m_mailbox)
        return;
    m_mailbox = std::make_unique<QObject>();
    m_target = &target;
    m_received.reset(new char[ReadSize]);
}

void KxLocalSocketImpl::term()
{
    if (!m_mailbox)
        return;
    KxLoggerLite::writeWarning(Tag, logPieces(L"KxLocalSocketImpl::term()"));
    stopConnecting();
    close();
    m_waiting.clear();
    m_spare.clear();
    m_mailbox.reset();
    m_received.reset();
    m_target = nullptr;
    m_state = LocalSocketState::Unconnected;
}

bool KxLocalSocketImpl::isOpenOrConnecting() const
{
    return m_state == LocalSocketState::Connecting || m_state == LocalSocketState::Connected;
}

void KxLocalSocketImpl::connectToServer(const QString& pipeName, quint32 openMode)
{
    if (isOpenOrConnecting())
        return;
    if (!m_mailbox) {
        KxLoggerLite::writeError(
            Tag, logPieces(L"KxLocalSocketImpl::connectToServer(): m_hNotifyWnd is NULL", errno));
        return;
    }
    stopConnecting();
    m_waiting.clear();
    m_firstWritten = 0;
    if (pipeName.isEmpty()) {
        setState(LocalSocketState::Unconnected);
        post([](IKxLocalSocketNotify& target) { target.onError(LocalSocketError::ServerNotFoundError); });
        return;
    }
    m_openMode = openMode;
    setState(LocalSocketState::Connecting);
    m_giveUp.emplace(platform::KernelEvent::Reset::Manual);
    m_connecting = std::thread([this, pipeName] { connectNow(pipeName); });
}

void KxLocalSocketImpl::connectNow(const QString& pipeName)
{
    const int pipe = platform::connectToPipe(platform::pipePath(pipeName), *m_giveUp);
    if (pipe >= 0) {
        open(pipe);
        KxLoggerLite::writeWarning(Tag, logPieces(L"KxLocalSocketImpl::connectToServer(): onConnected"));
        return;
    }
    KxLoggerLite::writeError(
        Tag, logPieces(L"KxLocalSocketImpl::connectToServer():  INVALID_HANDLE_VALUE", errno));
    setState(LocalSocketState::Unconnected);
    post([](IKxLocalSocketNotify& target) { target.onError(LocalSocketError::ServerNotFoundError); });
}

void KxLocalSocketImpl::stopConnecting()
{
    if (!m_connecting.joinable())
        return;
    m_giveUp->set();
    m_connecting.join();
    m_giveUp.reset();
}

void KxLocalSocketImpl::setSocketDescriptor(int pipe)
{
    if (isOpenOrConnecting() || !m_mailbox) {
        platform::closePipe(pipe);
        return;
    }
    m_waiting.clear();
    m_firstWritten = 0;
    m_openMode = IKxLocalSocket::ReadWrite;
    open(pipe);
}

// Called on the connecting thread or the owner's.
void KxLocalSocketImpl::open(int pipe)
{
    platform::widenPipe(pipe);
    m_canWrite = m_openMode & IKxLocalSocket::Write;
    m_pipe = pipe;
    setState(LocalSocketState::Connected);
    post([](IKxLocalSocketNotify& target) { target.onConnected(); });
    // After the owner has been notified, so that it gets no data before.
    QMetaObject::invokeMethod(
        m_mailbox.get(), [this] { watch(); }, Qt::QueuedConnection);
}

void KxLocalSocketImpl::startReading()
{
    m_isReadingWanted = true;
    if (m_mailbox)
        QMetaObject::invokeMethod(
            m_mailbox.get(), [this] { watch(); }, Qt::QueuedConnection);
}

void KxLocalSocketImpl::watch()
{
    if (m_state != LocalSocketState::Connected)
        return;
    // The connecting thread has ended, but uses memory until it is joined.
    stopConnecting();
    if (m_isReadingWanted && !m_readable && m_openMode & IKxLocalSocket::Read) {
        m_readable = std::make_unique<QSocketNotifier>(m_pipe, QSocketNotifier::Read);
        QObject::connect(m_readable.get(), &QSocketNotifier::activated, m_mailbox.get(), [this] { read(); });
    }
    watchForRoom();
}

void KxLocalSocketImpl::watchForRoom()
{
    if (m_waiting.empty())
        return;
    if (!m_writable) {
        m_writable = std::make_unique<QSocketNotifier>(m_pipe, QSocketNotifier::Write);
        QObject::connect(m_writable.get(), &QSocketNotifier::activated, m_mailbox.get(),
                         [this] { writeWaiting(); });
    }
    m_writable->setEnabled(true);
}

void KxLocalSocketImpl::read()
{
    // The owner may delete this object. Stops after a while, so that the thread can process other events.
    const QPointer<QObject> mailbox = m_mailbox.get();
    bool isMoreLikely = true;
    for (int times = 0; times < ReadsAtOnce && isMoreLikely && mailbox && m_readable; ++times) {
        char* const place = m_place ? m_place : m_received.get();
        const int placeSize = m_place ? m_placeSize : ReadSize;
        const int size = platform::readPipe(m_pipe, place, placeSize);
        if (size < 0) {
            setError(LocalSocketError::IoError, errno);
            return;
        }
        if (size == 0)
            return;
        isMoreLikely = size == placeSize;
        m_place = nullptr;
        if (!m_isDetached)
            m_target->onRecvData(place, quint32(size));
    }
}

void KxLocalSocketImpl::receiveInto(char* place, quint32 size)
{
    m_place = place;
    m_placeSize = int(size);
}

bool KxLocalSocketImpl::write(const QByteArray& start, const char* data, quint32 size)
{
    if (!isOpenOrConnecting()) {
        KxLoggerLite::writeWarning(Tag, logPieces(L"write(): Not isValid"));
        return false;
    }
    const quint32 wholeSize = quint32(start.size()) + size;
    const quint32 pieces = (wholeSize + IKxLocalSocket::LargestMessage - 1) / IKxLocalSocket::LargestMessage;
    const bool isOpen = m_state == LocalSocketState::Connected;
    if (pieces > room() || (isOpen && !m_canWrite))
        return false;
    int written = 0;
    if (isOpen && m_waiting.empty() && wholeSize > 0) {
        // In one call, so that the other side can already read while the rest is written.
        written = platform::writePipe(m_pipe, start.constData(), start.size(), data, int(size));
        if (written < 0) {
            failWriting();
            return false;
        }
    }
    if (quint32(written) < wholeSize) {
        const int startWritten = std::min(written, start.size());
        keep(start.mid(startWritten), data + (written - startWritten),
             size - quint32(written - startWritten));
        if (isOpen)
            watchForRoom();
    }
    return true;
}

// Stores a pending message. start is short.
void KxLocalSocketImpl::keep(const QByteArray& start, const char* data, quint32 size)
{
    quint32 position = 0;
    do {
        std::vector<char> piece;
        if (!m_spare.empty()) {
            piece.swap(m_spare.back());
            m_spare.pop_back();
            piece.clear();
        }
        if (position == 0)
            piece.assign(start.begin(), start.end());
        const quint32 end = std::min(position + IKxLocalSocket::LargestMessage - quint32(piece.size()), size);
        piece.insert(piece.end(), data + position, data + end);
        m_waiting.push_back(std::move(piece));
        position = end;
    } while (position < size);
}

void KxLocalSocketImpl::writeWaiting()
{
    while (m_canWrite && !m_waiting.empty()) {
        std::vector<char>& first = m_waiting.front();
        const int left = int(first.size()) - m_firstWritten;
        const int written = platform::writePipe(m_pipe, first.data() + m_firstWritten, left);
        if (written < 0) {
            failWriting();
            return;
        }
        m_firstWritten += written;
        if (written < left)
            return;
        if (m_spare.size() < LargestSpare)
            m_spare.push_back(std::move(first));
        m_waiting.pop_front();
        m_firstWritten = 0;
    }
    if (m_writable)
        m_writable->setEnabled(false);
}

quint32 KxLocalSocketImpl::room() const
{
    return IKxLocalSocket::LargestQueue - quint32(m_waiting.size());
}

bool KxLocalSocketImpl::waitForBytesWritten(quint32 milliseconds)
{
    constexpr qint64 interval = 10;
    const QDeadlineTimer end(milliseconds);
    while (!m_waiting.empty()) {
        const qint64 left = std::min(end.remainingTime(), interval);
        const bool isOpen = m_state == LocalSocketState::Connected;
        if (left <= 0 || !isOpenOrConnecting() || (isOpen && !m_canWrite))
            return false;
        if (!isOpen)
            std::this_thread::sleep_for(std::chrono::milliseconds(left));
        else if (platform::waitForRoom(m_pipe, int(left)))
            writeWaiting();
    }
    return true;
}

void KxLocalSocketImpl::disconnectFromServer()
{
    stopConnecting();
    if (m_pipe < 0)
        return;
    KxLoggerLite::writeWarning(Tag, logPieces(L"KxLocalSocketImpl::disconnectFromServer()"));
    setState(LocalSocketState::Closing);
    close();
    setState(LocalSocketState::Unconnected);
    post([](IKxLocalSocketNotify& target) { target.onDisconnected(); });
}

void KxLocalSocketImpl::close()
{
    m_readable.reset();
    m_writable.reset();
    m_isReadingWanted = false;
    m_place = nullptr;
    m_canWrite = false;
    const int pipe = m_pipe.exchange(-1);
    if (pipe >= 0)
        platform::closePipe(pipe);
}

void KxLocalSocketImpl::setState(LocalSocketState state)
{
    if (m_state.exchange(state) != state)
        post([state](IKxLocalSocketNotify& target) { target.onStateChanged(state); });
}

// Stops writing, but continues reading what the other side has sent. Reading then reports the end.
void KxLocalSocketImpl::failWriting()
{
    m_canWrite = false;
    m_writable.reset();
    if (m_isReadingWanted && m_openMode & IKxLocalSocket::Read)
        platform::endPipe(m_pipe);
    else
        setError(LocalSocketError::IoError, errno);
}

void KxLocalSocketImpl::setError(LocalSocketError error, int reason)
{
    KxLoggerLite::writeError(Tag, logPieces(L"KxLocalSocketImpl::setError()", reason, int(error)));
    if (m_state != LocalSocketState::Unconnected) {
        close();
        setState(LocalSocketState::Unconnected);
        post([](IKxLocalSocketNotify& target) { target.onDisconnected(); });
    }
    post([error](IKxLocalSocketNotify& target) { target.onError(error); });
}
