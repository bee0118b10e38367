#include "ipc/KIPCFrame.h"

#include <thrift/transport/TBufferTransports.h>

#include <cstdlib>
#include <cstring>

// Reads frames that arrive in pieces, and compares them with the same bytes read at once. In the input, each
// piece begins with its length and with the number of thousand bytes of padding that follow it.

namespace {

void check(bool isRight)
{
    if (!isRight)
        std::abort();
}

// Checks the next frame. The frames before position were equal.
void compare(const std::string& stream, std::size_t& position, const KIPCFrame& frame)
{
    const std::size_t end = position + frame.header.m_length;
    check(stream.size() >= end && frame.payloadSize + sizeof(KIPCFrameHeader) == frame.header.m_length);
    check(std::memcmp(stream.data() + position, &frame.header, sizeof(KIPCFrameHeader)) == 0);
    check(std::memcmp(stream.data() + position + sizeof(KIPCFrameHeader), frame.payload, frame.payloadSize) ==
          0);
    position = end;
}

} // namespace

extern "C" int LLVMFuzzerTestOneInput(const unsigned char* data, size_t size)
{
    KIPCFrameReader reader;
    std::string stream;
    std::size_t position = 0;
    while (size >= 2) {
        const std::size_t length = std::min<std::size_t>(data[0], size - 2);
        std::string arriving(reinterpret_cast<const char*>(data + 2), length);
        arriving.append(std::size_t(data[1]) * 1000, 'x');
        data += 2 + length;
        size -= 2 + length;
        stream += arriving;
        while (!arriving.empty()) {
            const auto [place, placeSize] = reader.place();
            const std::size_t part =
                place ? std::min<std::size_t>(placeSize, arriving.size()) : arriving.size();
            if (place)
                std::memcpy(place, arriving.data(), part);
            reader.append(place ? place : arriving.data(), quint32(part));
            arriving.erase(0, part);

            KIPCFrame frame;
            KIPCFrameReader::Result result;
            while ((result = reader.next(frame)) == KIPCFrameReader::Complete)
                compare(stream, position, frame);
            check(reader.size() == stream.size() - arriving.size() - position);
            if (result != KIPCFrameReader::NeedsMore)
                return 0;
        }
    }
    return 0;
}
