#pragma once

#include <QByteArray>

class QAbstractSocket;

// Writes a client's messages and control frames. Each frame is masked with its own key.
class KWebsocketFrameWriter
{
public:
    explicit KWebsocketFrameWriter(QAbstractSocket& socket);

    // Sets whether the data of messages is already compressed.
    void setCompress(bool isCompressed) { m_isCompressed = isCompressed; }

    // Writes a message. Returns the number of its bytes that were accepted.
    qint64 writeMessage(QByteArray data, bool isBinary);
    void writeControl(int opcode, QByteArray payload);
    void writeClose(int code, const QByteArray& reason);

    QByteArray makeHeader(int opcode, quint64 length, quint32 key, bool isFinal) const;

private:
    QAbstractSocket& m_socket;
    bool m_isCompressed = false;
};
