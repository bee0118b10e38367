/*
 * Unpacks changed 7z archives in memory. Each input of at least 32 bytes, the size of the
 * signature header, is copied, given a matching signature and checksums, and passed to K7z. The
 * extracted files aren't compared with anything.
 */
#include "runtime/archives/K7z.h"

#include <QtEndian>

#include <zlib.h>

namespace {

constexpr int signatureSize = 32;

quint32 checksum(const char* data, quint64 size)
{
    return quint32(crc32_z(0, reinterpret_cast<const Bytef*>(data), size));
}

// Corrects the checksums. Otherwise, every changed archive would be refused immediately.
void repairChecksums(QByteArray& archive)
{
    char* const data = archive.data();
    std::copy_n("7z\xbc\xaf\x27\x1c", 6, data);
    const quint64 offset = qFromLittleEndian<quint64>(data + 12);
    const quint64 size = qFromLittleEndian<quint64>(data + 20);
    const quint64 available = quint64(archive.size() - signatureSize);
    // Subtracts instead of adding, because offset + size could overflow. If the range is outside
    // the archive, its checksum stays as it was.
    if (offset <= available && size <= available - offset)
        qToLittleEndian(checksum(data + signatureSize + offset, size), data + 28);
    // Must come last, because these 20 bytes include the checksum written at 28.
    qToLittleEndian(checksum(data + 12, 20), data + 8);
}

} // namespace

extern "C" int LLVMFuzzerTestOneInput(const uchar* data, std::size_t size)
{
    if (size < signatureSize)
        return 0;
    QByteArray archive(reinterpret_cast<const char*>(data), int(size));
    repairChecksums(archive);
    QMap<QString, QByteArray> files;
    K7z::extractSync(archive, &files);
    return 0;
}
