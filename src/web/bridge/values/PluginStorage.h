#pragma once

#include "platform/Export.h"
#include "platform/kbase/IUnknown.h"
#include "web/engine/host/ScriptValues.h"

class IJSPropertyList;

// The members of the object "PluginStorage", which stores values that all pages of a browser group share
// while the program runs. They do nothing if the calling browser has no group any more.
namespace PluginStorage {

CORVANE_EXPORT HRESULT describe(IJSPropertyList* members);
CORVANE_EXPORT HRESULT get(const JSContextEnv& caller, qint32 id, KJSVariant* result);
// Calls a function of the object. If a key doesn't exist, leaves `result` unchanged.
CORVANE_EXPORT HRESULT invoke(const JSContextEnv& caller, qint32 id, const JSApiArguments& arguments,
                              KJSVariant* result);

} // namespace PluginStorage
