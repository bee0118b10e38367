#pragma once

#include "ui/draw/style/NuvoStyle.h"

#include <QWidget>

// Returns the style that sizes the toolkit's own widgets: the given one, or one that is kept for this where a
// host's style sheet or another style hides it. Never null. GUI thread only.
CORVANE_EXPORT const NuvoStyle* sizingStyle(const QStyle* style);

// Returns a metric of that style, in pixels.
inline int styleMetric(const QWidget* widget, QStyle::PixelMetric metric)
{
    return sizingStyle(widget->style())->pixelMetric(metric, nullptr, widget);
}
