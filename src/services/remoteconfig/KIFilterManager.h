#pragma once

#include <QStringList>
#include <QVariantMap>

#include <functional>

// Describes this machine, product and user to the remote configuration, and stores which modules were
// selected for them.
class KIFilterManager
{
public:
    using FiltersChanged = std::function<void(qint64 projectId)>;

    virtual ~KIFilterManager() = default;

    virtual QVariantMap filters(qint64 projectId) = 0;
    // Returns the description that a program has stored last, or else this program's own.
    virtual QVariantMap globalFilters(qint64 projectId) = 0;
    // Returns the key under which the selection for a description is stored.
    virtual QString filtersHash(const QVariantMap& filters) = 0;
    // Sets the function that is called when a project's description has changed and been stored. Each project
    // has one.
    virtual void registerFiltersChanged(qint64 projectId, const FiltersChanged& callback) = 0;
    virtual void notifyFiltersChanged(qint64 projectId) = 0;
    // Reads the IDs of the selected modules. Returns false if no selection is stored.
    virtual bool loadIds(qint64 projectId, QStringList* ids) = 0;
    virtual void clearAllCaches() = 0;
    virtual void removeCacheIds(qint64 projectId) = 0;
};
