#pragma once

#include "web/bridge/jscore/JSApiFunc.h"
#include "web/engine/host/ScriptValues.h"

class IJSPropertyList;

// The object "Hexfold" of pages: the remote configuration of features. KJCExtendJsEventObj makes it one.
struct KJObjHexfold
{
    static HRESULT describe(const JSContextEnv& caller, qint64, IJSPropertyList* members);
    static HRESULT getProperty(const JSContextEnv&, qint64, qint32, KJSVariant*) { return E_NOTIMPL; }
    static HRESULT putProperty(const JSContextEnv&, qint64, qint32, const KJSVariant&) { return E_NOTIMPL; }
    static HRESULT invoke(const JSContextEnv& caller, qint64, qint32 id, const JSApiArguments& arguments,
                          KJSVariant* result, KJSVariant* error);
};

// For the plug-in manager, which makes it known to pages.
JSApiFunc getHexfoldJsApiObj();
