/*
 * Passes inputs to the AES, SM4 and RSA functions with fixed keys, vectors and messages for the
 * other arguments. The first byte selects the case and the remaining bytes are its data; an
 * unknown first byte runs nothing. AES results are compared between two implementations, while the
 * other cases ignore the results and just run the code.
 */
#include "runtime/ciphers/KAesEncrypt.h"
#include "runtime/ciphers/KOpensslAesEncrypt.h"
#include "runtime/ciphers/KOpensslRsaEncrypt.h"
#include "runtime/ciphers/KRsaEncrypt.h"
#include "runtime/ciphers/KSm4Encrypt.h"

#include <cstdlib>

namespace {

const QByteArray key(32, 'k');
const QByteArray iv(16, 'i');

// Checks that both libraries decrypt the text to the same result.
void decryptText(const QByteArray& text)
{
    QByteArray one, other;
    // Latin-1 turns each byte into one character, so no byte is lost; UTF-8 would replace invalid
    // sequences.
    const bool isOne =
        KAesEncrypt::aesDecryptCBCMode(key, iv, QString::fromLatin1(text.constData(), text.size()), one);
    const bool isOther = KOpensslAesEncrypt::aesOplDecryptCBCMode(key, iv, text, other);
    // The outputs are compared after failures too, so both functions must then leave the same
    // bytes.
    if (isOne != isOther || one != other)
        std::abort();
}

} // namespace

// The first character chooses the function that reads the rest.
extern "C" int LLVMFuzzerTestOneInput(const uchar* data, std::size_t size)
{
    if (size == 0)
        return 0;
    const QByteArray input(reinterpret_cast<const char*>(data) + 1, int(size - 1));
    const QString text = QString::fromUtf8(input.constData(), input.size());
    QString encrypted;
    QByteArray output;
    switch (data[0]) {
    case 'a':
        decryptText(input);
        break;
    case 's':
        // SM4 has keys of 16 bytes, while the shared key has 32.
        KSm4Encrypt::stdSM4Decrypt(key.left(16), iv, input, output);
        KSm4Encrypt::varSM4Decrypt(key.left(16), iv, input, output);
        break;
    case 'e':
        KRsaEncrypt::rsaEncrypt(text, "data", encrypted);
        break;
    case 'd':
        KRsaEncrypt::rsaDecrypt(text, QByteArray(64, 'x').toBase64(), output);
        break;
    case 'v':
        // Both checks get the same decoded bytes, here raw and below as hexadecimal text. The 128
        // digits below stand for 64 bytes, the length used here.
        KRsaEncrypt::verifierRsaSignature(QByteArray::fromBase64(input), "message", QByteArray(64, 'x'));
        rsaVerifyHexSignature(QByteArray::fromBase64(input).toHex().toStdString(), "message",
                              std::string(128, 'a'));
        break;
    case 'p':
        KOpensslRsaEncrypt::rsaOplEncrypt(text, "data", output);
        KOpensslRsaEncrypt::rsaOplVerifierSignature(2, text, QByteArray(32, 'x'), QByteArray(64, 'x'));
        break;
    }
    return 0;
}
