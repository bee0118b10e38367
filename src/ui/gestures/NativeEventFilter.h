#pragma once

#include <QObject>
#include <QPoint>
#include <QTimer>

class KxTapAndHoldGestureRecognizer;
class QWindow;

// Turns a long press of a finger or pen into a right click with a context menu. Gets touches of windows
// before any widget does. Only applies if the finger shows a ripple, or the pen is used as a mouse.
class NativeEventFilter : public QObject
{
public:
    explicit NativeEventFilter(KxTapAndHoldGestureRecognizer& recognizer);

    bool eventFilter(QObject* watched, QEvent* event) override;

private:
    void press(const QPoint& screenPosition);
    void move(const QPoint& screenPosition);
    void release(const QWindow* window, bool isPen);

    KxTapAndHoldGestureRecognizer& m_recognizer;
    QTimer m_timer;
    bool m_hasFired = false;
    QPoint m_downPosition;
    QPoint m_lastPosition;
};
