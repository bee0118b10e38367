#pragma once

#include "web/bridge/jscore/JSApiFunc.h"

// Makes a page's object "Account". Any page may know whether somebody is signed in; whose account it is,
// pages ask the bridge, which knows what each of them may learn. The second argument isn't used.
HRESULT createScriptObject(KJSVariant& result, void* context);
