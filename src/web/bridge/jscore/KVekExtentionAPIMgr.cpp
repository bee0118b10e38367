#include "web/bridge/jscore/KVekExtentionAPIMgr.h"

#include "web/bridge/jscore/KExtensionJsApiMgr.h"

KVekExtentionAPIMgr& KVekExtentionAPIMgr::getInstance()
{
    static KVekExtentionAPIMgr instance;
    return instance;
}

HRESULT KVekExtentionAPIMgr::GetCreateFunc(const JSContextEnv& caller, quint32 id, JSApiFunc& create)
{
    const Entry* const entry = find(caller, id);
    if (!entry)
        return S_OK;
    if (!KExtensionJsApiMgr::getInstance().allowsExtention(entry->name)) {
        KExtensionJsApiMgr::writeError(
            "KVekExtentionAPIMgr::GetCreateFunc",
            QString("Extention.%1 is not allow, use VekExtension plz!").arg(entry->name));
        return E_FAIL;
    }
    create = entry->create;
    return S_OK;
}
