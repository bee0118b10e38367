#pragma once

#include "platform/Export.h"

#include <QMargins>
#include <QRectF>

// Converts design pixels, which are those of a 96 DPI screen, to the pixels of the user's screen. Whole
// numbers are truncated.
class CORVANE_EXPORT Scaling
{
public:
    // Returns the scale factor of the screen: its logical DPI divided by 96.
    static double dpi();
    static double dpiScaled(double value);
    static QMargins dpiScaledMargins(const QMargins& margins);
    static QMargins dpiScaledMargins(int left, int top, int right, int bottom);
    static QPoint dpiScaledPoint(const QPoint& point);
    static QPoint dpiScaledPoint(int x, int y);
    static QRect dpiScaledRect(const QRect& rect);
    static QRect dpiScaledRect(int x, int y, int width, int height);
    static QRect dpiScaledRect(const QPoint& topLeft, const QPoint& bottomRight);
    static QRect dpiScaledRect(const QPoint& topLeft, const QSize& size);
    static QSize dpiScaledSize(const QSize& size);
    static QSize dpiScaledSize(int width, int height);

    // Converts a height like dpiScaled(). If the primary screen is less than 1080 pixels high, the result is
    // proportionally smaller.
    static int screenHeightScaled(int height);

    // Sets the host's factor for sizes that depend on the font.
    static void setUIFontScaleFactor(double factor);
    static double uiFontScaled(double value);
    static QPoint uiFontScaledPoint(const QPoint& point);
    static QPointF uiFontScaledPoint(const QPointF& point);
    static QSize uiFontScaledSize(const QSize& size);
    static QSizeF uiFontScaledSize(const QSizeF& size);
    static QRect uiFontScaledRect(const QRect& rect);
    static QRectF uiFontScaledRect(const QRectF& rect);
    static double uiFontDpiScaled(double value);
    static QPoint uiFontDpiScaledPoint(const QPoint& point);
    static QPointF uiFontDpiScaledPoint(const QPointF& point);
    static QSize uiFontDpiScaledSize(const QSize& size);
    static QSizeF uiFontDpiScaledSize(const QSizeF& size);
    static QRect uiFontDpiScaledRect(const QRect& rect);
    static QRectF uiFontDpiScaledRect(const QRectF& rect);
};
