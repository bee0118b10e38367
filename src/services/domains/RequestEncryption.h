#pragma once

#include "platform/Export.h"

#include <QByteArray>
#include <QString>

// Requests that only the service they are meant for can read: data travels under AES-256, its key under the
// service's RSA key. A process draws one key and one initialisation vector and keeps them, so that every
// answer can be read.
namespace corvane {

// A new random text of 32 and of 16 letters and digits.
CORVANE_EXPORT QString generateAesKey32();
CORVANE_EXPORT QString generateAesIv16();

// What this process encrypts its requests with.
struct RequestKey
{
    QByteArray key;
    QByteArray iv;
};
CORVANE_TEST_EXPORT const RequestKey& requestKey();

// The public key is a PEM text. A request without a body leaves the encrypted body as it was.
CORVANE_EXPORT bool encryptRequest(const QString& publicKey, const QByteArray& url, const QByteArray& api,
                                   const QByteArray& queryString, const QByteArray& method,
                                   const QByteArray& body, QByteArray& encryptedKey,
                                   QByteArray& encryptedInfo, QByteArray& encryptedBody);

// The same for the address of a service whose configuration asks for it. False, also for an algorithm that
// isn't known here, when the request has to travel in plain.
CORVANE_EXPORT bool calcEncryptionInfo(const QByteArray& url, const QByteArray& api,
                                       const QByteArray& queryString, const QByteArray& method,
                                       const QByteArray& body, QString& algorithm, QByteArray& encryptedKey,
                                       QByteArray& encryptedInfo, QByteArray& encryptedBody);

// What isn't encrypted under the process's key comes back unchanged.
CORVANE_EXPORT QByteArray decryptData(const QByteArray& data);

} // namespace corvane
