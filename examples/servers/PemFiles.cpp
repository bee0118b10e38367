#include "servers/PemFiles.h"

#include <QDir>
#include <QFile>
#include <QFileInfo>
#include <QSaveFile>

#include <openssl/pem.h>

namespace servers {

namespace {

using Memory = std::unique_ptr<BIO, decltype(&BIO_free)>;

} // namespace

QByteArray textWrittenBy(const std::function<void(BIO*)>& write)
{
    const Memory memory(BIO_new(BIO_s_mem()), BIO_free);
    write(memory.get());
    char* text = nullptr;
    const long size = BIO_get_mem_data(memory.get(), &text);
    return {text, int(size)};
}

Key readKey(const QString& path)
{
    const QByteArray text = readFile(path);
    const Memory memory(BIO_new_mem_buf(text.constData(), text.size()), BIO_free);
    return {PEM_read_bio_PrivateKey(memory.get(), nullptr, nullptr, nullptr), EVP_PKEY_free};
}

bool writeKey(const QString& path, EVP_PKEY* key)
{
    return writePrivateFile(path, textWrittenBy([key](BIO* text) {
                                PEM_write_bio_PrivateKey(text, key, nullptr, nullptr, 0, nullptr, nullptr);
                            }));
}

QByteArray encipheredWith(const EVP_CIPHER* method, const QByteArray& key, const QByteArray& start,
                          const QByteArray& data)
{
    const auto bytes = [](const QByteArray& text) {
        return reinterpret_cast<const unsigned char*>(text.constData());
    };
    const std::unique_ptr<EVP_CIPHER_CTX, decltype(&EVP_CIPHER_CTX_free)> cipher(EVP_CIPHER_CTX_new(),
                                                                                 EVP_CIPHER_CTX_free);
    QByteArray result(data.size() + EVP_CIPHER_block_size(method), '\0');
    auto* const out = reinterpret_cast<unsigned char*>(result.data());
    int size = 0;
    int rest = 0;
    EVP_EncryptInit_ex(cipher.get(), method, nullptr, bytes(key), bytes(start));
    EVP_EncryptUpdate(cipher.get(), out, &size, bytes(data), data.size());
    EVP_EncryptFinal_ex(cipher.get(), out + size, &rest);
    return result.left(size + rest);
}

QByteArray readFile(const QString& path)
{
    QFile file(path);
    return file.open(QFile::ReadOnly) ? file.readAll() : QByteArray();
}

bool writePrivateFile(const QString& path, const QByteArray& text)
{
    QSaveFile file(path);
    return QDir().mkpath(QFileInfo(path).path()) && file.open(QFile::WriteOnly) &&
           file.setPermissions(QFile::ReadOwner | QFile::WriteOwner) && file.write(text) == text.size() &&
           file.flush() && file.commit();
}

} // namespace servers
