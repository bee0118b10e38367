#pragma once

#include <QHash>
#include <QMap>
#include <QSharedPointer>
#include <QString>

#include <memory>
#include <shared_mutex>

class KTesselData;

// Creates modules and groups from the data in the configuration centre, and caches them. Thread-safe.
class KHexfoldConvertV3Data
{
public:
    // Returns null if there is no such module, if it doesn't apply to this machine and user now, or while
    // another process writes it.
    QSharedPointer<KTesselData> getTesselData(qint64 projectId, const QString& moduleId);
    void clearProjectCache(qint64 projectId);
    void cleanTesselDataCache();

private:
    struct Entry
    {
        QSharedPointer<KTesselData> data;
        // The earliest time at which a module that is still missing in the entry takes effect, in seconds
        // since 1970.
        qint64 nextBeginning = 0;
    };
    struct ProjectCache
    {
        std::shared_mutex mutex;
        QHash<QString, Entry> entries;
        // Incremented each time that the cache is cleared, so that entries that are being created at that
        // time aren't cached.
        int timesCleared = 0;
    };

    std::shared_ptr<ProjectCache> projectCache(qint64 projectId);

    std::shared_mutex m_mutex;
    QMap<qint64, std::shared_ptr<ProjectCache>> m_projects;
};
