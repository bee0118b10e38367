#pragma once

#include <QMargins>
#include <QRect>

#include "platform/Export.h"

// NuvoStyle's scaling for code that works with the embedded browser engine. Calculates with the scale factor,
// like the engine does, so that both get the same number of pixels.
class CORVANE_EXPORT NuvoStyleForCEF
{
public:
    static double dpi();
    static double dpiScaled(double value);
    static QMargins dpiScaledMargins(const QMargins& margins);
    static QPoint dpiScaledPoint(const QPoint& point);
    static QRect dpiScaledRect(const QRect& rect);
    static QSize dpiScaledSize(const QSize& size);
};
