#pragma once

#include "web/engine/PageMouse.h"

#include <QList>
#include <QRect>

// Lets a page's own title bar move the window: the page names the places.
class CORVANE_EXPORT PageDragging
{
public:
    explicit PageDragging(QWidget* view)
        : m_view(view)
    {}

    void addArea(const QRect& area) { m_areas << area; }
    // A part of the areas that doesn't move the window, such as a button.
    void addHole(const QRect& hole) { m_holes << hole; }
    // Whether the window moves when it is dragged there.
    bool isIn(const QPoint& position) const;
    void clearAreas() { m_areas.clear(); }
    void clearHoles() { m_holes.clear(); }
    // The view's width has changed; title bars reach across it.
    void widen(int pixels);

    // What the mouse does over the page; places are those on the screen.
    void take(const PageMouse::Event& event);
    void press(const QPoint& mouse);
    void follow(const QPoint& mouse, bool isLeftButtonDown);
    void end();
    // Until the button is up, whoever moves the window.
    bool isMoving() const { return m_state == Moving || m_state == MovedByDesktop; }
    // How far the window has gone with the last move of the mouse, or all at once where the desktop moves it.
    QPoint lastMove() const { return m_lastMove; }

private:
    // A window is only moved once the mouse moves, so that clicks stay clicks.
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
