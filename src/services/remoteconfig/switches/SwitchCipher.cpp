/*
 * Turns text into Base64 of its AES-encrypted UTF-8 bytes, and back. ECB uses no initial vector,
 * so the same text and key give the same result, which lets SwitchStore.cpp look up encrypted
 * names.
 */
#include "services/remoteconfig/switches/SwitchCipher.h"

#include "runtime/ciphers/AesEcb.h"

namespace KIC {

namespace {

constexpr int KeySize = 32;

} // namespace

bool canEncrypt(const QByteArray& key)
{
    return key.size() == KeySize;
}

QString encryptText(const QString& text, const QByteArray& key)
{
    const QByteArray plain = text.toUtf8();
    QByteArray bytes(int(aesPaddedSize(size_t(plain.size()))), Qt::Uninitialized);
    if (!canEncrypt(key) ||
        !aesEcbEncryptPadded(key.constData(), plain.constData(), bytes.data(), std::uint32_t(plain.size())))
        return {};
    return QString::fromLatin1(bytes.toBase64());
}

QString decryptText(const QString& text, const QByteArray& key)
{
    QByteArray bytes = QByteArray::fromBase64(text.toLatin1());
    std::uint32_t length = 0;
    // Decrypts in place, over the encrypted bytes. `length` receives the size without padding,
    // which is all that is converted to text.
    if (!canEncrypt(key) || bytes.isEmpty() ||
        !aesEcbDecryptUnpad(key.constData(), bytes.constData(), bytes.data(), std::uint32_t(bytes.size()),
                            &length))
        return {};
    return QString::fromUtf8(bytes.constData(), int(length));
}

} // namespace KIC
