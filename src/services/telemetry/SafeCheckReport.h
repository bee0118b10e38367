#pragma once

#include "platform/Export.h"
#include "platform/krt/ksafe.h"

namespace corvane {

// Tells the data collection how a safety check came out; for krt::ksafe::KProcess::subscribeSafeCheckNotify.
// Any thread may call it. What was checked may name the user, so it is told only once the user has agreed to
// the privacy protocol.
CORVANE_EXPORT void reportSafeCheckResult(void* context, krt::ksafe::KProcess::SafeCheckType type,
                                          bool result, const QString& detail);

} // namespace corvane
