#pragma once

#include "platform/Export.h"
#include "ui/draw/KDrawHelperTheme.h"
#include "ui/draw/style/NuvoStyle.h"

#include <QWidget>

// A length of the design in whole pixels of this screen.
CORVANE_EXPORT inline int scaled(double designPixels)
{
    return int(NuvoStyle::dpiScaled(designPixels));
}

// A length that the theme gives to a class.
CORVANE_EXPORT inline int scaledHint(const QString& themeClass, const QString& property, int fallback = 0)
{
    return scaled(KDrawHelper::getHintFromTheme(themeClass, property, fallback));
}

// A metric of the toolkit's style; under another style the fallback, in design pixels.
CORVANE_EXPORT inline int styleMetric(const QWidget* widget, QStyle::PixelMetric metric, int fallback)
{
    const auto* const style = qobject_cast<const NuvoStyle*>(widget->style());
    return style ? style->pixelMetric(metric, nullptr, widget) : scaled(fallback);
}
