/*
 * Runs each input through the Base64, AES and digest functions and compares the results with Qt's
 * or with the original bytes. The four steps are independent of each other and all get the whole
 * input. A failed requirement aborts the run.
 */
#include "runtime/TextCodecs.h"
#include "runtime/ciphers/AesEcb.h"
#include "runtime/ciphers/Digests.h"

#include <QByteArray>
#include <QCryptographicHash>

#include <cstdlib>

namespace {

void require(bool condition)
{
    if (!condition)
        std::abort();
}

// Decodes into buffers of exactly the size that the interface requires.
void readBase64(const QByteArray& text)
{
    QByteArray bytes(int(base64DecodedSize(std::size_t(text.size()))), '\0');
    bytes.resize(int(base64Decode(text.constData(), std::size_t(text.size()), bytes.data())));
    // An empty result can mean refused text. Qt skips invalid characters instead of refusing them,
    // so the two can be compared only when something was decoded.
    if (!bytes.isEmpty())
        require(QByteArray::fromBase64(text) == bytes);
}

void writeTexts(const QByteArray& bytes)
{
    QByteArray text(int(base64EncodedSize(std::size_t(bytes.size()))), '\0');
    require(base64Encode(bytes.constData(), std::size_t(bytes.size()), text.data()) ==
            std::size_t(text.size()));
    require(text == bytes.toBase64());
    // This encoding is run without comparing its result.
    std::vector<unsigned char> c64;
    c64EncodeToBuffer(bytes.constData(), std::size_t(bytes.size()), c64);
}

void cipher(const QByteArray& bytes)
{
    const QByteArray key(32, 'k');
    std::uint32_t length = 0;
    QByteArray plain(bytes.size(), '\0');
    // Arbitrary bytes may be refused here, so neither the return value nor the length is checked.
    aesEcbDecryptUnpad(key.constData(), bytes.constData(), plain.data(), std::uint32_t(bytes.size()),
                       &length);

    QByteArray encrypted(int(aesPaddedSize(std::size_t(bytes.size()))), '\0');
    require(aesEcbEncryptPadded(key.constData(), bytes.constData(), encrypted.data(),
                                std::uint32_t(bytes.size())));
    // Decrypts in place: source and destination are the same buffer, which the function must
    // support.
    require(aesEcbDecryptUnpad(key.constData(), encrypted.constData(), encrypted.data(),
                               std::uint32_t(encrypted.size()), &length));
    // The buffer still has its padded size, so the length cuts off the padding. Five bytes,
    // encrypted as one block of 16, must come back with the length 5.
    require(encrypted.left(int(length)) == bytes);
}

// Adds the bytes in two pieces and reads a digest between them.
void digest(const QByteArray& bytes)
{
    // The first byte chooses where to divide. With 10 bytes and a first byte of 23, the pieces
    // have 3 and 7 bytes.
    const int half = bytes.isEmpty() ? 0 : uchar(bytes[0]) % bytes.size();
    MD5 md5;
    md5.update(bytes.constData(), std::size_t(half));
    // Reading the digest must not disturb the state, or the final digest below would be different.
    md5.finalize();
    md5.update(bytes.constData() + half, std::size_t(bytes.size() - half));
    const QByteArray expected = QCryptographicHash::hash(bytes, QCryptographicHash::Md5);
    require(QByteArray(reinterpret_cast<const char*>(md5.finalize()), 16) == expected);
    // Holds 40 hexadecimal digits and the terminating zero.
    char sha1[41];
    require(sha1HexDigest(bytes.constData(), std::uint32_t(bytes.size()), sha1));
    require(QByteArray(sha1) == QCryptographicHash::hash(bytes, QCryptographicHash::Sha1).toHex().toUpper());
}

} // namespace

extern "C" int LLVMFuzzerTestOneInput(const uchar* data, std::size_t size)
{
    const QByteArray input(reinterpret_cast<const char*>(data), int(size));
    readBase64(input);
    writeTexts(input);
    cipher(input);
    digest(input);
    return 0;
}
