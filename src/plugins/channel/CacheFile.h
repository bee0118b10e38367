#pragma once

#include "platform/Export.h"

#include <QByteArray>
#include <QString>

class KPluginChannelError;

// Reads and writes the plug-in channel's cache files. They are compressed and encrypted, and contain the
// version of the published data that they belong to. Only the user can read them, because they reveal who is
// signed in. Files are replaced as a whole, so readers get either the old or the new content.
namespace kpluginchannel {

// Replaces the file at `path`. If it can't be written, returns false and leaves the old file unchanged.
// Doesn't change the step in `error`.
CORVANE_EXPORT bool writeCacheFile(const QString& path, const QByteArray& data, qint64 version,
                                   KPluginChannelError& error);
// Returns the data of a cache file. If expectedVersion is 0, accepts any version. Returns no data if the file
// doesn't exist, which is no error, or if it is damaged.
CORVANE_EXPORT QByteArray readCacheFile(const QString& path, qint64 expectedVersion,
                                        KPluginChannelError& error);
// Returns whether the file has a valid header for the version. Doesn't check the data that follows.
CORVANE_EXPORT bool isValidCacheFile(const QString& path, qint64 version);

} // namespace kpluginchannel
