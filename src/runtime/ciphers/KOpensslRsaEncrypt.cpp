/*
 * Encrypts with a public RSA key, recovers data encrypted with the private key and verifies
 * signatures. Each operation parses its PEM text with readPublicKey(), and no key is kept between
 * calls. Encryption and recovery share apply() and differ in the OpenSSL functions they pass to
 * it; verification also needs a digest algorithm and sets up its own context. Smart pointers free
 * the keys and contexts on each return.
 */
#include "runtime/ciphers/KOpensslRsaEncrypt.h"

#include "platform/Openssl.h"

#include <memory>

namespace {

using Key = std::unique_ptr<EVP_PKEY, decltype(&EVP_PKEY_free)>;
using KeyContext = std::unique_ptr<EVP_PKEY_CTX, decltype(&EVP_PKEY_CTX_free)>;
using Memory = std::unique_ptr<BIO, decltype(&BIO_free)>;

const uchar* bytes(const QByteArray& data)
{
    return reinterpret_cast<const uchar*>(data.constData());
}

// If a key is encrypted, OpenSSL must not ask for a password on the terminal.
int refusePassword(char*, int, int, void*)
{
    // A negative length tells OpenSSL that there is no password, so reading fails.
    return -1;
}

// Reads an RSAPublicKey of PKCS #1, the older format without the name of the algorithm.
EVP_PKEY* readPkcs1Key(BIO* memory)
{
    uchar* der = nullptr;
    long size = 0;
    if (!ossl::PEM_bytes_read_bio(&der, &size, nullptr, PEM_STRING_RSA_PUBLIC, memory, refusePassword,
                                  nullptr))
        return nullptr;
    // d2i_PublicKey() moves the pointer it is given, so `der` must keep the start for the release.
    const uchar* position = der;
    EVP_PKEY* const key = ossl::d2i_PublicKey(EVP_PKEY_RSA, nullptr, &position, size);
    ossl::free(der);
    return key;
}

Key readPublicKey(const QString& text)
{
    // The memory BIO refers to these bytes without copying them, so `pem` must live until the key
    // has been read.
    const QByteArray pem = text.toUtf8();
    const Memory memory(ossl::BIO_new_mem_buf(pem.constData(), pem.size()), ossl::BIO_free);
    if (!memory)
        return {nullptr, ossl::EVP_PKEY_free};
    // Only the start of the text is examined, so a PKCS #1 key must begin with this marker to
    // reach its parser.
    const bool isPkcs1 = pem.startsWith("-----BEGIN RSA PUBLIC KEY--");
    Key key(isPkcs1 ? readPkcs1Key(memory.get())
                    : ossl::PEM_read_bio_PUBKEY(memory.get(), nullptr, refusePassword, nullptr),
            ossl::EVP_PKEY_free);
    // PEM_read_bio_PUBKEY() also reads keys of other algorithms, such as elliptic curves.
    if (key && ossl::EVP_PKEY_get_base_id(key.get()) != EVP_PKEY_RSA)
        key.reset();
    return key;
}

// Processes the whole input, which must fit into the key. If that fails, leaves the output unchanged.
template<typename Begin, typename Operation>
bool apply(const Key& key, const Begin& begin, const Operation& operation, const QByteArray& input,
           QByteArray& output)
{
    if (!key)
        return false;
    const KeyContext context(ossl::EVP_PKEY_CTX_new(key.get(), nullptr), ossl::EVP_PKEY_CTX_free);
    // `size` first tells OpenSSL the room in `result` and then receives the length written. A key
    // of 2048 bits gives 256: encryption takes at most 256 - 11 = 245 bytes and writes 256, while
    // recovery writes fewer.
    std::size_t size = std::size_t(ossl::EVP_PKEY_get_size(key.get()));
    QByteArray result(int(size), Qt::Uninitialized);
    // `begin` must run before the padding is set, because it fixes the operation of the context.
    if (!context || begin(context.get()) <= 0 ||
        ossl::EVP_PKEY_CTX_set_rsa_padding(context.get(), RSA_PKCS1_PADDING) <= 0 ||
        operation(context.get(), reinterpret_cast<uchar*>(result.data()), &size, bytes(input),
                  std::size_t(input.size())) <= 0)
        return false;
    output = result.left(int(size));
    return true;
}

const EVP_MD* digestAlgorithm(int hashKind)
{
    switch (hashKind) {
    case 0:
        return ossl::EVP_sha1();
    case 1:
        return ossl::EVP_md5();
    case 2:
        return ossl::EVP_sha256();
    case 3:
        return ossl::EVP_sha512();
    default:
        return nullptr;
    }
}

} // namespace

bool KOpensslRsaEncrypt::rsaOplEncrypt(const QString& publicKey, const QByteArray& data, QByteArray& output)
{
    const OpensslErrors errors;
    QByteArray encrypted;
    if (!apply(readPublicKey(publicKey), ossl::EVP_PKEY_encrypt_init, ossl::EVP_PKEY_encrypt, data,
               encrypted))
        return false;
    output = encrypted.toBase64();
    return true;
}

bool KOpensslRsaEncrypt::rsaOplPublicDecrypt(const QString& publicKey, const QByteArray& text,
                                             QByteArray& output)
{
    const OpensslErrors errors;
    // No digest algorithm is set, so the output is the whole content inside the padding.
    return apply(readPublicKey(publicKey), ossl::EVP_PKEY_verify_recover_init, ossl::EVP_PKEY_verify_recover,
                 QByteArray::fromBase64(text), output);
}

bool KOpensslRsaEncrypt::rsaOplVerifierSignature(int hashKind, const QString& publicKey,
                                                 const QByteArray& digest, const QByteArray& signature)
{
    const OpensslErrors errors;
    const EVP_MD* const algorithm = digestAlgorithm(hashKind);
    if (!algorithm)
        return false;
    const Key key = readPublicKey(publicKey);
    if (!key)
        return false;
    const KeyContext context(ossl::EVP_PKEY_CTX_new(key.get(), nullptr), ossl::EVP_PKEY_CTX_free);
    // The signature is in raw bytes here, not Base64. The digest must have the algorithm's length,
    // such as 32 bytes for SHA-256. Only 1 means a match; errors can be negative, so a test for
    // non-zero would take them for success.
    return context && ossl::EVP_PKEY_verify_init(context.get()) > 0 &&
           ossl::EVP_PKEY_CTX_set_rsa_padding(context.get(), RSA_PKCS1_PADDING) > 0 &&
           ossl::EVP_PKEY_CTX_set_signature_md(context.get(), algorithm) > 0 &&
           ossl::EVP_PKEY_verify(context.get(), bytes(signature), std::size_t(signature.size()),
                                 bytes(digest), std::size_t(digest.size())) == 1;
}
