/*
 * Encrypts a request with this process's AES key in CBC mode, and that key with the service's RSA
 * key. calcEncryptionInfo() finds out whether the service wants encryption and hands its public
 * key to encryptRequest(), which produces the key, info and body parts. decryptData() uses the
 * same requestKey() for responses, so the key must not change while the process runs.
 */
#include "services/domains/RequestEncryption.h"

#include "runtime/ciphers/KAesEncrypt.h"
#include "runtime/ciphers/KOpensslAesEncrypt.h"
#include "runtime/ciphers/KOpensslRsaEncrypt.h"
#include "services/domains/KDomainMgr.h"
#include "services/domains/KEncryptionInfo.h"
#include "services/domains/ServiceDomains.h"

#include <QJsonDocument>
#include <QJsonObject>
#include <QUrl>

namespace corvane {

namespace {

QString randomText(int length)
{
    QString text;
    KAesEncrypt::generateAesKey(text, length);
    return text;
}

bool encrypt(const QByteArray& data, QByteArray& encrypted)
{
    return KOpensslAesEncrypt::aesOplEncryptCBCMode(requestKey().key, requestKey().iv, data, encrypted);
}

// QJsonObject sorts its members by name, so "iv" comes before "private_key" whatever the order in
// the code. The newline is encrypted as part of the record.
QByteArray recordText(const QJsonObject& record)
{
    return QJsonDocument(record).toJson(QJsonDocument::Compact) + '\n';
}

} // namespace

QString generateAesKey32()
{
    return randomText(32);
}

QString generateAesIv16()
{
    return randomText(16);
}

const RequestKey& requestKey()
{
    // Initialised once, even if several threads make the first call together. 32 characters give
    // the 32 bytes of an AES-256 key, and 16 give the one block that CBC needs as its
    // initialisation vector.
    static const RequestKey key{generateAesKey32().toUtf8(), generateAesIv16().toUtf8()};
    return key;
}

bool encryptRequest(const QString& publicKey, const QByteArray& url, const QByteArray& api,
                    const QByteArray& queryString, const QByteArray& method, const QByteArray& body,
                    QByteArray& encryptedKey, QByteArray& encryptedInfo, QByteArray& encryptedBody)
{
    const QJsonObject keyRecord{{"private_key", QString::fromUtf8(requestKey().key)},
                                {"iv", QString::fromUtf8(requestKey().iv)}};
    // If a later step fails, encryptedKey is already filled, so the outputs count only when the
    // result is true.
    if (!KOpensslRsaEncrypt::rsaOplEncrypt(publicKey, recordText(keyRecord), encryptedKey))
        return false;

    const QJsonObject requestRecord{{"schema", QUrl(QString::fromUtf8(url)).scheme()},
                                    {"method", QString::fromUtf8(method)},
                                    {"api", QString::fromUtf8(api)},
                                    {"query_string", QString::fromUtf8(queryString)}};
    return encrypt(recordText(requestRecord), encryptedInfo) &&
           (body.isEmpty() || encrypt(body, encryptedBody));
}

bool calcEncryptionInfo(const QByteArray& url, const QByteArray& api, const QByteArray& queryString,
                        const QByteArray& method, const QByteArray& body, QString& algorithm,
                        QByteArray& encryptedKey, QByteArray& encryptedInfo, QByteArray& encryptedBody)
{
    const KDomainMgr* const domains = domainMgr();
    const KEncryptionInfo* const encryption = domains ? domains->getEncryption() : nullptr;
    if (!encryption || !encryption->getEncryptionByHost(QString::fromUtf8(url)))
        return false;
    // Set before the check, so the caller learns the name of an unknown algorithm along with the
    // false.
    algorithm = encryption->getAlgorithm();
    if (algorithm.compare("AES256", Qt::CaseInsensitive) != 0)
        return false;
    // The configuration holds the PEM text encoded as Base64.
    const QString publicKey = QString::fromUtf8(QByteArray::fromBase64(encryption->getPublicKey().toUtf8()));
    return encryptRequest(publicKey, url, api, queryString, method, body, encryptedKey, encryptedInfo,
                          encryptedBody);
}

QByteArray decryptData(const QByteArray& data)
{
    QByteArray decrypted;
    return KOpensslAesEncrypt::aesOplDecryptCBCMode(requestKey().key, requestKey().iv, data, decrypted)
               ? decrypted
               : data;
}

} // namespace corvane
