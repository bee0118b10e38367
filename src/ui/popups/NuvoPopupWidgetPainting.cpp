#include "ui/popups/NuvoPopupWidgetPrivate.h"

#include "ui/draw/KDrawHelperPath.h"
#include "ui/draw/KDrawHelperShadow.h"
#include "ui/draw/style/KStyleOptionLiteWidget.h"
#include "ui/icons/IconPictures.h"

#include <QPainter>

namespace {

// The arrow's position on the panel's edge, and its direction.
struct Arrow
{
    QPoint foot;
    QPoint outwards;

    // Returns the arrow's outline, extended into the panel by inset and made smaller by it on the other
    // sides.
    QPolygonF shape(int inset) const
    {
        const QPointF along(outwards.y(), outwards.x());
        const QPointF base = foot - outwards * inset;
        const double half = scaled(PopupArrowWidth) / 2 - inset;
        return QPolygonF({base - along * half, foot + QPointF(outwards) * (scaled(PopupArrowHeight) - inset),
                          base + along * half});
    }
    // Returns the angle by which an arrow that points down must be turned.
    double rotation() const
    {
        if (outwards.x() != 0)
            return outwards.x() > 0 ? -90 : 90;
        return outwards.y() > 0 ? 0 : 180;
    }
};

Arrow arrowOf(NuvoPopupWidget::PopupDir direction, const QRect& panel, const QPoint& target)
{
    switch (direction) {
    case NuvoPopupWidget::PD_ToLeft:
        return {QPoint(panel.right() + 1, target.y()), QPoint(1, 0)};
    case NuvoPopupWidget::PD_ToRight:
        return {QPoint(panel.left(), target.y()), QPoint(-1, 0)};
    case NuvoPopupWidget::PD_ToTop:
        return {QPoint(target.x(), panel.bottom() + 1), QPoint(0, 1)};
    default:
        return {QPoint(target.x(), panel.top()), QPoint(0, -1)};
    }
}

} // namespace

QString NuvoPopupWidget::specificThemeProperty(const QString& name) const
{
    return "popup-" + name;
}

QColor NuvoPopupWidget::getThemeBackgroundColor(const QString& themeClass) const
{
    return themeClass.isEmpty() ? QColor(Qt::white)
                                : NuvoWidgetContainerWindow::getThemeBackgroundColor(themeClass);
}

QColor NuvoPopupWidget::getThemeBorderColor(const QString& themeClass) const
{
    return themeClass.isEmpty() ? QColor(Qt::lightGray)
                                : NuvoWidgetContainerWindow::getThemeBorderColor(themeClass);
}

// Returns the margins for the shadow, and on the arrow's side for the arrow.
QMargins NuvoPopupWidget::shadowMarginsHint() const
{
    const QPoint arrow = getArrowOffset();
    return NuvoWidgetContainerWindow::shadowMarginsHint() +
           QMargins(qMax(0, arrow.x()), qMax(0, arrow.y()), qMax(0, -arrow.x()), qMax(0, -arrow.y()));
}

QPoint NuvoPopupWidget::getArrowOffset() const
{
    if (!d->hasArrow)
        return QPoint();
    const int height = usingArrowIcon() ? d->arrowSize.height() : scaled(PopupArrowHeight);
    switch (d->direction) {
    case PD_ToLeft:
        return QPoint(-height, 0);
    case PD_ToRight:
        return QPoint(height, 0);
    case PD_ToTop:
        return QPoint(0, -height);
    case PD_ToBottom:
        return QPoint(0, height);
    default:
        return QPoint();
    }
}

bool NuvoPopupWidget::usingArrowIcon() const
{
    return !d->arrowSize.isEmpty() && hasPicture(d->arrowIcon);
}

void NuvoPopupWidget::draw(const KStyleOptionLiteWidget* option, QPainter* painter) const
{
    if (!option || !painter)
        return;
    preparePainterOpacity(painter);
    const QRect panel = contentRectHint();
    if (isCutToOutline()) {
        fillBehindOutline(painter, option);
    } else if (hasShadow()) {
        const QMargins shadow = NuvoWidgetContainerWindow::shadowMarginsHint();
        KDrawHelper::drawShadowBorder(painter, themeClassName(), panel.marginsAdded(shadow), shadow);
    }
    drawBackground(painter, option, panel);
    if (d->isArrowVisible)
        drawArrow(painter, option, panel);
}

// Returns the position that the arrow points to, in the popup's coordinates.
QPoint NuvoPopupWidget::arrowTarget() const
{
    QPoint target =
        d->hasCustomAnchor() ? mapFromGlobal(d->customAnchor) : anchorRectCenter(getAnchorLocalRect());
    if (d->isOffsetFocused)
        target += d->isHorizontal() ? QPoint(0, anchorOffset().y()) : QPoint(anchorOffset().x(), 0);
    return target;
}

bool NuvoPopupWidget::isArrowDrawn(const QRect& panel) const
{
    return d->hasArrow && d->direction != PD_Null && panel.isValid() &&
           (d->hasCustomAnchor() || getAnchorLocalRect().isValid());
}

void NuvoPopupWidget::adjustArrowColor(QColor& fill, QColor& shadow) const
{
    fill = getThemeSurfaceColor(specificThemeProperty("arrow"), fill);
    shadow = getThemeSurfaceColor(specificThemeProperty("arrow-shadow"), shadow);
}

void NuvoPopupWidget::drawArrow(QPainter* painter, const KStyleOptionLiteWidget* option,
                                const QRect& panel) const
{
    if (!painter || !option || !isArrowDrawn(panel))
        return;
    if (usingArrowIcon()) {
        drawArrowIcon(painter, option, panel);
        return;
    }
    const QColor border = getThemeBorderColor(option->themeClass);
    QColor fill = getThemeBackgroundColor(option->themeClass);
    QColor shadow;
    adjustArrowColor(fill, shadow);

    const Arrow arrow = arrowOf(d->direction, panel, arrowTarget());
    QPainterPath outer;
    outer.addPolygon(arrow.shape(0));
    outer.closeSubpath();
    painter->save();
    painter->setRenderHint(QPainter::Antialiasing);
    if (border.isValid()) {
        QPainterPath inner;
        inner.addPolygon(arrow.shape(scaled(1)));
        inner.closeSubpath();
        // The shadow would be visible through a translucent background.
        const bool isOpaque = fill.alpha() == 255 && painter->opacity() >= 1;
        painter->fillPath(isOpaque ? outer : outer.subtracted(inner), border);
        painter->fillPath(inner, fill);
    } else {
        painter->fillPath(outer, fill);
    }
    painter->restore();
}

void NuvoPopupWidget::drawArrowIcon(QPainter* painter, const KStyleOptionLiteWidget* option,
                                    const QRect& panel) const
{
    const bool coversBorder = KDrawHelper::getHintFromTheme(option->themeClass, "borderWrapType", 1) == 1;
    const int border = coversBorder ? scaledHint(option->themeClass, "borderWidth") : 0;
    const Arrow arrow = arrowOf(d->direction, panel, arrowTarget());
    painter->save();
    painter->translate(arrow.foot);
    painter->rotate(arrow.rotation());
    d->arrowIcon.paint(painter, QRect(QPoint(-d->arrowSize.width() / 2, -border), d->arrowSize));
    painter->restore();
}

QRegion NuvoPopupWidget::outline() const
{
    QRegion region = NuvoWidgetContainerWindow::outline();
    const QRect panel = contentRectHint();
    if (d->isArrowVisible && isArrowDrawn(panel)) {
        // A region lacks the pixels along one side of a slanted outline.
        const QRegion arrow(arrowOf(d->direction, panel, arrowTarget()).shape(0).toPolygon());
        region += arrow + (d->isHorizontal() ? arrow.translated(0, -1) : arrow.translated(-1, 0));
    }
    return region;
}
