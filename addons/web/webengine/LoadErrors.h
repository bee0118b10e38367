#pragma once

#include <QString>

namespace webengine {

constexpr int LoadAborted = -3;

// Returns the number of the engine's error name, such as "ERR_CONNECTION_REFUSED". For an unknown name,
// returns the number of a general failure.
int loadErrorCode(const QString& name);

} // namespace webengine
