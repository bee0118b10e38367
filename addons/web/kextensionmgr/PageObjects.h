#pragma once

#include "web/bridge/jscore/JSApiFunc.h"

// "Security.Digest": checksums of texts, also for pages that have no cryptography of their own.
HRESULT createDigest(KJSVariant& result, void* context);

// "VekExtension.Fonts": the font families of this computer.
HRESULT createFonts(KJSVariant& result, void* context);
