#pragma once

#include "platform/Export.h"

#include <QByteArray>
#include <QString>

// Encrypts with RSA and verifies signatures, using OpenSSL. Keys are in PEM format. Functions return false if
// they fail.
class CORVANE_EXPORT KOpensslRsaEncrypt
{
public:
    KOpensslRsaEncrypt() = delete;

    // Encrypts data with the padding of PKCS #1 v1.5. `output` is Base64 without line feeds.
    static bool rsaOplEncrypt(const QString& publicKey, const QByteArray& data, QByteArray& output);
    // Decrypts data that was encrypted with the private key.
    static bool rsaOplPublicDecrypt(const QString& publicKey, const QByteArray& text, QByteArray& output);

    // Verifies a signature by the digest of the message, which the caller has computed. hashKind is 0 for
    // SHA-1, 1 for MD5, 2 for SHA-256 and 3 for SHA-512.
    static bool rsaOplVerifierSignature(int hashKind, const QString& publicKey, const QByteArray& digest,
                                        const QByteArray& signature);
};
