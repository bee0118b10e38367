#include "services/domains/appconfig/KUpdateCacheTask.h"

#include "platform/WholeFile.h"
#include "platform/krt/info.h"

#include <QCryptographicHash>
#include <QDataStream>
#include <QDateTime>

KUpdateCacheTask::KUpdateCacheTask(const QString& cacheFilePath, const QByteArray& data, bool flag)
    : m_cacheFilePath(cacheFilePath)
    , m_flag(flag)
    , m_data(data)
{}

void KUpdateCacheTask::doRun()
{
    m_isWritten = writeCacheData({QDateTime::currentMSecsSinceEpoch(), krt::info::version(),
                                  QCryptographicHash::hash(m_data, QCryptographicHash::Md5), m_data});
}

void KUpdateCacheTask::onRunComplete()
{
    Q_EMIT updateCacheFinished(m_isWritten);
}

bool KUpdateCacheTask::writeCacheData(const CacheDataStruct& cache)
{
    return platform::writeWholeFile(m_cacheFilePath, [&cache](QIODevice& file) {
        QDataStream stream(&file);
        stream << cache.time << cache.version << cache.md5 << cache.data;
        return stream.status() == QDataStream::Ok;
    });
}

#include "moc_KUpdateCacheTask.cpp"
