#include "runtime/ciphers/KRsaEncrypt.h"

#include "runtime/ciphers/Base64Lines.h"

#include <cryptopp/osrng.h>
#include <cryptopp/rsa.h>
#include <cryptopp/sha.h>

namespace {

const CryptoPP::byte* bytes(const QByteArray& data)
{
    return reinterpret_cast<const CryptoPP::byte*>(data.constData());
}

template<class Key>
Key loadKey(const QByteArray& der)
{
    CryptoPP::ArraySource source(bytes(der), std::size_t(der.size()), true);
    Key key;
    key.Load(source);
    return key;
}

QByteArray fromBase64(const QString& text)
{
    return fromBase64Lines(text.toUtf8());
}

} // namespace

bool KRsaEncrypt::rsaEncrypt(const QString& publicKey, const QByteArray& data, QString& text)
{
    try {
        const CryptoPP::RSAES_PKCS1v15_Encryptor encryptor(
            loadKey<CryptoPP::RSA::PublicKey>(fromBase64(publicKey)));
        CryptoPP::AutoSeededRandomPool pool;
        QByteArray encrypted(int(encryptor.FixedCiphertextLength()), Qt::Uninitialized);
        encryptor.Encrypt(pool, bytes(data), std::size_t(data.size()),
                          reinterpret_cast<CryptoPP::byte*>(encrypted.data()));
        text = QString::fromLatin1(toBase64Lines(encrypted).trimmed());
        return true;
    } catch (const std::exception&) {
        return false;
    }
}

bool KRsaEncrypt::rsaDecrypt(const QString& privateKey, const QString& text, QByteArray& data)
{
    data.clear();
    const QByteArray encrypted = fromBase64(text);
    if (encrypted.isEmpty())
        return false;
    try {
        const CryptoPP::RSAES_PKCS1v15_Decryptor decryptor(
            loadKey<CryptoPP::RSA::PrivateKey>(fromBase64(privateKey)));
        if (std::size_t(encrypted.size()) != decryptor.FixedCiphertextLength())
            return false;
        CryptoPP::AutoSeededRandomPool pool;
        QByteArray decrypted(int(decryptor.FixedMaxPlaintextLength()), Qt::Uninitialized);
        const CryptoPP::DecodingResult result =
            decryptor.Decrypt(pool, bytes(encrypted), std::size_t(encrypted.size()),
                              reinterpret_cast<CryptoPP::byte*>(decrypted.data()));
        if (!result.isValidCoding)
            return false;
        decrypted.truncate(int(result.messageLength));
        data = decrypted;
        return true;
    } catch (const std::exception&) {
        return false;
    }
}

bool KRsaEncrypt::verifierRsaSignature(const QByteArray& publicKey, const QByteArray& message,
                                       const QByteArray& signature)
{
    if (publicKey.isEmpty() || message.isEmpty() || signature.isEmpty())
        return false;
    try {
        const CryptoPP::RSASS<CryptoPP::PKCS1v15, CryptoPP::SHA256>::Verifier verifier(
            loadKey<CryptoPP::RSA::PublicKey>(publicKey));
        return verifier.VerifyMessage(bytes(message), std::size_t(message.size()), bytes(signature),
                                      std::size_t(signature.size()));
    } catch (const std::exception&) {
        return false;
    }
}

bool rsaVerifyHexSignature(const std::string& publicKey, const std::string& message,
                           const std::string& signature)
{
    try {
        const CryptoPP::RSASS<CryptoPP::PKCS1v15, CryptoPP::SHA1>::Verifier verifier(
            loadKey<CryptoPP::RSA::PublicKey>(QByteArray::fromHex(QByteArray::fromStdString(publicKey))));
        const QByteArray signatureBytes = QByteArray::fromHex(QByteArray::fromStdString(signature));
        if (std::size_t(signatureBytes.size()) != verifier.SignatureLength())
            return false;
        return verifier.VerifyMessage(reinterpret_cast<const CryptoPP::byte*>(message.data()), message.size(),
                                      bytes(signatureBytes), std::size_t(signatureBytes.size()));
    } catch (const std::exception&) {
        return false;
    }
}
