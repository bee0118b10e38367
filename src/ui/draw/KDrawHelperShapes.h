#pragma once

#include "platform/Export.h"

#include <QColor>
#include <QMargins>
#include <QPixmap>

class QBrush;
class QPainter;
class QPen;
class QRect;

// Small shapes that widgets draw themselves.
namespace KDrawHelper {

// Returns the image cut to a circle, such as an avatar, on a disc that is visible within the margins.
CORVANE_EXPORT QPixmap drawCirclePixmap(const QPixmap& source, const QSize& size, const QMargins& margins,
                                        const QColor& background);

// Draws both diagonals, width pixels thick. Leaves the pen set.
CORVANE_EXPORT void drawCross(QPainter& painter, const QRect& rect, const QColor& color, int width);

CORVANE_EXPORT void drawDownArraw(QPainter& painter, const QRect& rect, const QColor& color);
CORVANE_EXPORT void drawRightArraw(QPainter& painter, const QRect& rect, const QPen& pen,
                                   const QBrush& brush);
// Draws the arrow in the colour of the theme class "arrow".
CORVANE_EXPORT void drawRightArraw(QPainter& painter, const QRect& rect, bool enabled);

} // namespace KDrawHelper
