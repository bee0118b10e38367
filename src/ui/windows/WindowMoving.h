#pragma once

#include <QPoint>
#include <QPointer>
#include <QWidget>

#include <optional>

class QMouseEvent;

// The moving of a window by a place in it. The window manager does it; where it can't, the window follows the
// mouse.
class WindowMoving
{
public:
    void start(QWidget* window, const QPoint& mouse);
    // For every later mouse event of the widget that was pressed: where the window is to go, as long as it
    // follows the mouse.
    std::optional<QPoint> follow(const QMouseEvent& event);

private:
    QPointer<QWidget> m_window; // while it follows the mouse
    QPoint m_distance;
};
