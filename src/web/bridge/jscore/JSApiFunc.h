#pragma once

#include "platform/kbase/IUnknown.h"

class KJSVariant;

// Creates a native object for a page and stores it in `result`. `context` is reserved and always null.
using JSApiFunc = HRESULT (*)(KJSVariant& result, void* context);
