#include "plugins/channel/PayloadCodecs.h"

#include "platform/ciphers/CiphersLibrary.h"

#include <zlib.h>

using namespace platform::ciphers;

namespace kpluginchannel {

namespace {

constexpr int GzipWindow = 31;
constexpr int AnyWindow = 47;
constexpr int ShortestStream = 5;

Bytef* bytesOf(const QByteArray& data)
{
    return reinterpret_cast<Bytef*>(const_cast<char*>(data.constData()));
}

} // namespace

QByteArray aesCbcEncrypt(const QByteArray& key, const QByteArray& iv, const QByteArray& data)
{
    QByteArray result;
    runCbc(Cipher::Aes, true, key, iv, data, result);
    return result;
}

QByteArray aesCbcDecrypt(const QByteArray& key, const QByteArray& iv, const QByteArray& data)
{
    QByteArray result;
    runCbc(Cipher::Aes, false, key, iv, data, result);
    return result;
}

bool zlibCompress(const QByteArray& input, QByteArray& output)
{
    output.clear();
    z_stream stream{};
    if (deflateInit2(&stream, Z_BEST_COMPRESSION, Z_DEFLATED, GzipWindow, 8, Z_DEFAULT_STRATEGY) != Z_OK)
        return false;
    output.resize(int(deflateBound(&stream, uLong(input.size()))));
    stream.next_in = bytesOf(input);
    stream.avail_in = uInt(input.size());
    stream.next_out = reinterpret_cast<Bytef*>(output.data());
    stream.avail_out = uInt(output.size());
    const bool isDone = deflate(&stream, Z_FINISH) == Z_STREAM_END;
    output.truncate(isDone ? int(stream.total_out) : 0);
    deflateEnd(&stream);
    return isDone;
}

bool zlibUncompress(const QByteArray& input, QByteArray& output, int largest)
{
    output.clear();
    z_stream stream{};
    if (input.size() < ShortestStream || inflateInit2(&stream, AnyWindow) != Z_OK)
        return false;
    stream.next_in = bytesOf(input);
    stream.avail_in = uInt(input.size());
    int code;
    bool isSound;
    do {
        Bytef chunk[16 * 1024];
        stream.next_out = chunk;
        stream.avail_out = sizeof chunk;
        code = inflate(&stream, Z_NO_FLUSH);
        const int count = int(sizeof chunk - stream.avail_out);
        isSound = (code == Z_OK || code == Z_STREAM_END || code == Z_BUF_ERROR) &&
                  output.size() + count <= largest;
        if (isSound)
            output.append(reinterpret_cast<const char*>(chunk), count);
    } while (isSound && code == Z_OK && stream.avail_out == 0);
    inflateEnd(&stream);
    return isSound;
}

} // namespace kpluginchannel
