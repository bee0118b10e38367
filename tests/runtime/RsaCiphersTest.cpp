/*
 * Checks RSA encryption and signatures against RsaPeer, which holds the key pair and plays the
 * other side. Each valid case is followed by variants with one thing wrong: the key, the message,
 * the signature or the kind of digest. The checks also cover what a failed call leaves behind,
 * both in its output argument and in OpenSSL's error queue.
 */
#include "runtime/ciphers/KOpensslRsaEncrypt.h"
#include "runtime/ciphers/KRsaEncrypt.h"
#include "support/RsaPeer.h"

#include <gmock/gmock.h>
#include <openssl/err.h>

#include <QCryptographicHash>

#include <cstdlib>

using support::RsaPeer;

namespace {

// Flips the lowest bit of the middle byte in a copy: "a message" becomes "a mersage". The data
// must not be empty.
QByteArray flipped(QByteArray data)
{
    data[data.size() / 2] = char(data.at(data.size() / 2) ^ 1);
    return data;
}

} // namespace

TEST(RsaCiphers, PeerReadsWhatIsEncryptedForIt)
{
    const RsaPeer peer;
    // PKCS#1 v1.5 padding takes at least 11 bytes of the 256 that the key allows, which leaves
    // 245; one byte more is refused below.
    const QByteArray longest(256 - 11, 'x');
    QString text;
    ASSERT_TRUE(KRsaEncrypt::rsaEncrypt(peer.publicKey().toBase64(), longest, text));
    // The 256 encrypted bytes make 344 Base64 characters, broken after every 72 but not at the
    // end.
    EXPECT_EQ(text.indexOf('\n'), 72);
    EXPECT_FALSE(text.endsWith('\n'));
    EXPECT_EQ(peer.decrypt(QByteArray::fromBase64(text.toLatin1())), longest);

    QByteArray output;
    ASSERT_TRUE(KRsaEncrypt::rsaDecrypt(peer.privateKey().toBase64(), text, output));
    EXPECT_EQ(output, longest);
    ASSERT_TRUE(KOpensslRsaEncrypt::rsaOplEncrypt(peer.publicKeyText(), longest, output));
    EXPECT_EQ(peer.decrypt(QByteArray::fromBase64(output)), longest);

    // Kept to show that a failed encryption leaves the output as it was. A failed rsaDecrypt
    // empties it instead, as the loop at the end checks.
    const QString encrypted = text;
    const QByteArray before = output;
    EXPECT_FALSE(KRsaEncrypt::rsaEncrypt(peer.publicKey().toBase64(), longest + 'x', text));
    EXPECT_FALSE(KRsaEncrypt::rsaEncrypt("no key", "data", text));
    EXPECT_EQ(text, encrypted);
    EXPECT_FALSE(KOpensslRsaEncrypt::rsaOplEncrypt(peer.publicKeyText(), longest + 'x', output));
    EXPECT_FALSE(KOpensslRsaEncrypt::rsaOplEncrypt("no key", "data", output));
    EXPECT_EQ(output, before);
    // OpenSSL keeps errors per thread, so one left here could be taken for the failure of a later,
    // unrelated call.
    EXPECT_EQ(ERR_peek_error(), 0u) << "left in the thread's error queue";

    for (const QByteArray& wrong : {QByteArray(), QByteArray("no cipher text"), peer.publicKey()}) {
        output = "before";
        EXPECT_FALSE(KRsaEncrypt::rsaDecrypt(peer.privateKey().toBase64(), wrong.toBase64(), output));
        EXPECT_EQ(output, "");
    }
}

TEST(RsaCiphers, EncryptAlsoWhileTheProcessEnds)
{
    // Static so that the exit handler, which can't capture, can use them. They are constructed
    // before it is registered and so destroyed only after it has run.
    static const QString key = RsaPeer().publicKey().toBase64();
    static QString text;
    const auto encryptAndEnd = [] {
        // Exit handlers run in reverse order, so anything the first encryption below registers is
        // cleaned up before this one encrypts again. Its _Exit replaces the code 2, which would
        // remain if the handler never ran.
        std::atexit([] { std::_Exit(KRsaEncrypt::rsaEncrypt(key, "data", text) ? 0 : 1); });
        KRsaEncrypt::rsaEncrypt(key, "data", text);
        std::exit(2);
    };
    EXPECT_EXIT(encryptAndEnd(), testing::ExitedWithCode(0), "");
}

TEST(RsaCiphers, SignatureHoldsForItsMessageAndKeyAlone)
{
    const RsaPeer peer, stranger;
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
    // Two hex digits less make the signature one byte too short.
    EXPECT_FALSE(rsaVerifyHexSignature(key, message.toStdString(), hex.substr(2)));
    EXPECT_FALSE(rsaVerifyHexSignature("no key", message.toStdString(), hex));
}

TEST(KOpensslRsaEncrypt, VerifiesDigestsOfEachKindUnderBothFormsOfKey)
{
    const RsaPeer peer;
    const QByteArray message("a message");
    const struct
    {
        // The position in this table is also the number passed as the kind, so the order matters:
        // 0 is SHA-1, 1 MD5, 2 SHA-256 and 3 SHA-512.
        const EVP_MD* algorithm;
        QCryptographicHash::Algorithm hash;
    } kinds[] = {
        {EVP_sha1(), QCryptographicHash::Sha1},
        {EVP_md5(), QCryptographicHash::Md5},
        {EVP_sha256(), QCryptographicHash::Sha256},
        {EVP_sha512(), QCryptographicHash::Sha512},
    };
    const QString keys[] = {peer.publicKeyText(), peer.pkcs1PublicKeyText()};
    for (int kind = 0; kind < 4; ++kind) {
        const QByteArray digest = QCryptographicHash::hash(message, kinds[kind].hash);
        const QByteArray signature = peer.sign(kinds[kind].algorithm, message);
        for (const QString& key : keys) {
            EXPECT_TRUE(KOpensslRsaEncrypt::rsaOplVerifierSignature(kind, key, digest, signature));
            EXPECT_FALSE(KOpensslRsaEncrypt::rsaOplVerifierSignature(kind, key, flipped(digest), signature));
            EXPECT_FALSE(KOpensslRsaEncrypt::rsaOplVerifierSignature(kind, key, digest, flipped(signature)));
            // Names the next kind for the same digest, with 3 wrapping round to 0, so a SHA-512
            // digest is presented as SHA-1. The 4 below is the first number without a kind.
            EXPECT_FALSE(KOpensslRsaEncrypt::rsaOplVerifierSignature((kind + 1) % 4, key, digest, signature));
            EXPECT_FALSE(KOpensslRsaEncrypt::rsaOplVerifierSignature(4, key, digest, signature));
        }
        EXPECT_FALSE(KOpensslRsaEncrypt::rsaOplVerifierSignature(kind, "no key", digest, signature));
    }
    // Comes after 36 refused calls, 9 for each kind, none of which may leave an error behind.
    EXPECT_EQ(ERR_peek_error(), 0u) << "left in the thread's error queue";
}
