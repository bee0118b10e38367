#pragma once

#include <QEasingCurve>

#include <functional>

// The options of a morph's run.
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
    bool restart;                   // whether it starts from the beginning instead of the current value
    std::function<void()> finished; // called each time the run stops
};
