#pragma once

#include <QString>

#include <memory>

#include <openssl/x509.h>

namespace servers {

// A self-signed certificate for "localhost" and the loopback addresses, with its key.
struct Certificate
{
    std::unique_ptr<EVP_PKEY, decltype(&EVP_PKEY_free)> key{nullptr, EVP_PKEY_free};
    std::unique_ptr<X509, decltype(&X509_free)> certificate{nullptr, X509_free};

    explicit operator bool() const { return key && certificate; }
    QByteArray pem() const;
};

Certificate makeCertificate();

// Reads certificate.pem and key.pem in the folder, and creates them if they are missing. Returns an empty
// certificate if that fails.
Certificate certificateIn(const QString& folder);

} // namespace servers
