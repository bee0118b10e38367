#pragma once

#include "web/bridge/jscore/KJCExtentionObjBase.h"
#include "web/engine/JSCoreHost.h"
#include "web/engine/host/IMAVJSCore.h"

// A native object that pages can use, and whose only state is its bound value. Kind must have the static
// functions describe, getProperty, putProperty and invoke, which get the bound value. Create the objects with
// kbase::create.
template<typename Kind>
class KJCStaticExtendJsObj : public KJCExtentionObjBase
{
public:
    qint32 GetClassId() override
    {
        static qint32 id = -1;
        IMAVJSCore* core = id < 0 ? corvane::GetMAVJSCore() : nullptr;
        if (core)
            id = core->AllocClassId();
        return id < 0 ? E_FAIL : id;
    }

    HRESULT GetMembers(const JSContextEnv& caller, IJSPropertyList* members) override
    {
        return Kind::describe(caller, GetBindValue(), members);
    }
    HRESULT GetProperty(const JSContextEnv& caller, qint32 id, KJSVariant* result) override
    {
        return Kind::getProperty(caller, GetBindValue(), id, result);
    }
    HRESULT PutProperty(const JSContextEnv& caller, qint32 id, const KJSVariant& value) override
    {
        return Kind::putProperty(caller, GetBindValue(), id, value);
    }
    HRESULT Invoke(const JSContextEnv& caller, qint32 id, const JSApiArguments& arguments, KJSVariant* result,
                   KJSVariant* error) override
    {
        return Kind::invoke(caller, GetBindValue(), id, arguments, result, error);
    }
};
