#pragma once

#include <QByteArray>
#include <QString>

class KDownloadParams;
class KDownloadTask;

// A request to one of the suite's gateways that accept only encrypted requests.
struct GatewayRequest
{
    QByteArray url; // only its scheme is sent
    QByteArray api;
    QByteArray query;
    QByteArray method;
    QByteArray body = {};
};

// The encrypted form of a request: headers and body, encrypted with this process's key, and the key itself,
// encrypted with the gateway's public key.
struct GatewayEnvelope
{
    QString algorithm = {};
    QString encryptionParameters = {}; // created only if it is empty
    QString apiParameters = {};
    QString encryptedBody = {}; // unchanged if the request has no body
};

// Encrypts a request. publicKey is a PEM key without its first and last line. If it is empty, the key of the
// product's own gateway is used.
bool encryptRequest(const GatewayRequest& request, const QString& publicKey, GatewayEnvelope& envelope);

// Replaces the content of the download request with the encrypted content in `envelope`.
void setEnvelope(KDownloadParams& params, const GatewayEnvelope& envelope);

// Returns the signature for requests to `url` that aren't encrypted. It proves to the gateway that a program
// of the suite sends them.
QString gatewaySign(const QString& url);

// Returns the decrypted response, or the unchanged one if it isn't encrypted for this process.
QByteArray plainAnswer(const KDownloadTask& task);

// Moves the first segment of `path` to `host`, for gateways that route by host: "h" and "/api/users" become
// "h/api" and "/users".
void moveFirstSegmentToHost(QString& host, QString& path);
