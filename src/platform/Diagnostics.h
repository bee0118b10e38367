#pragma once

#include "platform/Export.h"

#include <QString>

#include <functional>

// Reports of this layer, for example about a damaged file or a forbidden folder. The logger belongs to a
// higher layer, so reports are stored until it has started and receives them.
namespace platform {

enum class Severity { Info, Warning, Error };

using ReportSink = std::function<void(Severity, const QString& component, const QString& message)>;

// Reports a message of this layer, which is written to the log. Thread-safe.
CORVANE_EXPORT void report(Severity severity, const QString& component, const QString& message);

// Passes all reports to `sink`, beginning with those that are stored. If `sink` is empty, reports are stored
// again.
CORVANE_TEST_EXPORT void setReportSink(ReportSink sink);

} // namespace platform
