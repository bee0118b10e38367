#pragma once

#include "ui/icons/KCacheSkinMuiSource.h"
#include "ui/icons/KIconLoader.h"
#include "ui/icons/KIconObj.h"

#include <QMap>

#include <unordered_map>

// Shared by the sources of KIconLoader only.
class KIconLoader::Private
{
public:
    // An icon that is to be loaded anew once for a skin.
    struct FlushItem
    {
        QString version;
        QString settingsPath;
    };

    KIconObj* recordOf(qint64 cacheKey) const
    {
        const auto found = recordsByKey.find(cacheKey);
        return found == recordsByKey.end() ? nullptr : found->second.get();
    }

    KIconObj* keep(KIconEngine* engine)
    {
        auto record = std::make_unique<KIconObj>(engine);
        KIconObj* kept = record.get();
        recordsByKey[kept->icon.cacheKey()] = std::move(record);
        return kept;
    }

    void release(const KIconObj* record) { recordsByKey.erase(record->icon.cacheKey()); }

    // Where to look, and the colours of the skin.
    void setUp(KIconEngine* engine) const;

    void tellSearchDirs()
    {
        for (const auto& [key, record] : recordsByKey)
            record->engine->setSearchDirs(searchDirs);
    }

    // The name under which the items of the icon stand for the current skin: the first of the list that has
    // one. Empty when there is none.
    QString flushedName(const QString& iconNames) const;

    QVector<IconDir> searchDirs;
    // Those that were added one by one. They head the search after every set-up.
    QVector<IconDir> extraSearchDirs;
    QHash<QString, QStringList> subPackageDirs;
    QMultiHash<QString, IconDir> relativeDirs;
    bool pngPriority = false;
    StyleColorMap skinColors;

    // By the cache key of the icon; this is where records live.
    std::unordered_map<qint64, std::unique_ptr<KIconObj>> recordsByKey;
    QHash<QString, KIconObj*> recordsByName;
    QHash<QString, QStringList> iconNamesOfPackages;

    // By icon name and skin name.
    QHash<QString, QMap<QString, FlushItem>> flushItems;
    // The skin for which a cache source was made.
    QHash<uint, QString> skinsOfSources;
    std::unique_ptr<KCacheSkinMuiSource> cacheSource;
    IKSkinIconColorGetter* colorGetter = nullptr;
};
