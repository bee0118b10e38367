#include "plugins/manager/PluginLibraries.h"

#include "core/KLibraries.h"
#include "core/PluginFinder.h"
#include "platform/krt/krt.h"
#include "plugins/instance/KPlugin.h"
#include "plugins/manager/KPluginManager.h"
#include "plugins/manager/kpluginconfig.h"
#include "runtime/KxLoggerLite.h"

#include <QCoreApplication>
#include <QDir>
#include <QFileInfo>
#include <QThread>

namespace {

constexpr char LogTag[] = "klibraries";

// Finds a library in a plug-in's folder. Other users may be able to write there, so the library must be
// verified.
bool findIn(const QString& folder, const QString& name, QString& fullPath)
{
    for (const QString& file : {name, name + ".so", krt::getLibFileName(name)}) {
        const QString path = QDir(folder).absoluteFilePath(file);
        if (!QFileInfo(path).isFile())
            continue;
        if (KLibraries::isAllowed(path)) {
            fullPath = path;
            return true;
        }
        KxLoggerLite::writeInfo(LogTag,
                                QString("the plug-in's library has no valid signature: %1.").arg(path));
        return false;
    }
    KxLoggerLite::writeInfo(LogTag, QString("the plug-in's folder has no library named %1.").arg(name));
    return false;
}

bool findConfigured(const QString& name, const QString& file, QString& fullPath)
{
    QString folder;
    if (!kpluginconfig::hasPlugin(name, folder, QString())) {
        KxLoggerLite::writeInfo(LogTag, QString("krt has no plugin: %1.").arg(name));
        return false;
    }
    return findIn(folder, file, fullPath);
}

// Returns null on other threads than the GUI thread, which plug-ins belong to.
KPluginManager* managerHere()
{
    return qApp && QThread::currentThread() == qApp->thread() ? KPluginManager::getInstance() : nullptr;
}

KPlugin* pluginHere(const QString& name)
{
    const KPluginManager* const manager = managerHere();
    return manager && !name.isEmpty() ? manager->getPlugin(name) : nullptr;
}

KPlugin::State loadHere(KPlugin* plugin)
{
    plugin->setLoadScene(KPlugin::Call_Libraries, KPlugin::CustomAcceptControl);
    return plugin->load(KPlugin::Option_OnlyLocal, KPlugin::Load_Auto);
}

class ManagedPlugins : public corvane::PluginFinder
{
public:
    QString folder(const QString& name) const override;
    bool findLibrary(const QString& name, const QString& fileName, QString& fullPath) const override;
    bool areListed() const override;
    bool whenListed(QObject* context, const std::function<void()>& function) const override;
    bool isLoaded(const QString& name) const override;
    QString version(const QString& name) const override;
    QString load(const QString& name, QObject* context, const std::function<void()>& loaded) const override;
    bool download(const QString& name, QObject* context, const std::function<void(qint64, qint64)>& progress,
                  const std::function<void(bool)>& ended) const override;
    QObject* object(const QString& name) const override;
    void run(const QString& name, const QVariantMap& parameters) const override;
};

QString ManagedPlugins::folder(const QString& name) const
{
    QString folder;
    if (kpluginconfig::hasPlugin(name, folder, QString()))
        return folder;
    const KPlugin* const plugin = pluginHere(name);
    return plugin ? plugin->localPath() : QString();
}

bool ManagedPlugins::findLibrary(const QString& name, const QString& fileName, QString& fullPath) const
{
    if (name.isEmpty())
        return false;
    const QString file = fileName.isEmpty() ? name : QFileInfo(fileName).baseName();
    const KPluginManager* const manager = managerHere();
    if (!manager || (!manager->loaded() && !manager->isSetupPlgLoadFinished()))
        return findConfigured(name, file, fullPath);

    KPlugin* const plugin = manager->getPlugin(name);
    if (!plugin) {
        KxLoggerLite::writeInfo(LogTag, QString("pluginMgr can not get plugin: %1.").arg(name));
        // Only the lists of the installation may have been read so far.
        return !manager->loaded() && findConfigured(name, file, fullPath);
    }
    const KPlugin::State state = loadHere(plugin);
    KxLoggerLite::writeInfo(LogTag, QString("plugin %1 Load_OnlyLocal State %2").arg(name).arg(int(state)));
    if (state == KPlugin::Loaded)
        return findIn(plugin->localPath(), file, fullPath);
    if (state == KPlugin::Loading && findConfigured(name, file, fullPath))
        return true;
    KxLoggerLite::writeInfo(LogTag, QString("plugin not loaded: %1.").arg(name));
    if (plugin->getProp("hasHistoryVersion").toBool())
        plugin->load(KPlugin::Option_Default, KPlugin::Load_Auto);
    return false;
}

bool ManagedPlugins::areListed() const
{
    const KPluginManager* const manager = managerHere();
    return manager && manager->loaded();
}

bool ManagedPlugins::whenListed(QObject* context, const std::function<void()>& function) const
{
    const KPluginManager* const manager = managerHere();
    if (!manager || manager->isForbidden())
        return false;
    if (manager->isLoadFinished()) {
        function();
        return true;
    }
    auto* const waiting = new QObject(context);
    QObject::connect(manager, &KPluginManager::loadFinished, waiting, [manager, waiting, function] {
        manager->disconnect(waiting);
        waiting->deleteLater();
        function();
    });
    return true;
}

bool ManagedPlugins::isLoaded(const QString& name) const
{
    const KPlugin* const plugin = areListed() ? pluginHere(name) : nullptr;
    return plugin && plugin->state() == KPlugin::Loaded;
}

QString ManagedPlugins::version(const QString& name) const
{
    const KPluginManager* const manager = managerHere();
    const KPlugin* const plugin = manager && manager->isLoadFinished() ? pluginHere(name) : nullptr;
    return plugin ? plugin->getProp("version").toString() : QString();
}

QString ManagedPlugins::load(const QString& name, QObject* context, const std::function<void()>& loaded) const
{
    KPlugin* const plugin = pluginHere(name);
    if (!plugin)
        return {};
    if (plugin->load(KPlugin::Option_OnlyLocal, KPlugin::Load_Auto) == KPlugin::Loaded)
        return plugin->localPath();
    const KPlugin::State state = plugin->load(KPlugin::Option_Default, KPlugin::Load_Auto);
    if (state == KPlugin::Loading && loaded) {
        auto* const waiting = new QObject(context);
        QObject::connect(
            plugin, &KPlugin::loadSuccess, waiting,
            [waiting, loaded] {
                waiting->deleteLater();
                loaded();
            },
            Qt::QueuedConnection);
        for (const auto end : {&KPlugin::loadFailed, &KPlugin::loadCanceled})
            QObject::connect(plugin, end, waiting, &QObject::deleteLater);
    }
    return state == KPlugin::Loaded ? plugin->localPath() : QString();
}

// Everything is reported by the event loop, because the plug-in may be loaded or fail before load() returns.
bool ManagedPlugins::download(const QString& name, QObject* context,
                              const std::function<void(qint64, qint64)>& progress,
                              const std::function<void(bool)>& ended) const
{
    KPlugin* const plugin = areListed() ? pluginHere(name) : nullptr;
    if (!plugin)
        return false;
    auto* const waiting = new QObject(context);
    const auto end = [waiting, ended](bool isLoaded) {
        waiting->deleteLater();
        ended(isLoaded);
    };
    QObject::connect(plugin, &KPlugin::loadProgress, waiting, progress, Qt::QueuedConnection);
    QObject::connect(
        plugin, &KPlugin::loadSuccess, waiting, [end] { end(true); }, Qt::QueuedConnection);
    for (const auto failure : {&KPlugin::loadFailed, &KPlugin::loadCanceled})
        QObject::connect(
            plugin, failure, waiting, [end] { end(false); }, Qt::QueuedConnection);
    const KPlugin::State state = plugin->load(KPlugin::Option_Default, KPlugin::Load_Manual);
    if (state == KPlugin::Loaded || state == KPlugin::Invalid)
        QMetaObject::invokeMethod(
            waiting, [end, state] { end(state == KPlugin::Loaded); }, Qt::QueuedConnection);
    return true;
}

QObject* ManagedPlugins::object(const QString& name) const
{
    return KPluginManager::getPluginInstanceObject(name);
}

void ManagedPlugins::run(const QString& name, const QVariantMap& parameters) const
{
    KPluginManager* const manager = managerHere();
    KPlugin* const plugin = pluginHere(name);
    if (manager && !plugin && !manager->isLoadFinished())
        whenListed(manager, [=] { run(name, parameters); });
    if (!plugin || manager->runPlugin(name, parameters) != KPlugin::Run_Running ||
        plugin->runContext() == parameters)
        return;
    // The plug-in is being started with other parameters and can't be called again until it has started.
    auto* const waiting = new QObject(plugin);
    QObject::connect(plugin, &KPlugin::runFinish, waiting, [=] {
        waiting->deleteLater();
        run(name, parameters);
    });
}

} // namespace

void registerPluginFinder()
{
    static const auto* const plugins = new ManagedPlugins;
    corvane::setPluginFinder(plugins);
}
