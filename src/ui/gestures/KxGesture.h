#pragma once

#include "platform/Export.h"

#include <QPointF>

class QWidget;

// A gesture of fingers or a pen on a widget. Exists only during the filter's call. The capture widget gets
// the gesture, and the touch began on the target widget.
class CORVANE_EXPORT KxGesture
{
public:
    enum Type { Tap = 1, TapAndHold = 2, Drag = 4, Pan = 8, Pinch = 16, HeavyTap = 32 };
    enum State { NoGesture, Started, Updated, Finished, Canceled };

    virtual ~KxGesture();
    Q_DISABLE_COPY(KxGesture)

    Type type() const { return m_type; }
    State state() const { return m_state; }
    void setState(State state) { m_state = state; }
    bool isOver() const { return m_state == Finished || m_state == Canceled; }
    QWidget* captureWidget() const { return m_captureWidget; }
    QWidget* targetWidget() const { return m_targetWidget; }

protected:
    KxGesture(QWidget* captureWidget, QWidget* targetWidget, Type type, State state);

private:
    State m_state;
    const Type m_type;
    QWidget* const m_captureWidget;
    QWidget* const m_targetWidget;
};

// A sequence of taps, started by the first and updated by the others.
class CORVANE_EXPORT KxTapGesture : public KxGesture
{
public:
    enum Multiple { FirstTap, SecondTap, ThirdTap };

    KxTapGesture(QWidget* captureWidget, QWidget* targetWidget, const QPointF& position, Multiple multiple,
                 State state);

    QPointF position() const { return m_position; }
    Multiple multiple() const { return m_multiple; }

private:
    const QPointF m_position;
    const Multiple m_multiple;
};

// A finger that rests and is then lifted.
class CORVANE_EXPORT KxTapAndHoldGesture : public KxGesture
{
public:
    KxTapAndHoldGesture(QWidget* captureWidget, QWidget* targetWidget, const QPointF& position, State state);

    QPointF position() const { return m_position; }

private:
    const QPointF m_position;
};

// A tap that also reports that the finger has rested for a moment.
class CORVANE_EXPORT KxHeavyTapGesture : public KxGesture
{
public:
    enum TriggerType { NotTriggered, LiftedEarly, Held };

    KxHeavyTapGesture(QWidget* captureWidget, QWidget* targetWidget, const QPointF& position,
                      TriggerType triggerType, State state);

    QPointF position() const { return m_position; }
    TriggerType triggerType() const { return m_triggerType; }

private:
    const QPointF m_position;
    const TriggerType m_triggerType;
};

// A finger that first rests and then moves.
class CORVANE_EXPORT KxDragGesture : public KxGesture
{
public:
    KxDragGesture(QWidget* captureWidget, QWidget* targetWidget, const QPointF& originPosition,
                  const QPointF& position, const QPointF& delta, State state);

    QPointF originPosition() const { return m_originPosition; }
    QPointF position() const { return m_position; }
    // Returns the movement since the last gesture.
    QPointF delta() const { return m_delta; }

private:
    const QPointF m_originPosition;
    const QPointF m_position;
    const QPointF m_delta;
};

struct KxPanValues
{
    QPointF delta;
    QPoint pixels;
    QPointF position;
    QPointF originPosition;
    double pressure = 0;
    bool isAutoScrolling = false;
    bool isSwipeTriggered = false;
    bool isLockVert = false;
    bool isLockHori = false;
    double swipeAngle = 0;
};

// A finger that moves immediately. If the filter allows it, the movement continues after the finger has been
// lifted.
class CORVANE_EXPORT KxPanGesture : public KxGesture
{
public:
    KxPanGesture(QWidget* captureWidget, QWidget* targetWidget, State state,
                 const KxPanValues& values = KxPanValues());

    QPointF delta() const { return m_values.delta; }
    // Returns the movement since the last gesture in whole pixels. Their sum follows the finger, which that
    // of rounded deltas doesn't.
    QPoint pixels() const { return m_values.pixels; }
    QPointF position() const { return m_values.position; }
    QPointF originPosition() const { return m_values.originPosition; }
    double pressure() const { return m_values.pressure; }
    // Returns whether the finger has been lifted.
    bool isAutoScrolling() const { return m_values.isAutoScrolling; }
    bool isSwipeTriggered() const { return m_values.isSwipeTriggered; }
    // Returns whether the movement began almost vertically, so that the horizontal part can be ignored.
    bool isLockVert() const { return m_values.isLockVert; }
    // Returns whether the movement began almost horizontally, so that the vertical part can be ignored.
    bool isLockHori() const { return m_values.isLockHori; }
    // Returns the angle of a swipe in degrees, counter-clockwise from the right.
    double swipeAngle() const { return m_values.swipeAngle; }
    double movedAngle() const;
    double movedDistance() const;

    bool& continueScroll() { return m_continueScroll; }
    void setContinueScroll(bool continues) { m_continueScroll = continues; }

private:
    const KxPanValues m_values;
    bool m_continueScroll = false;
};

struct KxPinchValues
{
    QPointF centerPosDelta;
    QPointF originCenterPos;
    QPointF currentCenterPos;
    QPointF panMovedDelta;
    double angleDelta = 0;
    double scaleDistanceDelta = 0;
    double scaleDelta = 0;
    double scaleToOrigin = 0;
    double angleToOrigin = 0;
    int changeFlags = 0;
    bool isSwipeTriggered = false;
    double swipeAngle = 0;
};

// Two fingers that move apart or together.
class CORVANE_EXPORT KxPinchGesture : public KxGesture
{
public:
    enum TriggerType { Undecided, MovesTogether, Zooms };
    enum ChangeFlag { ScaleChanged = 1, RotationChanged = 2, CenterChanged = 4, OneFingerLeft = 8 };

    KxPinchGesture(QWidget* captureWidget, QWidget* targetWidget, State state,
                   TriggerType triggerType = Undecided, const KxPinchValues& values = KxPinchValues());

    QPointF centerPosDelta() const { return m_values.centerPosDelta; }
    QPointF originCenterPos() const { return m_values.originCenterPos; }
    QPointF currentCenterPos() const { return m_values.currentCenterPos; }
    QPointF panMovedDelta() const { return m_values.panMovedDelta; }
    double angleDelta() const { return m_values.angleDelta; }
    double scaleDistanceDelta() const { return m_values.scaleDistanceDelta; }
    double scaleDelta() const { return m_values.scaleDelta; }
    double scaleToOrigin() const { return m_values.scaleToOrigin; }
    double angleToOrigin() const { return m_values.angleToOrigin; }
    bool hasChanged(ChangeFlag flag) const { return m_values.changeFlags & flag; }
    bool isSwipeTriggered() const { return m_values.isSwipeTriggered; }
    double swipeAngle() const { return m_values.swipeAngle; }
    double centerMovedAngle() const;
    // Returns the distance of the centre from the origin.
    double centerMovedDistance() const;
    TriggerType triggerType() const { return m_triggerType; }

    bool& continueScroll() { return m_continueScroll; }
    void setContinueScroll(bool continues) { m_continueScroll = continues; }

private:
    const KxPinchValues m_values;
    const TriggerType m_triggerType;
    bool m_continueScroll = false;
};
