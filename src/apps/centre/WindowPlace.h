#pragma once

#include <QPoint>

class QMouseEvent;
class QRect;
class QWidget;
class WindowMoving;

// Centres a window at `middle`, and keeps it within `area` if it fits. Does nothing if the desktop determines
// the positions of windows.
void placeWindow(QWidget* window, const QPoint& middle, const QRect& area);

// Centres a window over the window that contains `reference`. If `reference` is null, centres it on the
// screen with the mouse.
void placeOver(QWidget* window, const QWidget* reference);

// Lets the user drag a window by its background with the left mouse button. Call for every mouse event of the
// background.
void dragWindow(QWidget* window, WindowMoving& moving, const QMouseEvent& event);
