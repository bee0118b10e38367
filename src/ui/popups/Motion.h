#pragma once

#include <QPropertyAnimation>

// Stops the animation and uses it to run the property from its present value to `end`. `duration` is in
// milliseconds.
inline void runTo(QPropertyAnimation& animation, QObject* target, const QByteArray& property,
                  const QVariant& end, int duration, QEasingCurve::Type curve)
{
    animation.stop();
    animation.setTargetObject(target);
    animation.setPropertyName(property);
    animation.setDuration(duration);
    animation.setEasingCurve(curve);
    animation.setEndValue(end);
    animation.start();
}
