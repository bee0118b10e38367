#pragma once

#include "platform/Export.h"

#include <QByteArray>

// Encrypts and decrypts bytes with SM4 in CBC mode and PKCS #7 padding. Functions with "std" use the
// published cipher, those with "var" the suite's variant. Keys have 16 bytes; only the first 16 bytes of an
// initialisation vector are used. If the input is empty, the decrypted data would be empty, or another error
// occurs, functions return false and leave the output unchanged.
class CORVANE_EXPORT KSm4Encrypt
{
public:
    KSm4Encrypt() = delete;

    static bool stdSM4Encrypt(const QByteArray& key, const QByteArray& iv, const QByteArray& input,
                              QByteArray& output);
    static bool stdSM4Decrypt(const QByteArray& key, const QByteArray& iv, const QByteArray& input,
                              QByteArray& output);
    static bool varSM4Encrypt(const QByteArray& key, const QByteArray& iv, const QByteArray& input,
                              QByteArray& output);
    static bool varSM4Decrypt(const QByteArray& key, const QByteArray& iv, const QByteArray& input,
                              QByteArray& output);

private:
    static bool _SM4Encrypt(const QByteArray& key, const QByteArray& iv, const QByteArray& input,
                            QByteArray& output, bool published);
    static bool _SM4Decrypt(const QByteArray& key, const QByteArray& iv, const QByteArray& input,
                            QByteArray& output, bool published);
};
