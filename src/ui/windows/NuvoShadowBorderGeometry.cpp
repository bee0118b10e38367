/*
 * Calculates where the shadow window lies, which part of it is cut out for the host and where it
 * takes the mouse. resetGeometry() leads: it cuts the host's corners, decides whether to hide,
 * moves the window, renews its mask and mouse region, and finally shows and restacks it. The
 * shaped values in Private record what the mask was made for. Rectangles are in screen coordinates
 * until hostAreaIn() makes the host's relative to the window, as the mask needs.
 */
#include "ui/draw/DesignPixels.h"
#include "ui/draw/kuiopt.h"
#include "ui/windows/NuvoShadowBorderPrivate.h"
#include "ui/windows/WindowShape.h"

#include <QWindow>

QMargins NuvoShadowBorder::shadowMargins() const
{
    return d->dropShadow ? d->dropShadow->margins() : d->shadowMargins;
}

QRect NuvoShadowBorder::rectFromHost(const QRect& host)
{
    if (!host.isValid())
        return QRect();
    const QMargins margins = shadowMargins();
    const QRect rect =
        margins.isNull() ? kuiopt::shrunk(host, -d->option.shadowWidth) : host.marginsAdded(margins);
    const QMargins& shrink = d->hostShrinkMargins;
    if (shrink.isNull())
        return rect;
    // Moves each side inwards by its margin less one pixel: a left margin of 5 moves the left edge
    // by 4. If only some margins are 0, those sides move outwards by 1. hostAreaIn() must use the
    // same sums.
    return rect.adjusted(shrink.left() - 1, shrink.top() - 1, 1 - shrink.right(), 1 - shrink.bottom());
}

bool NuvoShadowBorder::isNeedHide() const
{
    return d->forceHide || (d->host() && !d->follower.hasRoomAroundHost());
}

void NuvoShadowBorder::resetGeometryProperties() {}

void NuvoShadowBorder::resetGeometry(bool force)
{
    if (!d->host() || !d->host()->effectiveWinId())
        return;
    if (force)
        resetGeometryProperties();
    // Comes before the test for hiding, so the host's mask is renewed even if the shadow gets
    // hidden.
    shrinkHost();
    if (isNeedHide() || !canShowShadow(d->resizesHost())) {
        hide();
        return;
    }
    if (!d->host()->isVisible())
        return;

    const QRect host = d->follower.hostGeometry();
    const QRect shadow = geometryAround(host);
    if (geometry() != shadow) {
        setGeometry(shadow);
        Q_EMIT geometryReset(shadow);
    }
    if (d->paintingMethod != ThemeShadowBorder) {
        const QRect hostArea = hostAreaIn(shadow, host);
        // A move alone keeps the mask, which is relative to the window. Without `force`, only a
        // new size counts, and only after a forced call has recorded a first shape.
        // doUpdateRegionProps() comes last because it overwrites the recorded values as it
        // compares them.
        const bool isNew = d->shapedGeometry.isValid() && d->shapedGeometry.size() != shadow.size();
        if ((force || isNew) && doUpdateRegionProps(shadow, hostArea))
            resetShape(shadow, hostArea);
        resetMouseRegion();
    }
    if (isHidden() && !d->follower.isFollowingSoon()) {
        show();
        retainZOrder();
    } else if (needRetainZOrderToParent()) {
        retainZOrder();
    }
}

// Returns the shadow's rectangle, which includes the line around the host.
QRect NuvoShadowBorder::geometryAround(const QRect& host)
{
    QRect shadow = rectFromHost(host);
    if (!d->dropShadow && !d->option.shadowOffset.isNull()) {
        shadow.translate(d->option.shadowOffset);
        // Keeps the line inside the window on the side that the offset moves away from. With a
        // width of 4, an offset of 6 downwards and a line of 1, a host at y = 100 has a shadow
        // from 102, which the union extends to 99.
        if (d->option.hasBorder)
            shadow |= kuiopt::shrunk(host, -scaled(1));
    }
    return shadow;
}

// Returns the host's rectangle in the shadow window.
QRect NuvoShadowBorder::hostAreaIn(const QRect& geometry, const QRect& host) const
{
    QRect area = host.translated(-geometry.topLeft());
    const QMargins& shrink = d->hostShrinkMargins;
    if (!shrink.isNull())
        area.adjust(shrink.left() - 1, shrink.top() - 1, 1 - shrink.right(), 1 - shrink.bottom());
    return area;
}

int NuvoShadowBorder::Private::displayedIntrusion() const
{
    return option.intrusionDisplayed ? option.cornerExtent : 0;
}

bool NuvoShadowBorder::doUpdateRegionProps(const QRect& geometry, const QRect& hostArea)
{
    const bool isNew = d->shapedGeometry.size() != geometry.size() || d->shapedHost != hostArea ||
                       d->shapedRadius != d->option.radius || d->shapedIntrusion != d->displayedIntrusion() ||
                       d->shapedPlain != isPlainFrame();
    d->shapedGeometry = geometry;
    d->shapedHost = hostArea;
    d->shapedRadius = d->option.radius;
    d->shapedIntrusion = d->displayedIntrusion();
    d->shapedPlain = isPlainFrame();
    return isNew;
}

// Leaves a hole for the host. Window managers keep a shadow in front of the host if the host is its parent.
void NuvoShadowBorder::resetShape(const QRect& geometry, const QRect& hostArea)
{
    const int radius = d->option.radius;
    // The corner pieces need room, so they widen the rounding: radius 8 with pieces of 4 leaves a
    // hole rounded by 12. With radius 0, the pieces don't count.
    const QRegion hole =
        d->option.cornerShrinkedHost
            ? cutRegion(hostArea, radius)
            : regionInsideRounded(hostArea, radius > 0 ? radius + d->displayedIntrusion() : 0);
    // Child widgets are taken out of the hole, or the mask would hide them where they overlap the
    // host.
    setMask(shadowRegion(QRect(QPoint(), geometry.size()), hostArea) - (hole - innerChildWidgets()));
}

// Cuts off the parts of the host's corners that would extend beyond the shadow's outline.
void NuvoShadowBorder::shrinkHost()
{
    const QRect host = d->host()->rect();
    const int radius = d->option.radius;
    const bool hasBlackCorners = isPlainFrame() && d->host()->testAttribute(Qt::WA_TranslucentBackground);
    QRegion mask;
    if (radius > 0) {
        if (d->option.cornerShrinkedHost)
            mask = cutRegion(host, radius);
        else if (d->dropShadow && d->option.grabHostCorners && !d->hostShrinkMargins.isNull())
            mask = roundedRegion(host - d->hostShrinkMargins, radius);
        else if (hasBlackCorners)
            mask = regionInsideRounded(host, radius);
    }
    // The recorded mask is empty at first, so a host that has never needed a cut keeps a mask that
    // it set itself.
    if (mask == d->hostMask)
        return;
    d->hostMask = mask;
    if (mask.isEmpty())
        d->host()->clearMask();
    else
        d->host()->setMask(mask);
}

// Lets the mouse through the shadow, except at edges that resize the host.
void NuvoShadowBorder::resetMouseRegion()
{
    // Some window managers ignore Qt's own way to make a window transparent for the mouse.
    QRegion region;
    if (!(windowFlags() & Qt::WindowTransparentForInput)) {
        region = innerChildWidgets();
        if (d->resizesHost())
            region += rect();
    }
    d->follower.setMouseRegion(region);
}

QRegion NuvoShadowBorder::innerChildWidgets() const
{
    QRegion region;
    for (const QWidget* child : findChildren<QWidget*>(QString(), Qt::FindDirectChildrenOnly)) {
        if (!child->isWindow() && !child->isHidden())
            region += child->geometry();
    }
    return region;
}
