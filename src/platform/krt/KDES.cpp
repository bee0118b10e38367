#include "platform/krt/KDES.h"

#include <cryptopp/des.h>
#include <cryptopp/filters.h>
#include <cryptopp/modes.h>
#include <cryptopp/osrng.h>

namespace krt {

namespace {

using CryptoPP::byte;
using CryptoPP::DES;

constexpr int BlockSize = DES::BLOCKSIZE;

// Fills shorter keys up with zeros. If the key is invalid, returns an empty array.
QByteArray keyBytes(const QString& key)
{
    const QByteArray bytes = key.toUtf8();
    return bytes.isEmpty() || bytes.size() > DES::DEFAULT_KEYLENGTH
               ? QByteArray()
               : bytes + QByteArray(DES::DEFAULT_KEYLENGTH - bytes.size(), '\0');
}

const byte* toBytes(const QByteArray& data)
{
    return reinterpret_cast<const byte*>(data.constData());
}

template<typename Cipher>
bool filter(const QByteArray& key, const QByteArray& initialisation, const QByteArray& input,
            QByteArray& output)
{
    if (key.isEmpty())
        return false;
    try {
        Cipher cipher(toBytes(key), std::size_t(key.size()), toBytes(initialisation));
        std::string result;
        CryptoPP::StringSource(
            toBytes(input), std::size_t(input.size()), true,
            new CryptoPP::StreamTransformationFilter(cipher, new CryptoPP::StringSink(result),
                                                     CryptoPP::BlockPaddingSchemeDef::PKCS_PADDING));
        output = QByteArray::fromStdString(result);
        return true;
    } catch (const std::exception&) {
        return false;
    }
}

} // namespace

// The initialisation vector is stored before the encrypted data.

bool KDES::encrypt(const QString& key, QByteArray& data)
{
    QByteArray initialisation(BlockSize, '\0');
    QByteArray encrypted;
    try {
        CryptoPP::AutoSeededRandomPool().GenerateBlock(reinterpret_cast<byte*>(initialisation.data()),
                                                       BlockSize);
    } catch (const std::exception&) {
        return false;
    }
    if (!filter<CryptoPP::CBC_Mode<DES>::Encryption>(keyBytes(key), initialisation, data, encrypted))
        return false;
    data = initialisation + encrypted;
    return true;
}

bool KDES::decrypt(const QString& key, QByteArray& data)
{
    if (data.size() < 2 * BlockSize)
        return false;
    return filter<CryptoPP::CBC_Mode<DES>::Decryption>(keyBytes(key), data.left(BlockSize),
                                                       data.mid(BlockSize), data);
}

} // namespace krt
