#pragma once

#include "platform/Export.h"
#include "platform/kbase/IUnknown.h"
#include "web/engine/host/ScriptValues.h"

// Creates the page's object that is configured under the name, in this process or in the host process of
// native libraries. If the library has crashed before, asks the user first. On failure, sets `error` to a
// message for the page.
CORVANE_EXPORT HRESULT CreateNativeXObject(const QString& name, const JSContextEnv& caller,
                                           KJSVariant& result, KJSVariant& error);
