#pragma once

#include "platform/kbase/VARIANT.h"
#include "web/engine/host/ScriptValues.h"

class IJSArgumentList;
class IVEKJSObject;

// What native libraries for pages are made of. A library exports "GetNativeIntf"; it runs in the program of
// the page or in a process of its own and needn't know which.

struct VEKJSParameter
{
    enum Flag : quint32 { Required, Optional, TakesAllRemaining };

    VARTYPE type = VT_VARIANT;
    quint32 flags = Required;
};

// Takes what an object offers to scripts.
class IVEKJSObjectType
{
public:
    enum Kind : quint32 { Method, Getter, Setter };

    // An argument that is another native object comes as VT_BYREF with its IVEKJSObject pointer, which holds
    // until the function returns. A result of VT_VOID with such a pointer gives the page that object and
    // takes over the reference.
    using Function = HRESULT (*)(IVEKJSObject* object, Kind kind, void* context,
                                 const IJSArgumentList& arguments, KJSVariant* result);

    // A getter and a setter of one name are one property. A setter's parameter is the new value. What is
    // registered already stays as it is.
    virtual HRESULT RegisterMember(const char16_t* name, Kind kind, VARTYPE type, Function function,
                                   void* context = nullptr, int parameterCount = 0,
                                   const VEKJSParameter* parameters = nullptr) = 0;

protected:
    ~IVEKJSObjectType() = default;
};

// An object of a native library. It belongs to whoever got it from the library.
class IVEKJSObject
{
public:
    // Called for the first object of a type only.
    virtual void DefineType(IVEKJSObjectType& type) = 0;
    // The same for all objects with the same members, in all processes and versions, and for no others: a
    // random number that is written down once.
    virtual qint64 GetTypeKey() = 0;
    virtual void Release() = 0;

protected:
    ~IVEKJSObject() = default;
};

// A library's root. It stays the library's.
class INativeIntf
{
public:
    // Null when it can't be had.
    virtual IVEKJSObject* CreateObject() = 0;

protected:
    ~INativeIntf() = default;
};

using GetNativeIntfFunction = INativeIntf* (*)();
