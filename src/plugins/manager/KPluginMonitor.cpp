#include "plugins/manager/KPluginMonitor.h"

#include "plugins/manager/KPluginManager.h"
#include "plugins/manager/PluginFiles.h"
#include "runtime/KxLoggerLite.h"

#include <QTimer>

KPluginMonitor::KPluginMonitor(QObject* parent, KPluginManager* manager, const QString& pluginName)
    : QObject(parent)
    , m_manager(manager)
    , m_pluginName(pluginName)
{}

void KPluginMonitor::loadOnceListed(QObject* parent, const QString& pluginName)
{
    KPluginManager* const manager = KPluginManager::getInstance();
    if (!manager)
        return;
    auto* const monitor = new KPluginMonitor(parent, manager, pluginName);
    monitor->setLoadMode(KPlugin::Load_Manual);
    monitor->setDeleteOnFinished(true);
    monitor->execute(false);
}

void KPluginMonitor::setLoadMode(uint mode)
{
    m_loadMode = mode;
}

void KPluginMonitor::setDeleteOnFinished(bool on)
{
    if (on)
        connect(this, &KPluginMonitor::loadFinished, this, &QObject::deleteLater, Qt::UniqueConnection);
    else
        disconnect(this, &KPluginMonitor::loadFinished, this, &QObject::deleteLater);
}

void KPluginMonitor::execute(bool onlyLocal)
{
    m_isOnlyLocal = onlyLocal;
    if (m_manager && !m_manager->isForbidden() && !canFindPlugin(*m_manager, m_pluginName))
        connect(m_manager, &KPluginManager::loadFinished, this, &KPluginMonitor::onPluginMgrLoaded,
                Qt::UniqueConnection);
    else
        QTimer::singleShot(0, this, &KPluginMonitor::onPluginMgrLoaded);
}

KPlugin* KPluginMonitor::getPlugin() const
{
    return m_manager && canFindPlugin(*m_manager, m_pluginName) ? m_manager->getPlugin(m_pluginName)
                                                                : nullptr;
}

void KPluginMonitor::onPluginMgrLoaded()
{
    if (m_manager)
        m_manager->disconnect(this);
    KPlugin* const plugin = m_manager ? m_manager->getPlugin(m_pluginName) : nullptr;
    if (!plugin) {
        KxLoggerLite::writeInfo(
            "kcefpluginstate", QString("onPluginMgrLoaded send plugin %1 load failed, because getPlugin NULL")
                                   .arg(m_pluginName));
        return onPluginLoadFailed();
    }
    plugin->setLoadScene(KPlugin::Call_Pluginmonitor,
                         m_loadMode ? KPlugin::CustomOnDemand : KPlugin::CustomAcceptControl);
    plugin->disconnect(this);
    const KPlugin::State state =
        plugin->load(m_isOnlyLocal ? KPlugin::Option_OnlyLocal : KPlugin::Option_Default, m_loadMode);
    connect(plugin, &KPlugin::loadSuccess, this, &KPluginMonitor::onPluginLoadSuccess);
    connect(plugin, &KPlugin::loadFailed, this, &KPluginMonitor::onPluginLoadFailed);
    connect(plugin, &KPlugin::loadCanceled, this, &KPluginMonitor::onPluginLoadFailed);
    connect(plugin, &KPlugin::loadProgress, this, &KPluginMonitor::loadProgress);
    if (state == KPlugin::Loaded)
        onPluginLoadSuccess();
    else if (state != KPlugin::Loading)
        onPluginLoadFailed();
}

void KPluginMonitor::onPluginLoadSuccess()
{
    KxLoggerLite::writeInfo("kcefpluginstate", "KPluginMonitor::onPluginLoadSuccess " + m_pluginName);
    if (const KPlugin* const plugin = getPlugin())
        m_pluginPath = plugin->localPath();
    Q_EMIT loadFinished(true);
}

void KPluginMonitor::onPluginLoadFailed()
{
    KxLoggerLite::writeInfo("kcefpluginstate", "KPluginMonitor::onPluginLoadFailed " + m_pluginName);
    Q_EMIT loadFinished(false);
}

#include "moc_KPluginMonitor.cpp"
