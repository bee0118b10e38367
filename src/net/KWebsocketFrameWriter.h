#pragma once

#include <QByteArray>

class QAbstractSocket;

// Writes messages and control frames as a client does: every frame masked with a key of its own.
class KWebsocketFrameWriter
{
public:
    explicit KWebsocketFrameWriter(QAbstractSocket& socket);

    // The body is already deflated.
    void setCompress(bool isCompressed) { m_isCompressed = isCompressed; }

    // The number of bytes of the message that were taken.
    qint64 writeMessage(QByteArray data, bool isBinary);
    void writeControl(int opcode, QByteArray payload);
    void writeClose(int code, const QByteArray& reason);

    QByteArray makeHeader(int opcode, quint64 length, quint32 key, bool isFinal) const;

private:
    QAbstractSocket& m_socket;
    bool m_isCompressed = false;
};
