#pragma once

#include "ui/gestures/KxGesture.h"

#include <QBasicTimer>
#include <QDeadlineTimer>
#include <QGesture>
#include <QPointer>
#include <QWidget>

class KxGestureRippleEffectWindow;

// A recognizer's data about the touches of one widget. Qt creates and owns one for each widget. Positions are
// in the widget's coordinates unless their names contain "screen". Times are those of the events.
class KxQtDerivedGesture : public QGesture
{};

class KxQtDerivedTapAndHoldGesture : public KxQtDerivedGesture
{
public:
    QBasicTimer holdTimer;
    bool isHeld = false;
    QDeadlineTimer coolDown;
    QPointer<QWidget> target;
    QPointer<KxGestureRippleEffectWindow> ripple;
};

class KxQtDerivedDragGesture : public KxQtDerivedGesture
{
public:
    enum Phase { Waiting, Held, Dragging };

    QPointF previousOffset;
    QPointF offset;
    QPointF position;
    QDeadlineTimer coolDown;
    QBasicTimer holdTimer;
    Phase phase = Waiting;
    quint32 timestamp = 0;
};

class KxQtDerivedTapGesture : public KxQtDerivedGesture
{
public:
    static constexpr int NoSequence = -1;
    // The value of multiple for a tap that is far from the previous one and begins a new sequence.
    static constexpr int FarAway = 3;

    QBasicTimer pressTimer;
    QBasicTimer sequenceTimer;
    QPointF previousScreenPosition;
    QPointF screenPosition;
    int tapCount = NoSequence;
    int multiple = 0;
};

class KxQtDerivedPanGesture : public KxQtDerivedGesture
{
public:
    QPointF position;
    QPointF offset;
    QPointF previousOffset;
    double pressure = 0;
    QBasicTimer timer;
    bool isTriggered = false;
    quint32 timestamp = 0;
};

class KxQtDerivedHeavyTapGesture : public KxQtDerivedGesture
{
public:
    QBasicTimer timer;
    KxHeavyTapGesture::TriggerType triggerType = KxHeavyTapGesture::NotTriggered;
    QPointF screenPosition;
};

// The data about two fingers. The angle is that of the line from the first finger to the second.
class KxQtDerivedPinchGesture : public KxQtDerivedGesture
{
public:
    struct Progress
    {
        QPointF startCenter;
        QPointF center;
        QPointF starts[2];
        QPointF offsets[2];
        QPointF previousOffsets[2];
        double startAngle = 0;
        double angle = 0;
        double previousAngle = 0;
        double startDistance = 0;
        double distance = 0;
        double previousDistance = 0;
        bool isStarted = false;
        bool hasTwoFingers = false;
        bool isScrolling = false;
        bool waitsForTouch = true;
        KxPinchGesture::TriggerType triggerType = KxPinchGesture::Undecided;
        quint32 timestamp = 0;
    };

    Progress progress;
    QBasicTimer timer;
};
