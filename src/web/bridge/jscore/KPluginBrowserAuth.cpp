/*
 * Connects a browser with the permissions of the plug-in whose pages it shows. ensureAuthorizer()
 * comes first and fills the state that checkBrowserUrl() passes on; before that, checks run with
 * empty permissions and an empty path.
 */
#include "web/bridge/jscore/KPluginBrowserAuth.h"

#include "plugins/instance/KPlugin.h"
#include "plugins/manager/KPluginManager.h"
#include "web/bridge/jscore/KWebPluginJSApiAuthorizer.h"
#include "web/engine/JSCoreHost.h"
#include "web/engine/host/IMAVJSCore.h"

KPluginBrowserAuth::KPluginBrowserAuth() = default;
KPluginBrowserAuth::~KPluginBrowserAuth() = default;

void KPluginBrowserAuth::ensureAuthorizer(const QString& pluginName)
{
    const KPluginManager* const manager = KPluginManager::getInstance();
    if (!m_authInfo.isEmpty() || pluginName.isEmpty() || !manager)
        return;
    m_plugin = manager->getPlugin(pluginName);
    IMAVJSCore* const core = corvane::GetMAVJSCore();
    IKJSApiAuthorizer* const known = core ? core->GetAuthorizer(pluginName) : nullptr;
    // An authorizer of another class can't supply permissions. It stays registered and m_authInfo
    // stays empty, so a later call looks again.
    if (const auto* const authorizer = dynamic_cast<KWebPluginJSApiAuthorizer*>(known))
        m_authInfo = authorizer->authInfo();
    else if (!known)
        KWebPluginAuthorizerTool::registerPluginAuthorizerToMAVJSCore(pluginName, m_authInfo);
}

bool KPluginBrowserAuth::checkBrowserUrl(const QString& url, int browserId, qint64 frameId) const
{
    // The QPointer is null once the plug-in is deleted.
    return KWebPluginAuthorizerTool::doCheckBrowserUrl(m_plugin ? m_plugin->localPath() : QString(),
                                                       m_authInfo, url, browserId, frameId);
}
