/*
 * Keeps the parameters of created transfers under rising IDs until a task takes them. One mutex
 * guards both the map and the counter.
 */
#include "platform/download/KDownloadMgr.h"

#include <map>
#include <mutex>

struct KDownloadMgr::Private
{
    std::mutex mutex;
    std::map<TASKID, KDownloadParams> created;
    TASKID lastId = 0;
};

KDownloadMgr* KDownloadMgr::defaultInstance()
{
    // Never destroyed, because other objects may use it until the process has ended.
    static auto* const manager = new KDownloadMgr;
    return manager;
}

KDownloadMgr::KDownloadMgr()
    : d(std::make_unique<Private>())
{}

KDownloadMgr::~KDownloadMgr() = default;

TASKID KDownloadMgr::createTask(const KDownloadParams& params)
{
    const std::lock_guard lock(d->mutex);
    // The counter is raised first, so IDs start at 1.
    d->created.emplace(++d->lastId, params);
    return d->lastId;
}

KDownloadParams KDownloadMgr::take(TASKID id, bool* isKnown)
{
    const std::lock_guard lock(d->mutex);
    // Removes the entry, so an ID can be taken only once. A second call sets `isKnown` to false
    // and returns default parameters.
    const auto found = d->created.extract(id);
    *isKnown = !found.empty();
    return *isKnown ? found.mapped() : KDownloadParams();
}
