#pragma once

#include "web/engine/host/ScriptValues.h"

namespace corvane {

// Returns whether the caller may use the function of the object "Application". For pages of other sites, a
// rule decides. Writes refusals into the log.
bool mayUseApplication(const char* function, const JSContextEnv& caller);

} // namespace corvane
