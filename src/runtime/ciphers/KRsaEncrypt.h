#pragma once

#include "platform/Export.h"

#include <QByteArray>
#include <QString>

#include <string>

// RSA encryption and signature checks. Keys are DER, given as Base64 text or as bytes: a SubjectPublicKeyInfo
// (the body of a PEM public key) or, to decrypt, a PKCS #8 PrivateKeyInfo. Every failure is the result false.
class CORVANE_EXPORT KRsaEncrypt
{
public:
    KRsaEncrypt() = delete;

    // PKCS #1 v1.5 encryption of at most the key's length less 11 bytes; the text is Base64 in lines of 72
    // characters.
    static bool rsaEncrypt(const QString& publicKey, const QByteArray& data, QString& text);
    static bool rsaDecrypt(const QString& privateKey, const QString& text, QByteArray& data);

    // PKCS #1 v1.5 with SHA-256.
    static bool verifierRsaSignature(const QByteArray& publicKey, const QByteArray& message,
                                     const QByteArray& signature);
};

// PKCS #1 v1.5 with SHA-1; key and signature are hexadecimal text.
CORVANE_EXPORT bool rsaVerifyHexSignature(const std::string& publicKey, const std::string& message,
                                          const std::string& signature);
