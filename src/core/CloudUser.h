#pragma once

#include "platform/Export.h"

#include <QString>

namespace corvane {

// Returns the ID of the user who is signed in, from the user's settings, or an empty string if there is none.
// Thread-safe.
CORVANE_EXPORT QString cloudUserId();

// Returns cloudUserId() as a number, for servers that expect one, or 0 if it isn't a number. Thread-safe.
CORVANE_EXPORT quint64 cloudUserNumber();

// Returns the ID of the company for which the signed-in user works at the moment, or "0" if there is none.
// Thread-safe.
CORVANE_EXPORT QString cloudCompanyId();

} // namespace corvane
