#pragma once

#include "platform/kbase/IUnknown.h"
#include "web/engine/host/ScriptValues.h"

class IJSPropertyList;

// A native object that pages can use.
class IJSExtentionObject : public IUnknown
{
public:
    static constexpr GUID iid{"42710844-66D0-463E-93F0-C1C282FD986D"};

    // Returns the ID of the object's class, from IJSClassIdAllocator. All objects of a class have the same
    // members.
    virtual qint32 GetClassId() = 0;
    virtual HRESULT GetMembers(const JSContextEnv& caller, IJSPropertyList* members) = 0;
    virtual HRESULT GetProperty(const JSContextEnv& caller, qint32 id, KJSVariant* result) = 0;
    virtual HRESULT PutProperty(const JSContextEnv& caller, qint32 id, const KJSVariant& value) = 0;
    // Calls a method. `error` is a message for the page.
    virtual HRESULT Invoke(const JSContextEnv& caller, qint32 id, const JSApiArguments& arguments,
                           KJSVariant* result, KJSVariant* error) = 0;

    // Returns the value that the core has bound to the object. Its meaning is up to the object.
    virtual qint64 GetBindValue() = 0;
    virtual void SetBindValue(qint64 value) = 0;
    virtual quint32 GetHostValue() = 0;
    virtual void SetHostValue(quint32 value) = 0;
};

// A JavaScript object that native code holds.
class IJSObjectWarp : public IUnknown
{
public:
    // The kind of functions that pages pass to native code. The value is the number of the function; the
    // identifier is that of its page.
    static constexpr quint32 PageFunction = 0x46;

    static constexpr GUID iid{"7ECBC597-9FF7-4A55-97F5-223C20F961D6"};

    virtual qint64 GetValue() = 0;
    virtual quint32 GetKind() = 0;
    virtual quint64 GetIdentifier() = 0;
};

class IJSArgumentList
{
public:
    virtual quint64 GetCount() const = 0;
    // Returns the argument, or null if `index` is too large.
    virtual const KJSVariant* GetArgument(quint64 index) const = 0;

protected:
    ~IJSArgumentList() = default;
};
