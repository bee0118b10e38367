#pragma once

#include <QByteArray>

// Encryption with Crypto++, in the library corvane-ciphers, which libcorvane links. If a function fails, it
// returns false and leaves result unchanged. Thread-safe.
namespace platform::ciphers {

enum class Cipher { Aes, Des, Idea, Sm4, Sm4Variant };
enum class Digest { Sha1, Sha256 };

// Encrypts or decrypts data in CBC mode with PKCS #7 padding. Uses only the first block of `iv`.
Q_DECL_EXPORT bool runCbc(Cipher cipher, bool encrypts, const QByteArray& key, const QByteArray& iv,
                          const QByteArray& data, QByteArray& result);
// Encrypts or decrypts whole blocks in ECB mode. Input and output can be the same buffer.
Q_DECL_EXPORT bool runEcb(Cipher cipher, bool encrypts, const void* key, std::size_t keySize,
                          const void* input, void* output, std::size_t size);
Q_DECL_EXPORT bool drawRandom(int size, QByteArray& result);
// Encrypts data with the padding of PKCS #1 v1.5. The key is a SubjectPublicKeyInfo.
Q_DECL_EXPORT bool encryptRsa(const QByteArray& key, const QByteArray& data, QByteArray& result);
// Decrypts data from encryptRsa(). The key is a PKCS #8 PrivateKeyInfo.
Q_DECL_EXPORT bool decryptRsa(const QByteArray& key, const QByteArray& data, QByteArray& result);
// Verifies a signature in the format PKCS #1 v1.5. The key is a SubjectPublicKeyInfo. With SHA-1, the
// signature and the key must have the same length.
Q_DECL_EXPORT bool verifyRsa(Digest digest, const QByteArray& key, const void* message, std::size_t size,
                             const QByteArray& signature);

} // namespace platform::ciphers
