#pragma once

#include "platform/Export.h"
#include "ui/draw/KDrawHelperTheme.h"
#include "ui/draw/Scaling.h"

// A length of the design in whole pixels of this screen.
CORVANE_EXPORT inline int scaled(double designPixels)
{
    return int(Scaling::dpiScaled(designPixels));
}

// One that has to hold text: it grows with the size that the user wants texts to have.
CORVANE_EXPORT inline int scaledForText(double designPixels)
{
    return int(Scaling::uiFontScaled(Scaling::dpiScaled(designPixels)));
}

// A length that the theme gives to a class.
CORVANE_EXPORT inline int scaledHint(const QString& themeClass, const QString& property, int fallback = 0)
{
    return scaled(KDrawHelper::getHintFromTheme(themeClass, property, fallback));
}
