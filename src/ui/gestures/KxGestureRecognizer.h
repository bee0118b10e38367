#pragma once

#include <QGestureRecognizer>
#include <QTouchEvent>
#include <QWidget>

class QBasicTimer;

// The base class of the library's recognizers. They never withhold touches from the widget.
class KxGestureRecognizer : public QGestureRecognizer
{
public:
    Result recognize(QGesture* gesture, QObject* watched, QEvent* event) final;

protected:
    virtual Result recognizeGesture(QGesture* gesture, QObject* watched, QEvent* event) = 0;

    static constexpr Result MayBe = MayBeGesture;
    static Result mayBeAndConsume() { return MayBeGesture | ConsumeEventHint; }
    // If `event` is from the timer, stops the timer and returns true.
    static bool isTimeoutOf(QBasicTimer& timer, const QEvent* event);
    // Returns how far the finger has moved on the screen, because the widget may move with it.
    static QPointF offsetOf(const QTouchEvent::TouchPoint& point)
    {
        return point.screenPos() - point.startScreenPos();
    }
    // Returns the position in the gesture's widget. The event's own positions may be relative to a child.
    static QPointF positionIn(const QObject* watched, const QPointF& screenPosition);
    // Returns the distance that the finger has moved, in whole pixels.
    static int movedBy(const QTouchEvent::TouchPoint& point);

    template<typename Gesture>
    static Gesture* createFor(QObject* target)
    {
        if (auto* const widget = qobject_cast<QWidget*>(target))
            widget->setAttribute(Qt::WA_AcceptTouchEvents);
        return new Gesture;
    }
};
