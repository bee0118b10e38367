/*
 * Stores what a filter is told about one gesture, and derives angles and distances from it. Each
 * derived constructor passes its own type to the base class. The values are fixed from then on,
 * and only the state and the flag for continued scrolling can change. The widgets are plain
 * pointers that the gesture doesn't own.
 */
#include "ui/gestures/KxGesture.h"

#include <QLineF>

// The type has to match the derived class, because KxGestureFilter casts a gesture by its type().
KxGesture::KxGesture(QWidget* captureWidget, QWidget* targetWidget, Type type, State state)
    : m_state(state)
    , m_type(type)
    , m_captureWidget(captureWidget)
    , m_targetWidget(targetWidget)
{}

KxGesture::~KxGesture() = default;

KxTapGesture::KxTapGesture(QWidget* captureWidget, QWidget* targetWidget, const QPointF& position,
                           Multiple multiple, State state)
    : KxGesture(captureWidget, targetWidget, Tap, state)
    , m_position(position)
    , m_multiple(multiple)
{}

KxTapAndHoldGesture::KxTapAndHoldGesture(QWidget* captureWidget, QWidget* targetWidget,
                                         const QPointF& position, State state)
    : KxGesture(captureWidget, targetWidget, TapAndHold, state)
    , m_position(position)
{}

KxHeavyTapGesture::KxHeavyTapGesture(QWidget* captureWidget, QWidget* targetWidget, const QPointF& position,
                                     TriggerType triggerType, State state)
    : KxGesture(captureWidget, targetWidget, HeavyTap, state)
    , m_position(position)
    , m_triggerType(triggerType)
{}

KxDragGesture::KxDragGesture(QWidget* captureWidget, QWidget* targetWidget, const QPointF& originPosition,
                             const QPointF& position, const QPointF& delta, State state)
    : KxGesture(captureWidget, targetWidget, Drag, state)
    , m_originPosition(originPosition)
    , m_position(position)
    , m_delta(delta)
{}

KxPanGesture::KxPanGesture(QWidget* captureWidget, QWidget* targetWidget, State state,
                           const KxPanValues& values)
    : KxGesture(captureWidget, targetWidget, Pan, state)
    , m_values(values)
{}

// Degrees run counter-clockwise from the right although y grows downwards, so a move from (0, 0)
// to (0, -10) gives 90. No movement gives 0, just like a move to the right.
double KxPanGesture::movedAngle() const
{
    return QLineF(m_values.originPosition, m_values.position).angle();
}

// Adds the horizontal and vertical parts instead of measuring the straight line, so a move by (3,
// -4) gives 7, not 5.
double KxPanGesture::movedDistance() const
{
    return (m_values.position - m_values.originPosition).manhattanLength();
}

KxPinchGesture::KxPinchGesture(QWidget* captureWidget, QWidget* targetWidget, State state,
                               TriggerType triggerType, const KxPinchValues& values)
    : KxGesture(captureWidget, targetWidget, Pinch, state)
    , m_values(values)
    , m_triggerType(triggerType)
{}

double KxPinchGesture::centerMovedAngle() const
{
    return QLineF(m_values.originCenterPos, m_values.currentCenterPos).angle();
}

double KxPinchGesture::centerMovedDistance() const
{
    return m_values.currentCenterPos.manhattanLength();
}
