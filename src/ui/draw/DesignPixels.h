#pragma once

#include "platform/Export.h"
#include "ui/draw/KDrawHelperTheme.h"
#include "ui/draw/Scaling.h"

// Converts design pixels to screen pixels and truncates the result.
CORVANE_EXPORT inline int scaled(double designPixels)
{
    return int(Scaling::dpiScaled(designPixels));
}

// Converts design pixels to screen pixels for something that contains text. The result grows with the user's
// text size.
CORVANE_EXPORT inline int scaledForText(double designPixels)
{
    return int(Scaling::uiFontScaled(Scaling::dpiScaled(designPixels)));
}

// Returns the theme's hint in screen pixels.
CORVANE_EXPORT inline int scaledHint(const QString& themeClass, const QString& property, int fallback = 0)
{
    return scaled(KDrawHelper::getHintFromTheme(themeClass, property, fallback));
}
