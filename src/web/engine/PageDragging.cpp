#include "web/engine/PageDragging.h"

#include <QWidget>
#include <QWindow>

#include <algorithm>

namespace {

bool contains(const QList<QRect>& areas, const QPoint& position)
{
    return std::any_of(areas.begin(), areas.end(),
                       [&](const QRect& area) { return area.contains(position); });
}

QWidget* windowOf(QWidget* view)
{
    QWidget* widget = view;
    while (widget && (!widget->isWindow() || widget->property("SubOwnedWindowFlag").toBool()))
        widget = widget->parentWidget();
    return widget;
}

// A maximised window becomes as small as it was, under the mouse.
void restoreUnderMouse(QWidget* window, int mouse)
{
    const int maximizedWidth = window->width();
    window->setWindowState(window->windowState() & ~Qt::WindowMaximized);
    const int width = window->width();
    const int half = width / 2;
    const bool isFarRight = maximizedWidth - mouse < half;
    window->move(mouse < half ? 0 : isFarRight ? maximizedWidth - width : mouse - half, 0);
}

} // namespace

bool PageDragging::isIn(const QPoint& position) const
{
    return contains(m_areas, position) && !contains(m_holes, position);
}

void PageDragging::widen(int pixels)
{
    for (QList<QRect>* areas : {&m_areas, &m_holes}) {
        for (QRect& area : *areas)
            area.setWidth(area.width() + pixels);
    }
}

void PageDragging::press(const QPoint& mouse)
{
    m_state = Idle;
    decide(m_view->mapFromGlobal(mouse));
}

void PageDragging::follow(const QPoint& mouse, bool isLeftButtonDown)
{
    noteMove();
    // Who moves the window for us may keep the mouse's release to himself.
    if (!isLeftButtonDown)
        m_state = Idle;
    else if (m_state == Idle)
        decide(m_view->mapFromGlobal(mouse));
    if (m_state == Ready)
        m_state = isMovedByDesktop() ? MovedByDesktop : Moving;
    if (m_state == Moving)
        moveWindow(mouse);
    noteMove();
}

void PageDragging::end()
{
    noteMove();
    m_state = Idle;
}

void PageDragging::decide(const QPoint& position)
{
    if (contains(m_holes, position))
        return;
    m_start = position;
    m_lastMove = {};
    if (const QWidget* window = windowOf(m_view))
        m_windowPosition = window->pos();
    m_state = contains(m_areas, position) ? Ready : Refused;
}

void PageDragging::noteMove()
{
    const QWidget* window = isMoving() ? windowOf(m_view) : nullptr;
    if (!window || window->pos() == m_windowPosition)
        return;
    m_lastMove = window->pos() - m_windowPosition;
    m_windowPosition = window->pos();
}

bool PageDragging::isMovedByDesktop() const
{
    const QWidget* window = windowOf(m_view);
    return window && window->windowHandle() && window->windowHandle()->startSystemMove();
}

void PageDragging::moveWindow(const QPoint& mouse)
{
    QWidget* window = windowOf(m_view);
    const QPoint distance = m_view->mapFromGlobal(mouse) - m_start;
    if (!window || distance.isNull())
        return;
    if (!window->isMaximized()) {
        window->move(window->pos() + distance);
        return;
    }
    restoreUnderMouse(window, mouse.x());
    m_start = m_view->mapFromGlobal(mouse);
}
