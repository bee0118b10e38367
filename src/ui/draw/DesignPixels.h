#pragma once

#include "ui/draw/NuvoStyle.h"

// A length of the design in whole pixels of this screen.
inline int scaled(double designPixels)
{
    return int(NuvoStyle::dpiScaled(designPixels));
}
