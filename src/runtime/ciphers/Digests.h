#pragma once

#include "platform/Export.h"

#include <QCryptographicHash>

#include <cstddef>
#include <cstdint>

// A running MD5 digest (RFC 1321). Finalising doesn't use it up: more bytes may follow, and the next finalize
// gives the digest of everything fed so far.
class CORVANE_EXPORT MD5
{
public:
    MD5();

    void init();
    void update(const void* bytes, std::size_t count);
    // The 16 bytes of the digest; they lie in this object and hold until the next update or init.
    const unsigned char* finalize();

private:
    QCryptographicHash m_hash;
    QByteArray m_digest;
};

// The MD5 digest as 32 lower-case hexadecimal digits and a zero, for which out has room. A length of 0 or
// less means that the bytes are a zero-terminated text. False for null pointers.
CORVANE_EXPORT bool md5HexDigest(const void* bytes, wchar_t* out, int length);

// The same for the content of a file. False, with out unchanged, when the file can't be read.
CORVANE_EXPORT bool calcFileDigestHex(const wchar_t* path, wchar_t* out);

// The SHA-1 digest as 40 upper-case hexadecimal digits and a zero, for which out has room. False for null
// pointers.
CORVANE_EXPORT bool sha1HexDigest(const void* bytes, std::uint32_t length, char* out);
