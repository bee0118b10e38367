#include "plugins/manager/KPluginUpgradeManager.h"

#include "plugins/manager/IKPluginMgr.h"

KPluginUpgradeManager::KPluginUpgradeManager(IKPluginMgr* manager)
    : QObject(manager)
    , m_manager(manager)
{
    connect(manager, &IKPluginMgr::reloadFinished, this, &KPluginUpgradeManager::reloadFinished);
    connect(manager, &IKPluginMgr::upgradePluginFinished, this,
            &KPluginUpgradeManager::upgradePluginFinished);
}

void KPluginUpgradeManager::reload()
{
    m_manager->reload();
}

KPlugin* KPluginUpgradeManager::getUpgradedPlugin(const QString& name)
{
    return m_manager->getUpgradedPlugin(name);
}

#include "moc_KPluginUpgradeManager.cpp"
