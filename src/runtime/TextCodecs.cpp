/*
 * Converts bytes to Base64 and back, and to C64. For Base64, the caller provides the buffer and
 * finds its size with the two size functions, as the conversions don't check the room. C64 has its
 * own alphabet and order of bits, and sizes its vector itself.
 */
#include "runtime/TextCodecs.h"

#include <cstdint>

namespace {

using Byte = unsigned char;

constexpr char Base64Alphabet[] = "ABCDEFGHIJKLMNOPQRSTUVWXYZabcdefghijklmnopqrstuvwxyz0123456789+/";
constexpr char C64Alphabet[] = "0123456789ABCDEFGHIJKLMNOPQRSTUVWXYZabcdefghijklmnopqrstuvwxyz-_";

// The value of each character. Invalid characters have the highest bit set, which is still visible after
// values were combined.
struct Base64Values
{
    std::int32_t of[256] = {};

    constexpr Base64Values()
    {
        for (std::int32_t& value : of)
            value = -1;
        for (int i = 0; i < 64; ++i)
            of[Byte(Base64Alphabet[i])] = i;
    }
};

constexpr Base64Values Values;

} // namespace

// Rounds up to whole groups of three bytes: 4 bytes need (4 + 2) / 3 * 4 = 8 characters.
std::size_t base64EncodedSize(std::size_t byteCount)
{
    return (byteCount + 2) / 3 * 4;
}

// An upper limit, not the exact size: for 6 characters without padding it is 6, but base64Decode()
// returns 4.
std::size_t base64DecodedSize(std::size_t characterCount)
{
    return (characterCount + 3) / 4 * 3;
}

std::size_t base64Encode(const void* bytes, std::size_t count, char* text)
{
    if (!bytes || !text)
        return 0;
    const auto* in = static_cast<const Byte*>(bytes);
    char* out = text;
    for (; count >= 3; in += 3, out += 4, count -= 3) {
        const unsigned group = in[0] << 16 | in[1] << 8 | in[2];
        out[0] = Base64Alphabet[group >> 18];
        out[1] = Base64Alphabet[group >> 12 & 63];
        out[2] = Base64Alphabet[group >> 6 & 63];
        out[3] = Base64Alphabet[group & 63];
    }
    // One byte left gives two characters and "==", two bytes give three and "=". The byte 77 gives
    // the indexes 19 and 16, so "TQ==".
    if (count) {
        const unsigned group = in[0] << 16 | (count == 2 ? in[1] << 8 : 0);
        out[0] = Base64Alphabet[group >> 18];
        out[1] = Base64Alphabet[group >> 12 & 63];
        out[2] = count == 2 ? Base64Alphabet[group >> 6 & 63] : '=';
        out[3] = '=';
        out += 4;
    }
    return std::size_t(out - text);
}

std::size_t base64Decode(const char* text, std::size_t count, void* bytes)
{
    if (!text || !bytes)
        return 0;
    // Padding is optional: "TQ" and "TQ==" both give the byte 77.
    while (count && text[count - 1] == '=')
        --count;
    // A single character left over holds six bits, too few for a byte.
    if (count % 4 == 1)
        return 0;

    const auto value = [](char character) { return std::uint32_t(Values.of[Byte(character)]); };
    auto* out = static_cast<Byte*>(bytes);
    // Collects the highest bits of all values, so that one test at the end is enough. By then
    // bytes have been written, so the buffer's content means nothing if the result is 0. Empty
    // text also gives 0.
    std::uint32_t wrong = 0;
    for (; count >= 4; text += 4, out += 3, count -= 4) {
        const std::uint32_t a = value(text[0]), b = value(text[1]), c = value(text[2]), d = value(text[3]);
        wrong |= a | b | c | d;
        const std::uint32_t group = a << 18 | b << 12 | c << 6 | d;
        out[0] = Byte(group >> 16);
        out[1] = Byte(group >> 8);
        out[2] = Byte(group);
    }
    if (count) {
        const std::uint32_t a = value(text[0]), b = value(text[1]), c = count == 3 ? value(text[2]) : 0;
        wrong |= a | b | c;
        *out++ = Byte(a << 2 | b >> 4);
        if (count == 3)
            *out++ = Byte(b << 4 | c >> 2);
    }
    return wrong & 0x80000000u ? 0 : std::size_t(out - static_cast<Byte*>(bytes));
}

void c64EncodeToBuffer(const void* bytes, std::size_t count, std::vector<unsigned char>& text)
{
    // Rounds 8 * count / 6 up, so 1, 2 and 3 bytes need 2, 3 and 4 characters.
    text.resize((4 * count + 2) / 3);
    const auto* in = static_cast<const Byte*>(bytes);
    auto out = text.begin();
    unsigned bits = 0;
    int bitCount = 0;
    for (std::size_t i = 0; i < count; ++i) {
        // New bits go above those still waiting, and characters are taken from the bottom. The
        // byte 77 gives 77 & 63 = 13, "D", and leaves 1, so the text is "D1".
        bits |= unsigned(in[i]) << bitCount;
        for (bitCount += 8; bitCount >= 6; bitCount -= 6, bits >>= 6)
            *out++ = Byte(C64Alphabet[bits & 63]);
    }
    // After a multiple of three bytes no bits are left, and `out` is at the end and must not be
    // written.
    if (bitCount)
        *out = Byte(C64Alphabet[bits]);
}
