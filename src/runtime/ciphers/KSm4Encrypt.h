#pragma once

#include "platform/Export.h"

#include <QByteArray>

// SM4 in CBC mode with PKCS #7 padding, over raw bytes: the published cipher (std) and the suite's variant
// (var). The key is 16 bytes long, of the initialisation vector the first 16 count. An empty input, and an
// encrypted text that holds nothing but padding, give false; a failure leaves the output as it was.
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
