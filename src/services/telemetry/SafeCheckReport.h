#pragma once

#include "platform/Export.h"
#include "platform/krt/ksafe.h"

namespace corvane {

// Reports the result of a safety check. Pass it to krt::ksafe::KProcess::subscribeSafeCheckNotify(). `detail`
// can identify the user, so it is sent only if the user has agreed to the privacy protocol. Thread-safe.
CORVANE_EXPORT void reportSafeCheckResult(void* context, krt::ksafe::KProcess::SafeCheckType type,
                                          bool result, const QString& detail);

} // namespace corvane
