#include "services/security/sandbox/KHandleSandboxCfgsUpdate.h"

#include "services/remoteconfig/KTesselData.h"
#include "services/remoteconfig/RemoteRules.h"
#include "services/security/sandbox/SandboxCache.h"

namespace corvane {

void KHandleSandboxCfgsUpdate::onTqlDataChange(qint64, qint64 item)
{
    const auto module = item == SandboxItem ? firstRemoteModule(SandboxItem) : nullptr;
    const SandboxConfig kept = module ? readSandboxCache() : SandboxConfig();
    if (!module || kept.pinned)
        return;
    const SandboxConfig changed = withRemoteConfig(kept, *module);
    if (!(changed == kept))
        writeSandboxCache(changed);
}

} // namespace corvane

#include "moc_KHandleSandboxCfgsUpdate.cpp"
