/*
 * Encrypts and decrypts with AES through OpenSSL's EVP functions. Both directions use run(), which
 * chooses the cipher by the key's length and returns no value on failure, so that empty decrypted
 * data still counts as success. The public functions add the Base64 step, after encryption or
 * before decryption.
 */
#include "runtime/ciphers/KOpensslAesEncrypt.h"

#include "platform/Openssl.h"
#include "runtime/ciphers/Base64Lines.h"

#include <limits>
#include <memory>
#include <optional>

namespace {

constexpr int BlockSize = 16;

const EVP_CIPHER* cbcCipher(int keySize)
{
    switch (keySize) {
    case 16:
        return ossl::EVP_aes_128_cbc();
    case 24:
        return ossl::EVP_aes_192_cbc();
    case 32:
        return ossl::EVP_aes_256_cbc();
    default:
        return nullptr;
    }
}

std::optional<QByteArray> run(bool encrypts, const QByteArray& key, const QByteArray& iv,
                              const QByteArray& data)
{
    const EVP_CIPHER* const cipher = cbcCipher(key.size());
    // At most 1,073,741,823 bytes pass, so neither the added block nor the Base64 text, a third
    // longer, exceeds an int. OpenSSL reads 16 bytes from `iv` without knowing its size, so a
    // shorter one must stop here.
    if (!cipher || iv.size() < BlockSize || data.size() > std::numeric_limits<int>::max() / 2)
        return {};

    const OpensslErrors errors;
    const std::unique_ptr<EVP_CIPHER_CTX, decltype(&EVP_CIPHER_CTX_free)> context(ossl::EVP_CIPHER_CTX_new(),
                                                                                  ossl::EVP_CIPHER_CTX_free);
    const auto in = reinterpret_cast<const uchar*>(data.constData());
    // Padding adds 1 to 16 bytes, so one more block is enough.
    QByteArray result(data.size() + BlockSize, Qt::Uninitialized);
    const auto out = reinterpret_cast<uchar*>(result.data());
    int size = 0;
    int lastSize = 0;
    // With 20 bytes to encrypt, the update writes one full block and sets `size` to 16; the final
    // call pads the other 4 bytes and writes 16 more behind it. When decrypting, the final call
    // fails if the padding is wrong.
    if (!context ||
        !ossl::EVP_CipherInit_ex(context.get(), cipher, nullptr,
                                 reinterpret_cast<const uchar*>(key.constData()),
                                 reinterpret_cast<const uchar*>(iv.constData()), encrypts) ||
        !ossl::EVP_CipherUpdate(context.get(), out, &size, in, data.size()) ||
        !ossl::EVP_CipherFinal_ex(context.get(), out + size, &lastSize))
        return {};
    result.truncate(size + lastSize);
    return result;
}

} // namespace

bool KOpensslAesEncrypt::aesOplEncryptCBCMode(const QByteArray& key, const QByteArray& iv,
                                              const QByteArray& input, QByteArray& output)
{
    // run() would accept more lengths, so the stricter rule for encryption is applied here.
    if (key.size() != 32 || iv.size() != BlockSize)
        return false;
    const std::optional<QByteArray> encrypted = run(true, key, iv, input);
    if (!encrypted)
        return false;
    output = encrypted->toBase64();
    return true;
}

bool KOpensslAesEncrypt::aesOplDecryptCBCMode(const QByteArray& key, const QByteArray& iv,
                                              const QByteArray& input, QByteArray& output)
{
    const QByteArray encrypted = fromBase64Lines(input);
    const std::optional<QByteArray> decrypted =
        encrypted.isEmpty() ? std::nullopt : run(false, key, iv, encrypted);
    output = decrypted.value_or(QByteArray());
    return decrypted.has_value();
}
