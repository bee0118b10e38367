#pragma once

#include "platform/Export.h"
#include "ui/draw/KDrawHelperArguments.h"

#include <QImage>
#include <QVector>

class QPainter;

// Shadows that follow any shape. Each call blurs an image anew: who draws one often keeps what he needs of
// it.
namespace KDrawHelper {

// A piece of a shadow for the caller to keep.
struct ShadowCutOff
{
    QRect rect;
    QImage image;
};

// A rounded rectangle inside the margins with everything else from the theme.
CORVANE_EXPORT void drawShadowBlur(QPainter* painter, const QString& themeClass, const QRect& rect,
                                   const QMargins& margins);

// The shape that the function paints, over its own shadow. It paints from the origin on, in the size of the
// rectangle.
CORVANE_EXPORT void drawShadowPixmap(QPainter* painter, const QString& themeClass, const QRect& rect,
                                     const std::function<void(QPainter*)>& paintShape);

// The shadow of a rounded shape and, with a valid colour, the shape.
CORVANE_EXPORT void drawDropShadowPixmap(QPainter* painter, const QRect& rect, const QRect& shapeRect,
                                         int radius, int blur, const QColor& shadowColor,
                                         const QColor& shapeColor, const QPoint& shapeOffset,
                                         const QPoint& shadowOffset,
                                         const QVector<ShadowCutOff*>* cutOffs = nullptr,
                                         int roundFlags = AllCorners);

// The extent is the room around the rectangle into which the shadow may blur.
CORVANE_EXPORT void drawRawBlurShadow(QPainter* painter, const QRect& rect, int radius, const QColor& color,
                                      int extent, int blurRadius, int dx, int dy, bool antialiasShape = true,
                                      bool antialiasBlur = true);

} // namespace KDrawHelper
