#pragma once

#include "platform/Export.h"

#include <QByteArray>
#include <QString>

#include <string>

// Encrypts with RSA and verifies signatures. Keys are in DER format, as bytes or Base64. A public key is a
// SubjectPublicKeyInfo, like the content of a PEM file, and a private key a PKCS #8 PrivateKeyInfo. Functions
// return false if they fail.
class CORVANE_EXPORT KRsaEncrypt
{
public:
    KRsaEncrypt() = delete;

    // Encrypts `data` with the padding of PKCS #1 v1.5. `data` must be at least 11 bytes shorter than the
    // key. `text` is Base64 in lines of 72 characters.
    static bool rsaEncrypt(const QString& publicKey, const QByteArray& data, QString& text);
    static bool rsaDecrypt(const QString& privateKey, const QString& text, QByteArray& data);

    // Verifies a signature in the format PKCS #1 v1.5 with SHA-256.
    static bool verifierRsaSignature(const QByteArray& publicKey, const QByteArray& message,
                                     const QByteArray& signature);
};

// Verifies a signature in the format PKCS #1 v1.5 with SHA-1. Key and signature are hexadecimal.
CORVANE_EXPORT bool rsaVerifyHexSignature(const std::string& publicKey, const std::string& message,
                                          const std::string& signature);
