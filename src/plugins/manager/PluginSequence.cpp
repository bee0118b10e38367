#include "plugins/manager/PluginSequence.h"

#include "platform/krt/pluginconfig.h"
#include "plugins/manager/KPluginManager.h"

#include <QPointer>

PluginSequence::PluginSequence(QObject* parent, const QString& name, const QString& library, uint source)
    : QObject(parent)
    , files(name, library)
    , callSource(source)
{}

KPlugin::State PluginSequence::load(uint options, uint loadMode)
{
    m_options = options;
    m_loadMode = loadMode;
    KPluginManager* const manager = KPluginManager::getInstance();
    const QPointer<PluginSequence> guard(this);
    const bool isReady =
        manager && (canFindPlugin(*manager, files.name()) || (manager->loaded() && files.isInstalled()));
    if (isReady) {
        onPluginManagerLoaded();
    } else if (manager && !manager->isForbidden() && !(options & KPlugin::Option_OnlyLocal)) {
        state = KPlugin::Loading;
        connect(manager, &KPluginManager::loadFinished, this, &PluginSequence::onPluginManagerLoaded,
                Qt::UniqueConnection);
    } else {
        end(KPlugin::Invalid);
    }
    return guard ? state : KPlugin::Invalid;
}

KPlugin* PluginSequence::find(const QString& name) const
{
    return findPlugin(name);
}

void PluginSequence::cancelTarget()
{
    KPlugin* const plugin = find(files.name());
    if (plugin && plugin->state() == KPlugin::Loading)
        plugin->cancel();
}

void PluginSequence::onPluginManagerLoaded()
{
    if (KPluginManager* const manager = KPluginManager::getInstance())
        manager->disconnect(this);
    state = KPlugin::Loading;
    m_index = 0;
    findDependencies();
    loadNext();
}

void PluginSequence::loadNext()
{
    for (; m_index < dependencies.size(); ++m_index) {
        const QString name = dependencies[m_index];
        KPlugin* const plugin = find(name);
        if (!plugin) {
            log(DependencyUnknown, name);
            QString& folder = dependencyFolders[name];
            if (folder.isEmpty())
                folder = krt::pluginconfig::getPluginPath(name);
            if (!folder.isEmpty())
                continue;
            log(DependencyFailed, name);
            return end(KPlugin::Invalid);
        }
        if (plugin->state() == KPlugin::Loaded) {
            log(DependencySkipped, name);
        } else {
            log(DependencyStarts, name);
            const KPlugin::State outcome = loadPlugin(plugin, dependencyReason(), true);
            if (outcome == KPlugin::Loading)
                return;
            log(outcome == KPlugin::Loaded ? DependencyLoaded : DependencyFailed, name);
            if (outcome != KPlugin::Loaded)
                return end(KPlugin::Invalid);
        }
        dependencyFolders[name] = plugin->localPath();
    }
    loadTarget();
}

void PluginSequence::loadTarget()
{
    const QString name = files.name();
    log(TargetStarts, name);
    if (!mayLoadTarget())
        return;
    KPlugin* const plugin = find(name);
    if (!plugin) {
        log(TargetUnknown, name);
        return end(files.isInstalled() ? KPlugin::Loaded : KPlugin::Invalid);
    }
    const KPlugin::State outcome =
        plugin->state() == KPlugin::Loaded ? KPlugin::Loaded : loadPlugin(plugin, targetReason(), false);
    if (outcome != KPlugin::Loading)
        end(outcome);
}

KPlugin::State PluginSequence::loadPlugin(KPlugin* plugin, uint reason, bool isDependency)
{
    if (marksQueries())
        plugin->setProp("dependQuery", isDependency);
    plugin->setLoadScene(callSource, reason);
    plugin->disconnect(this);
    const KPlugin::State outcome = plugin->load(m_options, m_loadMode);
    if (outcome != KPlugin::Loading)
        return outcome;
    connect(plugin, &KPlugin::loadSuccess, this, [=] { onEnded(plugin, KPlugin::Loaded); });
    connect(plugin, &KPlugin::loadFailed, this, [=] { onEnded(plugin, KPlugin::Invalid); });
    connect(plugin, &KPlugin::loadCanceled, this, [=] { onEnded(plugin, KPlugin::Uninit); });
    connect(plugin, &KPlugin::loadProgress, this, &PluginSequence::onProgress);
    return outcome;
}

void PluginSequence::onEnded(KPlugin* plugin, KPlugin::State outcome)
{
    plugin->disconnect(this);
    const bool isTarget = m_index == dependencies.size();
    if (outcome == KPlugin::Uninit)
        return onCanceled(isTarget);
    if (isTarget)
        return end(outcome);
    log(outcome == KPlugin::Loaded ? DependencyLoaded : DependencyFailed, dependencies[m_index]);
    if (outcome != KPlugin::Loaded)
        return end(outcome);
    dependencyFolders[dependencies[m_index]] = plugin->localPath();
    ++m_index;
    loadNext();
}

void PluginSequence::onProgress(qint64 total, qint64 received)
{
    if (total > 0)
        Q_EMIT progress((double(qBound(qint64(0), received, total)) / total + m_index) /
                        (dependencies.size() + 1));
}

void PluginSequence::end(KPlugin::State outcome)
{
    state = outcome == KPlugin::Loaded ? KPlugin::Loaded : KPlugin::Invalid;
    log(state == KPlugin::Loaded ? TargetLoaded : TargetFailed, files.name());
    if (state != KPlugin::Loaded) {
        Q_EMIT failed();
        return;
    }
    if (const KPlugin* const plugin = find(files.name()))
        files.setFolder(plugin->localPath());
    Q_EMIT succeeded();
}

uint PluginSequence::targetReason() const
{
    if (downloadReason != ReasonUnset)
        return downloadReason;
    if (callSource == KPlugin::Call_Appframework && m_loadMode == KPlugin::Load_Manual)
        return KPlugin::UserClick;
    return m_loadMode ? KPlugin::CustomOnDemand : KPlugin::CustomAcceptControl;
}

uint PluginSequence::dependencyReason() const
{
    return targetReason();
}

#include "moc_PluginSequence.cpp"
