#pragma once

#include "platform/Export.h"

class QString;
class QWidget;

// Statistics about which controls are used, for the suite's developers. The settings turn them on.
namespace KDrawHelper {

// Counts the controls in a part of the user interface for a service of the suite. Call it before the part is
// filled. Returns false if statistics are off or the widget has no name yet.
CORVANE_EXPORT bool regUISurface(QWidget* widget, const QString& service);
CORVANE_EXPORT bool isUIStatisticsEnabled();
// Saves the statistics. Call it in programs that end without QCoreApplication::aboutToQuit().
CORVANE_EXPORT void informForcedCleanUp();

} // namespace KDrawHelper
