#include "web/engine/addresses/KJSLocalUrlConfigMgr.h"

#include "runtime/KxLoggerLite.h"
#include "web/engine/addresses/ResourceHeaders.h"

KJSLocalUrlConfigMgr& KJSLocalUrlConfigMgr::instance()
{
    static KJSLocalUrlConfigMgr instance;
    return instance;
}

void KJSLocalUrlConfigMgr::setPluginResourcePath(const QString& pluginName, const QString& folder)
{
    logResource(KxLoggerLite::Info(), L"LocalUrlConfigMgr", "KJSLocalUrlConfigMgr::setPluginResourcePath",
                "Set plugin resource path.", {{"pluginName", pluginName}, {"path", folder}});
    const QWriteLocker lock(&m_lock);
    m_folders[pluginName] = folder;
}

QString KJSLocalUrlConfigMgr::pluginResourcePath(const QString& pluginName) const
{
    const QReadLocker lock(&m_lock);
    return m_folders.value(pluginName);
}

IKJSLocalUrlConfigMgr* corvane::GetLocalUrlConfigMgr()
{
    return &KJSLocalUrlConfigMgr::instance();
}
