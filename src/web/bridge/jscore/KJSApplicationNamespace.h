#pragma once

#include "web/engine/host/IMAVJSCore.h"

// What every page finds in "Application": small functions, facts of this computer, dialogs with other pages,
// its own window, and what the pages of its group keep for each other.
class KJSApplicationNamespace : public IJSNamespaceProvider
{
public:
    HRESULT Describe(const JSContextEnv& caller, IJSPropertyList* members) override;
    // Makes the object that the member is.
    HRESULT GetProperty(const JSContextEnv& caller, qint32 id, KJSVariant* result) override;
    HRESULT PutProperty(const JSContextEnv&, qint32, const KJSVariant&) override { return S_OK; }
    HRESULT Invoke(const JSContextEnv& caller, qint32 id, const JSApiArguments& arguments, KJSVariant* result,
                   KJSVariant* error) override;
};
