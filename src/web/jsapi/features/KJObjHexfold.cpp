#include "web/jsapi/features/KJObjHexfold.h"

#include "web/bridge/jscore/KJCExtendJsEventObj.h"
#include "web/engine/KJSVariant.h"
#include "web/engine/host/IJSPropertyList.h"
#include "web/jsapi/features/KHexfoldJsApiHandle.h"

namespace {

struct Method
{
    const char* name;
    KHexfoldJsApiHandle::Function function;
    const char* firstParameter;
    const char* secondParameter; // null if there is only one parameter
};

using Handle = KHexfoldJsApiHandle;

constexpr Method Methods[] = {
    {"addWatch", &Handle::addWatch, "addWatch projectid or childid", "function address for reviece data"},
    {"getData", &Handle::getData, "", nullptr},
    {"getMostApplicableDataUnderModuleGroup", &Handle::getMostApplicableDataUnderModuleGroup, "", nullptr},
    {"getHexfoldConfig", &Handle::getHexfoldConfig, "", nullptr},
    {"subscribeMostApplicableDataUnderModuleGroup", &Handle::subscribeMostApplicableDataUnderModuleGroup,
     "subscribe a moudle group", "function address for reviecing data"},
    {"translateContext", &Handle::translateContext, "", nullptr},
    {"i18nFieldName", &Handle::i18nFieldName, "", nullptr},
};

} // namespace

HRESULT KJObjHexfold::describe(const JSContextEnv&, qint64, IJSPropertyList* members)
{
    qint32 id = 0;
    for (const Method& method : Methods) {
        IJSMember* const member =
            members->AddMember(method.name, IJSPropertyList::Method, id++, JSScope_Storage);
        if (!member)
            continue;
        member->AddParameter(VT_VARIANT, method.firstParameter);
        if (method.secondParameter)
            member->AddParameter(VT_VARIANT, method.secondParameter);
    }
    return S_OK;
}

HRESULT KJObjHexfold::invoke(const JSContextEnv& caller, qint64, qint32 id, const JSApiArguments& arguments,
                             KJSVariant* result, KJSVariant* error)
{
    if (id < 0 || id >= qint32(std::size(Methods)))
        return E_INVALIDARG;
    return (KHexfoldJsApiHandle::instance().*Methods[id].function)(caller, arguments, *result, *error);
}

HRESULT createHexfold(KJSVariant& result, void*)
{
    IMAVJSCore* const core = corvane::GetMAVJSCore();
    if (!core)
        return E_FAIL;
    const auto object = kbase::create<KJCExtendJsEventObj<KJObjHexfold>>();
    return core->BindObject({}, kbase::xo_comptr<IJSExtentionObject>(object).detach(), 0, &result);
}
