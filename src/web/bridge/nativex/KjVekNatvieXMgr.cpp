#include "web/bridge/nativex/KjVekNatvieXMgr.h"

#include "web/bridge/nativex/KjIpcNativeXObjectBridge.h"
#include "web/bridge/nativex/KjNativeXObjectBridge.h"
#include "web/bridge/nativex/NativeXLibrary.h"
#include "web/bridge/nativex/NativeXProxy.h"
#include "web/engine/JSCoreHost.h"
#include "web/engine/host/IMAVJSCore.h"

KjVekNatvieXMgr& KjVekNatvieXMgr::Instance()
{
    static KjVekNatvieXMgr manager;
    return manager;
}

INativeIntf* KjVekNatvieXMgr::CreateNativeX(const QString& path)
{
    return loadNativeXLibrary(path);
}

HRESULT KjVekNatvieXMgr::CreateObject(const JSContextEnv& caller, IVEKJSObject* object, KJSVariant* result)
{
    IMAVJSCore* const core = corvane::GetMAVJSCore();
    if (!core) {
        object->Release();
        return E_FAIL;
    }
    const qint64 key = object->GetTypeKey();
    const auto [type, isNew] = m_types.try_emplace(key);
    if (isNew)
        object->DefineType(type->second);
    auto bridge = kbase::create<KjNativeXObjectBridge>(type->second, classIdOf(key));
    return core->BindObject(caller, bridge.detach(), reinterpret_cast<qint64>(object), result);
}

HRESULT KjVekNatvieXMgr::CreateIpcObject(const JSContextEnv& caller, qint64 object, KJSVariant* result)
{
    IMAVJSCore* const core = corvane::GetMAVJSCore();
    const qint64 key = core ? NativeXProxy::Instance().GetObjectType(object) : 0;
    if (key == 0) {
        NativeXProxy::Instance().ReleaseObject(object, 0);
        return E_FAIL;
    }
    auto bridge = kbase::create<KjIpcNativeXObjectBridge>(key, classIdOf(key));
    return core->BindObject(caller, bridge.detach(), object, result);
}

qint32 KjVekNatvieXMgr::classIdOf(qint64 typeKey)
{
    const auto [id, isNew] = m_classIds.try_emplace(typeKey, 0);
    if (isNew)
        id->second = corvane::GetMAVJSCore()->AllocClassId();
    return id->second;
}
