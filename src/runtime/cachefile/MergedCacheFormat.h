#pragma once

#include "platform/Export.h"

#include <QString>

#include <optional>
#include <vector>

class QIODevice;

// The merged cache file on disk: a header, an index with a fixed-size record an entry, and the entries' bytes
// back to back in the same order. All numbers are little-endian, text is UTF-16.
namespace mergedcache {

constexpr qint64 HeaderSize = 52;
constexpr qint64 RecordSize = 540;
constexpr int MaximumPathLength = 259;
constexpr int MaximumEntryCount = 100'000;

// A file that another build or product version wrote isn't read.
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
    // The source file's last change, as in platform::FileStamp.
    quint64 modified = 0;
    // Of the data; 0 when it wasn't computed.
    quint32 checksum = 0;
};

// The entries, their data pointing into the given bytes. Nothing when anything in header or index is out of
// order.
CORVANE_EXPORT std::optional<std::vector<Entry>> parse(const char* bytes, qint64 size, const Writer& writer);

// How large the file of these entries gets.
CORVANE_EXPORT qint64 fileSize(const std::vector<Entry>& entries);

// False when the entries don't fit the format or the device takes less than all.
CORVANE_EXPORT bool write(QIODevice& device, const std::vector<Entry>& entries, const Writer& writer);

} // namespace mergedcache
