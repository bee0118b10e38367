#pragma once

#include "plugins/channel/KPluginChannelLogger.h"

#include <QMap>

// Removes what the channel keeps for old versions of the product, and old published data of those that stay.
// Once a day, by one program; nobody else may write there meanwhile. Made for one run.
class CORVANE_EXPORT KPluginChannelCleanCache
{
public:
    // The folder is that of the running version; those of the others lie beside it.
    KPluginChannelCleanCache(const QString& cacheFolder, const ChannelSettingsPointer& settings);

    void cleanCache();

private:
    // What became of the folder of one version of the product.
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
