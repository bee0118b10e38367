#include "desktop/OnlineFileTypes.h"

#include "core/FileKinds.h"
#include "core/KCoreApplication.h"
#include "desktop/KOnlineFileConfigMgr.h"

namespace corvane {

void registerOnlineFileTypes()
{
    setOnlineFileTypes([](const QString& suffix) {
        KCoreApplication* const suite = application();
        KOnlineFileConfigMgr* const manager = suite ? suite->onlineFileConfigMgr() : nullptr;
        return manager && manager->IsSupportConfig(suffix);
    });
}

} // namespace corvane
