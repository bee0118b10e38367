#pragma once

#include <QColor>
#include <QImage>

class QPainter;
class QRect;

// An opaque rectangle with round corners and a border. Faces of one look differ in size only: their corners
// are painted once and copied from then on, which is several times as fast.
struct RoundFace
{
    int radius = 0;
    int roundFlags = 0;
    int renderHints = 0;
    int borderWidth = 0;
    QColor border;
    QColor background;

    // False when the face has to be painted as a whole: the painter turns it or scales it unevenly, or it is
    // too small. At a scale between whole numbers, all its lines get the same whole number of pixels.
    bool draw(QPainter* painter, const QRect& rect) const;

private:
    bool drawFromCorners(QPainter* painter, const QRect& rect, int ratio) const;
    QImage cornersOf(int size, int ratio) const;
    void paint(QPainter* painter, const QRect& rect) const;
};
