#pragma once

#include <QRect>

class QPainter;

// Has a painter draw in pixels of the device while it lives, if the scale lies between whole numbers: lines
// are equally wide then, and sharp. At other scales, or if it isn't wanted, nothing changes.
class WholePixels
{
public:
    WholePixels(QPainter* painter, const QRect& rect, bool isWanted = true);
    ~WholePixels();
    WholePixels(const WholePixels&) = delete;
    WholePixels& operator=(const WholePixels&) = delete;

    const QRect& rect() const { return m_rect; }
    double scale() const { return m_scale; }
    int radius(int radius) const { return qRound(radius * m_scale); }
    int line(int width) const { return int(width * m_scale); }

private:
    QPainter* const m_painter;
    QRect m_rect;
    double m_scale = 1;
};
