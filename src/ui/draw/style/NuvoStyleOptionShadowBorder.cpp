/*
 * Fills the corner gradients of a window's shadow with fixed colours, darkest at the bottom right,
 * and drops the painted shadow on request.
 */
#include "ui/draw/style/NuvoStyleOptionShadowBorder.h"

namespace {

// Centre and radius are fractions of the painted shape, so one gradient fits any shadow width. A
// centre of (1, 1) is the shape's bottom right corner.
QRadialGradient cornerRamp(const QPointF& center, const QGradientStops& stops)
{
    QRadialGradient ramp(center, 1.0);
    ramp.setCoordinateMode(QGradient::ObjectBoundingMode);
    ramp.setStops(stops);
    return ramp;
}

// With 28, 0.6 and 5, the alpha falls from 28 to 5 over the first 60% and then fades slowly to 0.
QGradientStops fadingBlack(int alpha, double softPosition, int softAlpha)
{
    return {
        {0.0, QColor(0, 0, 0, alpha)}, {softPosition, QColor(0, 0, 0, softAlpha)}, {1.0, QColor(0, 0, 0, 0)}};
}

} // namespace

NuvoStyleOptionShadowBorder::NuvoStyleOptionShadowBorder(int version)
    : KStyleOptionBase(version)
    , topLeftGradient(cornerRamp({1, 1}, fadingBlack(28, 0.6, 5)))
    , topRightGradient(cornerRamp({0, 1}, fadingBlack(31, 0.6, 5)))
    , bottomLeftGradient(cornerRamp({1, 0}, fadingBlack(31, 0.6, 10)))
    , bottomRightGradient(cornerRamp({0, 0}, fadingBlack(47, 0.7, 10)))
{
    const QGradientStops lit = {
        {0.0, QColor(32, 32, 32, 47)}, {0.8, QColor(80, 80, 80, 34)}, {1.0, QColor(80, 80, 80, 31)}};
    topLeftInnerGradient = cornerRamp({1, 1}, lit);
    topRightInnerGradient = cornerRamp({1, 0}, lit);
    bottomLeftInnerGradient = cornerRamp({0, 1}, lit);
    bottomRightInnerGradient = cornerRamp(
        {0, 0},
        {{0.0, QColor(16, 16, 16, 79)}, {0.8, QColor(32, 32, 32, 63)}, {1.0, QColor(80, 80, 80, 47)}});
}

// Copies of this option keep their own reference to the old pixmap.
void NuvoStyleOptionShadowBorder::clearCache()
{
    cacheBypass = false;
    cache = QPixmap();
}
