#pragma once

#include "platform/kbase/IUnknown.h"
#include "web/engine/host/ScriptValues.h"

class IJSPropertyList;

// The object "Env", with which pages read folders and properties of this computer. See KJCStaticExtendJsObj.
struct JSEnv
{
    static HRESULT describe(const JSContextEnv&, qint64, IJSPropertyList* members);
    static HRESULT getProperty(const JSContextEnv&, qint64, qint32, KJSVariant*) { return S_OK; }
    static HRESULT putProperty(const JSContextEnv&, qint64, qint32, const KJSVariant&) { return S_OK; }
    static HRESULT invoke(const JSContextEnv&, qint64, qint32 id, const JSApiArguments&, KJSVariant* result,
                          KJSVariant*);
};
