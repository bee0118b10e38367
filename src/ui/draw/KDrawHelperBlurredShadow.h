#pragma once

#include "platform/Export.h"
#include "ui/draw/KDrawHelperArguments.h"

#include <QImage>
#include <QVector>

class QPainter;

// Shadows of any shape. Each call blurs an image, so callers often store the parts that they need.
namespace KDrawHelper {

// A part of a shadow, which the caller stores.
struct ShadowCutOff
{
    QRect rect;
    QImage image;
};

// Draws the shadow of a rounded rectangle inside the margins. All other values are from the theme.
CORVANE_EXPORT void drawShadowBlur(QPainter* painter, const QString& themeClass, const QRect& rect,
                                   const QMargins& margins);

// Draws the shape that paintShape paints, with its shadow. paintShape must paint at the origin, in the size
// of `rect`.
CORVANE_EXPORT void drawShadowPixmap(QPainter* painter, const QString& themeClass, const QRect& rect,
                                     const std::function<void(QPainter*)>& paintShape);

// Draws the shadow of a rounded shape and, if shapeColor is valid, the shape.
CORVANE_EXPORT void drawDropShadowPixmap(QPainter* painter, const QRect& rect, const QRect& shapeRect,
                                         int radius, int blur, const QColor& shadowColor,
                                         const QColor& shapeColor, const QPoint& shapeOffset,
                                         const QPoint& shadowOffset,
                                         const QVector<ShadowCutOff*>* cutOffs = nullptr,
                                         int roundFlags = AllCorners);

// Draws the blurred shadow of a rounded rectangle. `extent` is the space around `rect` for the blur.
CORVANE_EXPORT void drawRawBlurShadow(QPainter* painter, const QRect& rect, int radius, const QColor& color,
                                      int extent, int blurRadius, int dx, int dy, bool antialiasShape = true,
                                      bool antialiasBlur = true);

} // namespace KDrawHelper
