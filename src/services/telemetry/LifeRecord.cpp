#include "services/telemetry/LifeRecord.h"

#include "platform/ciphers/CiphersLibrary.h"
#include "runtime/TextCodecs.h"
#include "runtime/ciphers/Digests.h"

#include <QString>

#include <vector>

namespace {

constexpr int BlockBytes = 16;
constexpr int HiddenBits = 20;

QByteArray md5(const QByteArray& bytes)
{
    MD5 digest;
    digest.update(bytes.constData(), std::size_t(bytes.size()));
    return QByteArray(reinterpret_cast<const char*>(digest.finalize()), 16);
}

void exchangeBits(char& first, int firstBit, char& second, int secondBit)
{
    const int a = first >> firstBit & 1;
    const int b = second >> secondBit & 1;
    if (a != b) {
        first = char(first ^ 1 << firstBit);
        second = char(second ^ 1 << secondBit);
    }
}

// Appends two bytes of the text's digest and the format, then swaps their bits with bits of the text.
bool appendCheckBytes(QByteArray& text, quint8 format)
{
    if (text.size() < 5)
        return false;
    const QByteArray digest = md5(text);
    const int length = text.size();
    const int step = 8 * (length / HiddenBits);
    text.append(digest[0]).append(digest[8]).append(char(format));
    for (int bit = 0; bit < HiddenBits; ++bit) {
        const int place = bit * step + bit % 8;
        exchangeBits(text.data()[length + bit / 8], bit % 8, text.data()[place / 8], place % 8);
    }
    return true;
}

int digitValue(QChar digit)
{
    bool isDigit = false;
    const int value = QString(digit).toInt(&isDigit, 16);
    return isDigit ? value : -1;
}

} // namespace

QByteArray encodeLifeRecord(const QByteArray& record, const QByteArray& key, quint8 format)
{
    if (record.isEmpty())
        return {};
    QByteArray text = record;
    text.append(QByteArray((BlockBytes - record.size() % BlockBytes) % BlockBytes, '\0'));
    if (!platform::ciphers::runEcb(platform::ciphers::Cipher::Idea, true, key.constData(),
                                   std::size_t(key.size()), text.data(), text.data(),
                                   std::size_t(text.size())) ||
        !appendCheckBytes(text, format))
        return {};
    std::vector<unsigned char> characters;
    c64EncodeToBuffer(text.constData(), std::size_t(text.size()), characters);
    return QByteArray(reinterpret_cast<const char*>(characters.data()), int(characters.size()));
}

QByteArray lifeRecordKey(const QByteArray& text)
{
    return md5(text);
}

QByteArray prefixCoded(quint32 number)
{
    static constexpr struct
    {
        quint32 largest;
        int prefix;
        int followingBytes;
    } Forms[] = {{0x7F, 0, 0}, {0x3FFF, 0x80, 1}, {0x1FFFFF, 0xC0, 2}, {0x0FFFFFFF, 0xE0, 3}};
    for (const auto& form : Forms) {
        if (number > form.largest)
            continue;
        QByteArray bytes(1, char(form.prefix | int(number >> (8 * form.followingBytes))));
        for (int byte = form.followingBytes - 1; byte >= 0; --byte)
            bytes.append(char(number >> (8 * byte)));
        return bytes;
    }
    QByteArray bytes(1, char(0xF0));
    for (int byte = 3; byte >= 0; --byte)
        bytes.append(char(number >> (8 * byte)));
    return bytes;
}

QByteArray hexToBytes(const QString& digits)
{
    QByteArray bytes;
    for (int at = 0; at < digits.size() && bytes.size() < 16; ++at) {
        if (digits[at] == '-')
            continue;
        const int high = qMax(0, digitValue(digits[at]));
        const int low = at + 1 < digits.size() ? digitValue(digits[at + 1]) : -1;
        bytes.append(char(low < 0 ? high : high << 4 | low));
        ++at;
    }
    return bytes.append(QByteArray(16 - bytes.size(), '\0'));
}
