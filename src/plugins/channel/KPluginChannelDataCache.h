#pragma once

#include "platform/Export.h"
#include "plugins/channel/KPluginChannelPublicData.h"

class KPluginChannelError;

// Keeps published data on the disk, each version in a folder of its own.
class CORVANE_EXPORT KPluginChannelDataCache
{
public:
    explicit KPluginChannelDataCache(const QString& root)
        : m_root(root)
    {}

    QString filePath(qint64 version) const;
    // Empty when there is none or it's damaged.
    KPluginChannelPublicData load(qint64 version, KPluginChannelError& error) const;
    bool save(const KPluginChannelPublicData& data, KPluginChannelError& error) const;

private:
    const QString m_root;
};

namespace kpluginchannel {

struct CachedVersions
{
    qint64 newest = 0; // 0: none
    qint64 usable = 0; // the newest one for which a user's instances are known too
};
CORVANE_EXPORT CachedVersions findCachedVersions(const QString& root);
// The numbers of all versions that have a folder, the newest first.
QList<qint64> versionFolders(const QString& root);
// Whether the data of a version is whole, by a look at its file.
bool isSound(const QString& root, qint64 version);

} // namespace kpluginchannel
