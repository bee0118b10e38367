#pragma once

#include <QString>

namespace webengine {

constexpr int LoadAborted = -3;

// The number of what the engine calls "ERR_CONNECTION_REFUSED" and the like; that of a general failure for
// names that aren't known.
int loadErrorCode(const QString& name);

} // namespace webengine
