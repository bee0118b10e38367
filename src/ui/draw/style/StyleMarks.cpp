/*
 * Paints small line marks, such as a tick or an arrow, by scaling fixed polylines to the width of
 * a rectangle.
 */
#include "ui/draw/style/StyleMarks.h"

#include <QPainter>

void drawStyleMark(QPainter* painter, StyleMark mark, const QRect& rect, const QColor& color)
{
    // The points are on a grid of 16 x 16 units. A line that went back over itself would be thicker.
    using Lines = QVector<QVector<QPointF>>;
    // A mark can have several separate lines: the cross and the plus have two, the others one.
    static const Lines shapes[] = {
        {{{4, 8.2}, {7, 11.2}, {12, 5.4}}},       {{{4.5, 8}, {11.5, 8}}},
        {{{4.5, 9.8}, {8, 6.3}, {11.5, 9.8}}},    {{{4.5, 6.2}, {8, 9.7}, {11.5, 6.2}}},
        {{{9.8, 4.5}, {6.3, 8}, {9.8, 11.5}}},    {{{6.2, 4.5}, {9.7, 8}, {6.2, 11.5}}},
        {{{4, 4}, {12, 12}}, {{12, 4}, {4, 12}}}, {{{8, 4.5}, {8, 11.5}}, {{4.5, 8}, {11.5, 8}}},
    };
    // A width of 32 gives a unit of 2, so the pen of 1.3 units becomes 2.6 pixels thick. The
    // height isn't used: in a taller rectangle, the mark stays near the top.
    const double unit = rect.width() / 16.0;
    painter->save();
    painter->setRenderHint(QPainter::Antialiasing);
    painter->translate(rect.topLeft());
    painter->scale(unit, unit);
    painter->setPen(QPen(color, 1.3, Qt::SolidLine, Qt::RoundCap, Qt::RoundJoin));
    painter->setBrush(Qt::NoBrush);
    for (const QVector<QPointF>& line : shapes[int(mark)])
        painter->drawPolyline(line.constData(), line.size());
    painter->restore();
}
