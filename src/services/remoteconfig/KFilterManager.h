#pragma once

#include "services/remoteconfig/KIFilterManager.h"
#include "services/remoteconfig/TargetDescription.h"

#include <QHash>
#include <QObject>

#include <mutex>

// The library's implementation of KIFilterManager. Lives on the GUI thread. Thread-safe.
class KFilterManager : public QObject, public KIFilterManager
{
    Q_OBJECT

public:
    KFilterManager();
    ~KFilterManager() override;

    QVariantMap filters(qint64 projectId) override;
    QVariantMap globalFilters(qint64 projectId) override;
    QString filtersHash(const QVariantMap& filters) override;
    void registerFiltersChanged(qint64 projectId, const FiltersChanged& callback) override;
    void notifyFiltersChanged(qint64 projectId) override;
    bool loadIds(qint64 projectId, QStringList* ids) override;
    void clearAllCaches() override;
    void removeCacheIds(qint64 projectId) override;

private:
    void onAccountChanged(const QVariantMap& values);
    void clearCacheIds();
    void setCacheIds(qint64 projectId, const QStringList& ids);
    // Stores the values that have changed, and notifies each project that uses one of them.
    void update(const QVariantMap& values);

    const TargetDescription m_description;
    // Guards the members below.
    std::mutex m_mutex;
    QHash<qint64, QVariantMap> m_filters;
    QHash<qint64, FiltersChanged> m_callbacks;
    QHash<qint64, QStringList> m_ids;
};
