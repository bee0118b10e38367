#pragma once

#include "web/bridge/jscore/JSApiFunc.h"

// Creates the object "Account" for pages. It only reports whether a user is signed in, which every page may
// know. For details, pages call the bridge, which checks their rights. context is ignored.
HRESULT createScriptObject(KJSVariant& result, void* context);
