#pragma once

#include "platform/kbase/IUnknown.h"
#include "web/engine/host/ScriptValues.h"

class IJSPropertyList;

// The object "BrowserWindow", with which a page changes the dialog that shows it. Its bound value is the
// browser's ID. See KJCStaticExtendJsObj.
struct KJSBrowserWindow
{
    static HRESULT describe(const JSContextEnv&, qint64, IJSPropertyList* members);
    static HRESULT getProperty(const JSContextEnv&, qint64 browserId, qint32 id, KJSVariant* result);
    static HRESULT putProperty(const JSContextEnv&, qint64 browserId, qint32 id, const KJSVariant& value);
    static HRESULT invoke(const JSContextEnv&, qint64 browserId, qint32 id, const JSApiArguments& arguments,
                          KJSVariant* result, KJSVariant* error);
};
