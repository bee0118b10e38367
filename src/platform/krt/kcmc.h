#pragma once

#include "platform/Export.h"

#include <QString>

// The product's switches and configuration values. If a value isn't in the product file, it is off, empty or
// 0.
namespace krt::kcmc {

// Returns a switch in the product file's section "Support".
CORVANE_EXPORT bool support(const QString& name);
// Returns a switch in the product file's section "Enable".
CORVANE_EXPORT bool enable(const QString& name);
// Returns a switch in the product file's section "Filter".
CORVANE_EXPORT bool filter(const QString& name);

CORVANE_EXPORT QString value(const QString& group, const QString& key, bool* found = nullptr);
CORVANE_EXPORT bool boolValue(const QString& group, const QString& key, bool* found = nullptr);
CORVANE_EXPORT int intValue(const QString& group, const QString& key, bool* found = nullptr);

} // namespace krt::kcmc
