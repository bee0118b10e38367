#pragma once

#include "platform/kbase/VARIANT.h"
#include "web/engine/host/ScriptValues.h"

class IJSArgumentList;
class IVEKJSObject;

// A parameter of a native function.
struct VEKJSParameter
{
    enum Flag : quint32 { Required, Optional, TakesAllRemaining };

    VARTYPE type = VT_VARIANT;
    quint32 flags = Required;
};

// Registers the members that an object offers to scripts.
class IVEKJSObjectType
{
public:
    enum Kind : quint32 { Method, Getter, Setter };

    // A member's function. An argument that is another native object is passed as VT_BYREF with its
    // IVEKJSObject pointer, which is valid until the function returns. To return a native object, set
    // `result` to VT_VOID with its pointer; the caller takes over the reference.
    using Function = HRESULT (*)(IVEKJSObject* object, Kind kind, void* context,
                                 const IJSArgumentList& arguments, KJSVariant* result);

    // Registers a member. A getter and a setter of the same name are one property; the setter's parameter
    // is the new value. A member that is already registered is left unchanged.
    virtual HRESULT RegisterMember(const char16_t* name, Kind kind, VARTYPE type, Function function,
                                   void* context = nullptr, int parameterCount = 0,
                                   const VEKJSParameter* parameters = nullptr) = 0;

protected:
    ~IVEKJSObjectType() = default;
};

// An object of a native library for pages. Owned by the caller that got it from the library.
class IVEKJSObject
{
public:
    // Registers the type's members. Called only for the first object of each type.
    virtual void DefineType(IVEKJSObjectType& type) = 0;
    // Returns the type's key: a constant random number that only objects with the same members share, in
    // all processes and versions.
    virtual qint64 GetTypeKey() = 0;
    virtual void Release() = 0;

protected:
    ~IVEKJSObject() = default;
};

// The root of a native library for pages, which the library returns from its exported function
// "GetNativeIntf". The library runs in the page's program or in a process of its own, and needn't know
// which. Owned by the library.
class INativeIntf
{
public:
    // Returns a new object, or null on failure.
    virtual IVEKJSObject* CreateObject() = 0;

protected:
    ~INativeIntf() = default;
};

extern "C" Q_DECL_EXPORT INativeIntf* GetNativeIntf();
using GetNativeIntfFunction = decltype(&GetNativeIntf);
