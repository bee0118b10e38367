/*
 * Finds the edges under the mouse, shows the matching cursor and resizes the window when one of
 * them is dragged. A press first offers the drag to the window manager. If that fails, the object
 * remembers the window, its geometry and the mouse's position, and later moves compute the new
 * geometry from these until another mouse event ends the drag.
 */
#include "ui/windows/WindowResizing.h"

#include "platform/desktop/WindowPlacement.h"

#include <QMouseEvent>
#include <QScreen>
#include <QWindow>

namespace {

constexpr Qt::Edges Upright = Qt::LeftEdge | Qt::RightEdge;
constexpr Qt::Edges Level = Qt::TopEdge | Qt::BottomEdge;

// Returns at most one edge for each axis. The border pixels count as beyond: for a rectangle from
// 0 to 99, both x = 0 and x = 99 give an edge.
Qt::Edges edgesBeyond(const QRect& rect, const QPoint& position)
{
    Qt::Edges edges;
    if (position.x() <= rect.left())
        edges |= Qt::LeftEdge;
    else if (position.x() >= rect.right())
        edges |= Qt::RightEdge;
    if (position.y() <= rect.top())
        edges |= Qt::TopEdge;
    else if (position.y() >= rect.bottom())
        edges |= Qt::BottomEdge;
    return edges;
}

// Moves one edge and keeps the opposite one in place.
void resizeSide(int& moving, int fixed, int movement, int least, int most)
{
    // QRect includes both edges, so a length is their distance plus 1. For example, a left edge at
    // 100 with the right one at 299, moved by 150 with a least width of 80, gives -(100 + 150 -
    // 299) + 1 = 50. This is raised to 80, and the edge lands at 299 - 79 = 220.
    const int direction = moving < fixed ? -1 : 1;
    const int length = qBound(least, direction * (moving + movement - fixed) + 1, most);
    moving = fixed + direction * (length - 1);
}

// Extends the window to the top of the screen, after a double click on its upper edge.
void stretchToTop(QWidget* window)
{
    QRect geometry = window->geometry();
    geometry.setTop(window->screen()->availableGeometry().top());
    window->setGeometry(geometry);
}

} // namespace

Qt::Edges edgesAt(const QPoint& position, const QRect& outer, const QRect& inner, int cornerSize)
{
    if (!outer.contains(position))
        return {};
    // The smaller rectangle decides only about corners. With inner from 0 to 99 and a cornerSize
    // of 10, the point (5, -2) is the top left corner, (50, -2) is just the top edge, and (5, 50)
    // is no edge, since it lies inside of inner.
    const QRect withoutCorners = inner.adjusted(cornerSize, cornerSize, -cornerSize, -cornerSize);
    const Qt::Edges corner = edgesBeyond(withoutCorners, position);
    return corner & Upright && corner & Level ? corner : edgesBeyond(inner, position);
}

Qt::CursorShape cursorOfEdges(Qt::Edges edges)
{
    if (edges == (Qt::LeftEdge | Qt::TopEdge) || edges == (Qt::RightEdge | Qt::BottomEdge))
        return Qt::SizeFDiagCursor;
    if (edges & Upright && edges & Level)
        return Qt::SizeBDiagCursor;
    if (edges & Upright)
        return Qt::SizeHorCursor;
    return edges & Level ? Qt::SizeVerCursor : Qt::ArrowCursor;
}

void WindowResizing::handleEvent(const QEvent& event, QWidget* edges, QWidget* window, const QRect& inner,
                                 int cornerSize)
{
    switch (event.type()) {
    case QEvent::MouseMove:
    case QEvent::MouseButtonPress:
    case QEvent::MouseButtonRelease:
    case QEvent::MouseButtonDblClick:
        handleMouse(static_cast<const QMouseEvent&>(event), edges, window, inner, cornerSize);
        break;
    default:
        break;
    }
}

void WindowResizing::handleMouse(const QMouseEvent& event, QWidget* edges, QWidget* window,
                                 const QRect& inner, int cornerSize)
{
    // During a drag, m_edges must stay as it was at the press, even when the mouse leaves the
    // edge.
    if (event.type() == QEvent::MouseMove && m_window) {
        moveTo(event.globalPos());
        return;
    }
    m_window = nullptr;
    m_edges = edgesAt(event.pos(), edges->rect(), inner, cornerSize);
    edges->setCursor(cursorOfEdges(m_edges));
    // A move has no button of its own, so hovering ends here, after the cursor has been set.
    if (event.button() != Qt::LeftButton || !m_edges || !window || !window->windowHandle())
        return;
    if (event.type() == QEvent::MouseButtonPress)
        start(window, event.globalPos());
    else if (event.type() == QEvent::MouseButtonDblClick && m_edges == Qt::TopEdge)
        stretchToTop(window);
}

void WindowResizing::start(QWidget* window, const QPoint& mouse)
{
    if (platform::startResizing(*window->windowHandle(), m_edges, mouse))
        return;
    m_window = window;
    m_geometry = window->geometry();
    m_mouse = mouse;
}

void WindowResizing::moveTo(const QPoint& mouse)
{
    // Measured from the start of the drag and not from the last move, so the edge meets the mouse
    // again after a limit has held it back.
    const QPoint movement = mouse - m_mouse;
    const QSize least = m_window->minimumSize().expandedTo({1, 1});
    // Keeps the upper limit from falling below the lower one, which qBound() requires.
    const QSize most = m_window->maximumSize().expandedTo(least);
    int left = m_geometry.left(), top = m_geometry.top();
    int right = m_geometry.right(), bottom = m_geometry.bottom();
    if (m_edges & Qt::LeftEdge)
        resizeSide(left, right, movement.x(), least.width(), most.width());
    else if (m_edges & Qt::RightEdge)
        resizeSide(right, left, movement.x(), least.width(), most.width());
    if (m_edges & Qt::TopEdge)
        resizeSide(top, bottom, movement.y(), least.height(), most.height());
    else if (m_edges & Qt::BottomEdge)
        resizeSide(bottom, top, movement.y(), least.height(), most.height());
    m_window->setGeometry(QRect(QPoint(left, top), QPoint(right, bottom)));
}
