#pragma once

#include "platform/Export.h"

#include <QString>

#include <optional>

// Asks the suite's association service for the program that a file type belongs to. Returns its ID, or
// nothing if the service isn't installed or doesn't respond within two seconds.
CORVANE_EXPORT std::optional<QString> ldpLpcLookupEx(const QString& ext);
// Asks the suite's association service to keep PDF files assigned to the program. Returns false on failure.
CORVANE_EXPORT bool ldpLpcLockPdfAssoc(const QString& ext, const QString& progId);
