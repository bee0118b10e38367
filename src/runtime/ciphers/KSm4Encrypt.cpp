/*
 * Encrypts and decrypts with two forms of SM4. The public functions only choose a direction and a
 * cipher; by way of _SM4Encrypt() or _SM4Decrypt() they end in run(), which calls the library and
 * checks the result.
 */
#include "runtime/ciphers/KSm4Encrypt.h"

#include "platform/ciphers/CiphersLibrary.h"

using namespace platform::ciphers;

namespace {

bool run(bool published, bool encrypts, const QByteArray& key, const QByteArray& iv, const QByteArray& input,
         QByteArray& output)
{
    // A separate array, so that `output` changes only after success and can be the same object as
    // `input`.
    QByteArray result;
    // A result can be empty when decrypting, if the data was a single block of padding. Encryption
    // gives more bytes than it gets: 5 become 16, and 16 become 32.
    if (input.isEmpty() ||
        !runCbc(published ? Cipher::Sm4 : Cipher::Sm4Variant, encrypts, key, iv, input, result) ||
        result.isEmpty())
        return false;
    output = result;
    return true;
}

} // namespace

bool KSm4Encrypt::stdSM4Encrypt(const QByteArray& key, const QByteArray& iv, const QByteArray& input,
                                QByteArray& output)
{
    return _SM4Encrypt(key, iv, input, output, true);
}

bool KSm4Encrypt::stdSM4Decrypt(const QByteArray& key, const QByteArray& iv, const QByteArray& input,
                                QByteArray& output)
{
    return _SM4Decrypt(key, iv, input, output, true);
}

bool KSm4Encrypt::varSM4Encrypt(const QByteArray& key, const QByteArray& iv, const QByteArray& input,
                                QByteArray& output)
{
    return _SM4Encrypt(key, iv, input, output, false);
}

bool KSm4Encrypt::varSM4Decrypt(const QByteArray& key, const QByteArray& iv, const QByteArray& input,
                                QByteArray& output)
{
    return _SM4Decrypt(key, iv, input, output, false);
}

bool KSm4Encrypt::_SM4Encrypt(const QByteArray& key, const QByteArray& iv, const QByteArray& input,
                              QByteArray& output, bool published)
{
    return run(published, true, key, iv, input, output);
}

bool KSm4Encrypt::_SM4Decrypt(const QByteArray& key, const QByteArray& iv, const QByteArray& input,
                              QByteArray& output, bool published)
{
    return run(published, false, key, iv, input, output);
}
