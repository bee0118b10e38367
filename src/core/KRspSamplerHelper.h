#pragma once

#include "platform/Export.h"

#include <QString>

// A hidden window by which other programs can measure how fast the GUI thread answers. The handle is 0 where
// the window system has no such windows.
namespace KRspSamplerHelper {

CORVANE_EXPORT quint64 createResponseSampleHwnd(const QString& className, const QString& windowName);
CORVANE_EXPORT void destroyResponseSampleHwnd(quint64 window);

} // namespace KRspSamplerHelper

// Whether no process holds the mutex by which a program shows that it runs. The name may begin with "Global\"
// or "Local\".
CORVANE_EXPORT bool namedMutexAbsent(const QString& name);
