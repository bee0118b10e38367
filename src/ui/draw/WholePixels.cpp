/*
 * Replaces a fractional scale with device pixels until the destructor restores the painter, so
 * nested objects on one painter must end in reverse order.
 */
#include "ui/draw/WholePixels.h"

#include <QPainter>

WholePixels::WholePixels(QPainter* painter, const QRect& rect, bool isWanted)
    : m_painter(painter)
    , m_rect(rect)
{
    // Saved before the early return, because the destructor restores in either case.
    painter->save();
    const QTransform device = painter->deviceTransform();
    const double scale = device.m11();
    if (!isWanted || device.type() > QTransform::TxScale || scale != device.m22() || scale < 1 ||
        scale == int(scale))
        return;
    m_scale = scale;
    const QRectF area = device.mapRect(QRectF(rect));
    // At scale 1.5, x = 1 with width 3 has edges 1.5 and 6, so pixels 2 to 5.
    m_rect = QRect(QPoint(qRound(area.left()), qRound(area.top())),
                   QPoint(qRound(area.right()) - 1, qRound(area.bottom()) - 1));
    painter->setTransform(device.inverted(), true);
}

WholePixels::~WholePixels()
{
    m_painter->restore();
}
