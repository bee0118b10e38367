#pragma once

#include <QMargins>
#include <QRect>

#include "platform/Export.h"

// NuvoStyle's scaling for code beside the embedded browser engine: computed from the scale factor, as the
// engine does, so that both sides truncate to the same pixels.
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
