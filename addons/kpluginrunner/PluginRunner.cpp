#include "PluginRunner.h"

#include "RunningPlugin.h"
#include "plugins/instance/KPlugin.h"
#include "plugins/manager/KPluginManager.h"

namespace {

constexpr char Name[] = "kpluginrunner";

} // namespace

PluginRunner::PluginRunner(KPluginManager* manager)
    : QObject(manager)
    , m_manager(manager)
{
    manager->setRunnerManager(this);
    KPluginManager::registerPluginInstanceObject(Name, this);
}

PluginRunner::~PluginRunner()
{
    KPluginManager::unRegisterPluginInstanceObject(Name);
}

bool PluginRunner::runPlugin(KPlugin* plugin)
{
    auto running = std::make_unique<RunningPlugin>(plugin);
    const bool isStarted = running->start();
    if (isStarted) {
        RunningPlugin* const runner = running.release();
        plugin->setRunner(runner);
        // Connected after the plug-in's library, which gets the signal first and can store its data.
        connect(plugin, &KPlugin::beforeQuit, runner, [plugin, runner] {
            plugin->setRunner(nullptr);
            delete runner;
        });
    }
    // Started later, after the caller has learnt that the plug-in was accepted.
    QMetaObject::invokeMethod(
        plugin, [=] { plugin->onRunPluginFinished(isStarted ? KPlugin::Run_Succeed : KPlugin::Run_Failed); },
        Qt::QueuedConnection);
    return true;
}

void PluginRunner::run(const QString& name, const QString&, const QString&, const QString&)
{
    m_manager->runPlugin(name, {});
}

// Creates the runner when the library is loaded, which has no other purpose.
static const bool isThere = [] {
    KPluginManager* const manager = KPluginManager::getInstance();
    return manager && new PluginRunner(manager);
}();

#include "moc_PluginRunner.cpp"
