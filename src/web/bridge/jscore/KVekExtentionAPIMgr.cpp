/*
 * Serves objects whose creating function is known at registration or is fetched from a plug-in
 * later. While the instance exists, KPluginApiMgr registers objects through the callback set in
 * the constructor. GetCreateFunc() checks permission, fetches a missing function and keeps it for
 * the next page.
 */
#include "web/bridge/jscore/KVekExtentionAPIMgr.h"

#include "plugins/services/KPluginApiMgr.h"
#include "web/bridge/jscore/KExtensionJsApiMgr.h"

KVekExtentionAPIMgr::KVekExtentionAPIMgr()
{
    KPluginApiMgr::setRegistration(
        [this](const QString& name, JSApiFunc create) { AddObject(name, create); });
}

// A static application object is deleted later, and still registers namespaces.
KVekExtentionAPIMgr::~KVekExtentionAPIMgr()
{
    KPluginApiMgr::setRegistration(nullptr);
}

KVekExtentionAPIMgr& KVekExtentionAPIMgr::getInstance()
{
    static KVekExtentionAPIMgr instance;
    return instance;
}

HRESULT KVekExtentionAPIMgr::InitProxyFn(KPluginApiMgr* plugins)
{
    m_plugins = plugins;
    return S_OK;
}

HRESULT KVekExtentionAPIMgr::AddDelayObject(const QString& name)
{
    // The null function marks the entry as one that GetCreateFunc() must complete.
    return AddObject(name, nullptr);
}

HRESULT KVekExtentionAPIMgr::GetCreateFunc(const JSContextEnv& caller, quint32 id, JSApiFunc& create)
{
    const Entry* const entry = find(caller, id);
    if (!entry)
        return S_OK;
    // Copied because createJsObjectProxy() can lead to the entry's removal, which would leave the
    // pointer dangling.
    const QString name = entry->name;
    JSApiFunc known = entry->create;
    if (!KExtensionJsApiMgr::getInstance().allowsExtention(name)) {
        KExtensionJsApiMgr::writeError("KVekExtentionAPIMgr::GetCreateFunc",
                                       QString("Extention.%1 is not allow, use VekExtension plz!").arg(name));
        return E_FAIL;
    }
    // Falls back to the current manager also when the one that was set has been deleted.
    KPluginApiMgr* const plugins = m_plugins ? m_plugins.data() : KPluginApiMgr::current();
    if (!known && plugins && plugins->createJsObjectProxy(name, known)) {
        // The plug-in can have registered and removed objects in this time.
        if (Entry* const same = find(caller, id))
            same->create = known;
    }
    // Can still be null if no manager supplies the function.
    create = known;
    return S_OK;
}
