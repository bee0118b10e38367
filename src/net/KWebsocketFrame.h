#pragma once

#include <QByteArray>
#include <QString>

class QIODevice;

namespace WS {

// How reading one thing from the server ended.
enum ReadCode { Failed = -1, Complete = 0, NeedsMore = 1 };

enum Opcode { Continuation = 0, Text = 1, Binary = 2, Close = 8, Ping = 9, Pong = 10, NoOpcode = 12 };

enum CloseCode { NormalClosure = 1000, ProtocolError = 1002, MessageTooBig = 1009 };

// A QString has no room for much more.
constexpr quint64 LargestMessage = 1'000'000'000;
constexpr int LargestControlFrame = 125;

} // namespace WS

// The key's bytes lie in the order of the line; masking twice gives the original.
void applyWebsocketMask(char* data, qint64 size, quint32 key);

// One frame while it arrives. Used again for every frame.
class KWebsocketFrame
{
public:
    // Goes on where it stopped for want of bytes. After Failed, closeCode and errorText say why.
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
