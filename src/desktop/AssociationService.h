#pragma once

#include "platform/Export.h"

#include <QString>

#include <optional>

// The suite's service that knows which program a kind of file belongs to, and can keep it so. Each question
// is a connection of its own; a service that says nothing for two seconds isn't there.

// The program's id; nothing where there is no service or no answer.
CORVANE_EXPORT std::optional<QString> ldpLpcLookupEx(const QString& ext);
CORVANE_EXPORT bool ldpLpcLockPdfAssoc(const QString& ext, const QString& progId);
