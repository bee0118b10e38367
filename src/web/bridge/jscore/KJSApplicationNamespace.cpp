/*
 * Describes the members of the namespace to the JavaScript core and carries out reads and calls of
 * them. Describe() gives each member an ID from MemberId, and GetProperty() and Invoke() choose by
 * the same ID. Members that are objects are created anew at each read: bindObject() wraps a struct
 * of static functions and lets the core bind it to a number. Invoke() hands each call to a helper,
 * and calls that can't be carried out mostly just leave the result as it was.
 */
#include "web/bridge/jscore/KJSApplicationNamespace.h"

#include "web/bridge/jscore/DialogCalls.h"
#include "web/bridge/jscore/JSEnv.h"
#include "web/bridge/jscore/JSValueSlot.h"
#include "web/bridge/jscore/KJCStaticExtendJsObj.h"
#include "web/bridge/jscore/KJSBrowserWindow.h"
#include "web/bridge/values/KCefViewDefaultBrowserGroup.h"
#include "web/bridge/values/KJSApiUtil.h"
#include "web/bridge/values/PluginStorage.h"
#include "web/engine/host/IJSApiBrowsersGroup.h"
#include "web/engine/host/IJSONValue.h"
#include "web/engine/host/IJSPropertyList.h"

#include <QJsonDocument>
#include <QJsonObject>

namespace {

// These values link Describe() with GetProperty() and Invoke(), so a new member needs an entry
// here, a description there and a branch in one of the other two.
enum MemberId : qint32 {
    WebJS2Variant,
    Arg2Json,
    Env,
    ShowDialog,
    ShowDialogEx,
    PluginStorageObject,
    BrowserWindow,
    GetBrowserWindow
};

// The object "PluginStorage".
struct JSPluginStorage
{
    static HRESULT describe(const JSContextEnv&, qint64, IJSPropertyList* members)
    {
        return PluginStorage::describe(members);
    }
    static HRESULT getProperty(const JSContextEnv& caller, qint64, qint32 id, KJSVariant* result)
    {
        return PluginStorage::get(caller, id, result);
    }
    // A write from the page succeeds and changes nothing.
    static HRESULT putProperty(const JSContextEnv&, qint64, qint32, const KJSVariant&) { return S_OK; }
    static HRESULT invoke(const JSContextEnv& caller, qint64, qint32 id, const JSApiArguments& arguments,
                          KJSVariant* result, KJSVariant*)
    {
        return PluginStorage::invoke(caller, id, arguments, result);
    }
};

// False also for a browser that belongs to no group. Describe() then leaves out "PluginStorage".
bool hasStorage(const JSContextEnv& caller)
{
    IJSApiBrowsersGroup* group = corvane::browsersGroupOf(caller.browserId);
    return group && group->GetStorage();
}

// Kind supplies the static functions, and bindValue is the number that they get as their qint64
// argument, such as a browser's ID for KJSBrowserWindow. detach() gives up the reference held
// here, so the new object isn't released when the temporary pointer ends. Without a core, no
// object is created and the result is E_FAIL.
template<typename Kind>
HRESULT bindObject(const JSContextEnv& caller, KJSVariant* result, qint64 bindValue = 0)
{
    IMAVJSCore* core = corvane::GetMAVJSCore();
    return core ? core->BindObject(caller, kbase::create<KJCStaticExtendJsObj<Kind>>().detach(), bindValue,
                                   result)
                : E_FAIL;
}

// Turns a browser object that the page holds into the window object of that browser. The ID comes
// from the value bound to the argument, not from the caller, so the window can be another one than
// the page's own. An argument without IJSExtentionObject sets the error text.
void findWindow(const JSContextEnv& caller, const JSApiArguments& arguments, KJSVariant* result,
                KJSVariant* error)
{
    const kbase::xo_comptr<IUnknown> object = arguments.count ? arguments.values[0].toUnknown() : nullptr;
    if (const auto browser = object.query<IJSExtentionObject>())
        bindObject<KJSBrowserWindow>(caller, result, browser->GetBindValue());
    else
        error->setString("invalide Argument!");
}

// Passes the second argument to the native code that owns the slot named by the first. The page
// gets true only if the slot was found. With too few arguments, a token that isn't a number or an
// unknown token, the result stays untouched.
void giveToNative(const JSApiArguments& arguments, KJSVariant* result)
{
    if (arguments.count < 2)
        return;
    // ChangeType() converts the variant in place, so it works on a copy and the page's argument
    // keeps its type.
    KJSVariant token(arguments.values[0]);
    JSValueSlot* slot = token.ChangeType(VT_I8) == S_OK ? JSValueSlot::find(token.int64) : nullptr;
    if (!slot)
        return;
    slot->take(arguments.values[1]);
    result->setBool(VARIANT_TRUE);
}

// Accepts only text that holds a JSON object: {"a":1} gives an object with the member a, while
// [1,2] leaves the result untouched. So does malformed text, because fromJson() then returns a
// null document.
void parseJson(const JSApiArguments& arguments, KJSVariant* result)
{
    if (arguments.count == 0 || arguments.values[0].type != VT_BSTR)
        return;
    const QJsonDocument json = QJsonDocument::fromJson(fromBSTR(arguments.values[0].string).toUtf8());
    if (!json.isObject())
        return;
    IJSONValue* object = nullptr;
    KJSApiUtil::variantMapToV8JsonValue(json.object().toVariantMap(), &object);
    *result = jsValue<IUnknown*>(VT_UNKNOWN, &VARIANT::object, object);
}

} // namespace

HRESULT KJSApplicationNamespace::Describe(const JSContextEnv& caller, IJSPropertyList* members)
{
    // AddMember() can return null, so both helpers add details only to a member that they got.
    const auto addFunction = [&](const char* name, MemberId id) {
        // The one parameter takes all remaining arguments, so a page can pass any number of them.
        // That is why giveToNative() and parseJson() check the count themselves.
        if (IJSMember* function = members->AddMember(name, IJSPropertyList::Method, id))
            function->AddParameter(VT_VARIANT, {}, IJSMember::TakesAllRemaining);
    };
    const auto addObject = [&](const char* name, MemberId id, const char* className) {
        if (IJSMember* object = members->AddMember(name, IJSPropertyList::ReadOnlyProperty, id))
            object->SetResultClass(className);
    };
    addFunction("WebJS2Variant", WebJS2Variant);
    addFunction("Arg2Json", Arg2Json);
    addObject("Env", Env, "JSEnv");
    DialogCalls::describe(DialogCalls::ShowDialog, ShowDialog, members);
    DialogCalls::describe(DialogCalls::ShowDialogEx, ShowDialogEx, members);
    if (hasStorage(caller))
        addObject("PluginStorage", PluginStorageObject, "JSPluginStorage");
    addObject("BrowserWindow", BrowserWindow, "KJSBrowserWindow");
    if (IJSMember* function =
            members->AddMember("GetBrowserWindow", IJSPropertyList::Method, GetBrowserWindow)) {
        function->AddParameter(VT_UNKNOWN, "browser");
        function->SetResultClass("KJSBrowserWindow");
    }
    return S_OK;
}

HRESULT KJSApplicationNamespace::GetProperty(const JSContextEnv& caller, qint32 id, KJSVariant* result)
{
    if (id == Env)
        return bindObject<JSEnv>(caller, result);
    if (id == PluginStorageObject)
        return bindObject<JSPluginStorage>(caller, result);
    // Bound to the caller's browser, so the page gets its own window. The two objects above are
    // bound to 0.
    if (id == BrowserWindow)
        return bindObject<KJSBrowserWindow>(caller, result, caller.browserId);
    return S_OK;
}

HRESULT KJSApplicationNamespace::Invoke(const JSContextEnv& caller, qint32 id,
                                        const JSApiArguments& arguments, KJSVariant* result,
                                        KJSVariant* error)
{
    // Only findWindow() reports an error to the page. An ID without a branch does nothing and
    // still gives S_OK.
    if (id == WebJS2Variant)
        giveToNative(arguments, result);
    else if (id == Arg2Json)
        parseJson(arguments, result);
    else if (id == ShowDialog)
        DialogCalls::invoke(DialogCalls::ShowDialog, caller, arguments, result);
    else if (id == ShowDialogEx)
        DialogCalls::invoke(DialogCalls::ShowDialogEx, caller, arguments, result);
    else if (id == GetBrowserWindow)
        findWindow(caller, arguments, result, error);
    return S_OK;
}
