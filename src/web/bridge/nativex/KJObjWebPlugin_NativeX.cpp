#include "web/bridge/nativex/KJObjWebPlugin_NativeX.h"

#include "web/bridge/dispatch/PageTrust.h"
#include "web/bridge/jscore/KJCStaticExtendJsObj.h"
#include "web/bridge/nativex/CreateNativeXObject.h"
#include "web/engine/KJSVariant.h"
#include "web/engine/host/IJSPropertyList.h"

#include <QPointer>
#include <QUrl>

namespace {

// Returns whether the calling page may use native libraries. They can do anything, so pages of other sites
// need a permission.
bool mayCreate(const JSContextEnv& caller)
{
    // Only the program itself calls without a browser.
    if (caller.browserId == JSContextEnv().browserId)
        return true;
    IMAVJSCore* const core = corvane::GetMAVJSCore();
    IJSBrowserInfo* const browser = core ? core->GetBrowserInfo(caller.browserId) : nullptr;
    if (!browser)
        return false;
    if (corvane::isTrustedPage(corvane::pageOf(browser)))
        return true;
    QueryAuthInfo question;
    static_cast<JSContextEnv&>(question) = caller;
    question.scopes = JSScope_NativeLibrary;
    question.apiName = "Extention.VekNativeX.CreateObject";
    // The view can show another page after the user has answered.
    const QPointer<QObject> page = core->GetPage(caller);
    return core->IsAuthorized(question) && page;
}

} // namespace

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
    if (!mayCreate(caller)) {
        error->setString("This page may not use Extention.VekNativeX.CreateObject");
        return E_FAIL;
    }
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
