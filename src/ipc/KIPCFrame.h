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

// The frames that processes of the suite exchange. Each consists of a header and a message.
struct KIPCFrameHeader
{
    static constexpr quint32 Magic = 0x6370696b; // "kipc"

    enum Type : quint32 {
        ForwardType = 0,          // a client's call and its response, or a notification by the server
        ReverseType = 0xf0000000, // a server's call and its response
    };

    quint32_le m_magicFlags{Magic};
    quint32_le m_length{}; // the length of the whole frame
    quint32_le m_type{};
    quint32_le m_seqId{}; // the same for a call and its response
    quint32_le m_reserved{};

    // Returns the bytes that were received instead of the magic, as characters.
    QString magicText() const
    {
        return QString::fromLatin1(reinterpret_cast<const char*>(&m_magicFlags), sizeof(m_magicFlags));
    }
};
static_assert(sizeof(KIPCFrameHeader) == 20);

using KIPCBuffer = apache::thrift::transport::TMemoryBuffer;

struct KIPCFrame
{
    // The payload with which a client asks the server to close the connection. Its ID is 0.
    static constexpr char Goodbye[] = "PBKTSLSQO_KUCXBCC366";
    // The size of the largest frame that a server accepts from a client, in bytes.
    static constexpr quint32 LargestToServer = 0x2000000;
    // The time in which the other side must take the last frames before a connection is closed, in
    // milliseconds.
    static constexpr quint32 LongestWaitAtEnd = 2000;

    KIPCFrameHeader header;
    const char* payload = nullptr; // points into the reader; valid until the reader is used again
    quint32 payloadSize = 0;
    // The buffer with the payload, if it is large. Otherwise null.
    std::shared_ptr<KIPCBuffer> buffer;
};

// Assembles frames from received bytes.
class KIPCFrameReader
{
public:
    enum Result { Complete, NeedsMore, WrongMagic, BadLength };

    void append(const char* data, quint32 size);
    // Takes out the next frame if it is complete. For WrongMagic, frame.header has the received bytes.
    Result next(KIPCFrame& frame);
    void clear() { *this = {}; }
    // Returns the number of bytes that haven't been taken out.
    std::size_t size() const;
    // Returns a buffer for the next bytes of a large payload. If the bytes are received into this buffer,
    // append() doesn't copy them. Returns null and 0 if there is none.
    std::pair<char*, quint32> place();

private:
    void startLarge(const KIPCFrameHeader& header);
    quint32 missing() const;

    std::vector<char> m_data;
    std::size_t m_readPos = 0;

    // The header of the current frame, if its payload is large. m_data then contains the bytes after the
    // header.
    KIPCFrameHeader m_largeHeader;
    bool m_isLarge = false;
    std::shared_ptr<KIPCBuffer> m_large;
    const char* m_place = nullptr;
};

// Returns a frame with the unread part of the message, which is left unchanged. Returns an empty array if it
// is larger than a socket accepts.
QByteArray makeFrame(quint32 type, quint32 seqId, quint32 reserved, KIPCBuffer& message);
// Writes the whole frame. If that isn't possible, writes nothing and returns false.
bool writeFrame(KLocalSocket& socket, const QByteArray& frame);
// Creates and writes a frame without copying a large message. If that isn't possible, writes nothing and
// returns false.
bool writeFrame(KLocalSocket& socket, quint32 type, quint32 seqId, quint32 reserved, KIPCBuffer& message);

// Returns an empty buffer. Uses `last` again, unless other code still has it or it is too large to keep.
const std::shared_ptr<KIPCBuffer>& emptyBuffer(std::shared_ptr<KIPCBuffer>& last);
// Replaces the buffer's content. Reuses its memory if it is large enough.
void load(KIPCBuffer& buffer, const char* payload, quint32 size);
