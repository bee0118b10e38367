#pragma once

#include "platform/Export.h"

#include <QAbstractSocket>
#include <QMap>
#include <QObject>

#include <memory>

class QNetworkProxy;
class QUrl;

// Numbers of RFC 6455: 1 text, 2 binary, 8 close, 9 ping, 10 pong.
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

// The client's end of a WebSocket. It lives on one thread, perhaps a KWebsocketThread; messages may be sent
// from any. What is sent before the server has agreed waits for that. Messages are compressed by the caller,
// where isNeedCompress() and isNeedDecompress() say so.
class CORVANE_EXPORT KWebsocket : public QObject
{
    Q_OBJECT

public:
    // An empty protocol asks for none.
    explicit KWebsocket(QObject* parent = nullptr, const QString& protocol = QString(), bool secure = false);
    ~KWebsocket() override;

    void connectToServer(const QUrl& url);
    // Without a word to the server.
    void disconnectToServer();

    void send(const QByteArray& data, bool binary);
    void send(const QString& text);
    void ping();
    // At most 125 bytes.
    void pong(const QByteArray& payload);

    void setProxy(const QNetworkProxy& proxy);
    // Sent with the next request in place of the earlier ones.
    void setExternRequestHeader(const QMap<QString, QString>& headers);
    void getResponseHeader(QMap<QString, QString>& headers) const;
    void setMainThreadId(void* id);

    bool isNeedCompress() const;
    bool isNeedDecompress() const;

    // Whether the connection is ending and something still has to go out.
    bool isSending() const;

    // From now on nothing is emitted and nothing is read.
    void readyToDisconnected();

Q_SIGNALS:
    void signal_connected();
    void signal_disconnected();
    void signal_stateChanged(QAbstractSocket::SocketState state);
    // The text so far; the last time with fin.
    void signal_textFrameReceived(QString text, bool fin);
    // This frame alone.
    void signal_binaryFrameReceived(QByteArray data, bool fin);
    void signal_messageReceived(QByteArray data, bool binary);
    void signal_error(WebsocketError error);
    void signal_closeError(int code, QByteArray reason);
    void signal_ping(QByteArray payload);
    void signal_pong();
    // Something has arrived.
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

    void createSocket();
    // Closes the socket for good, on the thread that it belongs to.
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
