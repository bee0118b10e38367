/*
 * Converts between bytes and Base64 text in lines. Encoding goes line by line into one buffer
 * whose size is computed beforehand; decoding removes the line feeds first and then decodes the
 * rest in one go.
 */
#include "runtime/ciphers/Base64Lines.h"

#include "runtime/TextCodecs.h"

#include <algorithm>

QByteArray toBase64Lines(const QByteArray& data)
{
    // A multiple of 3, so Base64 padding can only occur in the last line.
    constexpr int bytesPerLine = 54;

    const std::size_t textSize = base64EncodedSize(std::size_t(data.size()));
    // Rounds up: 100 bytes give (100 + 53) / 54 = 2 lines, with 72 characters for the first 54
    // bytes and 64 for the other 46.
    const std::size_t lineCount = std::size_t(data.size() + bytesPerLine - 1) / bytesPerLine;
    QByteArray lines(int(textSize + lineCount), Qt::Uninitialized);
    char* out = lines.data();
    for (int begin = 0; begin < data.size(); begin += bytesPerLine) {
        const int count = std::min(bytesPerLine, data.size() - begin);
        out += base64Encode(data.constData() + begin, std::size_t(count), out);
        *out++ = '\n';
    }
    return lines;
}

QByteArray fromBase64Lines(const QByteArray& text)
{
    QByteArray joined = text;
    joined.truncate(int(std::remove(joined.begin(), joined.end(), '\n') - joined.begin()));
    QByteArray data(int(base64DecodedSize(std::size_t(joined.size()))), Qt::Uninitialized);
    const std::size_t size = base64Decode(joined.constData(), std::size_t(joined.size()), data.data());
    // Qt's decoder also ignores invalid characters, but is many times slower.
    if (size == 0)
        return QByteArray::fromBase64(text);
    data.truncate(int(size));
    return data;
}
