/*
 * Calculates the limits from system settings and the screen's scaling; the trigger distance and
 * the tap time keep the values of their first call.
 */
#include "ui/gestures/GestureThresholds.h"

#include "platform/krt/kcmc.h"
#include "platform/krt/scaling.h"

#include <QApplication>

int gestureTouchTriggerDistance()
{
    static const int distance = [] {
        const int configured = krt::kcmc::intValue("TouchTriggerDistance", "value");
        // A drag distance of 10 at a scale of 1.5 gives 30, and thus 150 for double taps.
        return configured > 0 ? configured : int(2 * QApplication::startDragDistance() * krt::dpiScaled());
    }();
    return distance;
}

int gestureDoubleTapDistance()
{
    return 5 * gestureTouchTriggerDistance();
}

int gestureTapTimeout()
{
    static const int time = QApplication::startDragTime();
    return time;
}

int gesturePinchDistance()
{
    return int(krt::dpiScaledValue(30));
}

int gesturePinchSlack()
{
    return int(krt::dpiScaledValue(15));
}
