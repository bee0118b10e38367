#pragma once

#include "ui/gestures/IKScroller.h"
#include "ui/gestures/KxGestureRecognizer.h"
#include "ui/gestures/KxQtDerivedGesture.h"

#include <QElapsedTimer>

// The data about a widget's scrolling. The add-on's scroller calculates the positions, which the widget gets
// as events.
class KxQtDerivedScrollGesture : public KxQtDerivedGesture, private IKScrollerCallback
{
public:
    KxQtDerivedScrollGesture(QWidget* target, IKScroller* scroller);
    ~KxQtDerivedScrollGesture() override;

    bool isActive() const { return state() == Qt::GestureStarted || state() == Qt::GestureUpdated; }
    // Sets the time of a touch's first event, because the clocks of events and frames differ.
    void beginTimes(quint32 timestamp);
    KScrollSample sampleOf(const QTouchEvent::TouchPoint& point, quint32 timestamp) const;
    // Returns the followed finger, or null if the event doesn't contain it.
    const QTouchEvent::TouchPoint* followedPoint(const QTouchEvent* touch) const;
    void follow(const QTouchEvent::TouchPoint& point, quint32 timestamp);

    const QPointer<QWidget> target;
    IKScroller* const scroller; // null if the add-on isn't available
    bool isEnded = false;
    bool isZoomed = true;
    int pointId = 0;
    QBasicTimer frameTimer;
    QBasicTimer tapTimer;

    static qint64 now();

private:
    int prepare(IKScrollReport* scroller, IKScrollReport* record) override;
    void scroll(IKScrollReport* position, IKScrollReport* progress) override;
    void animate(bool on) override;

    quint32 m_firstTimestamp = 0;
    qint64 m_firstTime = 0;
};

// Recognizes fingers that scroll a widget, and continues the movement after they have been lifted.
class KxScrollGestureRecognizer : public KxGestureRecognizer
{
public:
    QGesture* create(QObject* target) override;
    void reset(QGesture* gesture) override;

protected:
    Result recognizeGesture(QGesture* gesture, QObject* watched, QEvent* event) override;

private:
    Result begin(KxQtDerivedScrollGesture* gesture, QObject* watched, const QTouchEvent* touch);
    Result move(KxQtDerivedScrollGesture* gesture, QObject* watched, const QTouchEvent* touch);
    Result end(KxQtDerivedScrollGesture* gesture, const QTouchEvent* touch);
};
