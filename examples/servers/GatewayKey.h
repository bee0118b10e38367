#pragma once

#include "servers/PemFiles.h"

#include <QJsonObject>

#include <mutex>

namespace servers {

// What a gateway opens encrypted requests with. The key is made when it is first needed and stays with the
// user's servers, since programs remember its public half.
class GatewayKey
{
public:
    // The text between the lines of a PEM file, and the whole of it.
    QByteArray publicKey();
    QByteArray publicKeyFile();

    // What the sender has encrypted in the headers "Encryption-Parameters" and "API-Parameters"; empty when
    // it can't be read.
    struct Opened
    {
        QByteArray key;
        QByteArray iv;
        QJsonObject api;
    };
    Opened open(const QByteArray& encryptionParameters, const QByteArray& apiParameters);
    // An answer that only this sender can read.
    static QByteArray encrypt(const Opened& sender, const QByteArray& plain);

private:
    EVP_PKEY* key();

    std::mutex m_mutex;
    Key m_key{nullptr, EVP_PKEY_free};
};

} // namespace servers
