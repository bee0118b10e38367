#include "net/sockets/KWebsocket.h"

#include "net/sockets/KWebsocketFrame.h"
#include "net/sockets/KWebsocketFrameWriter.h"
#include "net/sockets/KWebsocketHandshake.h"

#include <QMetaMethod>
#include <QNetworkProxy>
#include <QPointer>
#include <QSslSocket>
#include <QTimer>
#include <QUrl>

#include <atomic>
#include <vector>

#include <netinet/in.h>
#include <netinet/tcp.h>
#include <sys/socket.h>

namespace {

constexpr int LargestUnreadHead = 8192;
constexpr int LongestUnconfirmed = 120000; // in milliseconds

void registerTypes()
{
    static const bool isRegistered = [] {
        qRegisterMetaType<FrameOpcodes>("FrameOpcodes");
        qRegisterMetaType<WebsocketError>("WebsocketError");
        qRegisterMetaType<QMap<QString, QString>>("QMap<QString, QString>");
        qRegisterMetaType<QAbstractSocket::SocketState>();
        return true;
    }();
    Q_UNUSED(isRegistered)
}

// Returns why an attempt to connect has failed. A secure socket only gets the error of the socket that it
// contains after it has emitted the new state.
QAbstractSocket::SocketError connectionError(const QTcpSocket& socket)
{
    const auto* const inner = socket.findChild<QTcpSocket*>(QString(), Qt::FindDirectChildrenOnly);
    return inner ? inner->error() : socket.error();
}

} // namespace

struct KWebsocket::Private
{
    Private(const QString& protocol, bool isSecure)
        : isSecure(isSecure)
        , handshake(protocol)
    {}

    // A frame that was sent before the connection was open.
    struct WaitingFrame
    {
        int opcode;
        QByteArray payload;
    };

    // A message that is received in several frames.
    struct Message
    {
        bool hasBegun = false;
        bool isBinary = true;
        QByteArray payload;
    };

    const bool isSecure;
    void* mainThreadId = nullptr;
    bool isOpen = false;
    std::atomic<bool> isNeedCompress{false};
    std::atomic<bool> isNeedDecompress{false};
    std::atomic<bool> isProxied{false};
    std::atomic<bool> isClosing{false};
    // Set from the call of connectToServer() until the socket begins to connect.
    std::atomic<bool> isConnectQueued{false};
    std::atomic<bool> isConnectWanted{false};
    bool hasError = false;        // since the last attempt to connect
    QTcpSocket* socket = nullptr; // a child
    QAbstractSocket::SocketState state = QAbstractSocket::UnconnectedState;
    QUrl url;
    KWebsocketHandshake handshake;
    QNetworkProxy proxy;
    bool isIPv4Only = false;
    KWebsocketFrame frame;
    Message message;
    std::vector<WaitingFrame> waitingFrames;
};

KWebsocket::KWebsocket(QObject* parent, const QString& protocol, bool secure)
    : QObject(parent)
    , d(std::make_unique<Private>(protocol, secure))
{
    registerTypes();
    connect(this, &KWebsocket::_signal_writeFrame, this, &KWebsocket::on_writeFrames);
}

KWebsocket::~KWebsocket()
{
    readyToDisconnected();
    if (d->socket)
        d->socket->disconnect();
}

void KWebsocket::connectToServer(const QUrl& url)
{
    d->url = url;
    d->isConnectQueued = true;
    d->isConnectWanted = true;
    QTimer::singleShot(0, this, &KWebsocket::on_connectToServer);
}

void KWebsocket::disconnectToServer()
{
    d->isConnectQueued = false;
    on_disconnectToServer();
}

void KWebsocket::send(const QByteArray& data, bool binary)
{
    sendFrame(binary ? WS::Binary : WS::Text, data);
}

void KWebsocket::send(const QString& text)
{
    sendFrame(WS::Text, text.toUtf8());
}

void KWebsocket::ping()
{
    sendFrame(WS::Ping, QByteArray());
}

void KWebsocket::pong(const QByteArray& payload)
{
    sendFrame(WS::Pong, payload);
}

// Writes the frame on the thread of this object.
void KWebsocket::sendFrame(FrameOpcodes opcode, const QByteArray& payload)
{
    // A program that calls disconnect() has ended this connection, too.
    if (!d->isClosing)
        connect(this, &KWebsocket::_signal_writeFrame, this, &KWebsocket::on_writeFrames,
                Qt::UniqueConnection);
    Q_EMIT _signal_writeFrame(opcode, payload);
}

void KWebsocket::setProxy(const QNetworkProxy& proxy)
{
    d->proxy = proxy;
}

void KWebsocket::setIPv4Only(bool isOn)
{
    d->isIPv4Only = isOn;
}

void KWebsocket::setExternRequestHeader(const QMap<QString, QString>& headers)
{
    d->handshake.requestHeaders = headers;
}

void KWebsocket::getResponseHeader(QMap<QString, QString>& headers) const
{
    headers = d->handshake.responseHeaders;
}

void KWebsocket::setMainThreadId(void* id)
{
    d->mainThreadId = id;
}

bool KWebsocket::isNeedCompress() const
{
    return d->isNeedCompress;
}

bool KWebsocket::isNeedDecompress() const
{
    return d->isNeedDecompress;
}

bool KWebsocket::isProxied() const
{
    return d->isProxied;
}

void KWebsocket::readyToDisconnected()
{
    d->isClosing = true;
    disconnect();
}

bool KWebsocket::isSending() const
{
    return d->state == QAbstractSocket::ClosingState;
}

void KWebsocket::createSocket()
{
    d->socket = d->isSecure ? new QSslSocket(this) : new QTcpSocket(this);
    connect(d->socket, &QAbstractSocket::errorOccurred, this, &KWebsocket::on_error);
    connect(d->socket, &QAbstractSocket::stateChanged, this, &KWebsocket::on_processStateChanged);
    connect(d->socket, &QAbstractSocket::readyRead, this, &KWebsocket::on_processData);
}

void KWebsocket::releaseSocket()
{
    on_disconnectToServer();
    delete d->socket;
    d->socket = nullptr;
}

void KWebsocket::on_connectToServer()
{
    if (!d->isConnectQueued.exchange(false))
        return;
    if (!d->socket)
        createSocket();
    // The previous connection is still sending. on_processStateChanged() continues when it is closed.
    if (d->socket->state() == QAbstractSocket::ClosingState) {
        d->isConnectQueued = true;
        return;
    }
    // Received data belongs to the current connection.
    if (d->socket->state() != QAbstractSocket::UnconnectedState)
        return;
    d->isConnectWanted = true;
    d->hasError = false;
    d->socket->setProxy(d->proxy);
    const QPointer<KWebsocket> guard(this);
    _setSocketState(QAbstractSocket::ConnectingState);
    if (!guard)
        return;
    d->isOpen = true;
    const QString host = d->url.host(QUrl::FullyDecoded);
    const auto protocol = d->isIPv4Only ? QAbstractSocket::IPv4Protocol : QAbstractSocket::AnyIPProtocol;
    if (auto* secureSocket = qobject_cast<QSslSocket*>(d->socket))
        secureSocket->connectToHostEncrypted(host, quint16(d->url.port(443)), QIODevice::ReadWrite, protocol);
    else
        d->socket->connectToHost(host, quint16(d->url.port(80)), QIODevice::ReadWrite, protocol);
}

void KWebsocket::on_disconnectToServer()
{
    d->isOpen = false;
    d->isConnectWanted = false;
    d->waitingFrames.clear();
    _clearLastStatus();
    if (!d->socket)
        return;
    // An attempt to connect would otherwise continue in the background.
    if (d->socket->state() == QAbstractSocket::HostLookupState ||
        d->socket->state() == QAbstractSocket::ConnectingState)
        return d->socket->abort();
    // Sends pending data immediately, because the connection would otherwise only close after it has been
    // sent.
    const QPointer<KWebsocket> guard(this);
    d->socket->flush();
    if (guard)
        d->socket->close();
}

void KWebsocket::on_writeFrames(FrameOpcodes opcode, QByteArray payload)
{
    if (d->state != QAbstractSocket::ConnectedState) {
        if (d->isConnectWanted)
            d->waitingFrames.push_back({opcode, payload});
        return;
    }
    KWebsocketFrameWriter writer(*d->socket);
    if (opcode == WS::Text || opcode == WS::Binary) {
        writer.setCompress(d->isNeedCompress);
        writer.writeMessage(payload, opcode == WS::Binary);
    } else if ((opcode == WS::Ping || opcode == WS::Pong) && payload.size() <= WS::LargestControlFrame) {
        writer.writeControl(opcode, payload);
    }
}

void KWebsocket::flushWaitingFrames()
{
    const std::vector<Private::WaitingFrame> frames = std::move(d->waitingFrames);
    d->waitingFrames.clear();
    for (const Private::WaitingFrame& frame : frames)
        on_writeFrames(frame.opcode, frame.payload);
}

void KWebsocket::on_error(QAbstractSocket::SocketError error)
{
    // A failed attempt to connect has been reported by on_processStateChanged().
    if (std::exchange(d->hasError, true) && d->state == QAbstractSocket::UnconnectedState)
        return;
    Q_EMIT signal_error(error);
}

void KWebsocket::on_processStateChanged(QAbstractSocket::SocketState state)
{
    if (state == QAbstractSocket::UnconnectedState && d->state != QAbstractSocket::UnconnectedState) {
        const QPointer<KWebsocket> guard(this);
        // If an attempt to connect fails, Qt emits the error after the state. Receivers expect it before.
        const bool isGivenUp = !d->isConnectWanted || d->isConnectQueued;
        if (d->state == QAbstractSocket::ConnectingState && !isGivenUp && !d->hasError)
            on_error(connectionError(*d->socket));
        if (!guard)
            return;
        // Frames that were sent after that are for the next connection.
        if (!d->isConnectQueued) {
            d->isConnectWanted = false;
            d->waitingFrames.clear();
        }
        _setSocketState(QAbstractSocket::UnconnectedState);
        if (guard)
            Q_EMIT signal_disconnected();
        if (guard && d->isConnectQueued)
            QTimer::singleShot(0, this, &KWebsocket::on_connectToServer);
    } else if (state == QAbstractSocket::ConnectedState && d->state == QAbstractSocket::ConnectingState) {
        // A secure socket sends this after checking the certificate.
        d->socket->write(d->handshake.buildRequest(d->url));
    } else if (state == QAbstractSocket::ClosingState && d->state == QAbstractSocket::ConnectedState) {
        _setSocketState(QAbstractSocket::ClosingState);
    }
}

void KWebsocket::on_processData()
{
    const QPointer<KWebsocket> guard(this);
    while (guard && !d->isClosing && d->socket && d->socket->bytesAvailable() > 0) {
        if (d->state == QAbstractSocket::ConnectingState) {
            if (_processHandshake() != WS::Complete)
                return;
        } else {
            Q_EMIT signal_heartbeat();
            if (!guard || d->isClosing || _processFrame() != WS::Complete)
                return;
        }
    }
}

int KWebsocket::_processHandshake()
{
    while (d->socket->canReadLine()) {
        const QByteArray line = d->socket->readLine();
        if (line != "\r\n" && line != "\n") {
            if (!d->handshake.addLine(line))
                return failHandshake(WS::HandshakeTooLarge);
            continue;
        }
        const int status = d->handshake.parseResponse();
        if (status != 101)
            return failHandshake(status == 404                   ? WS::HandshakeNotFound
                                 : status >= 500 && status < 600 ? WS::HandshakeServerError
                                                                 : WS::HandshakeRefused);
        d->isNeedCompress = d->handshake.isDeflateAccepted();
        // Only a proxy knows the address of the server.
        d->isProxied = d->socket->peerAddress().isNull();
        _clearLastStatus();
        // By default, the system needs 15 minutes to notice that the computer has left the network.
        ::setsockopt(int(d->socket->socketDescriptor()), IPPROTO_TCP, TCP_USER_TIMEOUT, &LongestUnconfirmed,
                     sizeof LongestUnconfirmed);
        const QPointer<KWebsocket> guard(this);
        _setSocketState(QAbstractSocket::ConnectedState);
        if (guard)
            Q_EMIT signal_connected();
        if (!guard)
            return WS::Failed;
        flushWaitingFrames();
        return WS::Complete;
    }
    return d->socket->bytesAvailable() > LargestUnreadHead ? failHandshake(WS::HandshakeTooLarge)
                                                           : WS::NeedsMore;
}

int KWebsocket::failHandshake(WebsocketError error)
{
    const QPointer<KWebsocket> guard(this);
    Q_EMIT signal_error(error);
    if (guard)
        on_disconnectToServer();
    return WS::Failed;
}

int KWebsocket::_processFrame()
{
    const WS::ReadCode result = d->frame.read(*d->socket, d->handshake.isDeflateAccepted());
    if (result == WS::NeedsMore)
        return result;
    if (result == WS::Failed) {
        _closeConnection(d->frame.closeCode, d->frame.errorText.toUtf8());
        return result;
    }
    const QPointer<KWebsocket> guard(this);
    if (d->frame.isControl()) {
        const KWebsocketFrame frame = d->frame;
        d->frame.reset();
        _processControlFrame(frame.opcode, frame.payload);
        return guard ? WS::Complete : WS::Failed;
    }
    if (d->frame.opcode != WS::Continuation && d->frame.isCompressed)
        d->isNeedDecompress = true;
    const bool ok = takeIntoMessage();
    if (!guard)
        return WS::Failed;
    if (!ok) {
        _closeConnection(d->frame.closeCode, d->frame.errorText.toUtf8());
        return WS::Failed;
    }
    return WS::Complete;
}

// Adds the frame to its message and emits the signals. Returns false if the frame isn't allowed there, or
// this object has been deleted.
bool KWebsocket::takeIntoMessage()
{
    const KWebsocketFrame frame = d->frame;
    const auto fail = [this](int code, const char* text) {
        d->frame.closeCode = code;
        d->frame.errorText = text;
        return false;
    };
    Private::Message& message = d->message;
    if (!message.hasBegun) {
        if (frame.opcode == WS::Continuation)
            return fail(WS::ProtocolError, "Received Continuation frame with FIN=1");
        message.hasBegun = !frame.isFinal;
        message.isBinary = frame.opcode != WS::Text;
    } else if (frame.opcode != WS::Continuation) {
        return fail(WS::ProtocolError, "Data frames after initial data frame must have opcode 0");
    }
    if (quint64(message.payload.size()) + quint64(frame.payload.size()) > WS::LargestMessage)
        return fail(WS::MessageTooBig, "Received message is too big");

    message.payload += frame.payload;
    const Private::Message soFar = message;
    if (frame.isFinal)
        message = {};
    d->frame.reset();
    const QPointer<KWebsocket> guard(this);
    static const QMetaMethod textSignal = QMetaMethod::fromSignal(&KWebsocket::signal_textFrameReceived);
    if (soFar.isBinary)
        Q_EMIT signal_binaryFrameReceived(frame.payload, frame.isFinal);
    else if (isSignalConnected(textSignal)) // because the whole text is decoded for each frame
        Q_EMIT signal_textFrameReceived(QString::fromUtf8(soFar.payload), frame.isFinal);
    if (guard && frame.isFinal)
        Q_EMIT signal_messageReceived(soFar.payload, soFar.isBinary);
    return true;
}

void KWebsocket::_processControlFrame(int opcode, const QByteArray& payload)
{
    const QPointer<KWebsocket> guard(this);
    if (opcode == WS::Close) {
        const QByteArray reason = payload.mid(2);
        if (payload.size() >= 2)
            Q_EMIT signal_closeError(uchar(payload[0]) << 8 | uchar(payload[1]), reason);
        if (guard)
            _closeConnection(WS::NormalClosure, reason);
    } else if (opcode == WS::Ping) {
        sendFrame(WS::Pong, payload);
        if (guard)
            Q_EMIT signal_ping(payload);
    } else {
        Q_EMIT signal_pong();
    }
}

void KWebsocket::_closeConnection(int code, const QByteArray& reason)
{
    if (d->isOpen && code != -1)
        KWebsocketFrameWriter(*d->socket).writeClose(code, reason);
    on_disconnectToServer();
}

void KWebsocket::_setSocketState(QAbstractSocket::SocketState state)
{
    if (d->state == state)
        return;
    d->state = state;
    Q_EMIT signal_stateChanged(state);
}

void KWebsocket::_clearLastStatus()
{
    d->message = {};
    d->frame.reset();
}

#include "moc_KWebsocket.cpp"
