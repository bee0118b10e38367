#pragma once

#include "web/bridge/jscore/JSApiFunc.h"

// Creates the object "Security.Digest", which calculates checksums of strings for pages without cryptography.
HRESULT createDigest(KJSVariant& result, void* context);

// Creates the object "VekExtension.Fonts", which lists the font families of this computer.
HRESULT createFonts(KJSVariant& result, void* context);
