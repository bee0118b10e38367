#pragma once

#include "platform/Export.h"

#include <QString>

#include <optional>
#include <vector>

class QIODevice;

// The format of merged cache files: a header, an index with a record of fixed size for each entry, and the
// content of the entries in the same order. Numbers are little-endian, and strings are in UTF-16.
namespace mergedcache {

constexpr qint64 HeaderSize = 52;
constexpr qint64 RecordSize = 540;
constexpr int MaximumPathLength = 259;
constexpr int MaximumEntryCount = 100'000;

// The build and product version that have written a file. Other builds and versions don't read the file.
struct Writer
{
    QString buildId;
    qint32 productVersion = 0;
};

struct Entry
{
    QString path;
    const char* data = nullptr;
    quint32 size = 0;
    // The modification time of the source file, as in platform::FileStamp.
    quint64 modified = 0;
    // The checksum of the data, or 0 if it is unknown.
    quint32 checksum = 0;
};

// Returns the entries, whose data points into `bytes`. If the header or index is invalid, returns nothing.
CORVANE_EXPORT std::optional<std::vector<Entry>> parse(const char* bytes, qint64 size, const Writer& writer);

// Returns the size of a file with these entries.
CORVANE_EXPORT qint64 fileSize(const std::vector<Entry>& entries);

// Writes a file. Returns false if the entries don't fit the format or the device doesn't accept all data.
CORVANE_EXPORT bool write(QIODevice& device, const std::vector<Entry>& entries, const Writer& writer);

} // namespace mergedcache
