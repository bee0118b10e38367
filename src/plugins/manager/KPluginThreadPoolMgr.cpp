#include "plugins/manager/KPluginThreadPoolMgr.h"

#include "plugins/instance/PluginSettings.h"
#include "runtime/KxLoggerLite.h"
#include "runtime/threads/KThreadPool.h"

#include <QThread>

#include <map>
#include <mutex>
#include <vector>

namespace {

int waitMilliseconds()
{
    static const int milliseconds = [] {
        const int value = pluginSettings().value("threadPoolWaitMsec", 1000).toInt();
        return value < 1 ? 1000 : value;
    }();
    return milliseconds;
}

} // namespace

struct KPluginThreadPoolMgr::Private
{
    std::mutex mutex;
    // The pools have no parent because the first caller may be on another thread.
    std::map<KPlugin::LoadMode, std::unique_ptr<corvane::KThreadPool>> pools;
};

KPluginThreadPoolMgr::KPluginThreadPoolMgr(QObject* parent)
    : QObject(parent)
    , d(std::make_unique<Private>())
{
    d->pools[KPlugin::Load_Auto];
    d->pools[KPlugin::Load_Manual];
}

KPluginThreadPoolMgr::~KPluginThreadPoolMgr() = default;

corvane::KThreadPool* KPluginThreadPoolMgr::getThreadPool(KPlugin::LoadMode mode)
{
    const std::lock_guard lock(d->mutex);
    const auto found = d->pools.find(mode);
    if (found == d->pools.end())
        return nullptr;
    if (!found->second) {
        KxLoggerLite::writeWarning("kpluginmgr",
                                   QString("KPluginThreadPoolMgr::getThreadPool mode:%1,waitMsec:%2")
                                       .arg(mode)
                                       .arg(waitMilliseconds()));
        found->second = std::make_unique<corvane::KThreadPool>(
            QThread::idealThreadCount(), 1, QString("kpluginmgr_%1").arg(mode), waitMilliseconds());
        found->second->moveToThread(thread());
    }
    return found->second.get();
}

void KPluginThreadPoolMgr::term()
{
    // The lock isn't held while waiting, because running tasks may ask for a pool.
    std::vector<corvane::KThreadPool*> pools;
    {
        const std::lock_guard lock(d->mutex);
        for (const auto& [mode, pool] : d->pools) {
            if (pool)
                pools.push_back(pool.get());
        }
    }
    for (corvane::KThreadPool* const pool : pools)
        pool->waitForDone();
}
