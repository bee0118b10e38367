#pragma once

#include <QRect>

class QPainter;

// Makes a painter draw in screen pixels while this object exists, so that lines are sharp and have the same
// width. Only has an effect if isWanted is set and the scale isn't a whole number.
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
