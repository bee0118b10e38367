#pragma once

#include <QPointer>
#include <QRect>
#include <QWidget>

// The resizing of a window from its edges, or from the edges of what surrounds it.

// The edges at the position: it lies between the two rectangles, or inside near a corner of that size.
Qt::Edges edgesAt(const QPoint& position, const QRect& outer, const QRect& inner, int cornerSize = 0);
Qt::CursorShape cursorOfEdges(Qt::Edges edges);

// The window manager resizes the window. Where it can't, the window follows the mouse by these calls.
class WindowResizing
{
public:
    void start(QWidget* window, Qt::Edges edges, const QPoint& mouse);
    void moveTo(const QPoint& mouse);
    void end();

private:
    QPointer<QWidget> m_window; // null while the window manager does it
    Qt::Edges m_edges;
    QRect m_geometry;
    QPoint m_mouse;
};

// Up to the top of the screen, as a double click on its upper edge asks.
void stretchToTop(QWidget* window);
