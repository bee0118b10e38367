/*
 * Builds the four edge gradients from one ramp of translucent black; they differ in direction and
 * in where the ramp turns faint.
 */
#include "ui/draw/ShadowEdgeGradients.h"

#include <QColor>

namespace {

QLinearGradient edgeRamp(const QPointF& start, const QPointF& end, double softPosition)
{
    QLinearGradient ramp(start, end);
    // Coordinates run from 0 to 1 across the filled shape, so the gradients fit edges of any
    // length.
    ramp.setCoordinateMode(QGradient::ObjectBoundingMode);
    ramp.setStops({{0.0, QColor(0, 0, 0, 66)},
                   {0.1, QColor(0, 0, 0, 66)},
                   {softPosition, QColor(0, 0, 0, 18)},
                   {1.0, QColor(0, 0, 0, 0)}});
    return ramp;
}

} // namespace

ShadowEdgeGradients::ShadowEdgeGradients()
    : leftGradient(edgeRamp({0, 1}, {0, 0}, 0.5))
    , topGradient(edgeRamp({0, 0}, {1, 0}, 0.5))
    , rightGradient(edgeRamp({0, 1}, {0, 0}, 0.6))
    , bottomGradient(edgeRamp({1, 0}, {0, 0}, 0.6))
{}
