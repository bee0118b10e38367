#pragma once

#include "platform/kbase/IUnknown.h"
#include "web/engine/host/ScriptValues.h"

class IJSPropertyList;

// The object "Hexfold", with which pages read the remote configuration of features. See KJCExtendJsEventObj.
struct KJObjHexfold
{
    static HRESULT describe(const JSContextEnv& caller, qint64, IJSPropertyList* members);
    static HRESULT getProperty(const JSContextEnv&, qint64, qint32, KJSVariant*) { return E_NOTIMPL; }
    static HRESULT putProperty(const JSContextEnv&, qint64, qint32, const KJSVariant&) { return E_NOTIMPL; }
    static HRESULT invoke(const JSContextEnv& caller, qint64, qint32 id, const JSApiArguments& arguments,
                          KJSVariant* result, KJSVariant* error);
};

// Creates the object "Hexfold" for a page.
HRESULT createHexfold(KJSVariant& result, void* context);
