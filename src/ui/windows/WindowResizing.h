#pragma once

#include "platform/Export.h"

#include <QPointer>
#include <QRect>
#include <QWidget>

class QMouseEvent;

// Returns the edges of the window at the position, which must be between `outer` and `inner`. Corners also
// extend into `inner` by cornerSize.
Qt::Edges edgesAt(const QPoint& position, const QRect& outer, const QRect& inner, int cornerSize = 0);

Qt::CursorShape cursorOfEdges(Qt::Edges edges);

// Resizes a window while the user drags its edges, or those of its shadow. If the window manager can't do
// this, this object does.
class CORVANE_PART_EXPORT WindowResizing
{
public:
    // Handles a mouse event of `edges`, the widget whose part outside of `inner` resizes the window.
    void handleMouse(const QMouseEvent& event, QWidget* edges, QWidget* window, const QRect& inner,
                     int cornerSize = 0);
    // Calls handleMouse() if `event` is a mouse event. Call for each event of `edges`.
    void handleEvent(const QEvent& event, QWidget* edges, QWidget* window, const QRect& inner,
                     int cornerSize = 0);
    Qt::Edges hoveredEdges() const { return m_edges; }

private:
    void start(QWidget* window, const QPoint& mouse);
    void moveTo(const QPoint& mouse);

    Qt::Edges m_edges;
    QPointer<QWidget> m_window; // the window to resize, if the window manager doesn't do it
    QRect m_geometry;
    QPoint m_mouse;
};
