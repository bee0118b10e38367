#pragma once

#include "platform/kbase/IUnknown.h"
#include "web/engine/host/ScriptValues.h"

class IJSPropertyList;

// A native object that pages can use.
class IJSExtentionObject : public IUnknown
{
public:
    static constexpr GUID iid{"42710844-66D0-463E-93F0-C1C282FD986D"};

    // Objects of one class have the same members; the number comes from IJSClassIdAllocator.
    virtual qint32 GetClassId() = 0;
    virtual HRESULT GetMembers(const JSContextEnv& caller, IJSPropertyList* members) = 0;
    virtual HRESULT GetProperty(const JSContextEnv& caller, qint32 id, KJSVariant* result) = 0;
    virtual HRESULT PutProperty(const JSContextEnv& caller, qint32 id, const KJSVariant& value) = 0;
    // An error is a text for the page.
    virtual HRESULT Invoke(const JSContextEnv& caller, qint32 id, const JSApiArguments& arguments,
                           KJSVariant* result, KJSVariant* error) = 0;

    // What the core binds to the object; its meaning is the object's own.
    virtual qint64 GetBindValue() = 0;
    virtual void SetBindValue(qint64 value) = 0;
    virtual quint32 GetHostValue() = 0;
    virtual void SetHostValue(quint32 value) = 0;
};

// A JavaScript object that is kept on the native side.
class IJSObjectWarp : public IUnknown
{
public:
    // The kind of a function that a page has given; the value is its number and the identifier its page's.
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
    // Null behind the last one.
    virtual const KJSVariant* GetArgument(quint64 index) const = 0;

protected:
    ~IJSArgumentList() = default;
};
