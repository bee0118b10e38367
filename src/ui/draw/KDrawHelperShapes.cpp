/*
 * Paints simple shapes with plain QPainter calls. The functions are independent of each other,
 * apart from the themed arrow, which looks up its colour and passes it on as both pen and brush.
 * They differ in what they leave behind: drawCross() keeps its pen set, and rotateAbout() keeps
 * the transformation changed.
 */
#include "ui/draw/KDrawHelperShapes.h"

#include "ui/draw/KDrawHelperPath.h"
#include "ui/draw/KDrawHelperTheme.h"

#include <QPainter>

namespace KDrawHelper {

QPixmap drawCirclePixmap(const QPixmap& source, const QSize& size, const QMargins& margins,
                         const QColor& background)
{
    const QRect circle(QPoint(), size);
    const QRect target = circle - margins;
    QPixmap result(size);
    result.fill(Qt::transparent);
    QPainter painter(&result);
    painter.setRenderHints(QPainter::Antialiasing | QPainter::SmoothPixmapTransform);
    painter.fillPath(getBoundPath(circle, circle.width() / 2, 15),
                     background.isValid() ? background : QColor(Qt::white));
    QPainterPath ellipse;
    ellipse.addEllipse(target);
    // Set after the disc is filled, so that only the image is cut. The image is stretched to the
    // target and doesn't keep its aspect ratio.
    painter.setClipPath(ellipse);
    painter.drawPixmap(target, source);
    return result;
}

void drawCross(QPainter& painter, const QRect& rect, const QColor& color, int width)
{
    painter.setPen(color);
    for (int line = 0; line < width; ++line) {
        // Shifts both ends of a line alike, so that the lines stay parallel and within the
        // rectangle. Width 3 between 0 and 10 gives 0 to 8, 1 to 9 and 2 to 10.
        const int rest = width - 1 - line;
        painter.drawLine(rect.left() + line, rect.top(), rect.right() - rest, rect.bottom());
        painter.drawLine(rect.right() - line, rect.top(), rect.left() + rest, rect.bottom());
    }
}

void fillRoundedRect(QPainter* painter, const QRect& rect, int radius, const QColor& color)
{
    painter->save();
    painter->setRenderHint(QPainter::Antialiasing, radius >= 1);
    painter->setPen(Qt::NoPen);
    painter->setBrush(color);
    painter->drawRoundedRect(rect, radius, radius);
    painter->restore();
}

void rotateAbout(QPainter* painter, const QPointF& center, double degrees)
{
    // Points pass through these steps in reverse order: the centre moves to the origin, the
    // rotation is applied, and the centre moves back. A caller that needs the old transformation
    // again has to save the painter first.
    painter->translate(center);
    painter->rotate(degrees);
    painter->translate(-center);
}

void drawDownArraw(QPainter& painter, const QRect& rect, const QColor& color)
{
    const QPoint corners[] = {rect.topLeft(), rect.topLeft() + QPoint(rect.width(), 0),
                              rect.topLeft() + QPoint(rect.width() / 2, rect.height())};
    painter.save();
    painter.setPen(Qt::NoPen);
    painter.setBrush(color);
    painter.drawPolygon(corners, 3);
    painter.restore();
}

void drawRightArraw(QPainter& painter, const QRect& rect, const QPen& pen, const QBrush& brush)
{
    painter.save();
    painter.setPen(pen);
    // With enough width, a height of 8 gives lines from 0 to 8, 1 to 7 and so on, down to a single
    // point in column 4. A smaller width cuts this triangle off and doesn't squeeze it, unlike the
    // polygon below.
    if (brush.style() == Qt::SolidPattern && pen.color() == brush.color()) {
        // Drawn column by column, so that a small triangle is symmetric.
        for (int column = 0; column <= rect.width() && column <= rect.height() - column; ++column)
            painter.drawLine(rect.x() + column, rect.y() + column, rect.x() + column,
                             rect.y() + rect.height() - column);
    } else {
        const QPoint corners[] = {rect.topLeft(), rect.topLeft() + QPoint(0, rect.height()),
                                  rect.topLeft() + QPoint(rect.width(), rect.height() / 2)};
        painter.setBrush(brush);
        painter.drawPolygon(corners, 3);
    }
    painter.restore();
}

void drawRightArraw(QPainter& painter, const QRect& rect, bool enabled)
{
    const QColor color = getColorFromTheme("arrow", enabled ? "arrow-enable" : "arrow-disable", QColor());
    drawRightArraw(painter, rect, color, color);
}

} // namespace KDrawHelper
