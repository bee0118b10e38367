#pragma once

#include "ui/draw/DesignPixels.h"
#include "ui/draw/style/NuvoStyle.h"

#include <QWidget>

// A metric of the toolkit's style; under another style the fallback, in design pixels.
inline int styleMetric(const QWidget* widget, QStyle::PixelMetric metric, int fallback)
{
    const auto* const style = qobject_cast<const NuvoStyle*>(widget->style());
    return style ? style->pixelMetric(metric, nullptr, widget) : scaled(fallback);
}
