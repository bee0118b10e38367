#pragma once

#include <QHash>
#include <QMap>
#include <QSharedPointer>
#include <QString>

#include <memory>
#include <shared_mutex>

class KTesselData;

// Makes modules and groups of what is kept in the configuration centre, and keeps what it has made. From any
// thread.
class KHexfoldConvertV3Data
{
public:
    // Null when there is no such module, when it doesn't count for this machine and user now, and as long as
    // another process writes it.
    QSharedPointer<KTesselData> getTesselData(qint64 projectId, const QString& moduleId);
    void clearProjectCache(qint64 projectId);
    void cleanTesselDataCache();

private:
    struct Entry
    {
        QSharedPointer<KTesselData> data;
        // When a module of it begins that is missing now; seconds since 1970.
        qint64 nextBeginning = 0;
    };
    struct ProjectCache
    {
        std::shared_mutex mutex;
        QHash<QString, Entry> entries;
        // What was being made while the cache was cleared isn't kept.
        int timesCleared = 0;
    };

    std::shared_ptr<ProjectCache> projectCache(qint64 projectId);

    std::shared_mutex m_mutex;
    QMap<qint64, std::shared_ptr<ProjectCache>> m_projects;
};
