/*
 * Paints the shadow window in one of four ways, which paintEvent() tries in order: a plain frame,
 * a nearly invisible fill, the blurred drop shadow, or the style. The style works from d->option,
 * which the property setters fill and initStyleOption() completes with the present rectangles
 * before each such painting. Two helpers deal with the host's corners, which are either left out
 * or painted in place of the host's own.
 */
#include "ui/draw/DesignPixels.h"
#include "ui/draw/KDrawHelperBorder.h"
#include "ui/draw/KDrawHelperPath.h"
#include "ui/draw/style/NuvoStyle.h"
#include "ui/windows/NuvoShadowBorderPrivate.h"
#include "ui/windows/ShadowWindow.h"

#include <QPainter>

using namespace KDrawHelper;

void NuvoShadowBorder::initStyleOption(NuvoStyleOptionShadowBorder& option) const
{
    option.initFrom(this);
    if (d->host())
        option.borderRect =
            QRect(d->host()->mapToGlobal(QPoint()) - mapToGlobal(QPoint()), d->host()->size());
}

void NuvoShadowBorder::resetPaintingMethodStyleOptions()
{
    if (d->option.shadowStyle != NuvoStyleOptionShadowBorder::ConcentricRings)
        return;
    for (Qt::Corner corner :
         {Qt::TopLeftCorner, Qt::TopRightCorner, Qt::BottomLeftCorner, Qt::BottomRightCorner})
        *d->cornerGradient(corner) = QRadialGradient();
    // Starts from the requested radius, not from the present one, which may already have been
    // adjusted.
    d->option.radius = d->adjustedRadius(d->option.layeredRadius);
}

void NuvoShadowBorder::paintEvent(QPaintEvent*)
{
    if (!isVisible() || d->hostTransparent)
        return;
    QPainter painter(this);
    if (isPlainFrame()) {
        drawPlainFrame(&painter, rect());
    } else if (d->translucent && !d->option.squareCorners) {
        // A translucent window gets the mouse only where it has pixels.
        painter.setOpacity(0.005);
        // Black at this opacity has an alpha of about 1.3 out of 255, too little to see.
        painter.fillPath(getBoundPath(rect(), d->option.radius, AllCorners), Qt::black);
    } else if (d->dropShadow) {
        d->dropShadow->drawDropShadow(&painter, rect(), d->host(), d->option.radius);
        if (d->host() && d->option.cornerShrinkedHost)
            drawRightAngleHostBackground(&painter);
    } else {
        // Must come first, because clipOutHost() reads the window's rectangle from the option.
        initStyleOption(d->option);
        if (d->option.useCache && !d->option.cache.isNull() && d->option.cornerExtent > 0 &&
            !d->option.intrusionDisplayed)
            clipOutHost(&painter);
        style()->drawPrimitive(NuvoStyle::PE_KShadowBorder, &d->option, &painter, this);
    }
}

// Hides the pieces in the host's corners, which are a part of the stored image.
void NuvoShadowBorder::clipOutHost(QPainter* painter) const
{
    const int thickness = d->option.shadowWidth;
    // Undoes the steps that led from the host to the window: a window of 120 x 120 with thickness
    // 10 and an offset of 4 downwards has its host at (10, 6), sized 100 x 100.
    const QRectF host = QRectF(d->option.rect)
                            .adjusted(thickness, thickness, -thickness, -thickness)
                            .translated(-d->option.shadowOffset);
    QPainterPath around = getBoundPathF(d->option.rect, 0, 0);
    around.addPath(getBoundPathF(host, Scaling::dpiScaled(1) + d->option.radius, AllCorners));
    painter->setRenderHint(QPainter::Antialiasing);
    painter->setClipPath(around);
}

// Paints round corners with a thin border for a host whose own corners have been cut off.
void NuvoShadowBorder::drawRightAngleHostBackground(QPainter* painter) const
{
    const int line = scaled(1);
    const int size = d->option.radius + line;
    const QRect host(mapFromGlobal(d->host()->mapToGlobal(QPoint())), d->host()->size());
    // right() is the last pixel inside, hence the 1: a host from x = 10 to 109 and a size of 9 put
    // the cell at 101.
    const int right = host.right() + 1 - size;
    const int bottom = host.bottom() + 1 - size;
    const struct
    {
        QPoint position;
        QPoint inwards;
        int roundFlag;
    } corners[] = {{host.topLeft(), {line, line}, 1},
                   {{right, host.top()}, {-line, line}, 2},
                   {{right, bottom}, {-line, -line}, 8},
                   {{host.left(), bottom}, {line, -line}, 4}};
    const QColor& background = d->option.cornerShrinkedHostBackgroundColor;
    const QColor& border = d->option.cornerShrinkedHostBorderColor;
    painter->save();
    painter->setRenderHint(QPainter::Antialiasing);
    for (const auto& corner : corners) {
        const QRect cell(corner.position, QSize(size, size));
        // The border's colour covers the whole cell, then the background covers all but a line at
        // the outer edge. The first background keeps a translucent border from blending with the
        // shadow below.
        painter->fillPath(getBoundPath(cell, size, corner.roundFlag), background);
        painter->fillPath(getBoundPath(cell, size, corner.roundFlag), border);
        painter->fillPath(getBoundPath(cell.translated(corner.inwards), size - 1, corner.roundFlag),
                          background);
    }
    painter->restore();
}
