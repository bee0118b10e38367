#pragma once

#include "platform/Export.h"

#include <QStringList>

namespace platform {

// The arguments in a line that stored settings and callers write: blanks separate, double quotes group, a
// backslash before a quote makes it an ordinary character. Nothing else means anything.
CORVANE_TEST_EXPORT QStringList splitCommandLine(const QString& line);

} // namespace platform
