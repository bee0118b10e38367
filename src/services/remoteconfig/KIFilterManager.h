#pragma once

#include <QStringList>
#include <QVariantMap>

#include <functional>

// Describes this machine, product and user to the remote configuration, and knows the modules that were
// chosen for them.
class KIFilterManager
{
public:
    using FiltersChanged = std::function<void(qint64 projectId)>;

    virtual ~KIFilterManager() = default;

    virtual QVariantMap filters(qint64 projectId) = 0;
    // As the program that was last to describe them has put it; else as this one does.
    virtual QVariantMap globalFilters(qint64 projectId) = 0;
    // Names the choice that was made for this description.
    virtual QString filtersHash(const QVariantMap& filters) = 0;
    // One function a project, called when its description has changed and is stored.
    virtual void registerFiltersChanged(qint64 projectId, const FiltersChanged& callback) = 0;
    virtual void notifyFiltersChanged(qint64 projectId) = 0;
    // False when no choice is known.
    virtual bool loadIds(qint64 projectId, QStringList* ids) = 0;
    virtual void clearAllCaches() = 0;
    virtual void removeCacheIds(qint64 projectId) = 0;
};
