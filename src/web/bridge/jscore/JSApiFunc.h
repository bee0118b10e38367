#pragma once

#include "platform/kbase/IUnknown.h"

class KJSVariant;

// Makes a native object for a page and stores it into the result. The context is null today.
using JSApiFunc = HRESULT (*)(KJSVariant& result, void* context);
