#pragma once

#include "services/domains/KGetCacheTask.h"
#include "services/domains/KUpdateCacheTask.h"

// Both keep the picture as it is, so that icons can be painted from the file, and what is known of it in a
// file beside it. The key is the address that the picture comes from.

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
