/*
 * Turns mouse events over a page into movement of its window. take() passes them to press(),
 * follow() or end(), and m_state carries the drag from one to the next. A press on an area only
 * makes the drag Ready; the next move with the button down hands it to the desktop or, if that
 * fails, moves the window event by event. noteMove() compares window positions to find the last
 * distance.
 */
#include "web/engine/PageDragging.h"

#include "core/KCoreApplication.h"
#include "services/cloud/KClientSvrProxy.h"
#include "ui/windows/ContainerWindow.h"

#include <QWidget>
#include <QWindow>

#include <algorithm>

using corvane::containerWindowOf;

namespace {

bool contains(const QList<QRect>& areas, const QPoint& position)
{
    return std::any_of(areas.begin(), areas.end(),
                       [&](const QRect& area) { return area.contains(position); });
}

// Moves the window that contains the view, through the host if it has its own way to do that.
void moveWindowOf(QWidget* view, const QPoint& distance, const QPoint& mouse)
{
    KCoreApplication* const application = corvane::application();
    if (KClientSvrProxy* const host = application ? application->clientService() : nullptr)
        host->dragContainerWindow(view, distance);
    else
        corvane::moveContainerWindow(view, distance, mouse);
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

void PageDragging::take(const PageMouse::Event& event)
{
    if (event.message == PageMouse::Move)
        follow(event.positionOnScreen, event.isLeftButtonDown);
    else if (event.message == PageMouse::LeftButtonUp)
        end();
    else
        press(event.positionOnScreen);
}

void PageDragging::press(const QPoint& mouse)
{
    // Over a hole, decide() returns without setting a state, so an earlier drag must be ended
    // here.
    m_state = Idle;
    decide(m_view->mapFromGlobal(mouse));
}

void PageDragging::follow(const QPoint& mouse, bool isLeftButtonDown)
{
    // Notes what the desktop has moved since the last event. This must come before the state can
    // become Idle, because noteMove() then does nothing.
    noteMove();
    // If the desktop moves the window, the release of the button may not arrive here.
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
    m_view->setProperty(PageMouse::MovesWindow, isIn(position));
    if (contains(m_holes, position))
        return;
    m_start = position;
    m_lastMove = {};
    if (const QWidget* window = containerWindowOf(m_view))
        m_windowPosition = window->pos();
    // Refused lasts until the button is released, so a drag that began outside the areas doesn't
    // start when it crosses one. After a press on a hole the state is still Idle, and the next
    // move decides again.
    m_state = contains(m_areas, position) ? Ready : Refused;
}

void PageDragging::noteMove()
{
    const QWidget* window = isMoving() ? containerWindowOf(m_view) : nullptr;
    if (!window || window->pos() == m_windowPosition)
        return;
    m_lastMove = window->pos() - m_windowPosition;
    m_windowPosition = window->pos();
}

bool PageDragging::isMovedByDesktop() const
{
    const QWidget* window = containerWindowOf(m_view);
    return window && window->windowHandle() && window->windowHandle()->startSystemMove();
}

void PageDragging::moveWindow(const QPoint& mouse)
{
    const QWidget* window = containerWindowOf(m_view);
    // The view moves with its window, so m_start can stay the same. If the press was at x = 50 and
    // the mouse is now at 60, the distance is 10; once the window has followed, the mouse is at 50
    // again.
    const QPoint distance = m_view->mapFromGlobal(mouse) - m_start;
    if (!window || distance.isNull())
        return;
    const bool wasMaximized = window->isMaximized();
    moveWindowOf(m_view, distance, mouse);
    // Moving a maximized window can restore its size and so put another point of the view under
    // the mouse. The drag continues from that point.
    if (wasMaximized)
        m_start = m_view->mapFromGlobal(mouse);
}
