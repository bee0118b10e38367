#include "ScriptObject.h"

#include "AccountSdk.h"

#include "web/engine/JSCoreHost.h"
#include "web/engine/KJSVariant.h"
#include "web/engine/host/IJSPropertyList.h"
#include "web/engine/host/IMAVJSCore.h"

namespace {

enum Member { IsLogined };

} // namespace

HRESULT ScriptObject::QueryInterface(const GUID& identifier, void** object)
{
    return kbase::queryInterface<IJSExtentionObject>(this, identifier, object);
}

qint32 ScriptObject::GetClassId()
{
    static qint32 id = -1;
    IMAVJSCore* const core = id < 0 ? corvane::GetMAVJSCore() : nullptr;
    if (core)
        id = core->AllocClassId();
    return id < 0 ? E_FAIL : id;
}

HRESULT ScriptObject::GetMembers(const JSContextEnv&, IJSPropertyList* members)
{
    if (IJSMember* const member =
            members->AddMember("IsLogined", IJSPropertyList::ReadOnlyProperty, IsLogined))
        member->SetResultType(VT_BOOL);
    return S_OK;
}

HRESULT ScriptObject::GetProperty(const JSContextEnv&, qint32 id, KJSVariant* result)
{
    if (id != IsLogined)
        return E_INVALIDARG;
    const bool isLogined = !AccountSdk::instance().currentAccount().userId.isEmpty();
    result->setBool(isLogined ? VARIANT_TRUE : VARIANT_FALSE);
    return S_OK;
}

HRESULT ScriptObject::PutProperty(const JSContextEnv&, qint32, const KJSVariant&)
{
    return E_INVALIDARG;
}

HRESULT ScriptObject::Invoke(const JSContextEnv&, qint32, const JSApiArguments&, KJSVariant*, KJSVariant*)
{
    return E_INVALIDARG;
}

HRESULT createScriptObject(KJSVariant& result, void*)
{
    result.Clear();
    result.type = VT_UNKNOWN;
    result.object = kbase::create<ScriptObject>().detach();
    return S_OK;
}
