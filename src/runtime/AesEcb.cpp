/*
 * Encrypts and decrypts data with AES in ECB mode, each 16-byte block on its own, and adds or
 * strips the padding that fills up the last block. Lookup tables computed at compile time combine
 * substitution and column mixing, so a round is a few table reads and XORs. A KeySchedule expands
 * the key for encryption, and has to be inverted once before it can decrypt. The functions at the
 * end check their pointers, choose the key length and run the schedule over the blocks.
 */
#include "runtime/AesEcb.h"

#include <QtEndian>

#include <cstring>

namespace {

using Word = std::uint32_t;
using Byte = std::uint8_t;

constexpr std::size_t blockSize = 16;

constexpr Byte timesTwo(Byte value)
{
    // A bit shifted out at the top is reduced with the field's polynomial, whose low byte is 0x1b:
    // 0x80 becomes 0x100, then 0x11b, and the cast leaves 0x1b.
    return Byte((value << 1) ^ (value & 0x80 ? 0x1b : 0));
}

constexpr Byte multiply(Byte left, Byte right)
{
    // Adds up `left` times each set bit of `right`, where adding is XOR: for `right` = 3 the
    // product is `left` ^ `timesTwo(left)`.
    Byte product = 0;
    for (; right; right >>= 1, left = timesTwo(left)) {
        if (right & 1)
            product ^= left;
    }
    return product;
}

constexpr Word rotateRight(Word word, int bits)
{
    // Zero bits need their own case, because shifting a 32-bit word by 32 is undefined.
    return bits ? (word >> bits) | (word << (32 - bits)) : word;
}

// The S-boxes, and for every byte what it adds to a column in one round: substituted and multiplied by the
// round's matrix, once for each of the four rows.
struct Tables
{
    Byte box[256] = {};
    Byte inverseBox[256] = {};
    Word forward[4][256] = {};
    Word inverse[4][256] = {};

    constexpr Tables()
    {
        // 3 generates the field, so value and reciprocal run through all pairs of x and 1/x.
        Byte value = 1, reciprocal = 1;
        // The test has to come last: `value` starts at 1 and is 1 again only after all 255
        // non-zero bytes have been entered.
        do {
            // This multiplies by 3, and 0xf6 is the reciprocal of 3, so the product of the two
            // variables stays 1.
            value = Byte(value ^ timesTwo(value));
            reciprocal = multiply(reciprocal, 0xf6);
            // Two copies of the byte side by side turn the right shifts into rotations of its low
            // byte. For reciprocal 1 the terms 0x01, 0x10, 0x08, 0x04, 0x02 and 0x63 give 0x7c,
            // the entry for 1.
            const unsigned doubled = reciprocal * 0x101u;
            enter(value,
                  Byte(0x63 ^ doubled ^ (doubled >> 4) ^ (doubled >> 5) ^ (doubled >> 6) ^ (doubled >> 7)));
        } while (value != 1);
        // Zero has no reciprocal and the loop never reaches it; only the constant of the
        // substitution is left.
        enter(0, 0x63);
    }

    constexpr void enter(Byte plain, Byte substituted)
    {
        box[plain] = substituted;
        inverseBox[substituted] = plain;
        // The top byte is the column's first row. The inverse column is built from `plain` but
        // stored under `substituted`, since decryption looks up the substituted byte.
        const Word column = Word(multiply(substituted, 2)) << 24 | Word(substituted) << 16 |
                            Word(substituted) << 8 | multiply(substituted, 3);
        const Word inverseColumn = Word(multiply(plain, 14)) << 24 | Word(multiply(plain, 9)) << 16 |
                                   Word(multiply(plain, 13)) << 8 | multiply(plain, 11);
        for (int row = 0; row < 4; ++row) {
            forward[row][plain] = rotateRight(column, 8 * row);
            inverse[row][substituted] = rotateRight(inverseColumn, 8 * row);
        }
    }
};

constexpr Tables tables;
static_assert(tables.box[0x53] == 0xed && tables.inverseBox[0xed] == 0x53);

// Takes the top byte from `a`, the next from `b` and so on, which lets callers shift the rows by
// their choice of words. The same word four times substitutes each of its bytes in place.
Word substitute(const Byte (&box)[256], Word a, Word b, Word c, Word d)
{
    return Word(box[a >> 24]) << 24 | Word(box[b >> 16 & 255]) << 16 | Word(box[c >> 8 & 255]) << 8 |
           box[d & 255];
}

Word mixed(const Word (&table)[4][256], Word a, Word b, Word c, Word d)
{
    return table[0][a >> 24] ^ table[1][b >> 16 & 255] ^ table[2][c >> 8 & 255] ^ table[3][d & 255];
}

// The round keys of one key, for one direction.
class KeySchedule
{
public:
    KeySchedule(const void* key, int keyWords)
        : m_rounds(keyWords + 6)
    {
        // Four key words give 10 rounds and 44 round key words; eight give 14 rounds and 60 words,
        // which fill `m_keys` exactly.
        qFromBigEndian<quint32>(key, keyWords, m_keys);
        Byte roundConstant = 1;
        for (int i = keyWords; i < 4 * (m_rounds + 1); ++i) {
            Word word = m_keys[i - 1];
            if (i % keyWords == 0) {
                // Rotating right by 24 bits is rotating left by one byte.
                word = rotateRight(word, 24);
                word = substitute(tables.box, word, word, word, word) ^ Word(roundConstant) << 24;
                roundConstant = timesTwo(roundConstant);
            } else if (keyWords > 6 && i % keyWords == 4) {
                // Keys of eight words get an additional substitution halfway between two round
                // constants.
                word = substitute(tables.box, word, word, word, word);
            }
            m_keys[i] = m_keys[i - keyWords] ^ word;
        }
    }

    // Turns the keys round for decryptBlock.
    void invert()
    {
        // Rounds change places as groups of four words; the order within a group has to stay.
        for (int low = 0, high = 4 * m_rounds; low < high; low += 4, high -= 4) {
            for (int i = 0; i < 4; ++i)
                std::swap(m_keys[low + i], m_keys[high + i]);
        }
        // Decryption mixes the columns before it adds the key, so the inner round keys must be
        // mixed inversely as well. The first and last keys meet no mixing and stay as they are.
        // Substituting first cancels the inverse substitution contained in the table.
        for (int i = 4; i < 4 * m_rounds; ++i) {
            const Word word = m_keys[i];
            const Word substituted = substitute(tables.box, word, word, word, word);
            m_keys[i] = mixed(tables.inverse, substituted, substituted, substituted, substituted);
        }
    }

    void encryptBlock(const Byte* in, Byte* out) const { run<1, 3>(tables.forward, tables.box, in, out); }
    void decryptBlock(const Byte* in, Byte* out) const
    {
        run<3, 1>(tables.inverse, tables.inverseBox, in, out);
    }

private:
    // The rows move by one column more each, to the left or to the right.
    template<int second, int fourth>
    void run(const Word (&table)[4][256], const Byte (&box)[256], const Byte* in, Byte* out) const
    {
        Word s[4], t[4];
        qFromBigEndian<quint32>(in, 4, s);
        const Word* key = m_keys;
        for (int i = 0; i < 4; ++i)
            s[i] ^= key[i];
        for (int round = 1; round < m_rounds; ++round) {
            key += 4;
            for (int i = 0; i < 4; ++i)
                t[i] = mixed(table, s[i], s[(i + second) % 4], s[(i + 2) % 4], s[(i + fourth) % 4]) ^ key[i];
            // A round reads words of the old state for every new word, so the results are
            // collected in `t` first.
            std::memcpy(s, t, sizeof s);
        }
        // The last round substitutes and shifts but doesn't mix columns, hence the plain box. The
        // output is written only now, so `in` and `out` can be the same block.
        key += 4;
        for (int i = 0; i < 4; ++i)
            t[i] = substitute(box, s[i], s[(i + second) % 4], s[(i + 2) % 4], s[(i + fourth) % 4]) ^ key[i];
        qToBigEndian<quint32>(t, 4, out);
    }

    int m_rounds;
    Word m_keys[4 * 15];
};

bool encryptPadded(const void* key, int keyWords, const void* input, void* output, std::uint32_t length)
{
    if (!key || !input || !output)
        return false;
    const KeySchedule schedule(key, keyWords);
    const std::size_t paddedSize = aesPaddedSize(length);
    auto* blocks = static_cast<Byte*>(output);
    // The input may overlap the output, which needs room for `aesPaddedSize(length)` bytes. The
    // blocks are then encrypted in place.
    std::memmove(blocks, input, length);
    // Each added byte holds the number of added bytes: 20 bytes of text get 12 bytes of value 12,
    // and 16 bytes get a whole block of value 16.
    std::memset(blocks + length, int(paddedSize - length), paddedSize - length);
    for (std::size_t offset = 0; offset < paddedSize; offset += blockSize)
        schedule.encryptBlock(blocks + offset, blocks + offset);
    return true;
}

} // namespace

std::size_t aesPaddedSize(std::size_t length)
{
    // Always larger than `length`, so there is room for at least one byte of padding: 15 gives 16,
    // and 16 gives 32.
    return length / blockSize * blockSize + blockSize;
}

bool aesEcb128EncryptPadded(const void* key, const void* input, void* output, std::uint32_t length)
{
    return encryptPadded(key, 4, input, output, length);
}

bool aesEcbEncryptPadded(const void* key, const void* input, void* output, std::uint32_t length)
{
    // Eight words: the key has to be 32 bytes long, while the function above reads 16.
    return encryptPadded(key, 8, input, output, length);
}

bool aesEcbDecryptUnpad(const void* key, const void* input, void* output, std::uint32_t length,
                        std::uint32_t* plainLength)
{
    if (!key || !input || !output || !plainLength || !length || length % blockSize)
        return false;
    KeySchedule schedule(key, 8);
    schedule.invert();
    const auto* in = static_cast<const Byte*>(input);
    auto* out = static_cast<Byte*>(output);
    const std::size_t lastOffset = length - blockSize;

    // The last block first and aside: output has room for the text only, and nothing is written when it
    // doesn't fit.
    Byte last[blockSize];
    schedule.decryptBlock(in + lastOffset, last);
    const Byte padding = last[blockSize - 1];
    if (padding > blockSize)
        return false;
    for (std::size_t offset = 0; offset < lastOffset; offset += blockSize)
        schedule.decryptBlock(in + offset, out + offset);
    // With 32 bytes of input and a padding of 12, the first block is written whole and 4 bytes
    // follow from `last`, so the text is 20 bytes long.
    std::memcpy(out + lastOffset, last, blockSize - padding);
    *plainLength = length - padding;
    return true;
}
