/*
 * Turns a resting finger into a tap-and-hold gesture. begin() starts the hold timer, its timeout
 * marks the gesture as held and shows the ripple, move() gives up if the finger strays, and end()
 * finishes the gesture when the finger is lifted. isHeld belongs to the gesture, but
 * m_isRippleShown belongs to the recognizer and decides in end() whether the gesture can still
 * finish. NativeEventFilter uses giveUpRipple() to take over a long press.
 */
#include "ui/gestures/KxTapAndHoldGestureRecognizer.h"

#include "platform/PerApplication.h"
#include "ui/gestures/GestureThresholds.h"
#include "ui/gestures/GestureTypes.h"
#include "ui/gestures/KxGestureRippleEffectWindow.h"
#include "ui/gestures/KxQtDerivedGesture.h"
#include "ui/gestures/NativeEventFilter.h"
#include "ui/gestures/TouchPress.h"

#include <QApplication>

#include <utility>

using Gesture = KxQtDerivedTapAndHoldGesture;

namespace {

// Clears the caller's pointer but doesn't delete the window, which showRipple() uses again.
// m_ripple and gesture->ripple are separate pointers, so clearing one leaves the other set.
void hide(QPointer<KxGestureRippleEffectWindow>& ripple)
{
    if (ripple)
        ripple->startHideEffect();
    ripple = nullptr;
}

} // namespace

KxTapAndHoldGestureRecognizer::KxTapAndHoldGestureRecognizer()
    : m_longPress(std::make_unique<NativeEventFilter>(*this))
{}

KxTapAndHoldGestureRecognizer::~KxTapAndHoldGestureRecognizer() = default;

QGesture* KxTapAndHoldGestureRecognizer::create(QObject* target)
{
    return createFor<Gesture>(target);
}

// coolDown is left alone, because begin() needs it to ignore touches that closely follow a
// finished hold.
void KxTapAndHoldGestureRecognizer::reset(QGesture* state)
{
    auto* const gesture = static_cast<Gesture*>(state);
    gesture->holdTimer.stop();
    gesture->isHeld = false;
    gesture->setHotSpot(QPointF());
    KxGestureRecognizer::reset(state);
}

// Clearing the flag is what cancels: end() then returns CancelGesture even if isHeld is set. The
// flag is tested as well as the pointer, because move() and end() hide the window through
// gesture->ripple and leave m_ripple set.
bool KxTapAndHoldGestureRecognizer::giveUpRipple()
{
    if (!m_ripple || !m_isRippleShown)
        return false;
    hide(m_ripple);
    m_isRippleShown = false;
    return true;
}

void KxTapAndHoldGestureRecognizer::showRipple(Gesture* gesture)
{
    // Set even if the widget wants no feedback. The hold can then finish without a window, while
    // giveUpRipple() returns false because m_ripple is null.
    m_isRippleShown = true;
    m_ripple = nullptr;
    if (gesture->target->property("isLongPressFeedbackDisabled").toBool())
        return;
    // One window serves all calls. If it is deleted, the QPointer becomes null and the next call
    // creates another.
    static QPointer<KxGestureRippleEffectWindow> ripple;
    if (!ripple) {
        ripple = new KxGestureRippleEffectWindow;
        ripple->setAttribute(Qt::WA_TransparentForMouseEvents);
        // If Qt finds the ripple under the finger, the ripple gets the gestures and passes them on.
        for (const Qt::GestureType type :
             {GestureTypes::TapAndHold, GestureTypes::Drag, GestureTypes::Tap, GestureTypes::Pan,
              GestureTypes::Pinch, GestureTypes::HeavyTap, GestureTypes::Scroll})
            ripple->grabGesture(type);
    }
    ripple->setTargetWidget(gesture->target);
    ripple->moveCenterTo(gesture->hotSpot().toPoint());
    m_ripple = gesture->ripple = ripple;
    ripple->show();
}

QGestureRecognizer::Result KxTapAndHoldGestureRecognizer::recognizeGesture(QGesture* state, QObject* watched,
                                                                           QEvent* event)
{
    auto* const gesture = static_cast<Gesture*>(state);
    if (isTimeoutOf(gesture->holdTimer, event)) {
        gesture->isHeld = true;
        if (gesture->target)
            showRipple(gesture);
        return MayBe;
    }
    const auto* const touch = static_cast<const QTouchEvent*>(event);
    switch (event->type()) {
    case QEvent::WindowActivate:
    case QEvent::WindowDeactivate:
        // Some desktops activate every new window, including the ripple.
        if (m_ripple && QApplication::activeWindow() == m_ripple)
            return Ignore;
        // WindowActivate cancels only a visible ripple, because a touch on an inactive window activates it.
        return giveUpRipple() || event->type() == QEvent::WindowDeactivate ? CancelGesture : Ignore;
    case QEvent::TouchBegin:
        return begin(gesture, watched, touch);
    case QEvent::TouchUpdate:
        return move(gesture, touch);
    case QEvent::TouchEnd:
        return end(gesture);
    case QEvent::TouchCancel:
        // giveUpRipple() leaves the flag set if there is no window, so it is cleared separately.
        giveUpRipple();
        m_isRippleShown = false;
        return CancelGesture;
    default:
        return Ignore;
    }
}

QGestureRecognizer::Result KxTapAndHoldGestureRecognizer::begin(Gesture* gesture, QObject* watched,
                                                                const QTouchEvent* touch)
{
    if (giveUpRipple())
        return CancelGesture;
    if (!gesture->coolDown.hasExpired())
        return Ignore;
    // Must come before the next lines, since it clears the hot spot and stops the timer.
    reset(gesture);
    gesture->setHotSpot(touch->touchPoints().first().startScreenPos());
    gesture->holdTimer.start(gestureTapTimeout(), gesture);
    if (auto* const widget = qobject_cast<QWidget*>(watched))
        gesture->target = widget;
    return mayBeAndConsume();
}

QGestureRecognizer::Result KxTapAndHoldGestureRecognizer::move(Gesture* gesture, const QTouchEvent* touch)
{
    const int fingers = touch->touchPoints().size();
    if (fingers == 1) {
        const int moved = movedBy(touch->touchPoints().first());
        const int limit = gestureTouchTriggerDistance();
        // Once held, the finger may also move by exactly the limit. With a limit of 10, a move of
        // 10 cancels before the timeout but not after it.
        if (gesture->isHeld ? moved <= limit : moved < limit)
            return MayBe;
    }
    hide(gesture->ripple);
    const bool wasShown = std::exchange(m_isRippleShown, false);
    // A second finger on a shown ripple hides it without cancelling at once. The flag is now
    // cleared, so end() cancels later.
    return wasShown && fingers == 2 ? Ignore : CancelGesture;
}

QGestureRecognizer::Result KxTapAndHoldGestureRecognizer::end(Gesture* gesture)
{
    gesture->target = nullptr;
    hide(gesture->ripple);
    // The flag is clear if the finger was lifted before the timeout or the ripple was given up.
    if (!std::exchange(m_isRippleShown, false))
        return CancelGesture;
    if (gesture->isHeld) {
        gesture->coolDown.setRemainingTime(GestureShortTime);
        // A long press isn't a click.
        perApplication<TouchPress>()->takeBack();
        return FinishGesture;
    }
    gesture->holdTimer.stop();
    return Ignore;
}
