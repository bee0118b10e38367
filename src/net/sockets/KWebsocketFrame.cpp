#include "net/sockets/KWebsocketFrame.h"

#include <QIODevice>
#include <QtEndian>

#include <cstring>

void applyWebsocketMask(char* data, qint64 size, quint32 key)
{
    qint64 done = 0;
    for (; done + qint64(sizeof key) <= size; done += sizeof key) {
        quint32 word;
        std::memcpy(&word, data + done, sizeof word);
        word ^= key;
        std::memcpy(data + done, &word, sizeof word);
    }
    char keyBytes[sizeof key];
    std::memcpy(keyBytes, &key, sizeof key);
    for (int byte = 0; done < size; ++done, ++byte)
        data[done] ^= keyBytes[byte];
}

WS::ReadCode KWebsocketFrame::fail(int code, const char* text)
{
    closeCode = code;
    errorText = text;
    return WS::Failed;
}

WS::ReadCode KWebsocketFrame::read(QIODevice& device, bool isCompressionAllowed)
{
    while (true) {
        switch (m_phase) {
        case Header: {
            const WS::ReadCode result = readHeader(device, isCompressionAllowed);
            if (result != WS::Complete)
                return result;
            break;
        }
        case ShortLength: {
            quint16 length = 0;
            if (device.bytesAvailable() < qint64(sizeof length))
                return WS::NeedsMore;
            if (device.read(reinterpret_cast<char*>(&length), sizeof length) != sizeof length)
                return fail(WS::NormalClosure, "Error when reading payload length");
            m_length = qFromBigEndian(length);
            m_phase = m_isMasked ? Key : Payload;
            break;
        }
        case LongLength: {
            quint64 length = 0;
            if (device.bytesAvailable() < qint64(sizeof length))
                return WS::NeedsMore;
            if (device.read(reinterpret_cast<char*>(&length), sizeof length) != sizeof length)
                return fail(WS::NormalClosure, "Error when reading big payload length");
            m_length = qFromBigEndian(length) & ~(quint64(1) << 63);
            m_phase = m_isMasked ? Key : Payload;
            break;
        }
        case Key:
            if (device.bytesAvailable() < qint64(sizeof m_key))
                return WS::NeedsMore;
            if (device.read(reinterpret_cast<char*>(&m_key), sizeof m_key) != sizeof m_key)
                return fail(WS::NormalClosure, "Error when reading masking key");
            m_phase = Payload;
            break;
        case Payload:
            return readPayload(device);
        }
    }
}

WS::ReadCode KWebsocketFrame::readHeader(QIODevice& device, bool isCompressionAllowed)
{
    uchar header[2];
    if (device.bytesAvailable() < qint64(sizeof header))
        return WS::NeedsMore;
    if (device.read(reinterpret_cast<char*>(header), sizeof header) != sizeof header)
        return fail(WS::NormalClosure, "Error when reading header");
    isFinal = header[0] & 0x80;
    isCompressed = header[0] & 0x40;
    opcode = header[0] & 0x0f;
    m_isMasked = header[1] & 0x80;
    m_length = header[1] & 0x7f;
    if (header[0] & 0x30 || (isCompressed && !isCompressionAllowed))
        return fail(WS::ProtocolError, "Rsv field is non-zero");
    if ((opcode > WS::Binary && opcode < WS::Close) || opcode > WS::Pong)
        return fail(WS::ProtocolError, "Used reserved opcode");
    if (isControl() && m_length > WS::LargestControlFrame)
        return fail(WS::ProtocolError, "Control frame is larger than 125 bytes");
    if (isControl() && !isFinal)
        return fail(WS::ProtocolError, "Control frame must be final frame");
    m_phase = m_length == 126 ? ShortLength : m_length == 127 ? LongLength : m_isMasked ? Key : Payload;
    return WS::Complete;
}

WS::ReadCode KWebsocketFrame::readPayload(QIODevice& device)
{
    if (m_length > WS::LargestMessage)
        return fail(WS::MessageTooBig, "Maximum framesize exceeded");
    if (m_length == 0)
        return WS::Complete;
    if (quint64(device.bytesAvailable()) < m_length)
        return WS::NeedsMore;
    payload = device.read(qint64(m_length));
    if (m_isMasked)
        applyWebsocketMask(payload.data(), payload.size(), m_key);
    return WS::Complete;
}
