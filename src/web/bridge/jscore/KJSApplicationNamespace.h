#pragma once

#include "web/engine/host/IMAVJSCore.h"

// The namespace "Application" of every page: helper functions, properties of this computer, dialogs with
// other pages, the page's own window, and the storage that the pages of a group share.
class KJSApplicationNamespace : public IJSNamespaceProvider
{
public:
    HRESULT Describe(const JSContextEnv& caller, IJSPropertyList* members) override;
    // Creates the object of the member.
    HRESULT GetProperty(const JSContextEnv& caller, qint32 id, KJSVariant* result) override;
    HRESULT PutProperty(const JSContextEnv&, qint32, const KJSVariant&) override { return S_OK; }
    HRESULT Invoke(const JSContextEnv& caller, qint32 id, const JSApiArguments& arguments, KJSVariant* result,
                   KJSVariant* error) override;
};
