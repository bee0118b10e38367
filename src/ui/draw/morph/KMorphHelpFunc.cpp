/*
 * Applies one linear formula to numbers and, through them, to each coordinate and colour channel.
 */
#include "ui/draw/morph/KMorphHelpFunc.h"

namespace KMorphHelpFunc {

double interpolate(double from, double to, double progress)
{
    return from + (to - from) * progress;
}

int interpolate(int from, int to, double progress)
{
    // Calculated as double, because to - from can exceed the range of int. From 10 to 0 at 0.25
    // gives 7.5, so 7.
    return int((double(to) - from) * progress + from);
}

QPoint interpolate(const QPoint& from, const QPoint& to, double progress)
{
    return QPoint(interpolate(from.x(), to.x(), progress), interpolate(from.y(), to.y(), progress));
}

QRect interpolate(const QRect& from, const QRect& to, double progress)
{
    return QRect(interpolate(from.topLeft(), to.topLeft(), progress),
                 interpolate(from.bottomRight(), to.bottomRight(), progress));
}

QColor interpolate(const QColor& from, const QColor& to, double progress)
{
    // Extrapolation can leave the range of a channel: from 200 to 250 at 1.5 gives 275, which
    // becomes 255.
    const auto channel = [progress](int a, int b) { return qBound(0, interpolate(a, b, progress), 255); };
    return QColor(channel(from.red(), to.red()), channel(from.green(), to.green()),
                  channel(from.blue(), to.blue()), channel(from.alpha(), to.alpha()));
}

} // namespace KMorphHelpFunc
