#pragma once

#include "platform/Export.h"

#include <QByteArray>
#include <QString>

// Encrypts requests that only the target service may read: the data with AES-256, and its key with the
// service's public RSA key. Each process generates one key and one initialisation vector and uses them until
// it ends, so that it can decrypt every response.
namespace corvane {

// Returns 32 random letters and digits.
CORVANE_EXPORT QString generateAesKey32();
// Returns 16 random letters and digits.
CORVANE_EXPORT QString generateAesIv16();

// The key that this process encrypts its requests with.
struct RequestKey
{
    QByteArray key;
    QByteArray iv;
};
CORVANE_TEST_EXPORT const RequestKey& requestKey();

// Encrypts a request. publicKey is in the PEM format. If `body` is empty, encryptedBody is left unchanged.
CORVANE_EXPORT bool encryptRequest(const QString& publicKey, const QByteArray& url, const QByteArray& api,
                                   const QByteArray& queryString, const QByteArray& method,
                                   const QByteArray& body, QByteArray& encryptedKey,
                                   QByteArray& encryptedInfo, QByteArray& encryptedBody);

// Encrypts a request to the service at `url`, if the service's configuration requires that. Returns false if
// the request must be sent unencrypted, which includes an unknown algorithm.
CORVANE_EXPORT bool calcEncryptionInfo(const QByteArray& url, const QByteArray& api,
                                       const QByteArray& queryString, const QByteArray& method,
                                       const QByteArray& body, QString& algorithm, QByteArray& encryptedKey,
                                       QByteArray& encryptedInfo, QByteArray& encryptedBody);

// Decrypts `data`, or returns it unchanged if it isn't encrypted with this process's key.
CORVANE_EXPORT QByteArray decryptData(const QByteArray& data);

} // namespace corvane
