#pragma once

#include <QColor>
#include <QImage>

#include <functional>

class QPainter;
class QRect;

// An opaque rectangle with round corners and a border. Faces of one look differ in size only: their corners
// are painted once and copied from then on, which is several times as fast.
struct RoundFace
{
    using Paint = std::function<void(QPainter* painter, const QRect& rect)>;

    int radius = 0;
    int roundFlags = 0;
    int renderHints = 0;
    int borderWidth = 0;
    QColor border;
    QColor background;

    // False when the face has to be painted as a whole: the painter turns it or scales it unevenly, or it is
    // too small. The function paints one.
    bool draw(QPainter* painter, const QRect& rect, const Paint& paint) const;

private:
    QImage cornersOf(int size, int ratio, const Paint& paint) const;
};
