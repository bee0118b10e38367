#include "web/bridge/jscore/ObjectNamespace.h"

#include "web/bridge/jscore/KExtensionJsApiMgr.h"
#include "web/bridge/jscore/KVekExtentionMgrImpl.h"

// Succeeds even if there is no object, so that the page's script continues.
HRESULT ObjectNamespace::GetProperty(const JSContextEnv& caller, qint32 id, KJSVariant* result)
{
    const JSApiFunc create = result ? findCreator(caller, id) : nullptr;
    if (create)
        create(*result, nullptr);
    return S_OK;
}

HRESULT RegisteredNamespace::Describe(const JSContextEnv& caller, IJSPropertyList* members)
{
    return m_manager.GetProperties(caller, members);
}

JSApiFunc RegisteredNamespace::findCreator(const JSContextEnv& caller, qint32 id)
{
    JSApiFunc create = nullptr;
    m_manager.GetCreateFunc(caller, quint32(id), create);
    return create;
}

HRESULT ExtensionNamespace::Describe(const JSContextEnv& caller, IJSPropertyList* members)
{
    return KExtensionJsApiMgr::getInstance().getProperties(m_extension, caller, members) ? 0 : 1;
}

JSApiFunc ExtensionNamespace::findCreator(const JSContextEnv& caller, qint32 id)
{
    JSApiFunc create = nullptr;
    KExtensionJsApiMgr::getInstance().getCreateFunc(m_extension, caller, id, create);
    return create;
}
