#pragma once

#include "platform/Export.h"

class INativeIntf;
class QString;

// Loads the native library and returns its root. If the library isn't safe to load or has no root, returns
// null. The library stays loaded.
CORVANE_EXPORT INativeIntf* loadNativeXLibrary(const QString& path);
