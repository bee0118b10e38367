#pragma once

#include "ui/gestures/KxGesture.h"
#include "ui/gestures/KxGesturePanScroller.h"
#include "ui/gestures/KxGestureSink.h"
#include "ui/gestures/KxGestureSinkCoordMappingStrategy.h"
#include "ui/gestures/KxGestureVelocityTracker.h"

#include <QPointer>
#include <QWidget>

class KxQtDerivedDragGesture;
class KxQtDerivedHeavyTapGesture;
class KxQtDerivedPanGesture;
class KxQtDerivedPinchGesture;
class KxQtDerivedTapGesture;
class QGesture;
class QGestureEvent;

// The data of a sink. Its own object, so that code can check after calling a filter whether the sink still
// exists.
class KxGestureSinkPrivate : public QObject
{
public:
    explicit KxGestureSinkPrivate(QWidget* widget);
    ~KxGestureSinkPrivate() override;

    bool onGestureEvent(QGestureEvent* event);
    void stopScroller();
    void updatePanScroller();
    // Sets the hover state of the widget or, if it is a viewport, of its scroll area.
    void updateHoverState(bool isTouch);

    int enabledTypes = 0;
    bool ignoresHover = false;
    QPointer<KxGesturePanScroller> panScroller;
    KxGestureVelocityTracker horizontal;
    KxGestureVelocityTracker vertical;
    KxGestureFilter* filter = nullptr;
    std::unique_ptr<KxGestureSinkCoordMappingStrategy> strategy;
    const QPointer<QWidget> widget;
    KxGestureSink::InputModeChangedNotifier notifier;

private:
    struct Movement
    {
        QPointF velocity;
        bool isSwipe = false;
        double angle = 0;
    };

    void onTap(QWidget* target, const KxQtDerivedTapGesture* gesture);
    void onTapAndHold(QWidget* target, const QGesture* gesture);
    void onHeavyTap(QWidget* target, const KxQtDerivedHeavyTapGesture* gesture);
    void onPan(QWidget* target, const KxQtDerivedPanGesture* gesture);
    void onDrag(QWidget* target, const KxQtDerivedDragGesture* gesture);
    void onPinch(QWidget* target, const KxQtDerivedPinchGesture* gesture);

    QPointF mapTap(const QPointF& screenPosition);
    QPointF mapMove(const QPointF& position);
    // Measures a step of a movement. For the last one, returns whether it was a swipe, and resets the
    // measurement.
    Movement track(KxGesture::State state, const QPoint& pixels, quint32 time);
    void runOut(bool continues, const QPointF& position, const QPointF& velocity);

    bool m_isPinching = false; // whether the filter was notified of a pinch that hasn't ended
};
