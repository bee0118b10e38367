/*
 * Leaves a drag to the window manager if it accepts it, and otherwise derives each new position
 * from the mouse's distance to the window's corner.
 */
#include "ui/windows/WindowMoving.h"

#include <QMouseEvent>
#include <QWindow>

void WindowMoving::start(QWidget* window, const QPoint& mouse)
{
    if (window->windowHandle() && window->windowHandle()->startSystemMove())
        return;
    m_window = window;
    // With the mouse at (130, 90) and the window at (100, 80), this is (30, 10). A move to (150,
    // 95) then gives (120, 85).
    m_distance = mouse - window->pos();
}

std::optional<QPoint> WindowMoving::follow(const QMouseEvent& event)
{
    if (m_window && event.type() == QEvent::MouseMove && event.buttons() & Qt::LeftButton)
        return event.globalPos() - m_distance;
    m_window.clear();
    return {};
}
