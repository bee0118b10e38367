#pragma once

#include <gmock/gmock.h>

#include <QByteArray>
#include <QString>

#include <memory>
#include <openssl/evp.h>
#include <openssl/x509.h>

namespace support {

// The other end of a connection. It has its own private key and uses OpenSSL directly.
class RsaPeer
{
public:
    QByteArray publicKey() const
    {
        uchar* der = nullptr;
        return take(der, i2d_PUBKEY(m_key.get(), &der));
    }
    QByteArray privateKey() const
    {
        PKCS8_PRIV_KEY_INFO* const info = EVP_PKEY2PKCS8(m_key.get());
        uchar* der = nullptr;
        const int size = i2d_PKCS8_PRIV_KEY_INFO(info, &der);
        PKCS8_PRIV_KEY_INFO_free(info);
        return take(der, size);
    }
    QString publicKeyText() const { return pem("PUBLIC KEY", publicKey()); }
    QString pkcs1PublicKeyText() const
    {
        uchar* der = nullptr;
        return pem("RSA PUBLIC KEY", take(der, i2d_PublicKey(m_key.get(), &der)));
    }

    QByteArray decrypt(const QByteArray& data) const
    {
        const std::unique_ptr<EVP_PKEY_CTX, decltype(&EVP_PKEY_CTX_free)> context(
            EVP_PKEY_CTX_new(m_key.get(), nullptr), EVP_PKEY_CTX_free);
        QByteArray result(EVP_PKEY_size(m_key.get()), '\0');
        std::size_t size = std::size_t(result.size());
        EXPECT_GT(EVP_PKEY_decrypt_init(context.get()), 0);
        EXPECT_GT(
            EVP_PKEY_decrypt(context.get(), bytes(result), &size, bytes(data), std::size_t(data.size())), 0);
        return result.left(int(size));
    }

    // Encrypts data with the private key, so that the public key can decrypt it.
    QByteArray encryptPrivately(const QByteArray& data) const
    {
        const std::unique_ptr<EVP_PKEY_CTX, decltype(&EVP_PKEY_CTX_free)> context(
            EVP_PKEY_CTX_new(m_key.get(), nullptr), EVP_PKEY_CTX_free);
        QByteArray result(EVP_PKEY_size(m_key.get()), '\0');
        std::size_t size = std::size_t(result.size());
        EXPECT_GT(EVP_PKEY_sign_init(context.get()), 0);
        EXPECT_GT(EVP_PKEY_sign(context.get(), bytes(result), &size, bytes(data), std::size_t(data.size())),
                  0);
        return result;
    }

    QByteArray sign(const EVP_MD* algorithm, const QByteArray& message) const
    {
        const std::unique_ptr<EVP_MD_CTX, decltype(&EVP_MD_CTX_free)> context(EVP_MD_CTX_new(),
                                                                              EVP_MD_CTX_free);
        QByteArray result(EVP_PKEY_size(m_key.get()), '\0');
        std::size_t size = std::size_t(result.size());
        EXPECT_EQ(EVP_DigestSignInit(context.get(), nullptr, algorithm, nullptr, m_key.get()), 1);
        EXPECT_EQ(
            EVP_DigestSign(context.get(), bytes(result), &size, bytes(message), std::size_t(message.size())),
            1);
        return result;
    }

private:
    static uchar* bytes(QByteArray& data) { return reinterpret_cast<uchar*>(data.data()); }
    static const uchar* bytes(const QByteArray& data)
    {
        return reinterpret_cast<const uchar*>(data.constData());
    }

    static QByteArray take(uchar*& der, int size)
    {
        const QByteArray result(reinterpret_cast<const char*>(der), size);
        OPENSSL_free(der);
        return result;
    }

    static QString pem(const char* label, const QByteArray& der)
    {
        QByteArray text = der.toBase64();
        for (int i = 64; i < text.size(); i += 65)
            text.insert(i, '\n');
        return QString("-----BEGIN %1-----\n%2\n-----END %1-----\n").arg(label, QString::fromLatin1(text));
    }

    std::unique_ptr<EVP_PKEY, decltype(&EVP_PKEY_free)> m_key{EVP_RSA_gen(2048), EVP_PKEY_free};
};

} // namespace support
