#pragma once

#include <QGestureRecognizer>
#include <QTouchEvent>
#include <QWidget>

class QBasicTimer;

// The base of the library's recognizers. They look at touches and never take them away from the widget.
class KxGestureRecognizer : public QGestureRecognizer
{
public:
    Result recognize(QGesture* gesture, QObject* watched, QEvent* event) final;

protected:
    virtual Result recognizeGesture(QGesture* gesture, QObject* watched, QEvent* event) = 0;

    static constexpr Result MayBe = MayBeGesture;
    static Result mayBeAndConsume() { return MayBeGesture | ConsumeEventHint; }
    // Whether it is the timer's event; the timer is stopped then.
    static bool isTimeoutOf(QBasicTimer& timer, const QEvent* event);
    // On the screen: the widget may move along with the finger.
    static QPointF offsetOf(const QTouchEvent::TouchPoint& point)
    {
        return point.screenPos() - point.startScreenPos();
    }
    // In the widget whose gesture it is. The event's own positions may be those of a child below the finger.
    static QPointF positionIn(const QObject* watched, const QPointF& screenPosition);
    // In whole pixels, as far as the finger has got.
    static int movedBy(const QTouchEvent::TouchPoint& point);

    template<typename Gesture>
    static Gesture* createFor(QObject* target)
    {
        if (auto* const widget = qobject_cast<QWidget*>(target))
            widget->setAttribute(Qt::WA_AcceptTouchEvents);
        return new Gesture;
    }
};
