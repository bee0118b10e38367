#include "web/bridge/nativex/KJObjWebPlugin_NativeX.h"

#include "web/bridge/jscore/KJCStaticExtendJsObj.h"
#include "web/bridge/nativex/CreateNativeXObject.h"
#include "web/engine/KJSVariant.h"
#include "web/engine/host/IJSPropertyList.h"

HRESULT KJObjWebPlugin_NativeX::describe(const JSContextEnv&, qint64, IJSPropertyList* members)
{
    if (IJSMember* const member = members->AddMember("CreateObject", IJSPropertyList::Method, 0)) {
        member->AddParameter(VT_BSTR);
        member->SetResultType(VT_UNKNOWN);
    }
    return S_OK;
}

HRESULT KJObjWebPlugin_NativeX::invoke(const JSContextEnv& caller, qint64, qint32,
                                       const JSApiArguments& arguments, KJSVariant* result, KJSVariant* error)
{
    if (arguments.count == 0)
        return S_OK;
    const QString name = fromBSTR(arguments.values[0].toBSTR());
    return CreateNativeXObject(name, caller, *result, *error);
}

HRESULT createNativeXWebPlugin(KJSVariant& result, void*)
{
    IMAVJSCore* const core = corvane::GetMAVJSCore();
    if (!core)
        return E_FAIL;
    const auto object = kbase::create<KJCStaticExtendJsObj<KJObjWebPlugin_NativeX>>();
    object->SetHostValue(1);
    return core->BindObject({}, kbase::xo_comptr<IJSExtentionObject>(object).detach(), 0, &result);
}
