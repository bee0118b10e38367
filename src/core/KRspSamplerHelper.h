#pragma once

#include "platform/Export.h"

#include <QString>

// For programs that want others to measure how fast they answer. There are no such windows here: nothing is
// made, and the handle is 0.
namespace KRspSamplerHelper {

CORVANE_EXPORT quint64 createResponseSampleHwnd(const QString& className, const QString& windowName);
CORVANE_EXPORT void destroyResponseSampleHwnd(quint64 window);

} // namespace KRspSamplerHelper

// Whether no process holds the mutex by which a program shows that it runs. The name may begin with "Global\"
// or "Local\".
CORVANE_EXPORT bool namedMutexAbsent(const QString& name);
