#include "web/bridge/jscore/EventMembers.h"

#include "web/engine/JSCoreHost.h"
#include "web/engine/KJSVariant.h"
#include "web/engine/host/IJSClassEvents.h"
#include "web/engine/host/IJSPropertyList.h"
#include "web/engine/host/IMAVJSCore.h"

namespace EventMembers {

namespace {

enum Id { AddListener = FirstId, RemoveListener, Dispatch, GetAll };

// Sends an event to the calling page. If the second argument is false, all pages of this program get it.
HRESULT dispatch(IJSClassEvents& events, const JSContextEnv& caller, const JSApiArguments& arguments)
{
    constexpr quint64 firstData = 2;
    const bool isForAll = arguments.count > 1 && arguments.values[1].ChangeType(VT_BOOL) == S_OK &&
                          arguments.values[1].boolean == VARIANT_FALSE;
    KJSVariantList data;
    if (arguments.count > firstData)
        data.assign(arguments.values + firstData, arguments.values + arguments.count);
    events.Dispatch(isForAll ? JSContextEnv() : caller, fromBSTR(arguments.values[0].toBSTR()), data);
    return S_OK;
}

} // namespace

void describe(IJSPropertyList* members)
{
    const auto add = [members](const char* name, Id id) {
        IJSMember* const member = members->AddMember(name, IJSPropertyList::Method, id);
        if (member && id != GetAll)
            member->AddParameter(VT_BSTR, "eventName");
        return member;
    };
    if (IJSMember* const member = add("addEventListener", AddListener))
        member->AddParameter(VT_VARIANT, "callback");
    if (IJSMember* const member = add("removeEventListener", RemoveListener))
        member->AddParameter(VT_VARIANT, "callback", IJSMember::Optional);
    if (IJSMember* const member = add("dispatchEvent", Dispatch)) {
        member->AddParameter(VT_BOOL, "isInsidePlugin", IJSMember::Optional);
        member->AddParameter(VT_VARIANT, QString(), IJSMember::TakesAllRemaining);
    }
    add("getAllEventInfo", GetAll);
}

HRESULT invoke(qint32 classId, const JSContextEnv& caller, qint32 id, const JSApiArguments& arguments,
               KJSVariant* result)
{
    IMAVJSCore* const core = corvane::GetMAVJSCore();
    IJSClassEvents* const events = core ? core->GetClassEvents(classId) : nullptr;
    if (!events)
        return E_FAIL;
    if (id == GetAll)
        return events->GetEvents(caller, result);
    if (arguments.count == 0)
        return E_INVALIDARG;
    const QString event = fromBSTR(arguments.values[0].toBSTR());
    const KJSVariant callback = arguments.count > 1 ? arguments.values[1] : KJSVariant();
    switch (id) {
    case AddListener:
        return events->AddListener(caller, event, callback);
    case RemoveListener:
        return events->RemoveListener(caller, event, callback);
    case Dispatch:
        return dispatch(*events, caller, arguments);
    default:
        return E_INVALIDARG;
    }
}

} // namespace EventMembers
