#include "plugins/manager/KPluginLoader.h"

#include "plugins/instance/PluginLog.h"
#include "plugins/manager/KPluginManager.h"
#include "plugins/manager/PluginSequence.h"
#include "runtime/KxLoggerLite.h"

namespace {

void logStep(const char* function, const QString& message)
{
    logPlugin(QString("[KPluginLoader::%1]: %2").arg(function, message));
}

// Writes to the log if the user's settings enable it.
void logConfigured(const char* function, const QString& message)
{
    if (isPluginLogEnabled())
        KxLoggerLite::writeInfo("kpluginmgr",
                                QString("function: KPluginLoader::%1, info: %2").arg(function, message));
}

} // namespace

class LoaderSequence : public PluginSequence
{
public:
    using PluginSequence::PluginSequence;

protected:
    void onCanceled(bool) override
    {
        state = KPlugin::Invalid;
        log(TargetCanceled, files.name());
        Q_EMIT canceled();
    }

    void log(Step step, const QString& name) override
    {
        switch (step) {
        case DependencyStarts:
            return KxLoggerLite::writeInfo(
                "kappmgr", QString("[KPluginLoader::loadDependPlugin] pluginName: %1 ,dependPluginSize:%2")
                               .arg(files.name())
                               .arg(dependencies.size()));
        case DependencyFailed:
            return KxLoggerLite::writeInfo("KPluginLoader", "onDependPluginLoadFailed " + name);
        case TargetStarts:
            return logStep("loadTargetPlugin", "m_pluginName:" + name);
        case TargetUnknown:
            return logStep("loadTargetPlugin", "plugin is null,m_pluginName:" + name);
        case TargetLoaded:
            return KxLoggerLite::writeInfo(
                "kappmgr", QString("[KPluginLoader::onTargetPluginLoadSuccess] Target plugin load "
                                   "succ. pluginName: %1")
                               .arg(name));
        case TargetFailed:
            return KxLoggerLite::writeInfo("KPluginLoader", "onTargetPluginLoadFailed " + name);
        case TargetCanceled:
            return KxLoggerLite::writeInfo("KPluginLoader", "onLoadCanceled " + name);
        case DependencySkipped:
        case DependencyLoaded:
        case DependencyUnknown:
            return;
        }
    }
};

KPluginLoader::KPluginLoader(QObject* parent, const QString& pluginName, const QString& pluginDll)
    : QObject(parent)
    , d(new LoaderSequence(this, pluginName, pluginDll, KPlugin::Call_Pluginloader))
{
    connect(d, &PluginSequence::succeeded, this, &KPluginLoader::pluginLoadSuccess);
    connect(d, &PluginSequence::failed, this, &KPluginLoader::pluginLoadFailed);
    connect(d, &PluginSequence::canceled, this, &KPluginLoader::pluginLoadCancel);
    connect(d, &PluginSequence::progress, this, &KPluginLoader::loadProgress);
}

KPluginLoader::~KPluginLoader() = default;

void KPluginLoader::load(KPluginLoader::LoadMode mode)
{
    logStep("load", QString("m_pluginName:%1,loadMode:%2").arg(d->files.name()).arg(mode));
    d->load(KPlugin::Option_Default, mode == IgnoreFlowControl ? KPlugin::Load_Manual : KPlugin::Load_Auto);
}

void KPluginLoader::cancel()
{
    d->cancelTarget();
}

bool KPluginLoader::isLoaded() const
{
    return d->state == KPlugin::Loaded;
}

bool KPluginLoader::isLoading() const
{
    return d->state == KPlugin::Loading;
}

void KPluginLoader::setDependPlugin(const QStringList& plugins)
{
    QStringList names = plugins;
    names.removeAll(QString());
    if (names.isEmpty())
        KxLoggerLite::writeInfo("kpluginmgr", "KPluginLoader::setDependPlugin dependPlugin is empty,name:" +
                                                  d->files.name());
    else
        d->dependencies = names;
}

void KPluginLoader::setPluginDll(const QString& dll)
{
    if (d->files.setLibrary(dll) == PluginFiles::Configured)
        logConfigured("setPluginDll", QString("kpluginconfig::hasPlugin,m_pluginName:%1,m_pluginFullPath:%2")
                                          .arg(d->files.name(), d->files.libraryPath()));
}

void KPluginLoader::setCallSource(uint callSource, uint downloadReason)
{
    d->callSource = callSource;
    d->downloadReason = downloadReason;
}

bool KPluginLoader::checkIsCanLoadInLocal()
{
    logStep("checkIsCanLoadInLocal", "m_pluginName:" + d->files.name());
    const PluginFiles::Place place = d->files.findUsable(d->callSource);
    if (place == PluginFiles::Configured)
        logConfigured("checkIsCanLoadInLocal",
                      QString("kpluginconfig::hasPlugin,m_pluginName:%1,m_pluginFullPath:%2")
                          .arg(d->files.name(), d->files.libraryPath()));
    if (place != PluginFiles::Nowhere && d->dependencies.isEmpty())
        d->state = KPlugin::Loaded;
    return place != PluginFiles::Nowhere;
}

bool KPluginLoader::checkPluginIsInLocal()
{
    logStep("checkPluginIsInLocal", "m_pluginName:" + d->files.name());
    const PluginFiles::Place place = d->files.findFolder(d->callSource);
    if (place == PluginFiles::Configured)
        logConfigured("checkPluginIsInLocal",
                      QString("kpluginconfig::hasPlugin,m_pluginName:%1,m_pluginDirPath:%2")
                          .arg(d->files.name(), d->files.folder()));
    return place != PluginFiles::Nowhere;
}

bool KPluginLoader::isPluginConfiged()
{
    const QString name = d->files.name();
    for (const QString& dependency : qAsConst(d->dependencies)) {
        if (PluginFiles::isDependencyConfigured(dependency, d->dependencyFolders))
            continue;
        KxLoggerLite::writeWarning(
            "kappmgr", QString("[KPluginLoader::isPluginConfiged] Dependent plugin not available. "
                               "pluginName: %1, dependPluginName: %2")
                           .arg(name, dependency));
        return false;
    }
    const PluginFiles::Place place = d->files.findConfigured();
    if (place == PluginFiles::Configured)
        logConfigured("isPluginConfiged", "kpluginconfig::isPluginConfiged,m_pluginName:" + name);
    else if (place == PluginFiles::Nowhere)
        KxLoggerLite::writeInfo(
            "kappmgr", QString("[KPluginLoader::isPluginConfiged] Target plugin not available. pluginName: "
                               "%1, pluginDll: %2")
                           .arg(name, d->files.library()));
    return place != PluginFiles::Nowhere;
}

QString KPluginLoader::getAvailablePluginPath()
{
    if (d->files.findAvailable() == PluginFiles::Configured)
        logConfigured("getAvailablePluginPath",
                      QString("kpluginconfig::hasPlugin,m_pluginName:%1,m_pluginDirPath:%2")
                          .arg(d->files.name(), d->files.folder()));
    return d->files.folder();
}

QMap<QString, QString> KPluginLoader::dependPluginsDirPath() const
{
    return d->dependencyFolders;
}

QString KPluginLoader::pluginDll() const
{
    return d->files.library();
}

QString KPluginLoader::pluginFullPath() const
{
    return d->files.libraryPath();
}

QString KPluginLoader::pluginDirPath() const
{
    return d->files.folder();
}

#include "moc_KPluginLoader.cpp"
