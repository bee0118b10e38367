#pragma once

#include <QObject>
#include <QPoint>
#include <QTimer>

class KxTapAndHoldGestureRecognizer;
class QWindow;

// Makes a right click and a context menu of a long press of a finger or a pen, as the mouse would have. It
// sees the touch on its way to the window, before any widget does. It acts where a finger shows a ripple, and
// where a pen is used as a mouse.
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
