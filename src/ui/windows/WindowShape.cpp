/*
 * Builds window shapes line by line from a function that tells how far each line of a corner is
 * inset. The same function serves the top and, in reverse order, the bottom, so the shapes are
 * symmetrical. Corner sizes are limited first, so that the two halves never overlap.
 */
#include "ui/windows/WindowShape.h"

#include "ui/draw/DesignPixels.h"

#include <QVector>

#include <cmath>

namespace {

// Builds the region from as few horizontal strips as possible, which is how the window system stores shapes.
template<typename Inset>
QRegion regionWithCorners(const QRect& rect, int size, Inset insetOfLine)
{
    QVector<QRect> strips;
    // Lines with the same inset have the same width, so they extend the previous strip. Empty
    // strips are left out.
    const auto add = [&](int y, int height, int inset) {
        const QRect strip(rect.left() + inset, y, rect.width() - 2 * inset, height);
        if (!strips.isEmpty() && strips.last().left() == strip.left())
            strips.last().setBottom(strip.bottom());
        else if (!strip.isEmpty())
            strips.append(strip);
    };
    for (int line = 0; line < size; ++line)
        add(rect.top() + line, 1, insetOfLine(line));
    add(rect.top() + size, rect.height() - 2 * size, 0);
    for (int line = size - 1; line >= 0; --line)
        add(rect.bottom() - line, 1, insetOfLine(line));

    // setRects() needs strips that are sorted from top to bottom and don't overlap, as the loops
    // above add them.
    QRegion region;
    region.setRects(strips.constData(), strips.size());
    return region;
}

int limited(const QRect& rect, int corner)
{
    return qBound(0, corner, qMin(rect.width(), rect.height()) / 2);
}

} // namespace

QRegion roundedRegion(const QRect& rect, int radius)
{
    radius = limited(rect, radius);
    return regionWithCorners(rect, radius, [radius](int line) {
        // Measures at the middle of the line and rounds. A radius of 4 gives the insets 2, 1, 0
        // and 0.
        const double height = radius - line - 0.5;
        return radius - int(std::lround(std::sqrt(radius * radius - height * height)));
    });
}

QRegion regionInsideRounded(const QRect& rect, int radius)
{
    radius = limited(rect, radius);
    return regionWithCorners(rect, radius, [radius](int line) {
        // Measures at the line's outer border, where the circle is narrowest, and rounds inwards.
        // A radius of 4 gives the insets 4, 2, 1 and 1.
        const double height = radius - line;
        return radius - int(std::sqrt(radius * radius - height * height));
    });
}

QRegion cutRegion(const QRect& rect, int cut)
{
    cut = limited(rect, cut);
    const int step = scaled(1);
    // The first lines, as many as step, keep the full inset. With a step of 2 and a cut of 4, the
    // insets are 4, 4, 3 and 2.
    return regionWithCorners(rect, cut,
                             [=](int line) { return line < step ? cut : qMin(cut, cut + step - line - 1); });
}
