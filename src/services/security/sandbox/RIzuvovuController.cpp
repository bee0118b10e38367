#include "services/security/sandbox/RIzuvovuController.h"

#include "core/AddOnFunction.h"
#include "core/KLibraries.h"
#include "core/UsageEvents.h"
#include "platform/krt/kcmc.h"
#include "platform/krt/krt.h"
#include "platform/krt/onlineparams.h"
#include "platform/krt/pluginconfig.h"
#include "services/remoteconfig/KTessel.h"
#include "services/security/sandbox/KHandleSandboxCfgsUpdate.h"
#include "services/security/sandbox/SandboxBroker.h"
#include "services/security/sandbox/SandboxCache.h"

#include <QCoreApplication>
#include <QLibrary>
#include <QPointer>

namespace corvane {

namespace {

constexpr int LongestEnd = 200; // in milliseconds

// Returns the configuration that this process starts with.
SandboxConfig configurationOfThisStart()
{
    const SandboxConfig kept = readSandboxCache();
    if (!krt::kcmc::support("SandboxCfgLoadFromOem"))
        return kept;
    SandboxConfig configuration = readOemSandboxConfig();
    if (kept.pinned)
        configuration.enable = kept.enable;
    return configuration;
}

class RIzuvovuController final : public IRIzuvovuController
{
public:
    bool exec(const QString& productId, const QString& appName) override;
    void enableBroker() override;
    void shutdown() override;
    void updateSwitch() override;
    void disableBroker() override;

private:
    // The add-on's object. The library is never unloaded, because its functions are called from everywhere.
    ISandboxManager* m_manager = nullptr;
    std::shared_ptr<SandboxBroker> m_broker;
    bool m_isOver = false;
    QPointer<KHandleSandboxCfgsUpdate> m_updates;
};

bool RIzuvovuController::exec(const QString&, const QString& appName)
{
    if (!krt::kcmc::support("Sandbox"))
        return false;
    const SandboxConfig configuration = configurationOfThisStart();
    if (!configuration.enable || !configuration.appList.contains(appName))
        return false;
    if (m_manager)
        return true;
    const QString folder = krt::pluginconfig::getPluginPath("rizuvovu", appName);
    const auto library = KLibraries::holdFile(folder + '/' + krt::getLibFileName("rizuvovu"));
    if (!library)
        return false;
    const auto install = corvane::functionOf<decltype(&Exec)>(library, "Exec");
    const auto manager = corvane::functionOf<decltype(&GetSandboxManager)>(library, "GetSandboxManager");
    const SandboxExecArgs arguments = buildExecArgs(configuration, appName);
    if (install && manager && install(&arguments))
        m_manager = manager();
    return m_manager;
}

void RIzuvovuController::enableBroker()
{
    if (!m_manager || m_broker || m_isOver)
        return;
    postUsageEvent("rizuvovu_enable", {{QString(), QString()}});
    m_broker = std::make_shared<SandboxBroker>(*m_manager);
    if (!m_broker->start())
        m_broker.reset();
}

void RIzuvovuController::disableBroker()
{
    if (!m_broker)
        return;
    m_isOver = true;
    m_broker->stop(LongestEnd);
    m_broker.reset();
}

void RIzuvovuController::shutdown()
{
    if (!m_manager || !m_broker)
        return;
    disableBroker();
    if (!m_manager->destructionOk())
        postUsageEvent("rizuvovu_hook", {{"destruction_judgment", "1"}}, KDcOneUserIn100);
}

void RIzuvovuController::updateSwitch()
{
    const SandboxConfig kept = readSandboxCache();
    if (kept.pinned)
        return;
    if (krt::kcmc::support("Onlineparams")) {
        const auto changed = withOnlineParameters(kept, [](const char* key) {
            QVariant value;
            return krt::onlineparams::getParam_extra("sandbox_config", key, value) ? value : QVariant();
        });
        if (changed)
            writeSandboxCache(*changed);
        return;
    }
    delete m_updates;
    m_updates = new KHandleSandboxCfgsUpdate(QCoreApplication::instance());
    if (KTessel* const tessel = KTessel::getInstance())
        tessel->addWatch(KHandleSandboxCfgsUpdate::SandboxItem, m_updates,
                         SLOT(onTqlDataChange(qint64, qint64)));
}

} // namespace

IRIzuvovuController* GetSandboxController()
{
    static RIzuvovuController controller;
    return &controller;
}

} // namespace corvane
