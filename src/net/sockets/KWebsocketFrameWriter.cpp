#include "net/sockets/KWebsocketFrameWriter.h"

#include "net/sockets/KWebsocketFrame.h"

#include <QAbstractSocket>
#include <QRandomGenerator>
#include <QtEndian>

namespace {

constexpr int LargestFrame = 512 * 1024;

template<typename Number>
void appendBigEndian(QByteArray& bytes, Number number)
{
    number = qToBigEndian(number);
    bytes.append(reinterpret_cast<const char*>(&number), sizeof number);
}

} // namespace

KWebsocketFrameWriter::KWebsocketFrameWriter(QAbstractSocket& socket)
    : m_socket(socket)
{}

qint64 KWebsocketFrameWriter::writeMessage(QByteArray data, bool isBinary)
{
    qint64 written = 0;
    int opcode = isBinary ? WS::Binary : WS::Text;
    int position = 0;
    do {
        const int size = qMin(LargestFrame, data.size() - position);
        const quint32 key = QRandomGenerator::global()->generate();
        m_socket.write(makeHeader(opcode, quint64(size), key, position + size == data.size()));
        if (size > 0) {
            char* const frame = data.data() + position;
            applyWebsocketMask(frame, size, key);
            const qint64 taken = m_socket.write(frame, size);
            if (taken < 1) {
                m_socket.flush();
                return written;
            }
            written += taken;
        }
        position += size;
        opcode = WS::Continuation;
    } while (position < data.size());
    return written;
}

void KWebsocketFrameWriter::writeControl(int opcode, QByteArray payload)
{
    const quint32 key = QRandomGenerator::global()->generate();
    const QByteArray header = makeHeader(opcode, quint64(payload.size()), key, true);
    applyWebsocketMask(payload.data(), payload.size(), key);
    m_socket.write(header + payload);
    m_socket.flush();
}

void KWebsocketFrameWriter::writeClose(int code, const QByteArray& reason)
{
    QByteArray payload;
    appendBigEndian(payload, quint16(code));
    writeControl(WS::Close, payload + reason.left(WS::LargestControlFrame - payload.size()));
}

QByteArray KWebsocketFrameWriter::makeHeader(int opcode, quint64 length, quint32 key, bool isFinal) const
{
    QByteArray header;
    const bool marksCompression = m_isCompressed && (opcode == WS::Text || opcode == WS::Binary);
    header += char((isFinal ? 0x80 : 0) | (marksCompression ? 0x40 : 0) | opcode);
    if (length < 126) {
        header += char(0x80 | length);
    } else if (length <= 0xffff) {
        header += char(0x80 | 126);
        appendBigEndian(header, quint16(length));
    } else {
        header += char(0x80 | 127);
        appendBigEndian(header, length);
    }
    header.append(reinterpret_cast<const char*>(&key), sizeof key);
    return header;
}
