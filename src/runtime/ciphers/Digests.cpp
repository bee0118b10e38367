/*
 * Computes MD5 and SHA-1 digests of memory, files and data in pieces. The free functions create a
 * hash for each call and write its digits with writeZeroTerminated(). The MD5 class keeps its hash
 * between calls, so the data of its update() calls adds up until init().
 */
#include "runtime/ciphers/Digests.h"

#include <QFile>

#include <algorithm>
#include <cstring>
#include <limits>

namespace {

// Adds data in parts, because the hash's lengths are of type int.
void feed(QCryptographicHash& hash, const void* bytes, std::size_t count)
{
    const auto* next = static_cast<const char*>(bytes);
    while (count > 0) {
        // 3,000,000,000 bytes are added as 2,147,483,647 and then 852,516,353.
        const int part = int(std::min<std::size_t>(count, std::numeric_limits<int>::max()));
        hash.addData(next, part);
        next += part;
        count -= std::size_t(part);
    }
}

// Copies the digits one by one, which also widens them if `out` is of type wchar_t. `out` needs
// room for 33 characters with MD5 and 41 with SHA-1.
template<typename Character>
void writeZeroTerminated(const QByteArray& text, Character* out)
{
    *std::copy(text.begin(), text.end(), out) = 0;
}

} // namespace

MD5::MD5()
    : m_hash(QCryptographicHash::Md5)
{}

void MD5::init()
{
    m_hash.reset();
}

void MD5::update(const void* bytes, std::size_t count)
{
    feed(m_hash, bytes, count);
}

const unsigned char* MD5::finalize()
{
    // The member keeps the bytes alive after the return. result() doesn't reset the hash.
    m_digest = m_hash.result();
    return reinterpret_cast<const unsigned char*>(m_digest.constData());
}

bool md5HexDigest(const void* bytes, wchar_t* out, int length)
{
    if (!bytes || !out)
        return false;
    QCryptographicHash hash(QCryptographicHash::Md5);
    feed(hash, bytes, length > 0 ? std::size_t(length) : std::strlen(static_cast<const char*>(bytes)));
    writeZeroTerminated(hash.result().toHex(), out);
    return true;
}

bool calcFileDigestHex(const wchar_t* path, wchar_t* out)
{
    if (!path || !out)
        return false;
    QFile file(QString::fromWCharArray(path));
    QCryptographicHash hash(QCryptographicHash::Md5);
    // The error state is checked after reading, so that a read that broke off doesn't yield the
    // digest of a part.
    if (!file.open(QIODevice::ReadOnly | QIODevice::Unbuffered) || !hash.addData(&file) ||
        file.error() != QFile::NoError)
        return false;
    writeZeroTerminated(hash.result().toHex(), out);
    return true;
}

bool sha1HexDigest(const void* bytes, std::uint32_t length, char* out)
{
    if (!bytes || !out)
        return false;
    QCryptographicHash hash(QCryptographicHash::Sha1);
    feed(hash, bytes, length);
    writeZeroTerminated(hash.result().toHex().toUpper(), out);
    return true;
}
