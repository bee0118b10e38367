#pragma once

#include "web/engine/PageMouse.h"

#include <QList>
#include <QRect>

// Moves the window when the user drags a title bar that the page draws. The page reports its areas. Owned by
// the web view.
class CORVANE_EXPORT PageDragging
{
public:
    // `view` is the parent of the browser's widget.
    explicit PageDragging(QWidget* view)
        : m_view(view)
    {}

    // Adds an area. If there are very many, the first one is removed: a page can add any number.
    void addArea(const QRect& area)
    {
        constexpr int Most = 1000;
        m_areas << area;
        if (m_areas.size() > Most)
            m_areas.removeFirst();
    }
    // Excludes a part of the areas, such as a button.
    void addHole(const QRect& hole) { m_holes << hole; }
    // Returns whether dragging at this position of the view moves the window.
    bool isIn(const QPoint& position) const;
    void clearAreas() { m_areas.clear(); }
    void clearHoles() { m_holes.clear(); }
    // Widens the areas by the number of pixels that the view has grown.
    void widen(int pixels);

    // Handles a mouse event over the page.
    void take(const PageMouse::Event& event);
    // Like take(), for a press of the left button at this position on the screen.
    void press(const QPoint& mouse);
    void follow(const QPoint& mouse, bool isLeftButtonDown);
    void end();
    // Returns whether the window is being moved, until the button is released.
    bool isMoving() const { return m_state == Moving || m_state == MovedByDesktop; }
    // Returns how far the last mouse event has moved the window. If the desktop moves it, returns the whole
    // distance.
    QPoint lastMove() const { return m_lastMove; }

private:
    // The window is moved only after the mouse has moved, so that a click remains a click.
    enum State { Idle, Ready, Moving, MovedByDesktop, Refused };

    void decide(const QPoint& position);
    bool isMovedByDesktop() const;
    void moveWindow(const QPoint& mouse);
    void noteMove();

    QWidget* const m_view;
    QList<QRect> m_areas;
    QList<QRect> m_holes;
    State m_state = Idle;
    QPoint m_start; // in the view
    QPoint m_windowPosition;
    QPoint m_lastMove;
};
