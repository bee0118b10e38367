#pragma once

#include <QByteArray>
#include <QString>

class KDownloadParams;
class KDownloadTask;

// Some gateways of the suite take a request only in an envelope: what is asked travels encrypted in headers,
// under the key of this process, and the key under the gateway's public one.

struct GatewayRequest
{
    QByteArray url; // its scheme is told, nothing else
    QByteArray api;
    QByteArray query;
    QByteArray method;
    QByteArray body = {};
};

struct GatewayEnvelope
{
    QString algorithm = {};
    QString encryptionParameters = {}; // kept when they are there already
    QString apiParameters = {};
    QString encryptedBody = {}; // unchanged without a body
};

// The public key is the text between the lines of a PEM; an empty one stands for the product's own gateway.
bool encryptRequest(const GatewayRequest& request, const QString& publicKey, GatewayEnvelope& envelope);

// Has the request travel in the envelope.
void setEnvelope(KDownloadParams& params, const GatewayEnvelope& envelope);

// Shows a gateway that asks for no envelope that one of the suite's programs is calling.
QString gatewaySign(const QString& url);

// What came, in plain; as it came when it isn't encrypted for this process.
QByteArray plainAnswer(const KDownloadTask& task);

// "h" and "/api/users" become "h/api" and "/users", for gateways that route by the host.
void moveFirstSegmentToHost(QString& host, QString& path);
