#pragma once

#include <QPoint>

class QMouseEvent;
class QRect;
class QWidget;
class WindowMoving;

// Where windows of apps go, for those that place themselves.

// Moves a window so that its middle lies there, and all of it in the area if there is room. Where the desktop
// places windows, nothing happens.
void placeWindow(QWidget* window, const QPoint& middle, const QRect& area);

// Over the window that the reference belongs to; without one, in the middle of the screen with the mouse.
void placeOver(QWidget* window, const QWidget* reference);

// For every mouse event that reaches the ground of a widget: the left button drags it, if it is a window.
void dragWindow(QWidget* window, WindowMoving& moving, const QMouseEvent& event);
