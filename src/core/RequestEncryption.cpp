#include "core/RequestEncryption.h"

#include "runtime/JsonHelper.h"
#include "runtime/KAesEncrypt.h"
#include "runtime/KOpensslAesEncrypt.h"
#include "runtime/KOpensslRsaEncrypt.h"

#include <QUrl>

#include <json/json.h>

namespace corvane {

namespace {

struct RequestKey
{
    const QByteArray key = generateAesKey32().toUtf8();
    const QByteArray iv = generateAesIv16().toUtf8();
};

const RequestKey& requestKey()
{
    static const RequestKey key;
    return key;
}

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

} // namespace

QString generateAesKey32()
{
    return randomText(32);
}

QString generateAesIv16()
{
    return randomText(16);
}

bool encryptRequest(const QString& publicKey, const QByteArray& url, const QByteArray& api,
                    const QByteArray& queryString, const QByteArray& method, const QByteArray& body,
                    QByteArray& encryptedKey, QByteArray& encryptedInfo, QByteArray& encryptedBody)
{
    Json::Value keyRecord;
    keyRecord["private_key"] = requestKey().key.toStdString();
    keyRecord["iv"] = requestKey().iv.toStdString();
    if (!KOpensslRsaEncrypt::rsaOplEncrypt(publicKey, JsonHelper::jsonSerialize(keyRecord).toUtf8(),
                                           encryptedKey))
        return false;

    Json::Value requestRecord;
    requestRecord["schema"] = QUrl(QString::fromUtf8(url)).scheme().toStdString();
    requestRecord["method"] = method.toStdString();
    requestRecord["api"] = api.toStdString();
    requestRecord["query_string"] = queryString.toStdString();
    return encrypt(JsonHelper::jsonSerialize(requestRecord).toUtf8(), encryptedInfo) &&
           (body.isEmpty() || encrypt(body, encryptedBody));
}

QByteArray decryptData(const QByteArray& data)
{
    QByteArray decrypted;
    return KOpensslAesEncrypt::aesOplDecryptCBCMode(requestKey().key, requestKey().iv, data, decrypted)
               ? decrypted
               : data;
}

} // namespace corvane
