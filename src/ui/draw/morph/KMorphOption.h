#pragma once

#include <QEasingCurve>

#include <functional>

// How a morph runs.
struct KMorphOption
{
    KMorphOption(int duration, QEasingCurve::Type easing, bool restart, std::function<void()> finished = {})
        : duration(duration)
        , easing(easing)
        , restart(restart)
        , finished(std::move(finished))
    {}

    int duration; // milliseconds
    QEasingCurve::Type easing;
    bool restart;                   // from the beginning, instead of going on from the current value
    std::function<void()> finished; // called each time the run stops
};
