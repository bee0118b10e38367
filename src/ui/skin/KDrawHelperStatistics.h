#pragma once

#include "platform/Export.h"

class QString;
class QWidget;

// Which controls people use, for those who develop the suite: the skin manager counts it where the settings
// want that.
namespace KDrawHelper {

// A part of the user interface, on which controls are counted for a service of the suite. Call it before the
// part is filled. False while nothing is counted, and for a widget that has no name yet.
CORVANE_EXPORT bool regUISurface(QWidget* widget, const QString& service);
CORVANE_EXPORT bool isUIStatisticsEnabled();
// For programs that end without QCoreApplication::aboutToQuit: saves the counts.
CORVANE_EXPORT void informForcedCleanUp();

} // namespace KDrawHelper
