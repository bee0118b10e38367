#pragma once

#include "platform/Export.h"

#include <QPoint>

class QWidget;

namespace corvane {

// The dynamic property that marks windows that are a part of another window, such as a page in a view.
inline constexpr char SubOwnedWindowFlag[] = "SubOwnedWindowFlag";

// Returns the widget's window. If this is a part of another window, returns the nearest window above it that
// isn't. Returns null if there is none.
CORVANE_PART_EXPORT QWidget* containerWindowOf(QWidget* widget);

// Moves the container window of `widget` by `distance`. If the window is maximised, it is first restored
// below the mouse, whose screen position is `mouse`.
CORVANE_PART_EXPORT void moveContainerWindow(QWidget* widget, const QPoint& distance, const QPoint& mouse);

} // namespace corvane
