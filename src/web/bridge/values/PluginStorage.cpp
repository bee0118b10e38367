#include "web/bridge/values/PluginStorage.h"

#include "web/bridge/dispatch/PageTrust.h"
#include "web/bridge/values/KCefViewDefaultBrowserGroup.h"
#include "web/engine/JSCoreHost.h"
#include "web/engine/KJSVariant.h"
#include "web/engine/host/IJSPropertyList.h"
#include "web/engine/host/IMAVJSCore.h"

#include <QUrl>

namespace {

enum MemberId : qint32 { SetItem, GetItem, RemoveItem, Clear, Length, Key };

struct Member
{
    const char* name;
    IJSPropertyList::Kind kind;
    MemberId id;
    unsigned argumentCount;
};

constexpr Member Members[] = {
    {"setItem", IJSPropertyList::Method, SetItem, 2},
    {"getItem", IJSPropertyList::Method, GetItem, 1},
    {"removeItem", IJSPropertyList::Method, RemoveItem, 1},
    {"clear", IJSPropertyList::Method, Clear, 0},
    {"length", IJSPropertyList::ReadOnlyProperty, Length, 0},
    {"key", IJSPropertyList::Method, Key, 1},
};

// Returns the store of the caller's group. All pages that belong to no plug-in are in the group without a
// name, where each other site has a store of its own.
IJSBrowserGroupStorage* storageOf(const JSContextEnv& caller)
{
    IJSApiBrowsersGroup* const group = corvane::browsersGroupOf(caller.browserId);
    if (!group || !group->GetName().isEmpty())
        return group ? group->GetStorage() : nullptr;
    const QUrl page = corvane::pageOf(corvane::browserInfo(caller.browserId));
    return corvane::isTrustedPage(page)
               ? group->GetStorage()
               : corvane::getDefaultBrowsersGroup("site " + corvane::siteOf(page))->GetStorage();
}

std::u16string toKey(KJSVariant& argument)
{
    const BSTR text = argument.toBSTR();
    return text ? std::u16string(text, SysStringLen(text)) : std::u16string();
}

int toIndex(KJSVariant& argument)
{
    return argument.type == VT_I4 || argument.ChangeType(VT_I4) == S_OK ? argument.int32 : 0;
}

} // namespace

HRESULT PluginStorage::describe(IJSPropertyList* members)
{
    for (const Member& member : Members) {
        IJSMember* added = members->AddMember(member.name, member.kind, member.id, JSScope_Storage);
        for (unsigned i = 0; added && i < member.argumentCount; ++i)
            added->AddParameter(VT_VARIANT);
    }
    return S_OK;
}

HRESULT PluginStorage::get(const JSContextEnv& caller, qint32 id, KJSVariant* result)
{
    IJSBrowserGroupStorage* storage = id == Length ? storageOf(caller) : nullptr;
    if (!storage)
        return S_OK;
    *result = jsValue(VT_I4, &VARIANT::int32, storage->Count());
    return S_OK;
}

HRESULT PluginStorage::invoke(const JSContextEnv& caller, qint32 id, const JSApiArguments& arguments,
                              KJSVariant* result)
{
    for (const Member& member : Members) {
        if (member.id == id && arguments.count < member.argumentCount)
            return E_INVALIDARG;
    }
    IJSBrowserGroupStorage* storage = storageOf(caller);
    if (!storage)
        return S_OK;
    KJSVariant* const values = arguments.values;
    switch (id) {
    case SetItem:
        result->setBool(storage->Add(toKey(values[0]), values[1]) ? VARIANT_TRUE : VARIANT_FALSE);
        break;
    case GetItem:
        storage->Find(toKey(values[0]), *result);
        break;
    case RemoveItem:
        result->setBool(storage->Remove(toKey(values[0])) ? VARIANT_TRUE : VARIANT_FALSE);
        break;
    case Clear:
        result->setBool(storage->RemoveAll() ? VARIANT_TRUE : VARIANT_FALSE);
        break;
    case Key:
        if (std::u16string key; storage->ItemKey(toIndex(values[0]), key))
            result->setString(key.data(), unsigned(key.size()));
        break;
    default:
        break;
    }
    return S_OK;
}
