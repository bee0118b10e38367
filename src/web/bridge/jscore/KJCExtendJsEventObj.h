#pragma once

#include "web/bridge/jscore/EventMembers.h"
#include "web/bridge/jscore/KJCStaticExtendJsObj.h"

// A native object with events that pages can listen to. Native code sends them with
// IMAVJSCore::GetClassEvents.
template<typename Kind>
class KJCExtendJsEventObj : public KJCStaticExtendJsObj<Kind>
{
public:
    HRESULT GetMembers(const JSContextEnv& caller, IJSPropertyList* members) override
    {
        const HRESULT result = Kind::describe(caller, this->GetBindValue(), members);
        EventMembers::describe(members);
        return result;
    }
    HRESULT Invoke(const JSContextEnv& caller, qint32 id, const JSApiArguments& arguments, KJSVariant* result,
                   KJSVariant* error) override
    {
        return id >= EventMembers::FirstId
                   ? EventMembers::invoke(this->GetClassId(), caller, id, arguments, result)
                   : Kind::invoke(caller, this->GetBindValue(), id, arguments, result, error);
    }
};
