#pragma once

#include "platform/Export.h"

#include <QByteArray>

// How the channel's servers and files pack their content: compressed, then enciphered.
namespace kpluginchannel {

// Nothing that is unpacked may be larger.
constexpr int LargestData = 64 * 1024 * 1024;

// AES in CBC mode with PKCS #7 padding. The key has 16, 24 or 32 bytes; of the initialisation vector the
// first 16 count. Empty when that can't be.
CORVANE_EXPORT QByteArray aesCbcEncrypt(const QByteArray& key, const QByteArray& iv, const QByteArray& data);
CORVANE_EXPORT QByteArray aesCbcDecrypt(const QByteArray& key, const QByteArray& iv, const QByteArray& data);

CORVANE_EXPORT bool zlibCompress(const QByteArray& input, QByteArray& output);
// Takes zlib and gzip. Of what was cut off, the output has what was there; only damage is a failure.
CORVANE_EXPORT bool zlibUncompress(const QByteArray& input, QByteArray& output);

} // namespace kpluginchannel
