/*
 * Encrypts and decrypts with AES through runCbc() and creates random keys. The class carries
 * encrypted data as Base64 text, while the two free functions take and return raw bytes in
 * strings. aesEncryptCBCMode() puts stricter checks before aesEncrypt() and shortens its text.
 * Text keys are made from the random bytes of the first generateAesKey().
 */
#include "runtime/ciphers/KAesEncrypt.h"

#include "platform/ciphers/CiphersLibrary.h"
#include "runtime/ciphers/Base64Lines.h"

#include <limits>
#include <new>

using namespace platform::ciphers;

namespace {

constexpr int BlockSize = 16;

bool fitsCbcMode(const QByteArray& key, const QByteArray& iv)
{
    return iv.size() == BlockSize && (key.size() == 16 || key.size() == 32);
}

// Adapts strings to the byte arrays of runCbc(). Running out of memory gives an empty string
// instead of an exception.
std::string filter(bool encrypts, const std::string& key, const std::string& iv, const std::string& data)
try {
    QByteArray result;
    // Byte arrays store their length as an int, so longer data is refused before the cast.
    // fromRawData() doesn't copy, but `data` outlives the call.
    if (!data.empty() && data.size() <= std::size_t(std::numeric_limits<int>::max()))
        runCbc(Cipher::Aes, encrypts, QByteArray::fromStdString(key), QByteArray::fromStdString(iv),
               QByteArray::fromRawData(data.data(), int(data.size())), result);
    return result.toStdString();
} catch (const std::bad_alloc&) {
    return {};
}

} // namespace

bool KAesEncrypt::aesEncryptCBCMode(const QByteArray& key, const QByteArray& iv, const QByteArray& data,
                                    QString& text)
{
    text.clear();
    // The check is needed here because aesEncrypt() also takes keys of 24 bytes and replaces an
    // `iv` of the wrong length.
    if (!fitsCbcMode(key, iv) || !aesEncrypt(key, iv, data, text))
        return false;
    text.chop(1); // the last line feed
    return true;
}

bool KAesEncrypt::aesDecryptCBCMode(const QByteArray& key, const QByteArray& iv, const QString& text,
                                    QByteArray& data)
{
    data.clear();
    if (!fitsCbcMode(key, iv))
        return false;
    // Text that yields no bytes counts as a failure, since padding turns even empty data into a
    // block of 16 bytes.
    const QByteArray encrypted = fromBase64Lines(text.toUtf8());
    return !encrypted.isEmpty() && runCbc(Cipher::Aes, false, key, iv, encrypted, data);
}

bool KAesEncrypt::aesEncrypt(const QByteArray& key, const QByteArray& iv, const QByteArray& data,
                             QString& text)
try {
    const QByteArray usedIv = iv.size() == BlockSize ? iv : QByteArray(BlockSize, '\0');
    QByteArray encrypted;
    // The Base64 text must fit into a byte array, too.
    if (data.size() > std::numeric_limits<int>::max() / 2 ||
        !runCbc(Cipher::Aes, true, key, usedIv, data, encrypted))
        return false;
    text = QString::fromLatin1(toBase64Lines(encrypted));
    return true;
} catch (const std::bad_alloc&) {
    return false;
}

bool KAesEncrypt::generateAesKey(QByteArray& key, int length)
{
    key.clear();
    return length >= 0 && drawRandom(length, key);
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
    // The cast keeps the index from being negative where char is signed. With the 62 default
    // characters, a byte of 200 gives 200 % 62 = 14, the letter E.
    for (const char byte : qAsConst(drawn))
        key += alphabet.at(uchar(byte) % alphabet.size());
    return true;
}

std::string aesEncryptCbcFilter(const std::string& key, const std::string& iv, const std::string& data)
{
    return filter(true, key, iv, data);
}

std::string aesDecryptCbcFilter(const std::string& key, const std::string& iv, const std::string& data)
{
    return filter(false, key, iv, data);
}
