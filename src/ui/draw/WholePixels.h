#pragma once

#include <QRect>

class QPainter;

// Has a painter draw in screen pixels while this object exists, so that lines are sharp and equally wide.
// Only applies if the scale isn't a whole number and isWanted is set, otherwise changes nothing.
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
