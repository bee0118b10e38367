#pragma once

#include "platform/Export.h"

// The product's features, under the names that all programs use for them.
namespace KIC {

CORVANE_EXPORT bool isFeatureSupported(const char* feature);

} // namespace KIC
