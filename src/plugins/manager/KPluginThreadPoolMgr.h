#pragma once

#include "platform/Export.h"
#include "plugins/instance/KPlugin.h"

#include <memory>

namespace corvane {
class KThreadPool;
}

// The thread pools in which plug-ins are checked, unpacked and loaded: one for plug-ins that the user waits
// for and one for the others. Owned by the plug-in manager. getThreadPool() is thread-safe.
class CORVANE_EXPORT KPluginThreadPoolMgr : public QObject
{
public:
    explicit KPluginThreadPoolMgr(QObject* parent = nullptr);
    ~KPluginThreadPoolMgr() override;

    // Returns null if there is no pool for the mode.
    corvane::KThreadPool* getThreadPool(KPlugin::LoadMode mode);
    // Drops pending tasks and waits for the running ones.
    void term();

private:
    struct Private;
    const std::unique_ptr<Private> d;
};
