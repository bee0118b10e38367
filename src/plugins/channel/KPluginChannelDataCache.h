#pragma once

#include "platform/Export.h"
#include "plugins/channel/KPluginChannelPublicData.h"

class KPluginChannelError;

// Stores published data on disk, each version in its own folder.
class CORVANE_EXPORT KPluginChannelDataCache
{
public:
    explicit KPluginChannelDataCache(const QString& root)
        : m_root(root)
    {}

    QString filePath(qint64 version) const;
    // Returns empty data if there is no file for the version or it is damaged.
    KPluginChannelPublicData load(qint64 version, KPluginChannelError& error) const;
    bool save(const KPluginChannelPublicData& data, KPluginChannelError& error) const;

private:
    const QString m_root;
};

namespace kpluginchannel {

struct CachedVersions
{
    qint64 newest = 0; // 0 if there is none
    qint64 usable = 0; // the newest version for which a user's instances are known too
};
CORVANE_EXPORT CachedVersions findCachedVersions(const QString& root);
// Returns the numbers of all versions that have a folder, the newest first.
QList<qint64> versionFolders(const QString& root);
// Returns whether the file with the version's data is valid.
bool isSound(const QString& root, qint64 version);

} // namespace kpluginchannel
