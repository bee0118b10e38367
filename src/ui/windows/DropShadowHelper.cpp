/*
 * Describes a window shadow by its measures and colour and paints it around a host rectangle.
 * applyDropShadowType() sets the measures, and margins() derives the room that the shadow needs.
 * The painting functions remove or add these margins to get from the outer rectangle to the host's
 * or back. With ThemeShadowBorder, the shadow is drawn directly and clipped to leave out the host.
 * Otherwise drawBlurred() paints it, for large rectangles by stretching a cached picture.
 */
#include "ui/draw/DesignPixels.h"
#include "ui/draw/KDrawHelperBlurredShadow.h"
#include "ui/draw/KDrawHelperPath.h"
#include "ui/draw/KDrawHelperShadow.h"
#include "ui/windows/NuvoShadowBorderPrivate.h"

#include <QEasingCurve>
#include <QPainter>
#include <qdrawutil.h>

using namespace KDrawHelper;

NuvoShadowBorder::DropShadowHelper::DropShadowHelper(PaintingMethod method)
    : paintingMethod(method)
{
    applyDropShadowType(WindowShadow);
}

void NuvoShadowBorder::DropShadowHelper::applyDropShadowType(DropShadowType type)
{
    switch (type) {
    case ToolTipShadow:
        width = scaled(4);
        offsetY = scaled(2);
        opacity = 0.5;
        break;
    case PanelShadow:
        width = scaled(12);
        offsetY = scaled(4);
        break;
    case PopupShadow:
        width = scaled(32);
        offsetY = scaled(paintingMethod == ThemeShadowBorder ? 4 : 12);
        break;
    case WindowShadow:
        width = scaled(48);
        offsetY = scaled(24);
        break;
    }
}

QColor NuvoShadowBorder::DropShadowHelper::color() const
{
    return shadowColor.isValid() ? shadowColor
                                 : getColorFromTheme("CommonPalette", "shadow-window", QColor());
}

QMargins NuvoShadowBorder::DropShadowHelper::margins() const
{
    // A shadow that is moved down needs less room above and more below: with a blur of 48, offsetX
    // 0 and offsetY 24, the margins are 48 left, 24 top, 48 right and 72 bottom.
    return QMargins(blur() - offsetX, blur() - offsetY, blur() + offsetX, blur() + offsetY);
}

void NuvoShadowBorder::DropShadowHelper::drawDropShadow(QPainter* painter, const QRect& rect,
                                                        const QWidget* host, int hostRadius)
{
    if (paintingMethod == ThemeShadowBorder) {
        drawThemeShadowBorder(painter, rect, host, hostRadius);
        return;
    }
    painter->save();
    painter->setOpacity(opacity);
    drawBlurred(painter, rect);
    if (borderColor.isValid()) {
        // The smooth pixels of the host's corners are blended with its border's colour.
        painter->setRenderHint(QPainter::Antialiasing);
        painter->fillPath(getBoundPath(rect.marginsRemoved(margins()), radius, AllCorners), borderColor);
    }
    painter->restore();
}

void NuvoShadowBorder::DropShadowHelper::drawBlurred(QPainter* painter, const QRect& rect)
{
    const int depth = blur();
    const auto draw = [&](QPainter* target, const QRect& area) {
        drawDropShadowPixmap(target, area, area.adjusted(depth, depth, -depth, -depth), radius, depth,
                             color(), QColor(), offset, QPoint());
    };
    // Farther from a corner than this, a side looks the same everywhere.
    const int corner = 2 * depth + radius + qMax(qAbs(offset.x()), qAbs(offset.y()));
    // One middle pixel between two corners is enough to stretch. With depth 48, radius 8 and an
    // offset of 24 downwards, a corner takes 96 + 8 + 24 = 128 pixels and the picture 257.
    const int size = 2 * corner + 1;
    // The corners would overlap in a smaller rectangle, so its shadow is drawn directly, without
    // the picture.
    if (rect.width() < size || rect.height() < size) {
        painter->translate(rect.topLeft());
        draw(painter, QRect(QPoint(), rect.size()));
        painter->translate(-rect.topLeft());
        return;
    }
    // The colour is read anew each time, so a theme change that alters it also renews the picture.
    const auto look = std::make_tuple(depth, radius, color().rgba(), offset);
    if (m_picture.isNull() || m_pictureLook != look) {
        m_pictureLook = look;
        m_picture = QPixmap(size, size);
        // A new pixmap has undefined content, and the shadow is blended onto it.
        m_picture.fill(Qt::transparent);
        QPainter picturePainter(&m_picture);
        draw(&picturePainter, m_picture.rect());
    }
    qDrawBorderPixmap(painter, rect, QMargins(corner, corner, corner, corner), m_picture);
}

void NuvoShadowBorder::DropShadowHelper::paintHostCorners(QPainter* painter, const QRect& host)
{
    if (paintingMethod == ThemeShadowBorder || radius < 1)
        return;
    // The square outline and the rounded one inside it leave just the four corner tips to paint.
    QPainterPath corners = getBoundPath(host, 0, 0);
    corners.addPath(getBoundPath(host, radius, AllCorners));
    painter->save();
    painter->setClipPath(corners);
    painter->setOpacity(opacity);
    // Adding the margins gives the outer rectangle that belongs to this host, so the tips continue
    // the shadow that drawDropShadow() paints around it.
    drawBlurred(painter, host.marginsAdded(margins()));
    painter->restore();
}

void NuvoShadowBorder::DropShadowHelper::drawThemeShadowBorder(QPainter* painter, const QRect& rect,
                                                               const QWidget* host, int hostRadius) const
{
    const int line = scaled(getHintFromTheme(getObjectThemeClassName(host), "borderWidth", 1));
    // The host's border lies outside this rectangle, so the clip below lets the shadow reach the
    // border line too.
    const QRect inner = rect.marginsRemoved(margins()).adjusted(line, line, -line, -line);
    if (!inner.isValid())
        return;
    // Leaves the host out: a path with two outlines excludes the inner one.
    QPainterPath around = getBoundPath(rect, 0, 0);
    around.addPath(getBoundPath(inner, hostRadius, AllCorners));

    KDrawShadowArgs shadow;
    shadow.color = color();
    shadow.curve = QEasingCurve::OutCubic;
    shadow.offsetX = offsetX;
    shadow.offsetY = offsetY;
    shadow.blurRadius = blur();
    shadow.spreadRadius = 0;
    shadow.rect = rect;
    painter->save();
    painter->setClipPath(around);
    drawShadowBorder(painter, shadow);
    painter->restore();
}
