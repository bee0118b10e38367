#include "runtime/ciphers/KAesEncrypt.h"

#include "runtime/ciphers/Base64Lines.h"
#include "runtime/ciphers/CbcPipeline.h"

#include <cryptopp/aes.h>
#include <cryptopp/osrng.h>

namespace {

using CryptoPP::AES;

bool fitsCbcMode(const QByteArray& key, const QByteArray& iv)
{
    return iv.size() == cbc::BlockSize && (key.size() == 16 || key.size() == 32);
}

QByteArray borrow(const std::string& text)
{
    return QByteArray::fromRawData(text.data(), int(text.size()));
}

template<typename Operation>
std::string filter(Operation operation, const std::string& key, const std::string& iv,
                   const std::string& data)
{
    if (data.empty() || data.size() > std::size_t(std::numeric_limits<int>::max()))
        return {};
    try {
        return operation(borrow(key), borrow(iv), borrow(data)).toStdString();
    } catch (const std::exception&) {
        return {};
    }
}

} // namespace

bool KAesEncrypt::aesEncryptCBCMode(const QByteArray& key, const QByteArray& iv, const QByteArray& data,
                                    QString& text)
{
    text.clear();
    if (!fitsCbcMode(key, iv))
        return false;
    try {
        text = QString::fromLatin1(toBase64Lines(cbc::encrypt<AES>(key, iv, data)).trimmed());
        return true;
    } catch (const std::exception&) {
        return false;
    }
}

bool KAesEncrypt::aesDecryptCBCMode(const QByteArray& key, const QByteArray& iv, const QString& text,
                                    QByteArray& data)
{
    data.clear();
    if (!fitsCbcMode(key, iv))
        return false;
    const QByteArray encrypted = fromBase64Lines(text.toUtf8());
    if (encrypted.isEmpty())
        return false;
    try {
        data = cbc::decrypt<AES>(key, iv, encrypted);
        return true;
    } catch (const std::exception&) {
        return false;
    }
}

bool KAesEncrypt::aesEncrypt(const QByteArray& key, const QByteArray& iv, const QByteArray& data,
                             QString& text)
{
    try {
        const QByteArray usedIv = iv.size() == cbc::BlockSize ? iv : QByteArray(cbc::BlockSize, '\0');
        text = QString::fromLatin1(toBase64Lines(cbc::encrypt<AES>(key, usedIv, data)));
        return true;
    } catch (const std::exception&) {
        return false;
    }
}

bool KAesEncrypt::generateAesKey(QByteArray& key, int length)
{
    key.clear();
    if (length < 0)
        return false;
    try {
        CryptoPP::AutoSeededRandomPool pool;
        QByteArray drawn(length, Qt::Uninitialized);
        pool.GenerateBlock(reinterpret_cast<CryptoPP::byte*>(drawn.data()), std::size_t(length));
        key = drawn;
        return true;
    } catch (const std::exception&) {
        return false;
    }
}

bool KAesEncrypt::generateAesKey(QString& key, int length)
{
    return generateAesKey(key, length,
                          QStringLiteral("0123456789ABCDEFGHIJKLMNOPQRSTUVWXYZabcdefghijklmnopqrstuvwxyz"));
}

bool KAesEncrypt::generateAesKey(QString& key, int length, const QString& alphabet)
{
    key.clear();
    if (alphabet.isEmpty())
        return false;
    QByteArray drawn;
    if (!generateAesKey(drawn, length))
        return false;
    key.reserve(length);
    for (const char byte : qAsConst(drawn))
        key += alphabet.at(uchar(byte) % alphabet.size());
    return true;
}

std::string aesEncryptCbcFilter(const std::string& key, const std::string& iv, const std::string& data)
{
    return filter(cbc::encrypt<AES>, key, iv, data);
}

std::string aesDecryptCbcFilter(const std::string& key, const std::string& iv, const std::string& data)
{
    return filter(cbc::decrypt<AES>, key, iv, data);
}
