#pragma once

#include "platform/Export.h"

#include <QUrl>

namespace platform {

// Returns whether QUrl would need seconds to read the address, because its host has thousands of characters
// outside ASCII, maybe encoded. No real host has.
CORVANE_PART_EXPORT bool hasEndlessHost(const QString& address);

// Returns the address, or an empty one if reading it would take seconds. Use for addresses from pages.
CORVANE_PART_EXPORT QUrl safeAddress(const QString& address);
// Returns the address that a user would mean by the text, or an empty one if reading it would take seconds.
CORVANE_PART_EXPORT QUrl safeUserInput(const QString& text);

} // namespace platform
