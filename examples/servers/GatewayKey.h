#pragma once

#include "servers/PemFiles.h"

#include <QJsonObject>

#include <mutex>

namespace servers {

// The key with which a gateway decrypts requests. Created when it is first needed and stored with the user's
// test servers, because programs remember its public half.
class GatewayKey
{
public:
    // Returns the public key in base64, without the first and last line of the PEM file.
    QByteArray publicKey();
    QByteArray publicKeyFile();

    // The decrypted headers "Encryption-Parameters" and "API-Parameters" of a request. Empty if they can't be
    // decrypted.
    struct Opened
    {
        QByteArray key;
        QByteArray iv;
        QJsonObject api;
    };
    Opened open(const QByteArray& encryptionParameters, const QByteArray& apiParameters);
    // Encrypts a response for the sender of a request.
    static QByteArray encrypt(const Opened& sender, const QByteArray& plain);

private:
    EVP_PKEY* key();

    std::mutex m_mutex;
    Key m_key{nullptr, EVP_PKEY_free};
};

} // namespace servers
