#pragma once

#include "platform/Export.h"
#include "plugins/instance/KPlugin.h"

#include <memory>

namespace corvane {
class KThreadPool;
}

// The threads on which plug-ins are checked, unpacked and loaded: a pool for what people wait for and one for
// the rest. The plug-in manager owns it; any thread may ask for a pool.
class CORVANE_EXPORT KPluginThreadPoolMgr : public QObject
{
public:
    explicit KPluginThreadPoolMgr(QObject* parent = nullptr);
    ~KPluginThreadPoolMgr() override;

    // Null for a mode that there is no pool for.
    corvane::KThreadPool* getThreadPool(KPlugin::LoadMode mode);
    // Drops what has not begun and waits for the rest.
    void term();

private:
    struct Private;
    const std::unique_ptr<Private> d;
};
