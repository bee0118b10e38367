#pragma once

#include "platform/Export.h"

#include <QPoint>

class QWidget;

namespace corvane {

// The dynamic property of windows that belong to another window and are a part of it, such as a page in a
// view.
inline constexpr char SubOwnedWindowFlag[] = "SubOwnedWindowFlag";

// Returns the widget's window, or the nearest window above it that isn't a part of another one. Returns null
// if there is none.
CORVANE_PART_EXPORT QWidget* containerWindowOf(QWidget* widget);

// Moves the container window of widget by distance. A maximised window is restored first, under the mouse,
// which is at the screen position mouse.
CORVANE_PART_EXPORT void moveContainerWindow(QWidget* widget, const QPoint& distance, const QPoint& mouse);

} // namespace corvane
