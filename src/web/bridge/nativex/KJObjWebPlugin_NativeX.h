#pragma once

#include "platform/Export.h"
#include "platform/kbase/IUnknown.h"
#include "web/engine/host/ScriptValues.h"

class IJSPropertyList;

// The page's object "VekNativeX", which creates the objects of native libraries. See KJCStaticExtendJsObj.
struct KJObjWebPlugin_NativeX
{
    static HRESULT describe(const JSContextEnv&, qint64, IJSPropertyList* members);
    static HRESULT getProperty(const JSContextEnv&, qint64, qint32, KJSVariant*) { return E_FAIL; }
    static HRESULT putProperty(const JSContextEnv&, qint64, qint32, const KJSVariant&) { return E_FAIL; }
    static HRESULT invoke(const JSContextEnv& caller, qint64, qint32, const JSApiArguments& arguments,
                          KJSVariant* result, KJSVariant* error);
};

// Creates the object "VekNativeX" for a page.
CORVANE_EXPORT HRESULT createNativeXWebPlugin(KJSVariant& result, void* context);
