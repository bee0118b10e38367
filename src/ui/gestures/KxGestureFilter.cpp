/*
 * Gives gesture filters their default behaviour, which is to handle nothing, and lets them turn a
 * gesture into a mouse event. For that, the position is read from the gesture, converted to the
 * screen, and then mapped into the receiver and its window, so that all three positions of the
 * event name the same point.
 */
#include "ui/gestures/KxGestureFilter.h"

#include "ui/gestures/KxGesture.h"
#include "ui/gestures/KxGestureWidgetCoordinateTransformer.h"

#include <QCoreApplication>
#include <QMouseEvent>
#include <QWidget>

#include <optional>

namespace {

// Relies on type() for its casts. Pinches and heavy taps have no result, which makes the caller
// send nothing.
std::optional<QPointF> mousePosition(const KxGesture* gesture)
{
    switch (gesture->type()) {
    case KxGesture::Tap:
        return static_cast<const KxTapGesture*>(gesture)->position();
    case KxGesture::TapAndHold:
        return static_cast<const KxTapAndHoldGesture*>(gesture)->position();
    case KxGesture::Drag: {
        const auto* const drag = static_cast<const KxDragGesture*>(gesture);
        // A drag starts only after the finger has left its resting place. A press made from the
        // start must hit what was under the finger then, not what it has reached since.
        return drag->state() == KxGesture::Started ? drag->originPosition() : drag->position();
    }
    case KxGesture::Pan:
        return static_cast<const KxPanGesture*>(gesture)->position();
    default:
        return std::nullopt;
    }
}

} // namespace

KxGestureFilter::~KxGestureFilter() = default;

bool KxGestureFilter::onUnifiedGesture(KxGesture*, bool&)
{
    return false;
}

// Passes taps on to the other overload, so a filter that overrides only that one gets them too.
// The flag is dropped, because a tap has no movement to continue.
bool KxGestureFilter::onUnifiedGesture(KxGesture* gesture)
{
    bool continueScroll = false;
    return onUnifiedGesture(gesture, continueScroll);
}

bool KxGestureFilter::sendSynthesizedMouseEvent(KxGesture* gesture, QEvent::Type type,
                                                const IKxGestureCoordinateTransformer* transformer,
                                                Qt::MouseButton button, Qt::MouseButtons buttons,
                                                Qt::KeyboardModifiers modifiers)
{
    return gesture && sendSynthesizedMouseEvent(gesture->captureWidget(), gesture, type, transformer, button,
                                                buttons, modifiers);
}

bool KxGestureFilter::sendSynthesizedMouseEvent(QWidget* receiver, KxGesture* gesture, QEvent::Type type,
                                                const IKxGestureCoordinateTransformer* transformer,
                                                Qt::MouseButton button, Qt::MouseButtons buttons,
                                                Qt::KeyboardModifiers modifiers)
{
    // The gesture needs a capture widget even if the event goes to another receiver.
    if (!receiver || !gesture || !gesture->captureWidget())
        return false;
    const std::optional<QPointF> position = mousePosition(gesture);
    if (!position)
        return false;
    const KxGestureWidgetCoordinateTransformer ofTarget(gesture->targetWidget());
    const QPoint screenPosition =
        (transformer ? transformer : &ofTarget)->toGlobalCoordinate(position->toPoint());
    // The event can live on the stack because sendEvent() delivers it before it returns. Receivers
    // can tell it from a real mouse event by its source().
    QMouseEvent event(type, receiver->mapFromGlobal(screenPosition),
                      receiver->window()->mapFromGlobal(screenPosition), screenPosition, button, buttons,
                      modifiers, Qt::MouseEventSynthesizedByApplication);
    return QCoreApplication::sendEvent(receiver, &event);
}
