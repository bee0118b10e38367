#pragma once

#include "platform/Export.h"

#include <QByteArray>
#include <QString>

// RSA encryption and signature checks over OpenSSL, for keys in PEM text. Every failure is the result
// false.
class CORVANE_EXPORT KOpensslRsaEncrypt
{
public:
    KOpensslRsaEncrypt() = delete;

    // PKCS #1 v1.5 encryption; the output is Base64 text without line breaks.
    static bool rsaOplEncrypt(const QString& publicKey, const QByteArray& data, QByteArray& output);
    // Reads what the owner of the private key has encrypted with it.
    static bool rsaOplPublicDecrypt(const QString& publicKey, const QByteArray& text, QByteArray& output);

    // Checks the signature of a message by the message's digest, which the caller has computed. The hash kind
    // is 0 for SHA-1, 1 for MD5, 2 for SHA-256 and 3 for SHA-512.
    static bool rsaOplVerifierSignature(int hashKind, const QString& publicKey, const QByteArray& digest,
                                        const QByteArray& signature);
};
