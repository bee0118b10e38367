/*
 * Plays the service's part to check that encrypted requests can be read and answered. The
 * request's key travels as an RSA-encrypted record; ReceivedRequest opens it with the private key
 * and uses the AES key and IV found inside for the other parts. The answer goes back under the
 * same key, which the process keeps between calls.
 */
#include "services/domains/RequestEncryption.h"
#include "runtime/JsonHelper.h"
#include "runtime/ciphers/KOpensslAesEncrypt.h"
#include "support/RsaPeer.h"

namespace {

// A request as the service decrypts it with only its private key.
struct ReceivedRequest
{
    ReceivedRequest(const support::RsaPeer& service, const QByteArray& encryptedKey)
    {
        const QJsonObject record =
            JsonHelper::convertByteArrayToQJson(service.decrypt(QByteArray::fromBase64(encryptedKey)));
        // The text in the record is itself the key: its UTF-8 bytes are used without further
        // decoding.
        key = record["private_key"].toString().toUtf8();
        iv = record["iv"].toString().toUtf8();
    }

    QByteArray decrypted(const QByteArray& data) const
    {
        QByteArray result;
        // ASSERT_TRUE can't be used here, as it returns without a value.
        EXPECT_TRUE(KOpensslAesEncrypt::aesOplDecryptCBCMode(key, iv, data, result));
        return result;
    }

    QByteArray key;
    QByteArray iv;
};

} // namespace

TEST(RequestEncryption, ServiceReadsTheRequestAndItsAnswerComesBack)
{
    const support::RsaPeer service;
    QByteArray key, info, body;
    ASSERT_TRUE(corvane::encryptRequest(service.publicKeyText(), "https://example.com/x", "/api/v1",
                                        "a=1&b=\xc3\xa4", "POST", "the body", key, info, body));
    const ReceivedRequest request(service, key);
    // AES-256 takes a key of 32 bytes, and CBC an IV of one 16-byte block.
    EXPECT_EQ(request.key.size(), 32);
    EXPECT_EQ(request.iv.size(), 16);
    // Compared as objects, so the order of the members doesn't matter.
    EXPECT_EQ(JsonHelper::convertByteArrayToQJson(request.decrypted(info)),
              (QJsonObject{{"schema", "https"},
                           {"method", "POST"},
                           {"api", "/api/v1"},
                           {"query_string", QString::fromUtf8("a=1&b=ä")}}));
    EXPECT_EQ(request.decrypted(body), "the body");

    QByteArray answer;
    ASSERT_TRUE(KOpensslAesEncrypt::aesOplEncryptCBCMode(request.key, request.iv, "the answer", answer));
    // No key is passed: decryptData() relies on the one left by encryptRequest(), so the order of
    // these calls matters.
    EXPECT_EQ(corvane::decryptData(answer), "the answer");
    EXPECT_EQ(corvane::decryptData("a plain answer"), "a plain answer");

    // The process uses the same key for its next request. An empty body isn't encrypted.
    QByteArray nextKey, none;
    ASSERT_TRUE(corvane::encryptRequest(service.publicKeyText(), "https://example.com", "", "", "GET", "",
                                        nextKey, info, none));
    EXPECT_EQ(ReceivedRequest(service, nextKey).key, request.key);
    EXPECT_EQ(none, "");
}

TEST(RequestEncryption, NothingIsSentWithoutAUsableKey)
{
    QByteArray key, info, body;
    EXPECT_FALSE(corvane::encryptRequest("no key", "https://example.com", "/api", "", "POST", "body", key,
                                         info, body));
    // The sum is empty only if all three outputs are.
    EXPECT_EQ(key + info + body, "");
}
