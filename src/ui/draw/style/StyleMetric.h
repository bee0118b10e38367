#pragma once

#include "ui/draw/style/NuvoStyle.h"

#include <QWidget>

// Returns the style that defines the sizes of the toolkit's widgets. This is the given style, or a separate
// one if a style sheet or another style hides it. Never returns null. GUI thread only.
CORVANE_EXPORT const NuvoStyle* sizingStyle(const QStyle* style);

// Returns a metric of the toolkit's style in pixels.
inline int styleMetric(const QWidget* widget, QStyle::PixelMetric metric)
{
    return sizingStyle(widget->style())->pixelMetric(metric, nullptr, widget);
}
