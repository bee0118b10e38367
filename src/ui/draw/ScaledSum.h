#pragma once

#include "ui/draw/Scaling.h"

#include <cmath>
#include <initializer_list>

// Adds lengths that were converted to screen pixels and truncated one by one. The sum includes the fractions
// that were cut off, so that controls of the same design height have the same height at every scale.
inline int scaledSum(std::initializer_list<int> lengths)
{
    constexpr double inaccuracy = 1e-6;
    double designPixels = 0;
    for (const int length : lengths)
        designPixels += std::ceil(length / Scaling::dpi() - inaccuracy);
    return int(Scaling::dpiScaled(designPixels) + inaccuracy);
}
