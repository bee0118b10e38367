#pragma once

#include "platform/Export.h"
#include "ui/draw/KDrawHelperArguments.h"

class QBrush;
class QPainter;
class QStyleOption;

// Frames. An empty path function means getBoundPath.
namespace KDrawHelper {

// A line along the outline, as wide as the theme's hint widthProperty.
CORVANE_EXPORT void drawBorder(QPainter* painter, const QRect& rect, const QString& themeClass,
                               const QStyleOption* option, const QColor& color, int roundFlags, int radius,
                               double hoverProgress, const PathFunction& pathFunction,
                               const QString& widthProperty, int defaultWidth);

// The same in the theme's colour for the option's state. Without a theme class it is a ring of the given
// width and colour inside the rectangle.
CORVANE_EXPORT void drawBorder(QPainter* painter, const QRect& rect, const QString& themeClass,
                               const QStyleOption* option, int roundFlags, int radius, double hoverProgress,
                               const QString& borderProperty, const PathFunction& pathFunction = {},
                               int width = 0, const QColor& color = QColor());

// Shows the keyboard focus: a ring inside the rectangle, and a line inside the ring on a button of a solid
// colour.
CORVANE_EXPORT void drawFocusBorder(QPainter* painter, const QRect& rect, const QString& themeClass,
                                    const QStyleOption* option, int roundFlags, int radius,
                                    const PathFunction& pathFunction = {}, const QString& prefix = QString());

// A ring inside the rectangle.
CORVANE_EXPORT void drawRoundedRectBorder(QPainter& painter, const QRect& rect, int radius,
                                          const QColor& color, int width);

// A background with a border of one design pixel; an invalid border colour leaves the border out.
CORVANE_EXPORT void drawBackGroundPlus(QPainter* painter, const QRect& rect, const QBrush& brush,
                                       const QColor& borderColor, int radius, int roundFlags);

} // namespace KDrawHelper
