#pragma once

#include "platform/Export.h"

#include <QString>

namespace corvane {

// The text as a script writes it, with its quotation marks: whatever it holds, it stays a text.
CORVANE_EXPORT QString javaScriptLiteral(const QString& text);

} // namespace corvane
