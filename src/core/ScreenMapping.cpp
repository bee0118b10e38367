#include "core/ScreenMapping.h"

#include "platform/krt/scaling.h"

namespace {

using Screens = QVector<ListedScreen>;

constexpr int TitleBarHeight = 30;

int lastScreenAt(const Screens& screens, const QPointF& point)
{
    for (int i = screens.size() - 1; i >= 0; --i) {
        if (screens[i].contains(point))
            return i;
    }
    return -1;
}

// Returns the screen of a rectangle. A window's centre may be outside all screens while its title bar is on
// one.
int screenOf(const Screens& screens, const QRect& rect, QPointF& point)
{
    point = rect.center();
    const int screen = lastScreenAt(screens, point);
    if (screen >= 0)
        return screen;
    point.setY(rect.top() + int(krt::dpiScaledValue(TitleBarHeight)));
    return lastScreenAt(screens, point);
}

// Returns the screen of a point between the screens, as if all of them had the reference's scale.
int screenStretchedOver(const Screens& screens, int reference, const QPointF& point)
{
    int found = -1;
    for (int i = 0; i < screens.size(); ++i) {
        const QRect& rect = screens[i].unawareRect;
        const double stretch = screens[i].scale / screens[reference].scale;
        if (i != reference && stretch > 0 &&
            QRectF(rect.topLeft(), QSizeF(rect.size()) * stretch).contains(point))
            found = i;
    }
    return found;
}

// Returns the screen of a point on the reference's screen after its coordinates have been converted to
// another scale. shift is the movement of the screen's corner.
int screenAfterRescaling(const Screens& screens, int reference, const QPointF& point, QPointF& shift)
{
    const QPointF corner = screens[reference].awareRect.topLeft();
    const bool isFirst = reference == 0;
    int found = reference;
    for (int i = 0; i < screens.size(); ++i) {
        if (i == reference || screens[i].scale <= 0)
            continue;
        const double ratio = screens[reference].scale / screens[i].scale;
        if (!screens[i].contains(isFirst ? (point - corner) * ratio + corner : point * ratio))
            continue;
        found = i;
        if (isFirst)
            shift = corner / ratio - corner;
    }
    return found;
}

QRect rescaled(const QRectF& rect, const ListedScreen& screen, double ratio)
{
    const QPointF distance = rect.topLeft() - screen.awareRect.topLeft();
    return QRectF(screen.unawareRect.topLeft() + distance * ratio, rect.size() * ratio).toRect();
}

} // namespace

void ScreenMapping::remember(const Pair& pair, bool historyOnly)
{
    const bool isKnown = m_current.rect.isValid() && m_current.reference.isValid() &&
                         m_current.rect == pair.rect && m_current.reference == pair.reference;
    if (isKnown)
        return;
    if (!historyOnly && !m_previous.rect.isValid())
        m_previous = {pair.reference, pair.reference};
    else
        m_previous = m_current;
    m_current = pair;
}

QRect ScreenMapping::map(const Screens& screens, const QRect& rect, const QRect& reference, bool historyOnly)
{
    QPointF point;
    QPointF referencePoint;
    int own = screenOf(screens, rect, point);
    const int other = screenOf(screens, reference, referencePoint);
    // Without the reference's screen, the original scale is unknown.
    if (other < 0 || screens[other].scale <= 0)
        return rect;

    QPointF shift;
    if (own < 0 && QRectF(screens[other].unawareRect).contains(referencePoint))
        own = screenStretchedOver(screens, other, point);
    else if (own == other && !screens[other].isPrimary)
        own = screenAfterRescaling(screens, other, point, shift);
    if (own < 0)
        return rect;

    const Pair pair{screens[own].awareRect, screens[other].awareRect};
    remember(pair, historyOnly);
    if (own == other || qFuzzyCompare(screens[own].scale, screens[other].scale))
        return rect;
    const QRectF moved = QRectF(rect).translated(shift);
    const bool hasChangedOver = m_previous.reference == pair.reference && m_previous.rect != pair.rect;
    if (!hasChangedOver)
        return moved.toRect();
    const double ratio = screens[own].scale > 0 ? screens[other].scale / screens[own].scale : 1;
    return rescaled(moved, screens[own], ratio);
}
