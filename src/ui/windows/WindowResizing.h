#pragma once

#include <QPointer>
#include <QRect>
#include <QWidget>

class QMouseEvent;

// The edges at the position: it lies between the two rectangles, or inside near a corner of that size.
Qt::Edges edgesAt(const QPoint& position, const QRect& outer, const QRect& inner, int cornerSize = 0);

// The resizing of a window from its edges, or from the edges of what surrounds it. The window manager does
// it; where it can't, the window follows the mouse.
class WindowResizing
{
public:
    // For every mouse event of the widget that shows the edges, beyond the inner rectangle.
    void handleMouse(const QMouseEvent& event, QWidget* edges, QWidget* window, const QRect& inner,
                     int cornerSize = 0);
    // The same for whatever the widget's event() gets.
    void handleEvent(const QEvent& event, QWidget* edges, QWidget* window, const QRect& inner,
                     int cornerSize = 0);
    Qt::Edges hoveredEdges() const { return m_edges; }

private:
    void start(QWidget* window, const QPoint& mouse);
    void moveTo(const QPoint& mouse);

    Qt::Edges m_edges;
    QPointer<QWidget> m_window; // while it follows the mouse
    QRect m_geometry;
    QPoint m_mouse;
};
