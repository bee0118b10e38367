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

// What fingers do comes from the window system, as a real screen's touches do, and carries its own time: a
// finger needs no pauses to be slow. Needs the application object.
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
        // As on X11: Qt makes the mouse events of a pen.
        QWindowSystemInterfacePrivate::TabletEvent::setPlatformSynthesizesMouse(false);
    }
    ~TouchScreen() { QWindowSystemInterface::unregisterTouchDevice(&m_device); }
    Q_DISABLE_COPY(TouchScreen)

    // Positions are the widget's; one for each finger.
    void press(QWidget* widget, const QList<QPoint>& fingers)
    {
        m_window = widget->window()->windowHandle();
        m_widget = widget;
        send(fingers, Qt::TouchPointPressed);
    }
    void press(QWidget* widget, const QPoint& finger) { press(widget, QList<QPoint>{finger}); }
    void move(const QList<QPoint>& fingers) { send(fingers, Qt::TouchPointMoved); }
    void move(const QPoint& finger) { move(QList<QPoint>{finger}); }
    void lift() { send(m_fingers, Qt::TouchPointReleased); }
    // The others stay where they are.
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
    // In steps of 10 milliseconds.
    void swipe(QWidget* widget, const QPoint& from, const QPoint& to, int steps = 10)
    {
        press(widget, from);
        for (int step = 1; step <= steps; ++step)
            move(from + (to - from) * step / steps);
        lift();
    }
    void cancel()
    {
        QWindowSystemInterface::handleTouchCancelEvent(m_window, m_time += 10, &m_device);
        QWindowSystemInterface::flushWindowSystemEvents();
    }

    // Moves the screen's own time forward without waiting.
    void pass(int milliseconds) { m_time += ulong(milliseconds); }

    // A pen, with its tip on the screen from press to release.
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

    void send(const QList<QPoint>& fingers, Qt::TouchPointState state, int firstChanged = 0)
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
            point.area.moveCenter(m_widget->mapToGlobal(fingers[index]));
            points.append(point);
        }
        QWindowSystemInterface::handleTouchEvent(m_window, m_time += 10, &m_device, points);
        QWindowSystemInterface::flushWindowSystemEvents();
    }

    QTouchDevice m_device;
    QPointer<QWindow> m_window;
    QPointer<QWidget> m_widget;
    QList<QPoint> m_fingers;
    ulong m_time = 1000;
};

} // namespace support
