/*
 * Compares the SM4 and AES wrappers with published answers and with each other, then checks their
 * text forms and their failures. For AES, the raw bytes from aesEncryptCbcFilter() are checked
 * first and then serve as the reference for the Base64 text of the other classes. The wrappers
 * keep different rules, which callers have to know: which key lengths they take, whether the text
 * has line breaks, and whether a failed call clears the output or leaves it alone.
 */
#include "runtime/ciphers/KAesEncrypt.h"
#include "runtime/ciphers/KOpensslAesEncrypt.h"
#include "runtime/ciphers/KSm4Encrypt.h"

#include <gmock/gmock.h>

#include <QRegularExpression>

using testing::Each;

namespace {

QByteArray hex(const char* text)
{
    return QByteArray::fromHex(text);
}

const QByteArray zeroIv(16, '\0');
const QByteArray sm4Key = hex("0123456789abcdeffedcba9876543210");

// The first block of the test vectors in NIST SP 800-38A, F.2. The library's output continues with padding.
struct AesAnswer
{
    const char* key;
    const char* firstBlock;
};
// One key each of 16, 24 and 32 bytes. The length matters below, because not all functions accept
// each of them.
const AesAnswer aesAnswers[] = {
    {"2b7e151628aed2a6abf7158809cf4f3c", "7649abac8119b246cee98e9b12e9197d"},
    {"8e73b0f7da0e6452c810f32b809079e562f8ead2522c6b7b", "4f021db243bc633d7178183a9fa071e8"},
    {"603deb1015ca71be2b73aef0857d77811f352c073b6108d72d9810a30914dff4", "f58c4c04d6e5f1ba779eabfb5f7bfbd6"},
};
const QByteArray aesIv = hex("000102030405060708090a0b0c0d0e0f");
const QByteArray aesPlain = hex("6bc1bee22e409f96e93d7e117393172a");

} // namespace

TEST(KSm4Encrypt, PublishedCipherGivesTheStandardsAnswers)
{
    QByteArray encrypted, decrypted;
    // The standard's example encrypts the key with itself. With a vector of zeros, the first block
    // of the chain is the plain cipher's result.
    ASSERT_TRUE(KSm4Encrypt::stdSM4Encrypt(sm4Key, zeroIv, sm4Key, encrypted));
    // A full block of text gets a full block of padding, so 16 bytes become 32.
    EXPECT_EQ(encrypted.size(), 32);
    EXPECT_EQ(encrypted.left(16), hex("681edf34d206965e86b3e94f536e4246"));
    ASSERT_TRUE(KSm4Encrypt::stdSM4Decrypt(sm4Key, zeroIv, encrypted, decrypted));
    EXPECT_EQ(decrypted, sm4Key);

    // The standard's second answer encrypts its block a million times over, which is what a chain of zero
    // blocks does.
    ASSERT_TRUE(KSm4Encrypt::stdSM4Encrypt(sm4Key, sm4Key, QByteArray(16'000'000, '\0'), encrypted));
    // Blocks count from zero, so the millionth result starts at 16 * 999'999. The padding comes
    // after it.
    EXPECT_EQ(encrypted.mid(16 * 999'999, 16), hex("595298c7c6fd271f0402f804c33d3f66"));
}

TEST(KSm4Encrypt, VariantIsACipherOfItsOwn)
{
    // These 40 bytes make two full blocks and a partial one, so chaining and padding both take
    // part. The variant is checked only for differing from the published cipher and for reversing
    // itself.
    const QByteArray plain("some text that is longer than two blocks");
    QByteArray published, variant, decrypted;
    ASSERT_TRUE(KSm4Encrypt::stdSM4Encrypt(sm4Key, zeroIv, plain, published));
    ASSERT_TRUE(KSm4Encrypt::varSM4Encrypt(sm4Key, zeroIv, plain, variant));
    EXPECT_NE(variant, published);
    ASSERT_TRUE(KSm4Encrypt::varSM4Decrypt(sm4Key, zeroIv, variant, decrypted));
    EXPECT_EQ(decrypted, plain);
}

TEST(KSm4Encrypt, RefusesWhatItCantUseAndLeavesTheOutputAlone)
{
    const QByteArray block(16, 'x');
    // The encrypted form of an empty text, which is one block of padding.
    const QByteArray padding = hex("002a8a4efa863ccad024ac0300bb40d2");
    const QByteArray before("before");
    for (const auto encrypt : {KSm4Encrypt::stdSM4Encrypt, KSm4Encrypt::varSM4Encrypt}) {
        QByteArray output = before;
        // An empty text is refused, though padding could represent it.
        EXPECT_FALSE(encrypt(sm4Key, zeroIv, QByteArray(), output));
        EXPECT_FALSE(encrypt(QByteArray(), zeroIv, block, output));
        // SM4 has only keys of 16 bytes, so 15 and 32 are both wrong. The vector must have 16
        // bytes, too.
        EXPECT_FALSE(encrypt(QByteArray(15, 'k'), zeroIv, block, output));
        EXPECT_FALSE(encrypt(QByteArray(32, 'k'), zeroIv, block, output));
        EXPECT_FALSE(encrypt(sm4Key, QByteArray(15, 'i'), block, output));
        EXPECT_EQ(output, before);
    }
    QByteArray output = before;
    // This input is well formed but decrypts to nothing, and an empty result counts as a failure,
    // just as encryption refuses an empty text.
    EXPECT_FALSE(KSm4Encrypt::stdSM4Decrypt(sm4Key, zeroIv, padding, output));
    // A full block whose decrypted end is no valid padding, then a length that isn't a multiple of
    // 16.
    EXPECT_FALSE(KSm4Encrypt::stdSM4Decrypt(sm4Key, zeroIv, block, output));
    EXPECT_FALSE(KSm4Encrypt::stdSM4Decrypt(sm4Key, zeroIv, QByteArray(17, 'x'), output));
    EXPECT_EQ(output, before);
}

TEST(AesCiphers, GiveTheStandardsAnswers)
{
    for (const AesAnswer& answer : aesAnswers) {
        SCOPED_TRACE(answer.key);
        const QByteArray key = hex(answer.key);
        const std::string filtered =
            aesEncryptCbcFilter(key.toStdString(), aesIv.toStdString(), aesPlain.toStdString());
        const QByteArray expected = QByteArray::fromStdString(filtered);
        EXPECT_EQ(expected.left(16), hex(answer.firstBlock));
        EXPECT_EQ(aesDecryptCbcFilter(key.toStdString(), aesIv.toStdString(), filtered),
                  aesPlain.toStdString());

        QString text;
        EXPECT_TRUE(KAesEncrypt::aesEncrypt(key, aesIv, aesPlain, text));
        // 32 encrypted bytes give 44 characters, less than one line of 72. This function ends its
        // last line with a line break, too; aesEncryptCBCMode() below doesn't.
        EXPECT_EQ(text, QString::fromLatin1(expected.toBase64()) + '\n');

        const bool shortOrLongKey = key.size() != 24;
        QByteArray decrypted;
        // This pair refuses keys of 24 bytes, which aesEncrypt() takes, and leaves an empty text
        // behind. The text goes on into the decryption two lines below.
        EXPECT_EQ(KAesEncrypt::aesEncryptCBCMode(key, aesIv, aesPlain, text), shortOrLongKey);
        EXPECT_EQ(text, shortOrLongKey ? QString::fromLatin1(expected.toBase64()) : QString());
        EXPECT_EQ(KAesEncrypt::aesDecryptCBCMode(key, aesIv, text, decrypted), shortOrLongKey);
        EXPECT_EQ(decrypted, shortOrLongKey ? aesPlain : QByteArray());

        QByteArray encoded;
        // This class encrypts only with keys of 32 bytes but decrypts with all three lengths. The
        // decryption therefore gets the reference text, as its own would be empty for two of the
        // keys.
        EXPECT_EQ(KOpensslAesEncrypt::aesOplEncryptCBCMode(key, aesIv, aesPlain, encoded), key.size() == 32);
        EXPECT_EQ(encoded, key.size() == 32 ? expected.toBase64() : QByteArray());
        EXPECT_TRUE(KOpensslAesEncrypt::aesOplDecryptCBCMode(key, aesIv, expected.toBase64(), decrypted));
        EXPECT_EQ(decrypted, aesPlain);
    }
}

TEST(KAesEncrypt, TextHasLinesOf72Characters)
{
    const QByteArray key(32, 'k');
    QString text, ended;
    QByteArray decrypted;
    ASSERT_TRUE(KAesEncrypt::aesEncryptCBCMode(key, aesIv, QByteArray(100, 'x'), text));
    ASSERT_TRUE(KAesEncrypt::aesEncrypt(key, aesIv, QByteArray(100, 'x'), ended));
    // 100 bytes are padded to 112, which give 152 characters in Base64: 72 + 72 + 8.
    EXPECT_THAT(text.split('\n'),
                testing::ElementsAre(testing::SizeIs(72), testing::SizeIs(72), testing::SizeIs(8)));
    EXPECT_EQ(ended, text + '\n');

    // Decryption must not depend on the line breaks: it takes the text with them, without them,
    // and with a space and a carriage return before each.
    for (const QString& given :
         {text, ended, QString(text).remove('\n'), QString(text).replace("\n", " \r\n")}) {
        EXPECT_TRUE(KAesEncrypt::aesDecryptCBCMode(key, aesIv, given, decrypted));
        EXPECT_EQ(decrypted, QByteArray(100, 'x'));
    }

    // 432 encrypted bytes fill eight lines to the last character: no empty line follows.
    ASSERT_TRUE(KAesEncrypt::aesEncrypt(key, aesIv, QByteArray(420, 'x'), ended));
    // 420 bytes are padded to 432, which give 576 characters or 8 lines of 72. Each line has its
    // own line break, hence 73.
    EXPECT_EQ(ended.size(), 8 * 73);
    EXPECT_FALSE(ended.endsWith("\n\n"));
}

TEST(KAesEncrypt, AWrongVectorLengthMeansZeros)
{
    const QByteArray key(24, 'k');
    QString expected, text;
    ASSERT_TRUE(KAesEncrypt::aesEncrypt(key, zeroIv, "data", expected));
    // One empty vector, one too short and one too long. The letters in them must not be used, not
    // even in part, as the result equals that of a vector of zeros.
    for (const int length : {0, 15, 17}) {
        EXPECT_TRUE(KAesEncrypt::aesEncrypt(key, QByteArray(length, 'i'), "data", text));
        EXPECT_EQ(text, expected);
    }
    EXPECT_FALSE(KAesEncrypt::aesEncrypt(QByteArray(20, 'k'), zeroIv, "data", text));
    // The key of 20 bytes is refused, and the text from the last round is still there.
    EXPECT_EQ(text, expected);
}

TEST(AesCiphers, DecryptionNeverPassesOffBadDataAsSuccess)
{
    const QByteArray key(32, 'k');
    // Without its block of padding, this text seems to end with 4 bytes of padding, which aren't valid.
    const QByteArray unpadded = QByteArray(12, 'x') + "\4\2\3\4";
    QByteArray twoBlocks;
    ASSERT_TRUE(KOpensslAesEncrypt::aesOplEncryptCBCMode(key, aesIv, unpadded, twoBlocks));
    // The last byte is 4, so the four last bytes should all be 4, but they are 4, 2, 3, 4. Cutting
    // off the second block leaves them at the end, where the padding is looked for.
    const QByteArray badPadding = QByteArray::fromBase64(twoBlocks).left(16).toBase64();

    for (const QByteArray& text : {QByteArray(), QByteArray("!"), QByteArray("no cipher text"), badPadding}) {
        SCOPED_TRACE(text.constData());
        // The old content must be gone after a failure, so that a caller who ignores the result
        // can't take it for the decrypted text. KSm4Encrypt does the opposite and keeps it.
        QByteArray output("an old output");
        EXPECT_FALSE(KOpensslAesEncrypt::aesOplDecryptCBCMode(key, aesIv, text, output));
        EXPECT_EQ(output, QByteArray());
        output = "an old output";
        EXPECT_FALSE(KAesEncrypt::aesDecryptCBCMode(key, aesIv, QString::fromLatin1(text), output));
        EXPECT_EQ(output, QByteArray());
    }
    QByteArray output;
    // A vector of the wrong length is an error here, while KAesEncrypt::aesEncrypt() uses zeros
    // instead.
    EXPECT_FALSE(KOpensslAesEncrypt::aesOplDecryptCBCMode(key, QByteArray(15, 'i'), twoBlocks, output));
    EXPECT_FALSE(KOpensslAesEncrypt::aesOplDecryptCBCMode(QByteArray(31, 'k'), aesIv, twoBlocks, output));
    EXPECT_EQ(aesEncryptCbcFilter(std::string(32, 'k'), std::string(15, 'i'), "data"), "");
    // The filters have no result but the string, so empty input and failure look the same to the
    // caller.
    EXPECT_EQ(aesEncryptCbcFilter(std::string(32, 'k'), std::string(16, 'i'), ""), "");
    EXPECT_EQ(aesDecryptCbcFilter(std::string(32, 'k'), std::string(16, 'i'), "no cipher text"), "");
}

TEST(KOpensslAesEncrypt, EverythingComesBackAlsoZerosAndNothing)
{
    const QByteArray key(32, 'k');
    // The explicit length keeps the bytes after the zero, where the constructor would otherwise
    // stop.
    for (const QByteArray& plain : {QByteArray("be\0fore", 7), QByteArray(16, '\0'), QByteArray("")}) {
        QByteArray data = plain;
        // Input and output are the same object, so the function must not clear its output before
        // it has read the input.
        ASSERT_TRUE(KOpensslAesEncrypt::aesOplEncryptCBCMode(key, aesIv, data, data));
        ASSERT_TRUE(KOpensslAesEncrypt::aesOplDecryptCBCMode(key, aesIv, data, data));
        EXPECT_EQ(data, plain);
    }
}

TEST(KAesEncrypt, GeneratedKeysAreRandomTextOfTheAlphabet)
{
    QString key, other;
    ASSERT_TRUE(KAesEncrypt::generateAesKey(key, 32));
    ASSERT_TRUE(KAesEncrypt::generateAesKey(other, 32));
    EXPECT_TRUE(QRegularExpression("^[0-9A-Za-z]{32}$").match(key).hasMatch()) << qPrintable(key);
    // Two random texts of 32 characters from 62 are equal so rarely that equality would mean a
    // fixed key.
    EXPECT_NE(key, other);

    // The third argument is the alphabet. With a single letter the result is known, so it can be
    // compared.
    EXPECT_TRUE(KAesEncrypt::generateAesKey(key, 5, "a"));
    EXPECT_EQ(key, "aaaaa");
    EXPECT_TRUE(KAesEncrypt::generateAesKey(key, 0));
    // Length 0 is a success with an empty key, while an empty alphabet or a negative length is a
    // failure.
    EXPECT_EQ(key, "");
    EXPECT_FALSE(KAesEncrypt::generateAesKey(key, 5, QString()));
    EXPECT_FALSE(KAesEncrypt::generateAesKey(key, -1));

    QByteArray bytes("before");
    ASSERT_TRUE(KAesEncrypt::generateAesKey(bytes, 64));
    // The former content is replaced, not extended: 64 bytes, not 70.
    EXPECT_EQ(bytes.size(), 64);
}
