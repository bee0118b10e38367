#include "AccountDialogs.h"

#include "services/account/AccountClient.h"
#include "web/bridge/jscore/KJCStaticExtendJsObj.h"
#include "web/engine/KJSVariant.h"
#include "web/engine/host/IJSPropertyList.h"

namespace {

enum Member { IsLogined };

struct PageAccount
{
    static HRESULT describe(const JSContextEnv&, qint64, IJSPropertyList* members)
    {
        if (IJSMember* const member =
                members->AddMember("IsLogined", IJSPropertyList::ReadOnlyProperty, IsLogined))
            member->SetResultType(VT_BOOL);
        return S_OK;
    }
    static HRESULT getProperty(const JSContextEnv&, qint64, qint32 id, KJSVariant* result)
    {
        if (id != IsLogined)
            return E_INVALIDARG;
        result->setBool(corvane::currentAccount() ? VARIANT_TRUE : VARIANT_FALSE);
        return S_OK;
    }
    static HRESULT putProperty(const JSContextEnv&, qint64, qint32, const KJSVariant&)
    {
        return E_INVALIDARG;
    }
    static HRESULT invoke(const JSContextEnv&, qint64, qint32, const JSApiArguments&, KJSVariant*,
                          KJSVariant*)
    {
        return E_INVALIDARG;
    }
};

} // namespace

qint32 accountdialogs::corvane_createScriptObject(KJSVariant& result, void*)
{
    result = jsValue<IUnknown*>(VT_UNKNOWN, &VARIANT::object,
                                kbase::create<KJCStaticExtendJsObj<PageAccount>>().detach());
    return S_OK;
}
