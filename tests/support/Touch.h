#pragma once

#include "core/KCCCommonSettings.h"
#include "support/GuiTest.h"
#include "ui/gestures/KxGestureSink.h"

#include <QPointer>
#include <QTouchDevice>
#include <QWidget>
#include <QWindow>

#include <qpa/qwindowsysteminterface.h>

namespace support {

// The library asks for touch once in a process, so the setting has to be there before everything else.
struct TouchSetting
{
    TouchSetting() { KCCCommonSettings().setValue("touchSupportEnabled", true); }
};

// A test with a touch screen. What fingers do comes from the window system, as a real screen's touches do,
// and carries its own time: the test needs no pauses for a finger to be slow.
class TouchTest : private TouchSetting, public GuiTest
{
protected:
    TouchTest()
    {
        KxGestureSink::registerRecognizers();
        m_device.setType(QTouchDevice::TouchScreen);
        m_device.setCapabilities(QTouchDevice::Position | QTouchDevice::Area |
                                 QTouchDevice::NormalizedPosition);
        QWindowSystemInterface::registerTouchDevice(&m_device);
    }
    ~TouchTest() override { QWindowSystemInterface::unregisterTouchDevice(&m_device); }

    static void show(QWidget& widget, const QSize& size = QSize(400, 400))
    {
        widget.resize(size);
        widget.move(50, 50);
        widget.show();
        widget.activateWindow();
        ASSERT_TRUE(waitFor([&] { return widget.isActiveWindow(); }));
    }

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

private:
    void send(const QList<QPoint>& fingers, Qt::TouchPointState state)
    {
        if (!m_window || !m_widget)
            return;
        m_fingers = fingers;
        QList<QWindowSystemInterface::TouchPoint> points;
        for (int index = 0; index < fingers.size(); ++index) {
            QWindowSystemInterface::TouchPoint point;
            point.id = index + 1;
            point.state = state;
            point.pressure = state == Qt::TouchPointReleased ? 0 : 1;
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
