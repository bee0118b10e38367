#pragma once

#include "platform/Export.h"

#include <QCryptographicHash>

#include <cstddef>
#include <cstdint>

// Computes an MD5 digest (RFC 1321) of data that is passed in pieces. More data can be added after
// finalize(), which then returns the digest of all data.
class CORVANE_EXPORT MD5
{
public:
    MD5();

    void init();
    void update(const void* bytes, std::size_t count);
    // Returns the 16 bytes of the digest. They are valid until the next call of update() or init().
    const unsigned char* finalize();

private:
    QCryptographicHash m_hash;
    QByteArray m_digest;
};

// Writes the MD5 digest to `out` as 32 lower-case hexadecimal digits and a zero. If `length` is 0 or less,
// `bytes` is a string that ends with a zero. Returns false if a pointer is null.
CORVANE_EXPORT bool md5HexDigest(const void* bytes, wchar_t* out, int length);

// Writes the MD5 digest of a file to `out`, like md5HexDigest(). If the file can't be read, returns false and
// leaves `out` unchanged.
CORVANE_EXPORT bool calcFileDigestHex(const wchar_t* path, wchar_t* out);

// Writes the SHA-1 digest to `out` as 40 upper-case hexadecimal digits and a zero. Returns false if a pointer
// is null.
CORVANE_EXPORT bool sha1HexDigest(const void* bytes, std::uint32_t length, char* out);
