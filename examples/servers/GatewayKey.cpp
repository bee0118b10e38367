#include "servers/GatewayKey.h"

#include "servers/Servers.h"

#include <QJsonDocument>

#include <openssl/pem.h>
#include <openssl/rsa.h>

namespace servers {

namespace {

constexpr int KeyBits = 2048;

QByteArray aes(const QByteArray& key, const QByteArray& iv, const QByteArray& data, bool isEncrypting)
{
    const EVP_CIPHER* const cipher = EVP_aes_256_cbc();
    if (key.size() != EVP_CIPHER_get_key_length(cipher) || iv.size() != EVP_CIPHER_get_iv_length(cipher))
        return {};
    const std::unique_ptr<EVP_CIPHER_CTX, decltype(&EVP_CIPHER_CTX_free)> context(EVP_CIPHER_CTX_new(),
                                                                                  EVP_CIPHER_CTX_free);
    const auto bytes = [](const QByteArray& array) {
        return reinterpret_cast<const unsigned char*>(array.constData());
    };
    QByteArray result(data.size() + EVP_CIPHER_get_block_size(cipher), '\0');
    auto* const out = reinterpret_cast<unsigned char*>(result.data());
    int size = 0, rest = 0;
    if (!EVP_CipherInit_ex(context.get(), cipher, nullptr, bytes(key), bytes(iv), isEncrypting) ||
        !EVP_CipherUpdate(context.get(), out, &size, bytes(data), data.size()) ||
        !EVP_CipherFinal_ex(context.get(), out + size, &rest))
        return {};
    return result.left(size + rest);
}

} // namespace

EVP_PKEY* GatewayKey::key()
{
    const std::lock_guard lock(m_mutex);
    if (!m_key) {
        const QString path = Servers::usualFolder() + "/gateway.pem";
        m_key = readKey(path);
        if (!m_key) {
            m_key.reset(EVP_RSA_gen(KeyBits));
            writeKey(path, m_key.get());
        }
    }
    return m_key.get();
}

QByteArray GatewayKey::publicKeyFile()
{
    return textWrittenBy([this](BIO* text) { PEM_write_bio_PUBKEY(text, key()); });
}

QByteArray GatewayKey::publicKey()
{
    QByteArray body;
    for (const QByteArray& line : publicKeyFile().split('\n')) {
        if (!line.startsWith('-'))
            body += line;
    }
    return body;
}

GatewayKey::Opened GatewayKey::open(const QByteArray& encryptionParameters, const QByteArray& apiParameters)
{
    const QByteArray data = QByteArray::fromBase64(encryptionParameters);
    const std::unique_ptr<EVP_PKEY_CTX, decltype(&EVP_PKEY_CTX_free)> context(
        EVP_PKEY_CTX_new(key(), nullptr), EVP_PKEY_CTX_free);
    QByteArray plain(KeyBits / 8, '\0');
    auto size = size_t(plain.size());
    if (EVP_PKEY_decrypt_init(context.get()) <= 0 ||
        EVP_PKEY_decrypt(context.get(), reinterpret_cast<unsigned char*>(plain.data()), &size,
                         reinterpret_cast<const unsigned char*>(data.constData()), size_t(data.size())) <= 0)
        return {};
    const QJsonDocument sender = QJsonDocument::fromJson(plain.left(int(size)));
    Opened opened{sender["private_key"].toString().toUtf8(), sender["iv"].toString().toUtf8(), {}};
    const QByteArray api = aes(opened.key, opened.iv, QByteArray::fromBase64(apiParameters), false);
    opened.api = QJsonDocument::fromJson(api).object();
    return opened;
}

QByteArray GatewayKey::encrypt(const Opened& sender, const QByteArray& plain)
{
    return aes(sender.key, sender.iv, plain, true).toBase64();
}

} // namespace servers
