#pragma once

#include "platform/Export.h"

#include <QByteArray>

// AES in CBC mode with PKCS #7 padding over OpenSSL, the encrypted side as Base64 text without line breaks.
class CORVANE_EXPORT KOpensslAesEncrypt
{
public:
    KOpensslAesEncrypt() = delete;

    // The key is 32 bytes long, the initialisation vector 16. A failure leaves the output as it was.
    static bool aesOplEncryptCBCMode(const QByteArray& key, const QByteArray& iv, const QByteArray& input,
                                     QByteArray& output);
    // Also takes keys of 16 and 24 bytes; of the initialisation vector the first 16 bytes count. A failure
    // leaves the output empty.
    static bool aesOplDecryptCBCMode(const QByteArray& key, const QByteArray& iv, const QByteArray& input,
                                     QByteArray& output);
};
