#pragma once

#include "ui/draw/KDrawHelperTheme.h"
#include "ui/draw/style/NuvoStyle.h"

// A length of the design in whole pixels of this screen.
inline int scaled(double designPixels)
{
    return int(NuvoStyle::dpiScaled(designPixels));
}

// A length that the theme gives to a class.
inline int scaledHint(const QString& themeClass, const QString& property, int fallback = 0)
{
    return scaled(KDrawHelper::getHintFromTheme(themeClass, property, fallback));
}
