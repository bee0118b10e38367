#pragma once

#include "ui/gestures/KxGestureSink.h"

#include <QPointer>
#include <QTabletEvent>
#include <QTouchDevice>
#include <QWidget>
#include <QWindow>

#include <qpa/qwindowsysteminterface.h>
#include <qpa/qwindowsysteminterface_p.h>

namespace support {

// Sends touches through the window system, like a real touch screen. They have their own times, so a slow
// movement doesn't take long. Requires the application object.
class TouchScreen
{
public:
    TouchScreen()
    {
        KxGestureSink::registerRecognizers();
        m_device.setType(QTouchDevice::TouchScreen);
        m_device.setCapabilities(QTouchDevice::Position | QTouchDevice::Area |
                                 QTouchDevice::NormalizedPosition);
        QWindowSystemInterface::registerTouchDevice(&m_device);
        // Lets Qt create the mouse events of a pen, as on X11.
        QWindowSystemInterfacePrivate::TabletEvent::setPlatformSynthesizesMouse(false);
    }
    ~TouchScreen() { QWindowSystemInterface::unregisterTouchDevice(&m_device); }
    Q_DISABLE_COPY(TouchScreen)

    // Presses fingers on the widget. Each position is in the widget's coordinates.
    void press(QWidget* widget, const QList<QPoint>& fingers)
    {
        m_window = widget->window()->windowHandle();
        m_widget = widget;
        send(exact(fingers), Qt::TouchPointPressed);
    }
    void press(QWidget* widget, const QPoint& finger) { press(widget, QList<QPoint>{finger}); }
    void move(const QList<QPoint>& fingers) { send(exact(fingers), Qt::TouchPointMoved); }
    void move(const QPoint& finger) { move(QList<QPoint>{finger}); }
    void lift() { send(m_fingers, Qt::TouchPointReleased); }
    // Lifts the last finger. The others stay on the screen.
    void liftLast()
    {
        send(m_fingers, Qt::TouchPointReleased, m_fingers.size() - 1);
        m_fingers.removeLast();
    }
    void tap(QWidget* widget, const QPoint& position)
    {
        press(widget, position);
        lift();
    }
    // Moves one finger in steps of 10 milliseconds, which can be parts of a pixel.
    void swipe(QWidget* widget, const QPoint& from, const QPoint& to, int steps = 10)
    {
        press(widget, from);
        for (int step = 1; step <= steps; ++step)
            send({from + QPointF(to - from) * step / steps}, Qt::TouchPointMoved);
        lift();
    }
    void cancel()
    {
        QWindowSystemInterface::handleTouchCancelEvent(m_window, m_time += 10, &m_device);
        QWindowSystemInterface::flushWindowSystemEvents();
    }

    // Advances the time of the following touches without waiting.
    void pass(int milliseconds) { m_time += ulong(milliseconds); }

    // Taps with a pen.
    void tapWithPen(QWidget* widget, const QPoint& position)
    {
        pressWithPen(widget, position);
        liftPen(widget, position);
    }
    void pressWithPen(QWidget* widget, const QPoint& position) { sendPen(widget, position, Qt::LeftButton); }
    void liftPen(QWidget* widget, const QPoint& position) { sendPen(widget, position, Qt::NoButton); }

private:
    void sendPen(QWidget* widget, const QPoint& position, Qt::MouseButton button)
    {
        const QPointF global = widget->mapToGlobal(position);
        const QPointF local = widget->window()->mapFromGlobal(global.toPoint());
        QWindowSystemInterface::handleTabletEvent(widget->window()->windowHandle(), m_time += 10, local,
                                                  global, QTabletEvent::Stylus, QTabletEvent::Pen, button,
                                                  button ? 0.5 : 0, 0, 0, 0, 0, 0, 1);
        QWindowSystemInterface::flushWindowSystemEvents();
    }

    static QList<QPointF> exact(const QList<QPoint>& fingers)
    {
        return QList<QPointF>(fingers.begin(), fingers.end());
    }

    void send(const QList<QPointF>& fingers, Qt::TouchPointState state, int firstChanged = 0)
    {
        if (!m_window || !m_widget)
            return;
        m_fingers = fingers;
        QList<QWindowSystemInterface::TouchPoint> points;
        for (int index = 0; index < fingers.size(); ++index) {
            QWindowSystemInterface::TouchPoint point;
            point.id = index + 1;
            point.state = index < firstChanged ? Qt::TouchPointStationary : state;
            point.pressure = point.state == Qt::TouchPointReleased ? 0 : 1;
            point.area = QRectF(0, 0, 1, 1);
            point.area.moveCenter(m_widget->mapToGlobal(QPoint()) + fingers[index]);
            points.append(point);
        }
        QWindowSystemInterface::handleTouchEvent(m_window, m_time += 10, &m_device, points);
        QWindowSystemInterface::flushWindowSystemEvents();
    }

    QTouchDevice m_device;
    QPointer<QWindow> m_window;
    QPointer<QWidget> m_widget;
    QList<QPointF> m_fingers;
    ulong m_time = 1000;
};

} // namespace support
