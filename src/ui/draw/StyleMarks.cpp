#include "ui/draw/StyleMarks.h"

#include <QPainter>

void drawStyleMark(QPainter* painter, StyleMark mark, const QRect& rect, const QColor& color)
{
    // On a grid of 16 units.
    static const QPolygonF shapes[] = {
        QPolygonF({{3.5, 8.5}, {6.5, 11.5}, {12.5, 5}}),
        QPolygonF({{6, 4}, {10, 8}, {6, 12}}),
        QPolygonF({{4, 6}, {8, 10}, {12, 6}}),
    };
    const double unit = rect.width() / 16.0;
    painter->save();
    painter->setRenderHint(QPainter::Antialiasing);
    painter->translate(rect.topLeft());
    painter->scale(unit, unit);
    painter->setPen(QPen(color, 1.3, Qt::SolidLine, Qt::RoundCap, Qt::RoundJoin));
    painter->setBrush(Qt::NoBrush);
    painter->drawPolyline(shapes[int(mark)]);
    painter->restore();
}
