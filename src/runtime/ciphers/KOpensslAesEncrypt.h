#pragma once

#include "platform/Export.h"

#include <QByteArray>

// Encrypts and decrypts with AES in CBC mode and PKCS #7 padding, using OpenSSL. Encrypted data is Base64
// without line feeds.
class CORVANE_EXPORT KOpensslAesEncrypt
{
public:
    KOpensslAesEncrypt() = delete;

    // Encrypts `input`. `key` must have 32 bytes, `iv` 16. If that fails, returns false and leaves `output`
    // unchanged.
    static bool aesOplEncryptCBCMode(const QByteArray& key, const QByteArray& iv, const QByteArray& input,
                                     QByteArray& output);
    // Decrypts `input`. `key` can also have 16 or 24 bytes. Only the first 16 bytes of `iv` are used. If that
    // fails, returns false and clears `output`.
    static bool aesOplDecryptCBCMode(const QByteArray& key, const QByteArray& iv, const QByteArray& input,
                                     QByteArray& output);
};
