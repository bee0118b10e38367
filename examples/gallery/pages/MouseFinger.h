/*
 * Filters the events of the whole application, picks the mouse events of the window that contains
 * the widget and sends the widget touch events instead. A left press above the widget begins a
 * touch, moves update it and the release ends it; m_isDown marks this span, in which the mouse
 * events are swallowed. send() builds each touch event from the start, the previous and the
 * current position in screen coordinates.
 */
#pragma once

#include <QApplication>
#include <QMouseEvent>
#include <QTouchDevice>
#include <QTouchEvent>
#include <QWidget>
#include <QWindow>

// Turns the left mouse button into a finger on one widget. While Shift is held, there is a second finger on
// the opposite side of the widget's centre. The widget owns this object and gets no mouse events while the
// button is held.
class MouseFinger : public QObject
{
public:
    explicit MouseFinger(QWidget* widget)
        : QObject(widget)
        , m_widget(widget)
    {
        m_device.setType(QTouchDevice::TouchScreen);
        // The application object sees the events of all windows, so the filter works even if the
        // widget's native window is created later.
        QCoreApplication::instance()->installEventFilter(this);
    }

    bool eventFilter(QObject* watched, QEvent* event) override
    {
        // Watches the window, because the widget's gesture recognisers would get the mouse events before the
        // widget.
        if (!watched->isWindowType() || m_widget->window()->windowHandle() != watched)
            return false;
        // `mouse` may be read only in the mouse cases below, since other types of events come
        // through here too.
        const auto* const mouse = static_cast<const QMouseEvent*>(event);
        switch (event->type()) {
        case QEvent::MouseButtonPress:
            if (mouse->button() != Qt::LeftButton || !isAbove(mouse->globalPos()))
                return false;
            // Shift counts only at the press, so the number of fingers stays the same until the
            // release.
            m_hasSecond = mouse->modifiers() & Qt::ShiftModifier;
            m_isDown = true;
            m_start = m_last = mouse->globalPos();
            send(QEvent::TouchBegin, Qt::TouchPointPressed, mouse);
            return true;
        case QEvent::MouseButtonDblClick:
            // Qt sends the window an ordinary press before this event, so the finger is already
            // down and the extra event is just swallowed.
            return m_isDown;
        case QEvent::MouseMove:
            if (m_isDown)
                send(QEvent::TouchUpdate, Qt::TouchPointMoved, mouse);
            return m_isDown;
        case QEvent::MouseButtonRelease:
            // Releasing another button doesn't lift the finger, but the event is swallowed while
            // the finger is down.
            if (!m_isDown || mouse->button() != Qt::LeftButton)
                return m_isDown;
            m_isDown = false;
            send(QEvent::TouchEnd, Qt::TouchPointReleased, mouse);
            return true;
        default:
            return false;
        }
    }

private:
    bool isAbove(const QPoint& screenPosition) const
    {
        const QWidget* const window = m_widget->window();
        // childAt returns the innermost child, so a press on something that covers the widget, or
        // on a child of it, stays a mouse event.
        return m_widget->isVisible() && !QApplication::activePopupWidget() &&
               window->childAt(window->mapFromGlobal(screenPosition)) == m_widget;
    }

    QTouchEvent::TouchPoint finger(int id, Qt::TouchPointState state, const QPointF& start,
                                   const QPointF& last, const QPointF& now) const
    {
        // Subtracting the widget's corner turns screen positions into local ones: with the corner
        // at (100, 50), the screen position (130, 90) becomes (30, 40).
        const QPointF origin(m_widget->mapToGlobal(QPoint()));
        QTouchEvent::TouchPoint point(id);
        point.setState(state);
        point.setStartScreenPos(start);
        point.setLastScreenPos(last);
        point.setScreenPos(now);
        point.setStartPos(start - origin);
        point.setLastPos(last - origin);
        point.setPos(now - origin);
        point.setPressure(state == Qt::TouchPointReleased ? 0 : 1);
        return point;
    }

    void send(QEvent::Type type, Qt::TouchPointState state, const QMouseEvent* mouse)
    {
        const QPointF now = mouse->globalPos();
        QList<QTouchEvent::TouchPoint> points{finger(1, state, m_start, m_last, now)};
        if (m_hasSecond) {
            const QPointF middle = m_widget->mapToGlobal(m_widget->rect().center());
            // Mirrors a point through the centre: with the centre at (200, 150), a finger at (230,
            // 160) has its opposite at (170, 140).
            const auto opposite = [middle](const QPointF& point) { return 2 * middle - point; };
            points.append(finger(2, state, opposite(m_start), opposite(m_last), opposite(now)));
        }
        // Comes after the points are built, because they need the position of the previous event.
        m_last = now;
        QTouchEvent touch(type, &m_device, Qt::NoModifier, state, points);
        touch.setTimestamp(mouse->timestamp());
        touch.setTarget(m_widget);
        touch.setWindow(m_widget->window()->windowHandle());
        QCoreApplication::sendEvent(m_widget, &touch);
    }

    QWidget* const m_widget;
    QTouchDevice m_device;
    QPointF m_start;
    QPointF m_last;
    bool m_isDown = false;
    bool m_hasSecond = false;
};
