#include "services/icons/AppIconCacheTasks.h"

#include "platform/WholeFile.h"
#include "platform/krt/info.h"

#include <QDataStream>
#include <QDateTime>
#include <QFile>
#include <QFileInfo>

namespace {

QString infoPath(const QString& path)
{
    const QFileInfo file(path);
    return file.path() + '/' + file.completeBaseName() + ".info";
}

} // namespace

KAppIconGetCacheTask::KAppIconGetCacheTask(const QString& cacheFilePath, int validityMinutes,
                                           const QString& key)
    : KGetCacheTask(cacheFilePath, validityMinutes)
    , m_key(key)
{}

// Reads the image. Its age and the product's version don't matter, so they are replaced by the current ones.
bool KAppIconGetCacheTask::getCacheData(CacheDataStruct& cache)
{
    const platform::WholeFileLock lock(m_cacheFilePath);
    QFile picture(m_cacheFilePath);
    QFile info(infoPath(m_cacheFilePath));
    if (!lock.isHeld() || !picture.open(QFile::ReadOnly) || !info.open(QFile::ReadOnly))
        return false;
    QString key;
    QDataStream(&info) >> cache.time >> cache.version >> cache.md5 >> key;
    cache.time = QDateTime::currentMSecsSinceEpoch();
    cache.version = krt::info::version();
    cache.data = picture.readAll();
    return key == m_key;
}

KAppIconUpdateCacheTask::KAppIconUpdateCacheTask(const QString& cacheFilePath, const QByteArray& data,
                                                 const QString& key)
    : KUpdateCacheTask(cacheFilePath, data, false)
    , m_key(key)
{}

bool KAppIconUpdateCacheTask::writeCacheData(const CacheDataStruct& cache)
{
    const platform::WholeFileLock lock(m_cacheFilePath);
    return lock.isHeld() && platform::writeWholeFile(m_cacheFilePath, cache.data) &&
           platform::writeWholeFile(infoPath(m_cacheFilePath), [&](QIODevice& file) {
               QDataStream stream(&file);
               stream << cache.time << cache.version << cache.md5 << m_key;
               return stream.status() == QDataStream::Ok;
           });
}

#include "moc_AppIconCacheTasks.cpp"
