#include "ui/icons/SvgPath.h"

#include "ui/icons/SvgNumbers.h"

#include <QPainterPath>
#include <QTransform>
#include <QtMath>

#include <cctype>
#include <cmath>
#include <cstring>

namespace {

// Qt ends longer paths early, because they take too long to paint.
constexpr int MaximumElements = 0x7fff;

// Adds the part of an ellipse that the path command "A" describes, as curves of at most a quarter each.
// Returns false if the ellipse has no area or the part no length.
bool addArc(QPainterPath& path, const QPointF& radii, double rotation, bool isLarge, bool isClockwise,
            const QPointF& end)
{
    // Calculated on the circle with the radius 1, from which this makes the ellipse.
    QTransform ellipse;
    ellipse.rotate(rotation);
    ellipse.scale(std::abs(radii.x()), std::abs(radii.y()));
    QPointF from = ellipse.inverted().map(path.currentPosition());
    QPointF to = ellipse.inverted().map(end);
    double half = std::hypot(to.x() - from.x(), to.y() - from.y()) / 2;
    if (qFuzzyIsNull(radii.x()) || qFuzzyIsNull(radii.y()) || qFuzzyIsNull(half))
        return false;
    if (half > 1) {
        // The ellipse is too small to reach both points, and grows.
        ellipse.scale(half, half);
        from /= half;
        to /= half;
        half = 1;
    }
    const double side = isLarge == isClockwise ? -1 : 1;
    const QPointF across(from.y() - to.y(), to.x() - from.x());
    const QPointF centre = (from + to) / 2 + across * (side * std::sqrt(1 - half * half) / (2 * half));

    double angle = std::atan2(from.y() - centre.y(), from.x() - centre.x());
    double sweep = std::atan2(to.y() - centre.y(), to.x() - centre.x()) - angle;
    if (isClockwise && sweep < 0)
        sweep += 2 * M_PI;
    else if (!isClockwise && sweep > 0)
        sweep -= 2 * M_PI;
    const int count = qMax(1, qCeil(std::abs(sweep) / M_PI_2 - 0.001));
    const double step = sweep / count;
    const double handle = 4.0 / 3 * std::tan(step / 4);
    for (int i = 1; i <= count; ++i, angle += step) {
        const QPointF begin(std::cos(angle), std::sin(angle));
        const QPointF finish(std::cos(angle + step), std::sin(angle + step));
        path.cubicTo(ellipse.map(centre + begin + handle * QPointF(-begin.y(), begin.x())),
                     ellipse.map(centre + finish - handle * QPointF(-finish.y(), finish.x())),
                     i == count ? end : ellipse.map(centre + finish));
    }
    return true;
}

} // namespace

bool readSvgPath(const char* text, QPainterPath& path)
{
    SvgNumbers numbers(text);
    char command = 0;
    QPointF control; // the second one of the last curve
    while (!numbers.isAtEnd()) {
        const char last = command;
        command = numbers.takeLetter();
        if (!command) // another one of the same kind, or a line after a move
            command = last == 'M' ? 'L' : last == 'm' ? 'l' : last == 'Z' || last == 'z' ? 0 : last;
        const bool isRelative = command >= 'a';
        const QPointF position = path.currentPosition();
        const QPointF origin = isRelative ? position : QPointF();
        QPointF end = isRelative ? QPointF() : position;
        QPointF first;
        QPointF second;
        double rotation = 0;
        bool isLarge = false;
        bool isClockwise = false;
        switch (std::toupper(command)) {
        case 'M':
            if (!numbers.take(end))
                return false;
            path.moveTo(origin + end);
            break;
        case 'L':
            if (!numbers.take(end))
                return false;
            path.lineTo(origin + end);
            break;
        case 'H':
            if (!numbers.take(end.rx()))
                return false;
            path.lineTo(origin + end);
            break;
        case 'V':
            if (!numbers.take(end.ry()))
                return false;
            path.lineTo(origin + end);
            break;
        case 'C':
            if (!numbers.take(first) || !numbers.take(second) || !numbers.take(end))
                return false;
            control = origin + second;
            path.cubicTo(origin + first, control, origin + end);
            break;
        case 'S':
            if (!numbers.take(second) || !numbers.take(end))
                return false;
            first = last && std::strchr("CcSs", last) ? 2 * position - control : position;
            control = origin + second;
            path.cubicTo(first, control, origin + end);
            break;
        case 'A':
            if (!numbers.take(first) || !numbers.take(rotation) || !numbers.takeFlag(isLarge) ||
                !numbers.takeFlag(isClockwise) || !numbers.take(end) ||
                !addArc(path, first, rotation, isLarge, isClockwise, origin + end))
                return false;
            break;
        case 'Z':
            path.closeSubpath();
            break;
        default:
            return false;
        }
    }
    return path.elementCount() <= MaximumElements;
}
