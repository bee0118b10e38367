/*
 * Checks the AES functions in ECB mode against known answers, on round trips and on input that
 * they must refuse. The helper encrypted() sizes the output with aesPaddedSize() and serves both
 * key lengths, as the functions share one signature.
 */
#include "runtime/ciphers/AesEcb.h"

#include <QByteArray>

namespace {

// These are 32 bytes for AES-256. The 128-bit function gets the same pointer and uses the first 16
// bytes.
const QByteArray key =
    QByteArray::fromHex("000102030405060708090a0b0c0d0e0f101112131415161718191a1b1c1d1e1f");

template<typename Encrypt>
QByteArray encrypted(Encrypt encrypt, const QByteArray& text)
{
    QByteArray result(int(aesPaddedSize(std::size_t(text.size()))), '\0');
    EXPECT_TRUE(encrypt(key.data(), text.data(), result.data(), std::uint32_t(text.size())));
    return result;
}

} // namespace

TEST(AesEcb, GivesTheStandardsAnswers)
{
    const QByteArray block = QByteArray::fromHex("00112233445566778899aabbccddeeff");
    // The known answer covers one block. The text fills that block, so a block of padding follows,
    // and left(16) cuts it off.
    EXPECT_EQ(encrypted(aesEcb128EncryptPadded, block).left(16).toHex(), "69c4e0d86a7b0430d8cdb78070b4c55a");
    EXPECT_EQ(encrypted(aesEcbEncryptPadded, block).left(16).toHex(), "8ea2b7ca516745bfeafc49904b496089");
    const QByteArray text = "The quick brown fox jumps over";
    EXPECT_EQ(encrypted(aesEcb128EncryptPadded, text).toHex(),
              "f7021c01de43c8147cd2477a7eba55b342f7727ecc18f65f8b7ea881a87f3bde");
    EXPECT_EQ(encrypted(aesEcbEncryptPadded, text).toHex(),
              "bce46469e2f7ab6b7ea767bd3252529a63e1da0235ff8f5a12f4d7dc5114152b");
}

TEST(AesEcb, DecryptsWhatItEncryptedAlsoInPlace)
{
    // The lengths cover each remainder of a division by 16, and with 0, 16, 32 and 48 the cases
    // where the padding is a block of its own. Input and output are the same buffer.
    for (int length = 0; length <= 49; ++length) {
        const QByteArray text(length, char('a' + length % 26));
        QByteArray buffer = encrypted(aesEcbEncryptPadded, text);
        std::uint32_t plainLength = 0;
        ASSERT_TRUE(aesEcbDecryptUnpad(key.data(), buffer.data(), buffer.data(), std::uint32_t(buffer.size()),
                                       &plainLength));
        EXPECT_EQ(buffer.left(int(plainLength)), text);
    }
}

TEST(AesEcb, RefusesBrokenTextWithoutWriting)
{
    const QByteArray text = encrypted(aesEcbEncryptPadded, QByteArray(40, 'x'));
    // 40 bytes are padded to 48. The dashes and the 7 are marks that show whether a refused call
    // has written anything.
    QByteArray output(48, '-');
    std::uint32_t plainLength = 7;
    const auto decrypt = [&](const char* input, std::uint32_t length) {
        return aesEcbDecryptUnpad(key.data(), input, output.data(), length, &plainLength);
    };
    EXPECT_FALSE(decrypt(text.data(), 0));
    // 20 isn't a multiple of the block size of 16.
    EXPECT_FALSE(decrypt(text.data(), 20));
    EXPECT_FALSE(decrypt(nullptr, 48));
    // Without the last block the text ends with 'x', which is 120 as a pad length and so more than
    // the 16 that a block allows.
    EXPECT_FALSE(decrypt(text.data(), 32)) << "the text's own 'x' stands where the pad length belongs";
    EXPECT_EQ(output, QByteArray(48, '-'));
    EXPECT_EQ(plainLength, 7u);
}
