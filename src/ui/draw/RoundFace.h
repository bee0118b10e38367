#pragma once

#include <QColor>
#include <QImage>

class QPainter;
class QRect;

// An opaque rectangle with round corners and a border. Its corners are painted once for each look and then
// copied, which is several times faster than painting the rectangle.
struct RoundFace
{
    int radius = 0;
    int roundFlags = 0;
    int renderHints = 0;
    int borderWidth = 0;
    QColor border;
    QColor background;

    // Draws the rectangle. Returns false if the caller must draw it, because the painter is rotated or scaled
    // unevenly, or the rectangle is too small. If the scale isn't a whole number, all lines have the same
    // width in whole pixels.
    bool draw(QPainter* painter, const QRect& rect) const;

private:
    bool drawFromCorners(QPainter* painter, const QRect& rect, int ratio) const;
    QImage cornersOf(int size, int ratio) const;
    void paint(QPainter* painter, const QRect& rect) const;
};
