#include "ui/draw/KDrawHelperBlurredShadow.h"
#include "ui/draw/KDrawHelperPath.h"
#include "ui/draw/KDrawHelperShadow.h"
#include "ui/draw/NuvoStyle.h"
#include "ui/windows/NuvoShadowBorderPrivate.h"

#include <QEasingCurve>
#include <QPainter>

using namespace KDrawHelper;

namespace {

int scaled(double length)
{
    return int(NuvoStyle::dpiScaled(length));
}

} // namespace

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
    return QMargins(blur() - offsetX, blur() - offsetY, blur() + offsetX, blur() + offsetY);
}

void NuvoShadowBorder::DropShadowHelper::drawDropShadow(QPainter* painter, const QRect& rect, QWidget* host,
                                                        int hostRadius)
{
    if (paintingMethod == ThemeShadowBorder) {
        drawThemeShadowBorder(painter, rect, host, hostRadius);
        return;
    }
    painter->save();
    painter->setOpacity(opacity);
    if (grabHostCorners && !m_cornersValid && host) {
        drawWithHostCorners(painter, rect, hostRadius);
        host->update();
    } else {
        const QRect shape = rect.adjusted(blur(), blur(), -blur(), -blur());
        drawDropShadowPixmap(painter, rect, shape, radius, blur(), color(), borderColor, offset,
                             QPoint(-offsetX, -offsetY));
    }
    painter->restore();
}

void NuvoShadowBorder::DropShadowHelper::drawWithHostCorners(QPainter* painter, const QRect& rect,
                                                             int cornerSize)
{
    const int line = scaled(1);
    const QRect host = rect.marginsRemoved(margins()).adjusted(line, line, -line, -line);
    const QSize size(cornerSize + 1, cornerSize + 1);
    ShadowCutOff corners[4];
    QVector<ShadowCutOff*> cutOffs;
    for (ShadowCutOff& corner : corners) {
        corner.rect.setSize(size);
        cutOffs.append(&corner);
    }
    corners[Qt::TopLeftCorner].rect.moveTopLeft(host.topLeft());
    corners[Qt::TopRightCorner].rect.moveTopRight(host.topRight());
    corners[Qt::BottomLeftCorner].rect.moveBottomLeft(host.bottomLeft());
    corners[Qt::BottomRightCorner].rect.moveBottomRight(host.bottomRight());

    const QRect shape = rect.adjusted(blur(), blur(), -blur(), -blur());
    drawDropShadowPixmap(painter, rect, shape, radius, blur(), color(), borderColor, offset,
                         QPoint(-offsetX, -offsetY), &cutOffs);
    for (int corner = 0; corner < 4; ++corner)
        m_corners[corner] = corners[corner].image;
    m_cornersValid = true;
}

void NuvoShadowBorder::DropShadowHelper::paintHostCorners(QPainter* painter, const QRect& host) const
{
    const int line = scaled(1);
    const QRect inner = host.adjusted(line, line, -line, -line);
    painter->save();
    painter->setOpacity(opacity);
    const auto draw = [&](Qt::Corner corner, const QPoint& position) {
        if (!m_corners[corner].isNull())
            painter->drawImage(position, m_corners[corner]);
    };
    const auto fromRight = [&](Qt::Corner corner) { return inner.right() + 1 - m_corners[corner].width(); };
    const auto fromBottom = [&](Qt::Corner corner) {
        return inner.bottom() + 1 - m_corners[corner].height();
    };
    draw(Qt::TopLeftCorner, inner.topLeft());
    draw(Qt::TopRightCorner, {fromRight(Qt::TopRightCorner), inner.top()});
    draw(Qt::BottomLeftCorner, {inner.left(), fromBottom(Qt::BottomLeftCorner)});
    draw(Qt::BottomRightCorner, {fromRight(Qt::BottomRightCorner), fromBottom(Qt::BottomRightCorner)});
    painter->restore();
}

void NuvoShadowBorder::DropShadowHelper::forgetHostCorners()
{
    m_cornersValid = false;
    for (QImage& corner : m_corners)
        corner = QImage();
}

void NuvoShadowBorder::DropShadowHelper::drawThemeShadowBorder(QPainter* painter, const QRect& rect,
                                                               const QWidget* host, int hostRadius) const
{
    const int line = scaled(getHintFromTheme(getObjectThemeClassName(host), "borderWidth", 1));
    const QRect inner = rect.marginsRemoved(margins()).adjusted(line, line, -line, -line);
    if (!inner.isValid())
        return;
    // The host stays free. Two outlines in one path leave out the inner one.
    QPainterPath around = getBoundPath(rect, 0, 0);
    around.addPath(getBoundPath(inner, hostRadius, allCorners));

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
