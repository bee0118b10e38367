#pragma once

#include "platform/Export.h"

class INativeIntf;
class QString;

// The root of the native library at that path, which stays loaded; null when it isn't safe to load or is no
// such library.
CORVANE_EXPORT INativeIntf* loadNativeXLibrary(const QString& path);
