/*
 * Signs and verifies strings with OpenSSL, and creates the keys for that. A key arrives as Base64,
 * is decoded and parsed, and is dropped unless it is an Ed25519 key or an RSA key of sufficient
 * length; its kind then selects the digest. Signatures leave as hexadecimal text and keys as
 * Base64. Output arguments are written only on success.
 */
#include "platform/krt/kcodec.h"

#include "platform/Openssl.h"

#include <QByteArray>

#include <memory>

namespace krt::kcodec {

namespace {

// Shorter keys can be broken in days.
constexpr int FewestRsaBits = 2048;

using Key = std::unique_ptr<EVP_PKEY, decltype(&EVP_PKEY_free)>;
using Digest = std::unique_ptr<EVP_MD_CTX, decltype(&EVP_MD_CTX_free)>;

const uchar* toBytes(const std::string& text)
{
    return reinterpret_cast<const uchar*>(text.data());
}

template<typename Read>
Key readKey(const std::string& text, const Read& read)
{
    const QByteArray der = QByteArray::fromBase64(QByteArray::fromStdString(text));
    // The parser advances the pointer that it is given, so it gets a separate one and not the
    // array's own.
    auto position = reinterpret_cast<const uchar*>(der.constData());
    Key key(read(nullptr, &position, der.size()), ossl::EVP_PKEY_free);
    // A key that couldn't be parsed has the kind EVP_PKEY_NONE, so it fails the test below like an
    // RSA key of 1024 bits. Callers need to check only for null.
    const int kind = key ? ossl::EVP_PKEY_get_base_id(key.get()) : EVP_PKEY_NONE;
    const bool isStrong = kind == EVP_PKEY_ED25519 ||
                          (kind == EVP_PKEY_RSA && ossl::EVP_PKEY_get_bits(key.get()) >= FewestRsaBits);
    if (!isStrong)
        key.reset();
    return key;
}

// Returns null for Ed25519, which has its own digest.
const EVP_MD* digestFor(const Key& key)
{
    return ossl::EVP_PKEY_get_base_id(key.get()) == EVP_PKEY_RSA ? ossl::EVP_sha256() : nullptr;
}

// Takes over the buffer that an i2d function has allocated, and frees it after copying it as
// Base64. A size of 0 or less means that nothing was encoded, and gives an empty string.
std::string takeText(uchar* der, int size)
{
    if (size <= 0)
        return {};
    const QByteArray bytes(reinterpret_cast<const char*>(der), size);
    ossl::free(der);
    return bytes.toBase64().toStdString();
}

bool writePair(const Key& key, std::string& publicKey, std::string& privateKey)
{
    if (!key)
        return false;
    const std::unique_ptr<PKCS8_PRIV_KEY_INFO, decltype(&PKCS8_PRIV_KEY_INFO_free)> info(
        ossl::EVP_PKEY2PKCS8(key.get()), ossl::PKCS8_PRIV_KEY_INFO_free);
    uchar* der = nullptr;
    const int size = ossl::i2d_PUBKEY(key.get(), &der);
    const std::string publicText = takeText(der, size);
    // An i2d function allocates a buffer only if the pointer is null. Otherwise it would write to
    // the buffer that takeText() has just freed.
    der = nullptr;
    const int privateSize = info ? ossl::i2d_PKCS8_PRIV_KEY_INFO(info.get(), &der) : 0;
    const std::string privateText = takeText(der, privateSize);
    // Both texts must exist before either argument changes, so the caller never gets half a pair.
    if (publicText.empty() || privateText.empty())
        return false;
    publicKey = publicText;
    privateKey = privateText;
    return true;
}

} // namespace

bool KRSASignFile(const std::string& privateKey, const std::string& message, std::string& signature)
{
    const OpensslErrors errors;
    const Key key = readKey(privateKey, ossl::d2i_AutoPrivateKey);
    const Digest digest(ossl::EVP_MD_CTX_new(), ossl::EVP_MD_CTX_free);
    if (!key || !digest)
        return false;
    // At first, this is the most that the key can need: 256 bytes for RSA-2048, which become 512
    // hexadecimal characters. EVP_DigestSign() replaces it with the actual length.
    std::size_t size = std::size_t(ossl::EVP_PKEY_get_size(key.get()));
    QByteArray bytes(int(size), '\0');
    // Ed25519 can't sign a message in pieces, so the whole message goes through the one-shot call,
    // which serves RSA, too.
    if (ossl::EVP_DigestSignInit(digest.get(), nullptr, digestFor(key), nullptr, key.get()) != 1 ||
        ossl::EVP_DigestSign(digest.get(), reinterpret_cast<uchar*>(bytes.data()), &size, toBytes(message),
                             message.size()) != 1)
        return false;
    signature = bytes.left(int(size)).toHex().toStdString();
    return true;
}

bool KRSAVerifyFile(const std::string& publicKey, const std::string& message, const std::string& signature)
{
    const OpensslErrors errors;
    const Key key = readKey(publicKey, ossl::d2i_PUBKEY);
    const Digest digest(ossl::EVP_MD_CTX_new(), ossl::EVP_MD_CTX_free);
    const QByteArray text = QByteArray::fromStdString(signature);
    // The comparison below also refuses uppercase digits, because toHex() writes lowercase: "AB"
    // would come back as "ab".
    const QByteArray bytes = QByteArray::fromHex(text);
    // Characters that aren't hexadecimal would be ignored.
    if (!key || !digest || bytes.toHex() != text)
        return false;
    // OpenSSL can return 0 or a negative number on failure, so only 1 counts as a match.
    return ossl::EVP_DigestVerifyInit(digest.get(), nullptr, digestFor(key), nullptr, key.get()) == 1 &&
           ossl::EVP_DigestVerify(digest.get(), reinterpret_cast<const uchar*>(bytes.constData()),
                                  std::size_t(bytes.size()), toBytes(message), message.size()) == 1;
}

bool KRSAGenerateRSAKey(std::string& publicKey, std::string& privateKey)
{
    const OpensslErrors errors;
    return writePair(Key(ossl::EVP_PKEY_Q_keygen(nullptr, nullptr, "RSA", std::size_t(FewestRsaBits)),
                         ossl::EVP_PKEY_free),
                     publicKey, privateKey);
}

bool generateShortKey(std::string& publicKey, std::string& privateKey)
{
    const OpensslErrors errors;
    return writePair(Key(ossl::EVP_PKEY_Q_keygen(nullptr, nullptr, "ED25519"), ossl::EVP_PKEY_free),
                     publicKey, privateKey);
}

} // namespace krt::kcodec
