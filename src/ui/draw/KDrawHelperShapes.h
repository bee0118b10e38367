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

// Returns the image, such as an avatar, cut to a circle. If there are margins, a disc behind the image is
// visible in them.
CORVANE_EXPORT QPixmap drawCirclePixmap(const QPixmap& source, const QSize& size, const QMargins& margins,
                                        const QColor& background);

// Draws both diagonals of `rect`, `width` pixels thick. Doesn't restore the painter's pen.
CORVANE_EXPORT void drawCross(QPainter& painter, const QRect& rect, const QColor& color, int width);

// Fills the rectangle. The radius of its corners is limited to half of its size.
CORVANE_EXPORT void fillRoundedRect(QPainter* painter, const QRect& rect, int radius, const QColor& color);

// Turns what is painted next clockwise around `center`.
CORVANE_EXPORT void rotateAbout(QPainter* painter, const QPointF& center, double degrees);

CORVANE_EXPORT void drawDownArraw(QPainter& painter, const QRect& rect, const QColor& color);
CORVANE_EXPORT void drawRightArraw(QPainter& painter, const QRect& rect, const QPen& pen,
                                   const QBrush& brush);
// Draws the arrow in the colour of the theme class "arrow".
CORVANE_EXPORT void drawRightArraw(QPainter& painter, const QRect& rect, bool enabled);

} // namespace KDrawHelper
