#pragma once

#include "platform/Export.h"
#include "ui/draw/KDrawHelperArguments.h"

class QBrush;
class QPainter;
class QStyleOption;

// Functions that draw borders. An empty path function stands for getBoundPath().
namespace KDrawHelper {

// Draws a line along the outline. Its width is the theme's hint widthProperty, or defaultWidth.
CORVANE_EXPORT void drawBorder(QPainter* painter, const QRect& rect, const QString& themeClass,
                               const QStyleOption* option, const QColor& color, int roundFlags, int radius,
                               double hoverProgress, const PathFunction& pathFunction,
                               const QString& widthProperty, int defaultWidth);

// Draws a line along the outline in the theme's colour for the option's state. If themeClass is empty, uses
// width and color.
CORVANE_EXPORT void drawBorder(QPainter* painter, const QRect& rect, const QString& themeClass,
                               const QStyleOption* option, int roundFlags, int radius, double hoverProgress,
                               const QString& borderProperty, const PathFunction& pathFunction = {},
                               int width = 0, const QColor& color = QColor());

// Draws the keyboard focus: a ring inside the rectangle. A button with a solid colour also gets a line inside
// the ring.
CORVANE_EXPORT void drawFocusBorder(QPainter* painter, const QRect& rect, const QString& themeClass,
                                    const QStyleOption* option, int roundFlags, int radius,
                                    const PathFunction& pathFunction = {}, const QString& prefix = QString());

// Draws a ring inside the rectangle.
CORVANE_EXPORT void drawRoundedRectBorder(QPainter& painter, const QRect& rect, int radius,
                                          const QColor& color, int width);

// Draws a background with a border of one design pixel. If borderColor is invalid, draws no border.
CORVANE_EXPORT void drawBackGroundPlus(QPainter* painter, const QRect& rect, const QBrush& brush,
                                       const QColor& borderColor, int radius, int roundFlags);

} // namespace KDrawHelper
