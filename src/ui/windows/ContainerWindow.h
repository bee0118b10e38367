#pragma once

#include <QPoint>

class QWidget;

// Windows that show what lies within others, such as a page in a view: dragging it moves the window around.
namespace corvane {

// The dynamic property of windows that belong to another one, with which they move.
inline constexpr char SubOwnedWindowFlag[] = "SubOwnedWindowFlag";

// The first window from the widget up that doesn't belong to another one; null when there is none.
QWidget* containerWindowOf(QWidget* widget);

// Moves the container window by the distance. A maximised one becomes as small as it was, under the mouse.
void moveContainerWindow(QWidget* widget, const QPoint& distance, const QPoint& mouse);

} // namespace corvane
