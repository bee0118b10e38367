#pragma once

#include "platform/Export.h"

// Whether the product has a feature, as the switches that programs share ask for it.
namespace KIC {

CORVANE_EXPORT bool isFeatureSupported(const char* feature);

} // namespace KIC
