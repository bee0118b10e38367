/*
 * Converts keys, data and signatures to bytes where they are text and passes them to the RSA
 * functions of the ciphers library. The class takes Base64 for encryption and decryption, but raw
 * bytes for verification; the free function takes a hexadecimal key and signature.
 */
#include "runtime/ciphers/KRsaEncrypt.h"

#include "platform/ciphers/CiphersLibrary.h"
#include "runtime/ciphers/Base64Lines.h"

using namespace platform::ciphers;

bool KRsaEncrypt::rsaEncrypt(const QString& publicKey, const QByteArray& data, QString& text)
{
    QByteArray encrypted;
    if (!encryptRsa(fromBase64Lines(publicKey.toUtf8()), data, encrypted))
        return false;
    // trimmed() removes only the last line feed; those between lines stay.
    text = QString::fromLatin1(toBase64Lines(encrypted).trimmed());
    return true;
}

bool KRsaEncrypt::rsaDecrypt(const QString& privateKey, const QString& text, QByteArray& data)
{
    data.clear();
    return decryptRsa(fromBase64Lines(privateKey.toUtf8()), fromBase64Lines(text.toUtf8()), data);
}

bool KRsaEncrypt::verifierRsaSignature(const QByteArray& publicKey, const QByteArray& message,
                                       const QByteArray& signature)
{
    // Empty arguments, including an empty message, are refused before the library is called.
    return !publicKey.isEmpty() && !message.isEmpty() && !signature.isEmpty() &&
           verifyRsa(Digest::Sha256, publicKey, message.constData(), std::size_t(message.size()), signature);
}

bool rsaVerifyHexSignature(const std::string& publicKey, const std::string& message,
                           const std::string& signature)
{
    return verifyRsa(Digest::Sha1, QByteArray::fromHex(QByteArray::fromStdString(publicKey)), message.data(),
                     message.size(), QByteArray::fromHex(QByteArray::fromStdString(signature)));
}
