#pragma once

#include "platform/Export.h"

#include <QString>

// Creates a hidden window with which other programs can measure the response time of the GUI thread. Returns
// 0 if the window system doesn't support it.
namespace KRspSamplerHelper {

CORVANE_EXPORT quint64 createResponseSampleHwnd(const QString& className, const QString& windowName);
CORVANE_EXPORT void destroyResponseSampleHwnd(quint64 window);

} // namespace KRspSamplerHelper

// Returns whether no process has the mutex that shows that a program is running. `name` can begin with
// "Global\" or "Local\".
CORVANE_EXPORT bool namedMutexAbsent(const QString& name);
