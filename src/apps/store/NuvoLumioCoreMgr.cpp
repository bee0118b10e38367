#include "apps/store/NuvoLumioCoreMgr.h"

#include "apps/store/KLumioCoreInterface.h"
#include "platform/PerApplication.h"
#include "plugins/manager/KPluginManager.h"

namespace lumio {

NuvoLumioCoreMgr* NuvoLumioCoreMgr::Instance()
{
    auto* const manager = perApplication<NuvoLumioCoreMgr>();
    return manager && !manager->m_isQuitting ? manager : nullptr;
}

KLumioCoreInterface* NuvoLumioCoreMgr::GetLumioCore()
{
    NuvoLumioCoreMgr* const manager = Instance();
    return manager ? manager->getLumioCoreImpl() : nullptr;
}

NuvoLumioCoreMgr::NuvoLumioCoreMgr(QObject* parent)
    : QObject(parent)
{
    connect(qApp, &QCoreApplication::aboutToQuit, this, &NuvoLumioCoreMgr::onAboutToQuit);
}

KLumioCoreInterface* NuvoLumioCoreMgr::getLumioCoreImpl()
{
    if (!m_core && !m_isQuitting && KPluginManager::getInstance())
        m_core = KPluginManager::getPluginInstanceObject("vek_liteLumiocoreImpl");
    auto* const core = dynamic_cast<KLumioCoreInterface*>(m_core.data());
    if (!core)
        m_core = nullptr;
    return core;
}

void NuvoLumioCoreMgr::openLumioResourceShop(QVariantMap& parameters)
{
    if (KLumioCoreInterface* const core = getLumioCoreImpl())
        core->openResourceShop(parameters);
}

void NuvoLumioCoreMgr::onAboutToQuit()
{
    m_isQuitting = true;
}

void NuvoLumioCoreMgr::notifyLumioCoreInit()
{
    m_isCoreReady = true;
    Q_EMIT sigLumioCoreInited();
}

void NuvoLumioCoreMgr::notifyTqlInit()
{
    m_isConfigurationReady = true;
    Q_EMIT sigTqlInitFinished();
}

} // namespace lumio

#include "moc_NuvoLumioCoreMgr.cpp"
