#pragma once

#include "platform/Export.h"

#include <QStringList>

namespace platform {

// Splits a command line from a setting or a caller into its arguments. Spaces separate arguments, double
// quotes group them, and a backslash before a quote makes it an ordinary character. No other character has a
// meaning.
CORVANE_TEST_EXPORT QStringList splitCommandLine(const QString& line);

} // namespace platform
