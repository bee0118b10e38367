#pragma once

#include "services/domains/appconfig/KGetCacheTask.h"
#include "services/domains/appconfig/KUpdateCacheTask.h"

// Reads an app icon's image file and the information in a file beside it. `key` is the image's address.
class KAppIconGetCacheTask : public KGetCacheTask
{
    Q_OBJECT

public:
    KAppIconGetCacheTask(const QString& cacheFilePath, int validityMinutes, const QString& key);

protected:
    bool getCacheData(CacheDataStruct& cache) override;

private:
    const QString m_key;
};

// Writes an app icon's image to a file, from which icons can be painted, and information about the image to a
// file beside it. `key` is the image's address.
class KAppIconUpdateCacheTask : public KUpdateCacheTask
{
    Q_OBJECT

public:
    KAppIconUpdateCacheTask(const QString& cacheFilePath, const QByteArray& data, const QString& key);

protected:
    bool writeCacheData(const CacheDataStruct& cache) override;

private:
    const QString m_key;
};
