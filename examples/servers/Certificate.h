#pragma once

#include <QString>

#include <memory>

#include <openssl/x509.h>

namespace servers {

// Who the servers say they are: "localhost" and the loopback addresses, vouched for by nobody but themselves.
struct Certificate
{
    std::unique_ptr<EVP_PKEY, decltype(&EVP_PKEY_free)> key{nullptr, EVP_PKEY_free};
    std::unique_ptr<X509, decltype(&X509_free)> certificate{nullptr, X509_free};

    explicit operator bool() const { return key && certificate; }
    QByteArray pem() const;
};

Certificate makeCertificate();

// From certificate.pem and key.pem in the folder, which are made when they are missing. Empty when they can't
// be.
Certificate certificateIn(const QString& folder);

} // namespace servers
