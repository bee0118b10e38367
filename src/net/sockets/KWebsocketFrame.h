#pragma once

#include <QByteArray>
#include <QString>

class QIODevice;

namespace WS {

// The result of reading something from the server.
enum ReadCode { Failed = -1, Complete = 0, NeedsMore = 1 };

enum Opcode { Continuation = 0, Text = 1, Binary = 2, Close = 8, Ping = 9, Pong = 10, NoOpcode = 12 };

enum CloseCode { NormalClosure = 1000, ProtocolError = 1002, MessageTooBig = 1009 };

// The size of the largest message in bytes. A QString can't contain much more.
constexpr quint64 LargestMessage = 1'000'000'000;
constexpr int LargestControlFrame = 125;

} // namespace WS

// Masks or unmasks data. The key's bytes are in the order of transmission.
void applyWebsocketMask(char* data, qint64 size, quint32 key);

// A frame that is being received. The object is used again for each frame.
class KWebsocketFrame
{
public:
    // Reads available bytes and continues where the last call stopped. If it returns Failed, closeCode and
    // errorText have the reason.
    WS::ReadCode read(QIODevice& device, bool isCompressionAllowed);
    void reset() { *this = {}; }

    bool isControl() const { return opcode >= WS::Close; }

    bool isFinal = true;
    bool isCompressed = false;
    int opcode = WS::NoOpcode;
    QByteArray payload;
    int closeCode = WS::NormalClosure;
    QString errorText;

private:
    enum Phase { Header, ShortLength, LongLength, Key, Payload };

    WS::ReadCode fail(int code, const char* text);
    WS::ReadCode readHeader(QIODevice& device, bool isCompressionAllowed);
    WS::ReadCode readPayload(QIODevice& device);

    Phase m_phase = Header;
    bool m_isMasked = false;
    quint32 m_key = 0;
    quint64 m_length = 0;
};
