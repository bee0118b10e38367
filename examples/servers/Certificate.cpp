#include "servers/Certificate.h"

#include <QDir>
#include <QFile>
#include <QSaveFile>

#include <openssl/ec.h>
#include <openssl/pem.h>
#include <openssl/rand.h>
#include <openssl/x509v3.h>

namespace servers {

namespace {

using Memory = std::unique_ptr<BIO, decltype(&BIO_free)>;

QByteArray textOf(const Memory& memory)
{
    char* text = nullptr;
    const long size = BIO_get_mem_data(memory.get(), &text);
    return {text, int(size)};
}

void addExtension(X509* certificate, int kind, const char* value)
{
    X509_EXTENSION* const extension = X509V3_EXT_conf_nid(nullptr, nullptr, kind, value);
    X509_add_ext(certificate, extension, -1);
    X509_EXTENSION_free(extension);
}

QByteArray read(const QString& path)
{
    QFile file(path);
    return file.open(QFile::ReadOnly) ? file.readAll() : QByteArray();
}

// Nobody but the user reads it.
bool write(const QString& path, const QByteArray& text)
{
    QSaveFile file(path);
    return file.open(QFile::WriteOnly) && file.setPermissions(QFile::ReadOwner | QFile::WriteOwner) &&
           file.write(text) == text.size() && file.flush() && file.commit();
}

} // namespace

QByteArray Certificate::pem() const
{
    const Memory memory(BIO_new(BIO_s_mem()), BIO_free);
    PEM_write_bio_X509(memory.get(), certificate.get());
    return textOf(memory);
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

    // Several may be trusted at once; they are told apart by their names.
    const QByteArray owner = "The suite's servers in small " + QByteArray::number(number);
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
    const QByteArray certificateText = read(certificateFile);
    const QByteArray keyText = read(keyFile);
    const Memory certificate(BIO_new_mem_buf(certificateText.constData(), certificateText.size()), BIO_free);
    const Memory key(BIO_new_mem_buf(keyText.constData(), keyText.size()), BIO_free);
    Certificate found;
    found.certificate.reset(PEM_read_bio_X509(certificate.get(), nullptr, nullptr, nullptr));
    found.key.reset(PEM_read_bio_PrivateKey(key.get(), nullptr, nullptr, nullptr));
    if (found && X509_check_private_key(found.certificate.get(), found.key.get()) &&
        X509_cmp_current_time(X509_get0_notAfter(found.certificate.get())) > 0)
        return found;

    Certificate made = makeCertificate();
    const Memory newKey(BIO_new(BIO_s_mem()), BIO_free);
    PEM_write_bio_PrivateKey(newKey.get(), made.key.get(), nullptr, nullptr, 0, nullptr, nullptr);
    if (!QDir().mkpath(folder) || !write(keyFile, textOf(newKey)) || !write(certificateFile, made.pem()))
        return {};
    return made;
}

} // namespace servers
