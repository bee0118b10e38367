#pragma once

#include <QByteArray>
#include <QString>
#include <QtEndian>

#include <memory>
#include <utility>
#include <vector>

class KLocalSocket;

namespace apache::thrift::transport {
class TMemoryBuffer;
}

// What processes of the suite say to each other: frames of a header and one message.
struct KIPCFrameHeader
{
    static constexpr quint32 Magic = 0x6370696b; // "kipc"

    enum Type : quint32 {
        ForwardType = 0,          // a client's call and its answer; what a server tells
        ReverseType = 0xf0000000, // a server's call and its answer
    };

    quint32_le m_magicFlags{Magic};
    quint32_le m_length{}; // of the whole frame
    quint32_le m_type{};
    quint32_le m_seqId{}; // pairs an answer with its call
    quint32_le m_reserved{};

    // What came in place of the magic, as characters.
    QString magicText() const
    {
        return QString::fromLatin1(reinterpret_cast<const char*>(&m_magicFlags), sizeof(m_magicFlags));
    }
};
static_assert(sizeof(KIPCFrameHeader) == 20);

using KIPCBuffer = apache::thrift::transport::TMemoryBuffer;

struct KIPCFrame
{
    // The payload, with id 0, by which a client asks the server to end the connection.
    static constexpr char Goodbye[] = "PBKTSLSQO_KUCXBCC366";

    KIPCFrameHeader header;
    // Inside the reader, until it is used again.
    const char* payload = nullptr;
    quint32 payloadSize = 0;
    // The same once more, where a large payload came in a buffer of its own.
    std::shared_ptr<KIPCBuffer> buffer;
};

// Puts frames together from what arrives.
class KIPCFrameReader
{
public:
    enum Result { Complete, NeedsMore, WrongMagic, BadLength };

    void append(const char* data, quint32 size);
    // Only a complete frame is taken out. With a wrong magic, the header tells what came instead.
    Result next(KIPCFrame& frame);
    void clear() { *this = {}; }
    // Bytes not yet taken out.
    std::size_t size() const;
    // Where the next bytes belong, while a large payload arrives: those that are put there aren't copied when
    // they are appended. Null and 0 when they may be anywhere.
    std::pair<char*, quint32> place();

private:
    void startLarge(const KIPCFrameHeader& header);
    quint32 missing() const;

    std::vector<char> m_data;
    std::size_t m_readPos = 0;

    // The frame that arrives now, when its payload is large. What follows it is in the data.
    KIPCFrameHeader m_largeHeader;
    bool m_isLarge = false;
    std::shared_ptr<KIPCBuffer> m_large;
    const char* m_place = nullptr;
};

// With what the message holds and nobody has read yet; the message stays as it is. Empty when that is more
// than any socket takes.
QByteArray makeFrame(quint32 type, quint32 seqId, quint32 reserved, KIPCBuffer& message);
// Writes the whole frame, or nothing and returns false.
bool writeFrame(KLocalSocket& socket, const QByteArray& frame);
// The same in one step, without a copy of a large message.
bool writeFrame(KLocalSocket& socket, quint32 type, quint32 seqId, quint32 reserved, KIPCBuffer& message);

// The last one once more, unless somebody still has it or it is too large to be kept for little.
const std::shared_ptr<KIPCBuffer>& emptyBuffer(std::shared_ptr<KIPCBuffer>& last);
// In place of what the buffer held. It keeps its memory when that is large enough.
void load(KIPCBuffer& buffer, const char* payload, quint32 size);
