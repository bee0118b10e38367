#include "plugins/manager/KPluginDependLoader.h"

#include "plugins/manager/KPluginManager.h"
#include "plugins/manager/KPluginUpgradeManager.h"
#include "plugins/manager/PluginSequence.h"
#include "runtime/FunctionLog.h"

namespace {

const FunctionLog loaderLog("KPluginDependLoader", "KPluginDependLoaderPrivate::");

} // namespace

class KPluginDependLoaderPrivate : public PluginSequence
{
public:
    KPluginDependLoaderPrivate(QObject* parent, const QString& name)
        : PluginSequence(parent, name, QString(), KPlugin::Call_Dependloader)
    {}

    KPlugin::State start(uint options, uint loadMode)
    {
        m_isCanceled = false;
        return load(options, loadMode);
    }

    void cancel()
    {
        if (!find(files.name()))
            return;
        loaderLog.info("cancel", QString("cancel origin plugin: %1 download task.").arg(files.name()));
        m_isCanceled = true;
        cancelTarget();
    }

    // Called when the owner is deleted. The current load continues.
    void release()
    {
        if (state != KPlugin::Loading || m_isCanceled)
            return deleteLater();
        connect(this, &PluginSequence::succeeded, this, &QObject::deleteLater);
        connect(this, &PluginSequence::failed, this, &QObject::deleteLater);
        if (!parent())
            setParent(KPluginManager::getInstance());
    }

protected:
    // Also finds plug-ins that were published while the program runs.
    KPlugin* find(const QString& name) const override
    {
        if (KPlugin* const plugin = PluginSequence::find(name))
            return plugin;
        const KPluginManager* const manager = KPluginManager::getInstance();
        KPluginUpgradeManager* const upgrades = manager ? manager->getPluginUpgradeManager() : nullptr;
        return upgrades ? upgrades->getUpgradedPlugin(name) : nullptr;
    }

    void findDependencies() override
    {
        if (!dependencies.isEmpty())
            return;
        QStringList visited;
        addWithDependencies(files.name(), visited, dependencies);
        dependencies.removeAll(files.name());
        if (!dependencies.isEmpty())
            loaderLog.info("ensureWaitResourcePluginList",
                           QString("The depends download list is %1 ").arg(dependencies.join(';')));
    }

    bool mayLoadTarget() override
    {
        if (m_isCanceled)
            loaderLog.warning("toLoadOriginPlugin", "origin plugin download is canceled.");
        return !m_isCanceled;
    }

    uint dependencyReason() const override { return KPlugin::PluginDepends; }
    bool marksQueries() const override { return true; }

    void onCanceled(bool isTarget) override
    {
        if (!isTarget || !m_isCanceled)
            end(KPlugin::Invalid);
    }

    void log(Step step, const QString& name) override
    {
        const KPlugin* const plugin = find(name);
        const QString full = name + '_' + (plugin ? plugin->getProp("version").toString() : QString());
        constexpr char Dependencies[] = "toLoadDependPlugin";
        switch (step) {
        case DependencyStarts:
            loaderLog.info(Dependencies,
                           QString("curr depend plugin: %1, need to wait for the resource").arg(name));
            return loaderLog.info(Dependencies, "start download depend plugin: " + full);
        case DependencySkipped:
            return loaderLog.warning(Dependencies,
                                     QString("skip download, depend plugin: %1 is Loaded").arg(name));
        case DependencyUnknown:
            return loaderLog.warning(Dependencies, name + " depend plugin object is null");
        case DependencyLoaded:
            return loaderLog.warning("onLoadDependPluginSuccess",
                                     QString("The depend plugin: %1 download success").arg(name));
        case DependencyFailed:
            return loaderLog.warning("onLoadDependPluginFaild",
                                     QString("The depend plugin: %1 download failed").arg(name));
        case TargetStarts:
            return loaderLog.info("toLoadOriginPlugin",
                                  QString("origin plugin: %1 start download").arg(full));
        case TargetUnknown:
            return loaderLog.warning("onPluginManagerLoaded", name + " origin plugin object is null");
        case TargetLoaded:
            return loaderLog.info("onLoadOriginPluginSuccess",
                                  QString("origin plugin: %1 load succeed").arg(full));
        case TargetFailed:
        case TargetCanceled:
            return loaderLog.info("onLoadOriginPluginFaild",
                                  QString("origin plugin: %1 load failed").arg(full));
        }
    }

private:
    // Adds a plug-in after its dependencies. If plug-ins depend on each other, the circle is broken.
    void addWithDependencies(const QString& name, QStringList& visited, QStringList& ordered) const
    {
        const KPlugin* const plugin = find(name);
        if (!plugin)
            return loaderLog.warning("parseAllDependPlugins", name + " plugin object is null");
        visited << name;
        for (const QString& needed : plugin->getWaitResourcePluginList()) {
            if (!visited.contains(needed))
                addWithDependencies(needed, visited, ordered);
        }
        ordered << name;
    }

    bool m_isCanceled = false;
};

KPluginDependLoader::KPluginDependLoader(QObject* parent, const QString& originPluginName)
    : QObject(parent)
    , d(new KPluginDependLoaderPrivate(parent, originPluginName))
{
    connect(d, &PluginSequence::succeeded, this, &KPluginDependLoader::dependLoadSuccess);
    connect(d, &PluginSequence::failed, this, &KPluginDependLoader::dependLoadFailed);
    connect(d, &PluginSequence::progress, this, &KPluginDependLoader::dependLoadProgress);
}

KPluginDependLoader::~KPluginDependLoader()
{
    if (d)
        d->release();
}

KPlugin::State KPluginDependLoader::loadByAcceptFlowControl(KPlugin::LoadOption option)
{
    return d->start(option, KPlugin::Load_Auto);
}

KPlugin::State KPluginDependLoader::loadByIgnoreFlowControl(KPlugin::LoadOption option)
{
    return d->start(option, KPlugin::Load_Manual);
}

void KPluginDependLoader::cancel()
{
    d->cancel();
}

bool KPluginDependLoader::isLoaded() const
{
    return d->state == KPlugin::Loaded;
}

bool KPluginDependLoader::isLoading() const
{
    return d->state == KPlugin::Loading;
}

void KPluginDependLoader::setCallSource(KPlugin::CallSource source, KPlugin::DownloadReason reason)
{
    d->callSource = source;
    d->downloadReason = reason == KPlugin::UnknowReason ? PluginSequence::ReasonUnset : uint(reason);
}

void KPluginDependLoader::setOriginPluginDllName(const QString& name)
{
    if (d->files.setLibrary(name) == PluginFiles::Configured)
        loaderLog.info("setOriginPluginDllName",
                       QString("kpluginconfig::hasPlugin, m_pluginName: %1, m_pluginFullPath: %2")
                           .arg(d->files.name(), d->files.libraryPath()));
}

bool KPluginDependLoader::checkIsCanLoadInLocal()
{
    const PluginFiles::Place place = d->files.findUsable(d->callSource);
    if (place == PluginFiles::Configured)
        loaderLog.info("canLoadInLocal",
                       QString("kpluginconfig::hasPlugin, m_pluginName: %1, m_pluginFullPath: %2")
                           .arg(d->files.name(), d->files.libraryPath()));
    if (place != PluginFiles::Nowhere && d->dependencies.isEmpty())
        d->state = KPlugin::Loaded;
    return place != PluginFiles::Nowhere;
}

bool KPluginDependLoader::checkPluginIsInLocal()
{
    const PluginFiles::Place place = d->files.findFolder(d->callSource);
    if (place == PluginFiles::Configured)
        loaderLog.info("checkPluginIsInLocal",
                       QString("kpluginconfig::hasPlugin, m_pluginName: %1, m_originPluginDirPath: %2")
                           .arg(d->files.name(), d->files.folder()));
    return place != PluginFiles::Nowhere;
}

bool KPluginDependLoader::isPluginConfiged()
{
    constexpr char Function[] = "isPluginConfiged";
    const QString name = d->files.name();
    for (const QString& dependency : qAsConst(d->dependencies)) {
        if (PluginFiles::isDependencyConfigured(dependency, d->dependencyFolders))
            continue;
        loaderLog.warning(
            Function, QString("Dependent plugin not available. originPluginName: %1, dependPluginName: %2")
                          .arg(name, dependency));
        return false;
    }
    const PluginFiles::Place place = d->files.findConfigured();
    if (place == PluginFiles::Configured)
        loaderLog.info(Function, "kpluginconfig::isPluginConfiged, pluginName: " + name);
    else if (place == PluginFiles::Nowhere)
        loaderLog.warning(Function,
                          QString("originPlugin is not available. originPluginName: %1, originPluginDll: %2")
                              .arg(name, d->files.library()));
    return place != PluginFiles::Nowhere;
}

QStringList KPluginDependLoader::getDependPluginList() const
{
    return d->dependencies;
}

QMap<QString, QString> KPluginDependLoader::getDependPluginsDirPathMap() const
{
    return d->dependencyFolders;
}

QString KPluginDependLoader::getOriginPluginDirPath() const
{
    return d->files.folder();
}

QString KPluginDependLoader::getOriginPluginDllName() const
{
    return d->files.library();
}

QString KPluginDependLoader::getOriginPluginFullPath() const
{
    return d->files.libraryPath();
}

#include "moc_KPluginDependLoader.cpp"
