#pragma once

#include "platform/Export.h"

#include <QString>

#include <functional>

// What this floor has to report: a malformed file, a denied folder. The logger stands on top of this floor,
// so reports are kept here until it has started and takes them.
namespace platform {

enum class Severity { Info, Warning, Error };

using ReportSink = std::function<void(Severity, const QString& component, const QString& message)>;

CORVANE_EXPORT void report(Severity severity, const QString& component, const QString& message);

// Hands every report to the sink from now on, the kept ones first. An empty sink keeps reports again.
CORVANE_TEST_EXPORT void setReportSink(ReportSink sink);

} // namespace platform
