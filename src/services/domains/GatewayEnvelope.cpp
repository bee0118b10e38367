/*
 * Encrypts requests for a gateway and decrypts its answers with one AES key per process.
 * encryptRequest() wraps that key with the gateway's RSA key and fills an envelope, setEnvelope()
 * copies the envelope's headers to a download, and plainAnswer() later decrypts the response with
 * the same key.
 */
#include "services/domains/GatewayEnvelope.h"

#include "platform/download/KDownloadTask.h"
#include "platform/krt/kcmc.h"
#include "runtime/ciphers/KAesEncrypt.h"
#include "runtime/ciphers/KRsaEncrypt.h"
#include "services/domains/RequestEncryption.h"

#include <QCryptographicHash>
#include <QJsonDocument>
#include <QJsonObject>
#include <QUrl>

namespace {

using corvane::requestKey;

QByteArray compact(const QJsonObject& object)
{
    return QJsonDocument(object).toJson(QJsonDocument::Compact);
}

bool encryptParameters(const QString& publicKey, QString& parameters)
{
    const QJsonObject key{{"iv", QString(requestKey().iv)}, {"private_key", QString(requestKey().key)}};
    const QString gateway = publicKey.isEmpty() ? krt::kcmc::value("DomainCfgs", "GatewayKey") : publicKey;
    if (!KRsaEncrypt::rsaEncrypt(gateway, compact(key), parameters))
        return false;
    // A line break would end the HTTP header that carries this text.
    parameters.remove('\n');
    return true;
}

} // namespace

bool encryptRequest(const GatewayRequest& request, const QString& publicKey, GatewayEnvelope& envelope)
{
    envelope.algorithm = "AES256";
    // Parameters that are already there are reused, which saves the RSA step. They belong to one
    // public key, so the caller must clear them when that key changes.
    if (envelope.encryptionParameters.isEmpty() &&
        !encryptParameters(publicKey, envelope.encryptionParameters))
        return false;

    const QJsonObject api{{"api", QString::fromUtf8(request.api)},
                          {"method", QString::fromUtf8(request.method)},
                          {"query_string", QString::fromUtf8(request.query)},
                          {"schema", QUrl(QString::fromUtf8(request.url)).scheme()}};
    const auto& [key, iv] = requestKey();
    if (!KAesEncrypt::aesEncryptCBCMode(key, iv, compact(api), envelope.apiParameters))
        return false;
    envelope.apiParameters.remove('\n');
    // A request without a body is complete at this point and counts as a success.
    return request.body.isEmpty() ||
           KAesEncrypt::aesEncryptCBCMode(key, iv, request.body, envelope.encryptedBody);
}

void setEnvelope(KDownloadParams& params, const GatewayEnvelope& envelope)
{
    // The download is a POST even for a GET request, whose real method travels encrypted in
    // API-Parameters.
    params.setOperation(KDownloadParams::Post)
        .setHeader("Encryption-Algorithm", envelope.algorithm)
        .setHeader("Encryption-Parameters", envelope.encryptionParameters)
        .setHeader("API-Parameters", envelope.apiParameters);
}

QString gatewaySign(const QString& url)
{
    const QString text = url + krt::kcmc::value("DomainCfgs", "GatewaySignText");
    return QCryptographicHash::hash(text.toUtf8(), QCryptographicHash::Sha256).toHex();
}

QByteArray plainAnswer(const KDownloadTask& task)
{
    const QByteArray data = task.getData();
    QByteArray plain;
    const auto& [key, iv] = requestKey();
    const bool isPlain = task.response().header("Encryption") == "1" &&
                         KAesEncrypt::aesDecryptCBCMode(key, iv, QString::fromUtf8(data), plain);
    // If decryption fails despite the header, the raw bytes are returned, so callers must still
    // check the content.
    return isPlain ? plain : data;
}

// Skips all leading slashes, so "//api/users" also adds "api" to the host. A path of slashes only,
// or an empty one, changes nothing; "/api" leaves an empty path.
void moveFirstSegmentToHost(QString& host, QString& path)
{
    int begin = 0;
    while (begin < path.size() && path[begin] == '/')
        ++begin;
    if (begin == path.size())
        return;
    int end = path.indexOf('/', begin);
    if (end < 0)
        end = path.size();
    if (!host.endsWith('/'))
        host += '/';
    host += path.mid(begin, end - begin);
    path = path.mid(end);
}
