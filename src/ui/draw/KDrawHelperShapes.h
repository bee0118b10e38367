#pragma once

#include "platform/Export.h"

#include <QColor>
#include <QMargins>
#include <QPixmap>

class QBrush;
class QPainter;
class QPen;
class QRect;

// Small things that widgets draw themselves.
namespace KDrawHelper {

// A picture cut to a circle, as for an avatar, on a disc that the margins leave visible around it.
CORVANE_EXPORT QPixmap drawCirclePixmap(const QPixmap& source, const QSize& size, const QMargins& margins,
                                        const QColor& background);

// Both diagonals, so many pixels thick. Leaves the pen set.
CORVANE_EXPORT void drawCross(QPainter& painter, const QRect& rect, const QColor& color, int width);

CORVANE_EXPORT void drawDownArraw(QPainter& painter, const QRect& rect, const QColor& color);
CORVANE_EXPORT void drawRightArraw(QPainter& painter, const QRect& rect, const QPen& pen,
                                   const QBrush& brush);
// In the theme's colour of class "arrow".
CORVANE_EXPORT void drawRightArraw(QPainter& painter, const QRect& rect, bool enabled);

} // namespace KDrawHelper
