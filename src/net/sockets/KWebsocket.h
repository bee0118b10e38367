#pragma once

#include "platform/Export.h"

#include <QAbstractSocket>
#include <QMap>
#include <QObject>

#include <memory>

class QNetworkProxy;
class QUrl;

// An opcode of RFC 6455: 1 text, 2 binary, 8 close, 9 ping, 10 pong.
using FrameOpcodes = int;
// A QAbstractSocket::SocketError, or one of WS::HandshakeError.
using WebsocketError = int;

namespace WS {
enum HandshakeError {
    HandshakeRefused = 1018,
    HandshakeNotFound = 1019,
    HandshakeTooLarge = 1020,
    HandshakeServerError = 1021
};
}

// The client's end of a WebSocket. Belongs to one thread, which can be a KWebsocketThread. Sending is
// thread-safe. Messages that are sent before the connection is open wait for it. If isNeedCompress() and
// isNeedDecompress() return true, the caller has to compress and decompress messages.
class CORVANE_EXPORT KWebsocket : public QObject
{
    Q_OBJECT

public:
    // `protocol` is the subprotocol to request, or empty.
    explicit KWebsocket(QObject* parent = nullptr, const QString& protocol = QString(), bool secure = false);
    ~KWebsocket() override;

    void connectToServer(const QUrl& url);
    // Closes the connection without notifying the server.
    void disconnectToServer();

    void send(const QByteArray& data, bool binary);
    void send(const QString& text);
    void ping();
    // `payload` has 125 bytes at most.
    void pong(const QByteArray& payload);

    void setProxy(const QNetworkProxy& proxy);
    // Sets whether the next connection uses only the server's IPv4 addresses.
    void setIPv4Only(bool isOn);
    // Sets the headers of the next request. Replaces earlier ones.
    void setExternRequestHeader(const QMap<QString, QString>& headers);
    void getResponseHeader(QMap<QString, QString>& headers) const;
    void setMainThreadId(void* id);

    bool isNeedCompress() const;
    bool isNeedDecompress() const;

    // Returns whether the latest connection goes through a proxy. Call after signal_connected().
    bool isProxied() const;

    // Returns whether the connection is closing and data is still pending.
    bool isSending() const;

    // Stops reading and all signals.
    void readyToDisconnected();

Q_SIGNALS:
    void signal_connected();
    void signal_disconnected();
    void signal_stateChanged(QAbstractSocket::SocketState state);
    // Emitted for each frame of a text message with the whole text so far. `fin` is set for the last frame.
    void signal_textFrameReceived(QString text, bool fin);
    // Emitted for each frame of a binary message with the frame's data.
    void signal_binaryFrameReceived(QByteArray data, bool fin);
    void signal_messageReceived(QByteArray data, bool binary);
    void signal_error(WebsocketError error);
    void signal_closeError(int code, QByteArray reason);
    void signal_ping(QByteArray payload);
    void signal_pong();
    // Emitted when any data has been received.
    void signal_heartbeat();
    void _signal_writeFrame(FrameOpcodes opcode, QByteArray payload);

private Q_SLOTS:
    void on_connectToServer();
    void on_disconnectToServer();
    void on_writeFrames(FrameOpcodes opcode, QByteArray payload);
    void on_error(QAbstractSocket::SocketError error);
    void on_processStateChanged(QAbstractSocket::SocketState state);
    void on_processData();

private:
    friend class KWebsocketThread;
    struct Private;

    void sendFrame(FrameOpcodes opcode, const QByteArray& payload);
    void createSocket();
    // Closes and deletes the socket on its own thread.
    void releaseSocket();
    void flushWaitingFrames();
    int _processHandshake();
    int failHandshake(WebsocketError error);
    int _processFrame();
    void _processControlFrame(int opcode, const QByteArray& payload);
    bool takeIntoMessage();
    void _closeConnection(int code, const QByteArray& reason);
    void _setSocketState(QAbstractSocket::SocketState state);
    void _clearLastStatus();

    const std::unique_ptr<Private> d;
};
