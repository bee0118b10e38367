/*
 * Parses inputs as merged cache files, once as they are and once with a repaired header. Whatever
 * the parser accepts is read and written again, and a difference from the input aborts the run.
 * Both steps share one writer identity, so that the headers match.
 */
#include "platform/krt/checksum.h"
#include "runtime/cachefile/MergedCacheFormat.h"

#include <QBuffer>
#include <QtEndian>

#include <cstdlib>

namespace {

const mergedcache::Writer writer{"build", 7};

// Checks that accepted entries are inside the bytes and are written again unchanged.
void readBytes(const QByteArray& bytes)
{
    const auto entries = mergedcache::parse(bytes.constData(), bytes.size(), writer);
    if (!entries)
        return;
    // The checksum itself isn't needed; computing it reads the entry's memory.
    for (const mergedcache::Entry& entry : *entries)
        krt::checksum::checksum32_safe(entry.data, entry.size);
    QBuffer copy;
    copy.open(QIODevice::WriteOnly);
    if (!mergedcache::write(copy, *entries, writer) || copy.data() != bytes)
        std::abort();
}

// Returns the bytes with correct sizes in the header, so that the index is read too.
QByteArray withSoundHeader(QByteArray bytes)
{
    if (bytes.size() < mergedcache::HeaderSize)
        return bytes;
    QBuffer empty;
    empty.open(QIODevice::WriteOnly);
    // An empty file supplies the other header fields; the three numbers at 8, 12 and 16 are then
    // replaced.
    mergedcache::write(empty, {}, writer);
    bytes.replace(0, int(mergedcache::HeaderSize), empty.data());
    // Counts one byte of content for each record, so the index ends inside the bytes. If the rest
    // has room for three records and two more bytes, the count is 2.
    const qint64 count = (bytes.size() - mergedcache::HeaderSize) / (mergedcache::RecordSize + 1);
    qToLittleEndian<quint32>(quint32(mergedcache::HeaderSize + count * mergedcache::RecordSize),
                             bytes.data() + 8);
    qToLittleEndian<quint32>(quint32(count), bytes.data() + 12);
    qToLittleEndian<quint32>(quint32(bytes.size()), bytes.data() + 16);
    return bytes;
}

} // namespace

extern "C" int LLVMFuzzerTestOneInput(const uchar* data, std::size_t size)
{
    const QByteArray bytes(reinterpret_cast<const char*>(data), int(size));
    readBytes(bytes);
    readBytes(withSoundHeader(bytes));
    return 0;
}
