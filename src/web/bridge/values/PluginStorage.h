#pragma once

#include "platform/Export.h"
#include "platform/kbase/IUnknown.h"
#include "web/engine/host/ScriptValues.h"

class IJSPropertyList;

// The members of the object "PluginStorage": values that a page keeps for all pages of its browsers group, while
// the program runs. Where the calling browser has no group any more, nothing happens.
namespace PluginStorage {

CORVANE_EXPORT HRESULT describe(IJSPropertyList* members);
CORVANE_EXPORT HRESULT get(const JSContextEnv& caller, qint32 id, KJSVariant* result);
// A key that isn't there leaves the result as it was.
CORVANE_EXPORT HRESULT invoke(const JSContextEnv& caller, qint32 id, const JSApiArguments& arguments,
                              KJSVariant* result);

} // namespace PluginStorage
