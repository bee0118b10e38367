/*
 * Computes MD5 and SHA-1 digests of memory, and MD5 digests of files, and writes them as
 * hexadecimal text. Input of any size passes through `feed`, which hands complete 64-byte blocks
 * to the digest's block function and keeps the remainder in a pending buffer. `feedPadding` then
 * processes the closing blocks, after which the state words are the digest. The byte count is
 * shared by both steps: it tells how much of the buffer is in use and supplies the length in the
 * padding.
 */
#include "runtime/Digests.h"

#include <QFile>
#include <QtEndian>

#include <algorithm>
#include <cstring>

namespace {

constexpr std::size_t blockSize = 64;

std::uint32_t rotateLeft(std::uint32_t value, int bits)
{
    // `bits` must be from 1 to 31; with 0 the right shift would be by 32, which is undefined.
    return (value << bits) | (value >> (32 - bits));
}

// Feeds the bytes to a digest whose blocks are 64 bytes long: whole blocks at once, the rest by way of the
// buffer.
template<typename ProcessBlock>
void feed(unsigned char* pending, std::uint64_t& byteCount, const void* bytes, std::size_t count,
          ProcessBlock processBlock)
{
    const auto* next = static_cast<const unsigned char*>(bytes);
    // The fill level of the buffer isn't stored but follows from the count: after 70 bytes, 6 are
    // pending.
    const std::size_t used = byteCount % blockSize;
    byteCount += count;
    if (used) {
        // With 60 bytes pending and 10 new ones, 4 complete the buffered block and the other 6
        // become pending below.
        const std::size_t taken = std::min(count, blockSize - used);
        std::memcpy(pending + used, next, taken);
        if (used + taken < blockSize)
            return;
        processBlock(pending);
        next += taken;
        count -= taken;
    }
    for (; count >= blockSize; next += blockSize, count -= blockSize)
        processBlock(next);
    // The buffer is empty at this point, so the remainder goes to its start.
    if (count)
        std::memcpy(pending, next, count);
}

// The last one or two blocks: the pending bytes, a single set bit, zeros and the length in bits.
template<typename ProcessBlock>
void feedPadding(const unsigned char* pending, std::uint64_t byteCount, bool bigEndianLength,
                 ProcessBlock processBlock)
{
    unsigned char blocks[2 * blockSize] = {};
    const std::size_t used = byteCount % blockSize;
    std::memcpy(blocks, pending, used);
    blocks[used] = 0x80;
    // The set bit takes a byte and the length eight: 55 pending bytes still fit into one block, 56
    // need a second one.
    const std::size_t size = used + 9 <= blockSize ? blockSize : 2 * blockSize;
    // MD5 stores the length with its low byte first, SHA-1 with its high byte first.
    if (bigEndianLength)
        qToBigEndian<quint64>(byteCount * 8, blocks + size - 8);
    else
        qToLittleEndian<quint64>(byteCount * 8, blocks + size - 8);
    for (std::size_t offset = 0; offset < size; offset += blockSize)
        processBlock(blocks + offset);
}

// Writes two characters for each byte and a terminating zero, so `out` needs room for 33
// characters for MD5 and 41 for SHA-1.
template<typename Character>
void writeHex(const unsigned char* bytes, std::size_t count, const char* digits, Character* out)
{
    for (std::size_t i = 0; i < count; ++i) {
        *out++ = static_cast<Character>(digits[bytes[i] >> 4]);
        *out++ = static_cast<Character>(digits[bytes[i] & 15]);
    }
    *out = 0;
}

constexpr std::uint32_t md5Initial[4] = {0x67452301, 0xefcdab89, 0x98badcfe, 0x10325476};

// floor(2^32 * abs(sin(i + 1)))
constexpr std::uint32_t md5Constants[64] = {
    0xd76aa478, 0xe8c7b756, 0x242070db, 0xc1bdceee, 0xf57c0faf, 0x4787c62a, 0xa8304613, 0xfd469501,
    0x698098d8, 0x8b44f7af, 0xffff5bb1, 0x895cd7be, 0x6b901122, 0xfd987193, 0xa679438e, 0x49b40821,
    0xf61e2562, 0xc040b340, 0x265e5a51, 0xe9b6c7aa, 0xd62f105d, 0x02441453, 0xd8a1e681, 0xe7d3fbc8,
    0x21e1cde6, 0xc33707d6, 0xf4d50d87, 0x455a14ed, 0xa9e3e905, 0xfcefa3f8, 0x676f02d9, 0x8d2a4c8a,
    0xfffa3942, 0x8771f681, 0x6d9d6122, 0xfde5380c, 0xa4beea44, 0x4bdecfa9, 0xf6bb4b60, 0xbebfbc70,
    0x289b7ec6, 0xeaa127fa, 0xd4ef3085, 0x04881d05, 0xd9d4d039, 0xe6db99e5, 0x1fa27cf8, 0xc4ac5665,
    0xf4292244, 0x432aff97, 0xab9423a7, 0xfc93a039, 0x655b59c3, 0x8f0ccc92, 0xffeff47d, 0x85845dd1,
    0x6fa87e4f, 0xfe2ce6e0, 0xa3014314, 0x4e0811a1, 0xf7537e82, 0xbd3af235, 0x2ad7d2bb, 0xeb86d391};

// One round of MD5: 16 steps that take the block's words in the order first, first + stride, ...
template<int round, int first, int stride, int r0, int r1, int r2, int r3, typename Mix>
void md5Round(std::uint32_t (&s)[4], const std::uint32_t (&words)[16], Mix mix)
{
    const auto step = [&](std::uint32_t& a, std::uint32_t b, std::uint32_t c, std::uint32_t d, int index,
                          int rotation) {
        // In the second round, with first 1 and stride 5, the steps take words 1, 6, 11, 0 and so
        // on.
        const std::uint32_t word = words[(first + index * stride) % 16];
        a = b + rotateLeft(a + mix(b, c, d) + word + md5Constants[round * 16 + index], rotation);
    };
#pragma GCC unroll 4
    for (int i = 0; i < 16; i += 4) {
        // The variables change roles instead of moving their values: each step overwrites its
        // first argument, which the next step takes as its second. After four steps the roles are
        // back at the start.
        step(s[0], s[1], s[2], s[3], i, r0);
        step(s[3], s[0], s[1], s[2], i + 1, r1);
        step(s[2], s[3], s[0], s[1], i + 2, r2);
        step(s[1], s[2], s[3], s[0], i + 3, r3);
    }
}

void md5Block(std::uint32_t (&state)[4], const unsigned char* block)
{
    using Word = std::uint32_t;
    Word words[16];
    qFromLittleEndian<quint32>(block, 16, words);
    // The rounds work on a copy, because the old state is added to their result at the end.
    Word s[4] = {state[0], state[1], state[2], state[3]};
    // Takes the bits of `y` where `x` is set and those of `z` elsewhere.
    md5Round<0, 0, 1, 7, 12, 17, 22>(s, words, [](Word x, Word y, Word z) { return z ^ (x & (y ^ z)); });
    // The two terms have no set bit in common, so the sum equals a bitwise or.
    md5Round<1, 1, 5, 5, 9, 14, 20>(s, words, [](Word x, Word y, Word z) { return (x & z) + (y & ~z); });
    md5Round<2, 5, 3, 4, 11, 16, 23>(s, words, [](Word x, Word y, Word z) { return x ^ y ^ z; });
    md5Round<3, 0, 7, 6, 10, 15, 21>(s, words, [](Word x, Word y, Word z) { return y ^ (x | ~z); });
    for (int i = 0; i < 4; ++i)
        state[i] += s[i];
}

void sha1Block(std::uint32_t (&state)[5], const unsigned char* block)
{
    std::uint32_t words[80];
    qFromBigEndian<quint32>(block, 16, words);
    // Extends the block's 16 words to one word for each of the 80 steps.
    for (int i = 16; i < 80; ++i)
        words[i] = rotateLeft(words[i - 3] ^ words[i - 8] ^ words[i - 14] ^ words[i - 16], 1);

    std::uint32_t a = state[0], b = state[1], c = state[2], d = state[3], e = state[4];
    // Runs 20 steps with one constant. `mix` takes no arguments, because it captures `b`, `c` and
    // `d` by reference and so sees their values at each step.
    const auto steps = [&](int first, std::uint32_t constant, auto mix) {
        for (int i = first; i < first + 20; ++i) {
            const std::uint32_t next = rotateLeft(a, 5) + mix() + e + constant + words[i];
            e = d;
            d = c;
            c = rotateLeft(b, 30);
            b = a;
            a = next;
        }
    };
    const auto parity = [&] { return b ^ c ^ d; };
    steps(0, 0x5a827999, [&] { return d ^ (b & (c ^ d)); });
    steps(20, 0x6ed9eba1, parity);
    // Majority: a bit is set if it is set in at least two of the three words.
    steps(40, 0x8f1bbcdc, [&] { return (b & c) | (d & (b | c)); });
    steps(60, 0xca62c1d6, parity);

    const std::uint32_t result[5] = {a, b, c, d, e};
    for (int i = 0; i < 5; ++i)
        state[i] += result[i];
}

} // namespace

void MD5::init()
{
    // The pending buffer needs no clearing, since a byte count of zero marks it as empty.
    std::copy(std::begin(md5Initial), std::end(md5Initial), m_state);
    m_byteCount = 0;
    m_finalized = false;
}

void MD5::update(const void* bytes, std::size_t count)
{
    // Drops the cached digest, so that the next `finalize` computes it again with the new bytes.
    m_finalized = false;
    feed(m_pending, m_byteCount, bytes, count,
         [this](const unsigned char* block) { md5Block(m_state, block); });
}

const unsigned char* MD5::finalize()
{
    if (!m_finalized) {
        // The padding goes into a copy of the state, so more bytes can be added after a digest was
        // taken. The returned pointer refers to a member: it is valid as long as the object, and
        // its contents change with a later `update` and `finalize`.
        std::uint32_t state[4] = {m_state[0], m_state[1], m_state[2], m_state[3]};
        feedPadding(m_pending, m_byteCount, false,
                    [&](const unsigned char* block) { md5Block(state, block); });
        qToLittleEndian<quint32>(state, 4, m_digest);
        m_finalized = true;
    }
    return m_digest;
}

bool md5HexDigest(const void* bytes, wchar_t* out, int length)
{
    if (!bytes || !out)
        return false;
    MD5 digest;
    // A length of zero or less means that the bytes are a string ending with a zero byte.
    digest.update(bytes, length > 0 ? std::size_t(length) : std::strlen(static_cast<const char*>(bytes)));
    writeHex(digest.finalize(), 16, "0123456789abcdef", out);
    return true;
}

bool calcFileDigestHex(const wchar_t* path, wchar_t* out)
{
    if (!path || !out)
        return false;
    QFile file(QString::fromWCharArray(path));
    if (!file.open(QIODevice::ReadOnly | QIODevice::Unbuffered))
        return false;
    MD5 digest;
    char block[16 * 1024];
    qint64 count;
    // `read` returns 0 at the end of the file and -1 on failure, and both end the loop.
    while ((count = file.read(block, sizeof block)) > 0)
        digest.update(block, std::size_t(count));
    // A read error must not pass for the end of the file, or the digest would cover only the part
    // read so far. `out` is left untouched then.
    if (count < 0 || file.error() != QFile::NoError)
        return false;
    writeHex(digest.finalize(), 16, "0123456789abcdef", out);
    return true;
}

bool sha1HexDigest(const void* bytes, std::uint32_t length, char* out)
{
    if (!bytes || !out)
        return false;
    std::uint32_t state[5] = {0x67452301, 0xefcdab89, 0x98badcfe, 0x10325476, 0xc3d2e1f0};
    // Can stay uninitialized: `feedPadding` reads only as many bytes as `feed` has left there.
    unsigned char pending[blockSize];
    std::uint64_t byteCount = 0;
    const auto processBlock = [&state](const unsigned char* block) { sha1Block(state, block); };
    feed(pending, byteCount, bytes, length, processBlock);
    feedPadding(pending, byteCount, true, processBlock);
    unsigned char digest[20];
    qToBigEndian<quint32>(state, 5, digest);
    // The digits are in upper case here, unlike those of the MD5 functions.
    writeHex(digest, sizeof digest, "0123456789ABCDEF", out);
    return true;
}
