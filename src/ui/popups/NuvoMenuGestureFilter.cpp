/*
 * Remembers the type and touch number of the gesture that last started or finished, so that a
 * later mouse event counts as part of a pan only if it stems from the same touch.
 */
#include "ui/popups/NuvoMenuGestureFilter.h"

#include "platform/PerApplication.h"
#include "ui/gestures/KxGesture.h"
#include "ui/gestures/TouchPress.h"

bool NuvoMenuGestureFilter::isOfPan(const QEvent* mouseEvent) const
{
    const auto* const touch = perApplication<TouchPress>();
    return m_lastGesture == KxGesture::Pan && touch->touchNumber() == m_touchNumber &&
           touch->isOfTouch(mouseEvent);
}

bool NuvoMenuGestureFilter::onUnifiedGesture(KxGesture* gesture)
{
    if (gesture->state() == KxGesture::Started || gesture->state() == KxGesture::Finished) {
        m_lastGesture = gesture->type();
        m_touchNumber = perApplication<TouchPress>()->touchNumber();
    }
    return false;
}
