#pragma once

#include "platform/Export.h"

#include <QByteArray>

// Packs and unpacks the content of the channel's responses and files, which is compressed, then encrypted.
namespace kpluginchannel {

// The largest size of unpacked data in bytes.
constexpr int LargestData = 64 * 1024 * 1024;

// Encrypts data with AES in CBC mode and PKCS #7 padding. `key` must have 16, 24 or 32 bytes; the first 16
// bytes of iv are used. Returns no data on failure.
CORVANE_EXPORT QByteArray aesCbcEncrypt(const QByteArray& key, const QByteArray& iv, const QByteArray& data);
// Decrypts data from aesCbcEncrypt(). Returns no data on failure.
CORVANE_EXPORT QByteArray aesCbcDecrypt(const QByteArray& key, const QByteArray& iv, const QByteArray& data);

CORVANE_EXPORT bool zlibCompress(const QByteArray& input, QByteArray& output);
// Unpacks zlib and gzip data. If `input` is truncated, returns true with the part that is available; returns
// false if `input` is damaged or longer than `largest` when it is unpacked.
CORVANE_EXPORT bool zlibUncompress(const QByteArray& input, QByteArray& output, int largest = LargestData);

} // namespace kpluginchannel
