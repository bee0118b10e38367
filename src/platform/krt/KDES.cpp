#include "platform/krt/KDES.h"

#include "platform/ciphers/CiphersLibrary.h"

using namespace platform::ciphers;

namespace krt {

namespace {

constexpr int BlockSize = 8;

// Fills shorter keys up with zeros. If the key is invalid, returns an empty array.
QByteArray keyBytes(const QString& key)
{
    const QByteArray bytes = key.toUtf8();
    return bytes.isEmpty() || bytes.size() > BlockSize ? QByteArray()
                                                       : bytes + QByteArray(BlockSize - bytes.size(), '\0');
}

} // namespace

// The initialisation vector is stored before the encrypted data.

bool KDES::encrypt(const QString& key, QByteArray& data)
{
    QByteArray initialisation;
    QByteArray encrypted;
    if (!drawRandom(BlockSize, initialisation) ||
        !runCbc(Cipher::Des, true, keyBytes(key), initialisation, data, encrypted))
        return false;
    data = initialisation + encrypted;
    return true;
}

bool KDES::decrypt(const QString& key, QByteArray& data)
{
    return data.size() >= 2 * BlockSize &&
           runCbc(Cipher::Des, false, keyBytes(key), data.left(BlockSize), data.mid(BlockSize), data);
}

} // namespace krt
