/*
 * Converts between Thrift buffers and frames, which consist of a header and a payload. The reader
 * collects received bytes with append(), and next() takes out one frame at a time until it needs
 * more. Small frames are read from a shared byte vector, while a large incomplete one gets its own
 * buffer, into which the socket can write directly through place(). For sending, a frame is either
 * built as one block or written from the header and the message without joining them.
 */
#include "ipc/KIPCFrame.h"

#include "ipc/KLocalSocket.h"

#include <thrift/transport/TBufferTransports.h>

#include <algorithm>
#include <atomic>
#include <cstring>

using apache::thrift::transport::TMemoryBuffer;

namespace {

constexpr quint32 Piece = IKxLocalSocket::LargestMessage;
// An incomplete frame longer than this, 65,536 bytes, gets its own buffer.
constexpr quint32 LargeFrame = 0x10000;
constexpr quint32 LargestKeptBuffer = 0x400000;
// One piece less than the queue holds, which leaves room for the header: 1023 pieces of 262,144
// bytes are 268,173,312 bytes.
constexpr quint32 LargestPayload = Piece * (IKxLocalSocket::LargestQueue - 1);

KIPCFrameHeader headerFor(quint32 type, quint32 seqId, quint32 reserved, quint32 payloadSize)
{
    KIPCFrameHeader header;
    // The length includes the header, and the reader relies on this.
    header.m_length = quint32(sizeof(KIPCFrameHeader)) + payloadSize;
    header.m_type = type;
    header.m_seqId = seqId;
    header.m_reserved = reserved;
    return header;
}

} // namespace

void KIPCFrameReader::append(const char* data, quint32 size)
{
    if (m_isLarge) {
        // Bytes beyond the large payload start the next frame. If 100 are missing and 130 arrive,
        // 30 go to m_data.
        const quint32 part = std::min(size, missing());
        // The socket has already written to the memory from place(), so only the buffer's end has
        // to move.
        if (data == m_place)
            m_large->wroteBytes(part);
        else
            m_large->write(reinterpret_cast<const uchar*>(data), part);
        m_place = nullptr;
        data += part;
        size -= part;
    }
    // Drops the frames already read only when the vector would have to grow, which avoids moving
    // the rest each time.
    if (m_readPos > 0 && m_data.size() + size > m_data.capacity()) {
        m_data.erase(m_data.begin(), m_data.begin() + std::ptrdiff_t(m_readPos));
        m_readPos = 0;
    }
    m_data.insert(m_data.end(), data, data + size);
}

KIPCFrameReader::Result KIPCFrameReader::next(KIPCFrame& frame)
{
    // The large frame came before everything in m_data, so it is returned first.
    if (m_isLarge) {
        if (missing() > 0)
            return NeedsMore;
        uchar* payload = nullptr;
        m_large->getBuffer(&payload, &frame.payloadSize);
        frame.header = m_largeHeader;
        frame.payload = reinterpret_cast<char*>(payload);
        // Shares the buffer, so the payload stays valid for as long as the frame or a copy of this
        // pointer exists.
        frame.buffer = m_large;
        m_isLarge = false;
        return Complete;
    }
    const std::size_t size = m_data.size() - m_readPos;
    // A frame without a payload is only taken out when more data follows.
    if (size <= sizeof(KIPCFrameHeader)) {
        if (size == 0) {
            m_data.clear();
            m_readPos = 0;
        }
        return NeedsMore;
    }
    // Copied, because a header can start at an address that isn't aligned.
    std::memcpy(&frame.header, m_data.data() + m_readPos, sizeof(KIPCFrameHeader));
    if (frame.header.m_magicFlags != KIPCFrameHeader::Magic)
        return WrongMagic;
    const quint32 length = frame.header.m_length;
    // A smaller length would make the payload size below wrap around to a huge number.
    if (length < sizeof(KIPCFrameHeader))
        return BadLength;
    if (size < length) {
        if (length > LargeFrame)
            startLarge(frame.header);
        return NeedsMore;
    }
    // Points into m_data, so it is valid only until the reader is used again.
    frame.payload = m_data.data() + m_readPos + sizeof(KIPCFrameHeader);
    frame.payloadSize = length - quint32(sizeof(KIPCFrameHeader));
    frame.buffer.reset();
    m_readPos += length;
    return Complete;
}

std::size_t KIPCFrameReader::size() const
{
    return m_data.size() - m_readPos + (m_isLarge ? sizeof(KIPCFrameHeader) + m_large->available_read() : 0);
}

quint32 KIPCFrameReader::missing() const
{
    // Only meaningful while a large payload is being received. Nothing reads from the buffer in
    // that time, so its readable bytes are those received so far.
    return m_largeHeader.m_length - quint32(sizeof(KIPCFrameHeader)) - m_large->available_read();
}

// Starts a large payload. All received data belongs to it.
void KIPCFrameReader::startLarge(const KIPCFrameHeader& header)
{
    m_largeHeader = header;
    m_isLarge = true;
    emptyBuffer(m_large);
    const char* const start = m_data.data() + m_readPos + sizeof(KIPCFrameHeader);
    // The frame is incomplete, so the remaining bytes can't include a part of the next one.
    m_large->write(reinterpret_cast<const uchar*>(start), quint32(m_data.data() + m_data.size() - start));
    m_data.clear();
    m_readPos = 0;
}

std::pair<char*, quint32> KIPCFrameReader::place()
{
    if (!m_isLarge || missing() == 0)
        return {};
    // Doesn't allocate the stated length before the data is received, but uses memory that is available.
    const quint32 size = std::min(missing(), std::max(Piece, m_large->available_write()));
    // May enlarge the buffer. With 1,000,000 bytes missing and 50,000 free, it asks for 262,144.
    char* const place = reinterpret_cast<char*>(m_large->getWritePtr(size));
    m_place = place;
    return {place, size};
}

QByteArray makeFrame(quint32 type, quint32 seqId, quint32 reserved, KIPCBuffer& message)
{
    uchar* payload = nullptr;
    quint32 size = 0;
    message.getBuffer(&payload, &size);
    // The empty result makes writeFrame() return false.
    if (size > LargestPayload)
        return QByteArray();
    const KIPCFrameHeader header = headerFor(type, seqId, reserved, size);
    QByteArray frame(int(header.m_length), Qt::Uninitialized);
    std::memcpy(frame.data(), &header, sizeof(header));
    std::copy_n(payload, size, frame.begin() + sizeof(header));
    return frame;
}

bool writeFrame(KLocalSocket& socket, const QByteArray& frame)
{
    return !frame.isEmpty() && socket.writeAll(QByteArray(), frame.constData(), quint32(frame.size()));
}

bool writeFrame(KLocalSocket& socket, quint32 type, quint32 seqId, quint32 reserved, KIPCBuffer& message)
{
    uchar* payload = nullptr;
    quint32 size = 0;
    message.getBuffer(&payload, &size);
    const KIPCFrameHeader header = headerFor(type, seqId, reserved, size);
    // Refers to the local header without copying it.
    const auto start = QByteArray::fromRawData(reinterpret_cast<const char*>(&header), sizeof(header));
    return size <= LargestPayload && socket.writeAll(start, reinterpret_cast<char*>(payload), size);
}

const std::shared_ptr<KIPCBuffer>& emptyBuffer(std::shared_ptr<KIPCBuffer>& last)
{
    // Reuses the buffer only if nobody else holds it, as a frame's receiver may. One over 4 MiB is
    // replaced, so that a single huge message doesn't occupy memory for long.
    if (last && last.use_count() == 1 && last->getBufferSize() <= LargestKeptBuffer) {
        // The buffer may have been used on another thread.
        std::atomic_thread_fence(std::memory_order_acquire);
        last->resetBuffer();
    } else {
        last = std::make_shared<KIPCBuffer>();
    }
    return last;
}

void load(KIPCBuffer& buffer, const char* payload, quint32 size)
{
    // The cast only satisfies the parameter types. Both ways below copy the payload and don't
    // change it.
    auto* const bytes = reinterpret_cast<uchar*>(const_cast<char*>(payload));
    buffer.resetBuffer();
    if (buffer.available_write() >= size)
        buffer.write(bytes, size);
    else
        buffer.resetBuffer(bytes, size, KIPCBuffer::COPY);
}
