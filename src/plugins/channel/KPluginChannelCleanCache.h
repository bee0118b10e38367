#pragma once

#include "plugins/channel/KPluginChannelLogger.h"

#include <QMap>

// Deletes the channel's cached data of old versions of the product, and outdated data of the current ones.
// Cleans once a day and in one program only; no other program may write to the cache meanwhile. Use each
// object for one run.
class CORVANE_EXPORT KPluginChannelCleanCache
{
public:
    // cacheFolder is the folder of the running version. The folders of other versions are beside it.
    KPluginChannelCleanCache(const QString& cacheFolder, const ChannelSettingsPointer& settings);

    void cleanCache();

private:
    // The result of cleaning the folder of one version of the product.
    struct CleanInfo
    {
        int caches = 0;
        int needless = 0;
        int failures = 0;
        bool hadList = false;
        bool isListRemoved = false;
        bool isFolderRemoved = false;
    };

    bool isDue() const;
    void cleanClientVerCacheDir();
    CleanInfo cleanSingleExpiredClientVerCacheDir(const QString& folder) const;
    CleanInfo cleanConfigVerCacheDir(const QString& folder) const;
    bool cleanSingleExpiredOrInvalidConfigVerCacheDir(const QString& folder) const;
    QString buildCleanInfo() const;

    const QString m_mainFolder;
    const QString m_clientVersion;
    const ChannelSettingsPointer m_settings;
    const KPluginChannelLogger m_log;
    QMap<QString, CleanInfo> m_valid;
    QMap<QString, CleanInfo> m_expired;
};
