#pragma once

#include "platform/Export.h"

#include <QByteArray>
#include <QString>

class KPluginChannelError;

// The files that the channel keeps: packed, enciphered, and with the version of the published data that they
// belong to. Nobody but the user can read them, since they tell who is signed in. Readers find a whole file,
// the old one or the new one.
namespace kpluginchannel {

// The error record keeps its step. False, and the old file stays, when it can't be written.
CORVANE_EXPORT bool writeCacheFile(const QString& path, const QByteArray& data, qint64 version,
                                   KPluginChannelError& error);
// Any version when none is expected. Empty when there is no such file, which is no error, or it's damaged.
CORVANE_EXPORT QByteArray readCacheFile(const QString& path, qint64 expectedVersion,
                                        KPluginChannelError& error);
// A look at the beginning of the file alone.
CORVANE_EXPORT bool isValidCacheFile(const QString& path, qint64 version);

} // namespace kpluginchannel
