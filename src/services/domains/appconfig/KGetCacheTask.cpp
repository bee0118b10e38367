#include "services/domains/appconfig/KGetCacheTask.h"

#include "platform/krt/info.h"

#include <QCryptographicHash>
#include <QDataStream>
#include <QDateTime>
#include <QFile>

KGetCacheTask::KGetCacheTask(const QString& cacheFilePath, int validityMinutes)
    : m_cacheFilePath(cacheFilePath)
    , m_validityMinutes(validityMinutes)
{}

void KGetCacheTask::doRun()
{
    m_status = read();
}

void KGetCacheTask::onRunComplete()
{
    Q_EMIT getCacheFinished(m_data, m_status);
}

CacheDataStatus KGetCacheTask::read()
{
    CacheDataStruct cache;
    if (!QFile::exists(m_cacheFilePath))
        return CacheDataStatus::Missing;
    if (!getCacheData(cache))
        return CacheDataStatus::Unreadable;
    if (cache.version != krt::info::version())
        return CacheDataStatus::Missing;
    if (cache.md5 != QCryptographicHash::hash(cache.data, QCryptographicHash::Md5))
        return CacheDataStatus::Damaged;
    m_data = cache.data;
    // If the clock was set back, a copy from the future would otherwise be valid for too long.
    const qint64 age = QDateTime::currentMSecsSinceEpoch() - cache.time;
    return age >= 0 && age / 60000 < m_validityMinutes ? CacheDataStatus::Valid : CacheDataStatus::Expired;
}

// Doesn't need a lock, because files are replaced atomically.
bool KGetCacheTask::getCacheData(CacheDataStruct& cache)
{
    QFile file(m_cacheFilePath);
    if (!file.open(QFile::ReadOnly))
        return false;
    QDataStream(&file) >> cache.time >> cache.version >> cache.md5 >> cache.data;
    return true;
}

#include "moc_KGetCacheTask.cpp"
