#include "servers/Certificate.h"

#include "servers/PemFiles.h"

#include <openssl/ec.h>
#include <openssl/pem.h>
#include <openssl/rand.h>
#include <openssl/x509v3.h>

namespace servers {

namespace {

using Memory = std::unique_ptr<BIO, decltype(&BIO_free)>;

void addExtension(X509* certificate, int kind, const char* value)
{
    X509_EXTENSION* const extension = X509V3_EXT_conf_nid(nullptr, nullptr, kind, value);
    X509_add_ext(certificate, extension, -1);
    X509_EXTENSION_free(extension);
}

} // namespace

QByteArray Certificate::pem() const
{
    return textWrittenBy([this](BIO* text) { PEM_write_bio_X509(text, certificate.get()); });
}

Certificate makeCertificate()
{
    constexpr long day = 24 * 60 * 60;
    constexpr long validity = 3650 * day;

    Certificate made;
    made.key.reset(EVP_EC_gen("P-256"));
    made.certificate.reset(X509_new());
    X509* const certificate = made.certificate.get();
    X509_set_version(certificate, X509_VERSION_3);
    quint32 number = 0;
    RAND_bytes(reinterpret_cast<unsigned char*>(&number), sizeof number);
    ASN1_INTEGER_set_uint64(X509_get_serialNumber(certificate), number);
    X509_gmtime_adj(X509_getm_notBefore(certificate), -day);
    X509_gmtime_adj(X509_getm_notAfter(certificate), validity);
    X509_set_pubkey(certificate, made.key.get());

    // A program can trust several of these certificates, which must have different names.
    const QByteArray owner = "The suite's test servers " + QByteArray::number(number);
    X509_NAME* const name = X509_get_subject_name(certificate);
    X509_NAME_add_entry_by_txt(name, "CN", MBSTRING_ASC,
                               reinterpret_cast<const unsigned char*>(owner.constData()), -1, -1, 0);
    X509_set_issuer_name(certificate, name);
    addExtension(certificate, NID_basic_constraints, "critical,CA:FALSE");
    addExtension(certificate, NID_subject_alt_name, "DNS:localhost,DNS:*.localhost,IP:127.0.0.1,IP:::1");
    X509_sign(certificate, made.key.get(), EVP_sha256());
    return made;
}

Certificate certificateIn(const QString& folder)
{
    const QString certificateFile = folder + "/certificate.pem";
    const QString keyFile = folder + "/key.pem";
    const QByteArray certificateText = readFile(certificateFile);
    const Memory certificate(BIO_new_mem_buf(certificateText.constData(), certificateText.size()), BIO_free);
    Certificate found;
    found.certificate.reset(PEM_read_bio_X509(certificate.get(), nullptr, nullptr, nullptr));
    found.key = readKey(keyFile);
    if (found && X509_check_private_key(found.certificate.get(), found.key.get()) &&
        X509_cmp_current_time(X509_get0_notAfter(found.certificate.get())) > 0)
        return found;

    Certificate made = makeCertificate();
    if (!writeKey(keyFile, made.key.get()) || !writePrivateFile(certificateFile, made.pem()))
        return {};
    return made;
}

} // namespace servers
