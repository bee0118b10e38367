/*
 * Converts between entries and the bytes of a merged file. write() builds the header and index in
 * one zeroed buffer and then appends the data of the entries; parse() accepts only a file with
 * exactly this layout, without gaps, overlaps or bytes left over. Its result borrows the data from
 * the input, which must outlive it. fits() holds write() to the size, count and path limits that
 * parse() checks.
 */
#include "runtime/cachefile/MergedCacheFormat.h"

#include <QIODevice>
#include <QSet>
#include <QtEndian>

#include <algorithm>
#include <limits>

namespace mergedcache {

namespace {

constexpr quint32 Magic = 0x012faa5e;
constexpr quint32 FormatVersion = 2;
// 28 bytes, from BuildIdAt at 20 to ProductAt at 48.
constexpr int BuildIdUnits = 14;
// 520 bytes, up to FirstAt. MaximumPathLength is one less, for the closing zero.
constexpr int PathUnits = 260;

// The positions of the fields in the header and in records.
enum HeaderOffset {
    VersionAt = 4,
    IndexEndAt = 8,
    EntryCountAt = 12,
    TotalSizeAt = 16,
    BuildIdAt = 20,
    ProductAt = 48
};
enum RecordOffset { FirstAt = 520, LastAt = 524, ModifiedAt = 528, ChecksumAt = 536 };

quint32 number(const char* at)
{
    return qFromLittleEndian<quint32>(at);
}

// Keeps the low 32 bits. A negative product version survives this, as parse() converts it back to
// qint32.
void putNumber(qint64 value, char* at)
{
    qToLittleEndian<quint32>(quint32(value), at);
}

// Reads a string. It ends at the first zero, and all characters after it must be zero, too.
std::optional<QString> text(const char* at, int unitCount)
{
    // Has room for the longest field, so unitCount must not exceed PathUnits.
    ushort units[PathUnits];
    qFromLittleEndian<quint16>(at, unitCount, units);
    const ushort* const end = std::find(units, units + unitCount, 0);
    if (end == units + unitCount ||
        std::count(end, static_cast<const ushort*>(units + unitCount), 0) != units + unitCount - end)
        return std::nullopt;
    return QString(reinterpret_cast<const QChar*>(units), int(end - units));
}

// Writes no closing zero and relies on the zeroed buffer of write(). Longer text is cut: a build
// ID of 20 characters is stored as its first 13, which is why parse() compares only those.
void putText(const QString& text, int unitCount, char* at)
{
    qToLittleEndian<quint16>(text.utf16(), qMin(text.size(), unitCount - 1), at);
}

void putHeader(const std::vector<Entry>& entries, const Writer& writer, char* at)
{
    putNumber(Magic, at);
    putNumber(FormatVersion, at + VersionAt);
    putNumber(HeaderSize + RecordSize * qint64(entries.size()), at + IndexEndAt);
    putNumber(qint64(entries.size()), at + EntryCountAt);
    putNumber(fileSize(entries), at + TotalSizeAt);
    putText(writer.buildId, BuildIdUnits, at + BuildIdAt);
    putNumber(writer.productVersion, at + ProductAt);
}

bool fits(const std::vector<Entry>& entries)
{
    return entries.size() <= std::size_t(MaximumEntryCount) &&
           fileSize(entries) <= std::numeric_limits<qint32>::max() &&
           std::all_of(entries.begin(), entries.end(), [](const Entry& entry) {
               return entry.size > 0 && !entry.path.isEmpty() && entry.path.size() <= MaximumPathLength;
           });
}

} // namespace

std::optional<std::vector<Entry>> parse(const char* bytes, qint64 size, const Writer& writer)
{
    if (size < HeaderSize || size > std::numeric_limits<qint32>::max())
        return std::nullopt;
    const qint64 count = number(bytes + EntryCountAt);
    // Calculated in 64 bits, so that even a huge count can't overflow before it is checked.
    const qint64 indexEnd = HeaderSize + RecordSize * count;
    const bool isHeaderSound =
        number(bytes) == Magic && number(bytes + VersionAt) == FormatVersion && count <= MaximumEntryCount &&
        indexEnd <= size && number(bytes + IndexEndAt) == indexEnd && number(bytes + TotalSizeAt) == size &&
        text(bytes + BuildIdAt, BuildIdUnits) == writer.buildId.left(BuildIdUnits - 1) &&
        qint32(number(bytes + ProductAt)) == writer.productVersion;
    if (!isHeaderSound)
        return std::nullopt;

    std::vector<Entry> entries;
    entries.reserve(std::size_t(count));
    QSet<QString> paths;
    paths.reserve(int(count));
    // The offset of the next entry's data. With two entries the index ends at 52 + 2 * 540 = 1132.
    // If the first entry has 100 bytes, its record holds 1133 and 1232, and the second must start
    // at 1233.
    qint64 dataAt = indexEnd;
    for (const char* record = bytes + HeaderSize; record != bytes + indexEnd; record += RecordSize) {
        const qint64 first = number(record + FirstAt);
        const qint64 last = number(record + LastAt);
        const std::optional<QString> path = text(record, PathUnits);
        // Positions are counted from 1.
        if (first != dataAt + 1 || last < first || last > size || !path || path->isEmpty() ||
            paths.contains(*path))
            return std::nullopt;
        paths.insert(*path);
        entries.push_back({*path, bytes + dataAt, quint32(last - dataAt),
                           qFromLittleEndian<quint64>(record + ModifiedAt), number(record + ChecksumAt)});
        dataAt = last;
    }
    // A file without entries passes, too, if its size is exactly HeaderSize.
    if (dataAt != size)
        return std::nullopt;
    return entries;
}

qint64 fileSize(const std::vector<Entry>& entries)
{
    qint64 size = HeaderSize + RecordSize * qint64(entries.size());
    for (const Entry& entry : entries)
        size += entry.size;
    return size;
}

// The paths must differ from each other, since parse() refuses a file with a duplicate.
bool write(QIODevice& device, const std::vector<Entry>& entries, const Writer& writer)
{
    if (!fits(entries))
        return false;
    // The vector's zeros fill the unused units of the strings, which text() requires to be zero.
    std::vector<char> head(std::size_t(HeaderSize + RecordSize * qint64(entries.size())));
    putHeader(entries, writer, head.data());
    qint64 dataAt = qint64(head.size());
    char* record = head.data() + HeaderSize;
    for (const Entry& entry : entries) {
        putText(entry.path, PathUnits, record);
        putNumber(dataAt + 1, record + FirstAt);
        dataAt += entry.size;
        putNumber(dataAt, record + LastAt);
        qToLittleEndian<quint64>(entry.modified, record + ModifiedAt);
        putNumber(entry.checksum, record + ChecksumAt);
        record += RecordSize;
    }
    // A short write ends the output at once and can leave a partial file on the device.
    return device.write(head.data(), qint64(head.size())) == qint64(head.size()) &&
           std::all_of(entries.begin(), entries.end(), [&device](const Entry& entry) {
               return device.write(entry.data, entry.size) == entry.size;
           });
}

} // namespace mergedcache
