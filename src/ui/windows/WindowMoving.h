#pragma once

#include "platform/Export.h"

#include <QPoint>
#include <QPointer>
#include <QWidget>

#include <optional>

class QMouseEvent;

// Moves a window while the user drags it. If the window manager can't do this, the caller moves the window to
// the positions that follow() returns.
class CORVANE_PART_EXPORT WindowMoving
{
public:
    void start(QWidget* window, const QPoint& mouse);
    // Returns the window's new position, or nothing if the window manager moves it. Call for each later mouse
    // event of the widget that was pressed.
    std::optional<QPoint> follow(const QMouseEvent& event);

private:
    QPointer<QWidget> m_window; // the window to move, if the window manager doesn't do it
    QPoint m_distance;
};
