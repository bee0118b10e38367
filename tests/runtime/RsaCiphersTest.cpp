#include "runtime/KOpensslRsaEncrypt.h"
#include "runtime/KRsaEncrypt.h"

#include <gmock/gmock.h>
#include <openssl/err.h>
#include <openssl/evp.h>
#include <openssl/pem.h>
#include <openssl/rsa.h>

#include <QCryptographicHash>

#include <memory>

namespace {

const uchar* bytes(const QByteArray& data)
{
    return reinterpret_cast<const uchar*>(data.constData());
}

// The other side, which holds the private key and speaks plain OpenSSL.
class Peer
{
public:
    explicit Peer(int bits = 2048)
        : m_key(EVP_RSA_gen(unsigned(bits)), EVP_PKEY_free)
    {}

    QByteArray publicKey() const
    {
        uchar* der = nullptr;
        return take(der, i2d_PUBKEY(m_key.get(), &der));
    }
    QByteArray pkcs1PublicKey() const
    {
        uchar* der = nullptr;
        return take(der, i2d_PublicKey(m_key.get(), &der));
    }
    QByteArray privateKey() const
    {
        PKCS8_PRIV_KEY_INFO* const info = EVP_PKEY2PKCS8(m_key.get());
        uchar* der = nullptr;
        const int size = i2d_PKCS8_PRIV_KEY_INFO(info, &der);
        PKCS8_PRIV_KEY_INFO_free(info);
        return take(der, size);
    }

    QByteArray decrypt(const QByteArray& data) const
    {
        Context context(EVP_PKEY_CTX_new(m_key.get(), nullptr), EVP_PKEY_CTX_free);
        QByteArray result(EVP_PKEY_size(m_key.get()), '\0');
        std::size_t size = std::size_t(result.size());
        EXPECT_GT(EVP_PKEY_decrypt_init(context.get()), 0);
        EXPECT_GT(EVP_PKEY_decrypt(context.get(), reinterpret_cast<uchar*>(result.data()), &size, bytes(data),
                                   std::size_t(data.size())),
                  0);
        return result.left(int(size));
    }

    QByteArray sign(const EVP_MD* algorithm, const QByteArray& message) const
    {
        const std::unique_ptr<EVP_MD_CTX, decltype(&EVP_MD_CTX_free)> context(EVP_MD_CTX_new(),
                                                                              EVP_MD_CTX_free);
        QByteArray result(EVP_PKEY_size(m_key.get()), '\0');
        std::size_t size = std::size_t(result.size());
        EXPECT_EQ(EVP_DigestSignInit(context.get(), nullptr, algorithm, nullptr, m_key.get()), 1);
        EXPECT_EQ(EVP_DigestSign(context.get(), reinterpret_cast<uchar*>(result.data()), &size,
                                 bytes(message), std::size_t(message.size())),
                  1);
        return result;
    }

private:
    using Context = std::unique_ptr<EVP_PKEY_CTX, decltype(&EVP_PKEY_CTX_free)>;

    static QByteArray take(uchar* der, int size)
    {
        const QByteArray result(reinterpret_cast<const char*>(der), size);
        OPENSSL_free(der);
        return result;
    }

    std::unique_ptr<EVP_PKEY, decltype(&EVP_PKEY_free)> m_key;
};

QString pem(const char* label, const QByteArray& der)
{
    QByteArray text = der.toBase64();
    for (int i = 64; i < text.size(); i += 65)
        text.insert(i, '\n');
    return QString("-----BEGIN %1-----\n%2\n-----END %1-----\n").arg(label, QString::fromLatin1(text));
}

QByteArray flipped(QByteArray data)
{
    data[data.size() / 2] = char(data.at(data.size() / 2) ^ 1);
    return data;
}

} // namespace

TEST(RsaCiphers, PeerReadsWhatIsEncryptedForIt)
{
    const Peer peer;
    const QByteArray longest(256 - 11, 'x');
    QString text;
    ASSERT_TRUE(KRsaEncrypt::rsaEncrypt(peer.publicKey().toBase64(), longest, text));
    EXPECT_EQ(text.indexOf('\n'), 72);
    EXPECT_FALSE(text.endsWith('\n'));
    EXPECT_EQ(peer.decrypt(QByteArray::fromBase64(text.toLatin1())), longest);

    QByteArray output;
    ASSERT_TRUE(KRsaEncrypt::rsaDecrypt(peer.privateKey().toBase64(), text, output));
    EXPECT_EQ(output, longest);
    ASSERT_TRUE(KOpensslRsaEncrypt::rsaOplEncrypt(pem("PUBLIC KEY", peer.publicKey()), longest, output));
    EXPECT_EQ(peer.decrypt(QByteArray::fromBase64(output)), longest);

    const QString encrypted = text;
    const QByteArray before = output;
    EXPECT_FALSE(KRsaEncrypt::rsaEncrypt(peer.publicKey().toBase64(), longest + 'x', text));
    EXPECT_FALSE(KRsaEncrypt::rsaEncrypt("no key", "data", text));
    EXPECT_EQ(text, encrypted);
    EXPECT_FALSE(
        KOpensslRsaEncrypt::rsaOplEncrypt(pem("PUBLIC KEY", peer.publicKey()), longest + 'x', output));
    EXPECT_FALSE(KOpensslRsaEncrypt::rsaOplEncrypt("no key", "data", output));
    EXPECT_EQ(output, before);
    EXPECT_EQ(ERR_peek_error(), 0u) << "left in the thread's error queue";

    for (const QByteArray& wrong : {QByteArray(), QByteArray("no cipher text"), peer.publicKey()}) {
        output = "before";
        EXPECT_FALSE(KRsaEncrypt::rsaDecrypt(peer.privateKey().toBase64(), wrong.toBase64(), output));
        EXPECT_EQ(output, "");
    }
}

TEST(RsaCiphers, SignatureHoldsForItsMessageAndKeyAlone)
{
    const Peer peer, stranger;
    const QByteArray message("a message");
    const QByteArray signature = peer.sign(EVP_sha256(), message);
    EXPECT_TRUE(KRsaEncrypt::verifierRsaSignature(peer.publicKey(), message, signature));
    EXPECT_FALSE(KRsaEncrypt::verifierRsaSignature(peer.publicKey(), flipped(message), signature));
    EXPECT_FALSE(KRsaEncrypt::verifierRsaSignature(peer.publicKey(), message, flipped(signature)));
    EXPECT_FALSE(KRsaEncrypt::verifierRsaSignature(stranger.publicKey(), message, signature));
    EXPECT_FALSE(KRsaEncrypt::verifierRsaSignature(peer.publicKey().left(40), message, signature));
    EXPECT_FALSE(KRsaEncrypt::verifierRsaSignature(peer.publicKey(), QByteArray(), signature));

    const std::string key = peer.publicKey().toHex().toStdString();
    const std::string hex = peer.sign(EVP_sha1(), message).toHex().toStdString();
    EXPECT_TRUE(rsaVerifyHexSignature(key, message.toStdString(), hex));
    EXPECT_FALSE(rsaVerifyHexSignature(key, "another message", hex));
    EXPECT_FALSE(rsaVerifyHexSignature(key, message.toStdString(), hex.substr(2)));
    EXPECT_FALSE(rsaVerifyHexSignature("no key", message.toStdString(), hex));
}

TEST(KOpensslRsaEncrypt, VerifiesDigestsOfEachKindUnderBothFormsOfKey)
{
    const Peer peer;
    const QByteArray message("a message");
    const struct
    {
        const EVP_MD* algorithm;
        QCryptographicHash::Algorithm hash;
    } kinds[] = {
        {EVP_sha1(), QCryptographicHash::Sha1},
        {EVP_md5(), QCryptographicHash::Md5},
        {EVP_sha256(), QCryptographicHash::Sha256},
        {EVP_sha512(), QCryptographicHash::Sha512},
    };
    const QString keys[] = {pem("PUBLIC KEY", peer.publicKey()),
                            pem("RSA PUBLIC KEY", peer.pkcs1PublicKey())};
    for (int kind = 0; kind < 4; ++kind) {
        const QByteArray digest = QCryptographicHash::hash(message, kinds[kind].hash);
        const QByteArray signature = peer.sign(kinds[kind].algorithm, message);
        for (const QString& key : keys) {
            EXPECT_TRUE(KOpensslRsaEncrypt::rsaOplVerifierSignature(kind, key, digest, signature));
            EXPECT_FALSE(KOpensslRsaEncrypt::rsaOplVerifierSignature(kind, key, flipped(digest), signature));
            EXPECT_FALSE(KOpensslRsaEncrypt::rsaOplVerifierSignature(kind, key, digest, flipped(signature)));
            EXPECT_FALSE(KOpensslRsaEncrypt::rsaOplVerifierSignature((kind + 1) % 4, key, digest, signature));
            EXPECT_FALSE(KOpensslRsaEncrypt::rsaOplVerifierSignature(4, key, digest, signature));
        }
        EXPECT_FALSE(KOpensslRsaEncrypt::rsaOplVerifierSignature(kind, "no key", digest, signature));
    }
    EXPECT_EQ(ERR_peek_error(), 0u) << "left in the thread's error queue";
}
