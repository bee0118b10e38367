#pragma once

#include <QPropertyAnimation>

// Runs a property from where it is to the end value, in place of what the animation does now.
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
