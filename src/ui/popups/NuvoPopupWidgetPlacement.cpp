#include "ui/popups/NuvoPopupWidgetPrivate.h"

#include "ui/draw/kuiopt.h"
#include "ui/draw/style/StyleMetric.h"

#include <QApplication>
#include <QScreen>

namespace {

QRect globalRect(const QWidget* widget)
{
    return widget ? QRect(widget->mapToGlobal(QPoint()), widget->size()) : QRect();
}

// Returns where a popup can be seen: on the screen, or inside its parent if it isn't a window.
QRect roomOf(const QWidget* popup, const QScreen& screen)
{
    return popup->isWindow() ? screen.availableGeometry() : globalRect(popup->parentWidget());
}

const QScreen* screenOf(const QWidget* widget, const QPoint& position)
{
    const QScreen* const there = QGuiApplication::screenAt(position);
    return there ? there : widget->screen();
}

} // namespace

QRect NuvoPopupWidget::getAnchorGlobalRect() const
{
    return globalRect(placementReference());
}

QRect NuvoPopupWidget::getAnchorLocalRect() const
{
    const QRect rect = getAnchorGlobalRect();
    return QRect(mapFromGlobal(rect.topLeft()), rect.size());
}

QRect NuvoPopupWidget::getRelatedWindowGlobalRect(QWidget* widget) const
{
    return relatedWindowRect(widget, true);
}

QPoint NuvoPopupWidget::getWidgetGlobalPos(const QWidget* widget) const
{
    return globalRect(widget).topLeft();
}

QPoint NuvoPopupWidget::anchorRectCenter(const QRect& rect) const
{
    return rect.center();
}

// Returns the screen on which the popup must stay.
const QScreen* NuvoPopupWidget::anchorScreen() const
{
    if (d->hasCustomAnchor())
        return screenOf(this, d->customAnchor);
    const QWidget* const reference = placementReference();
    return reference ? screenOf(reference, getAnchorGlobalRect().center()) : nullptr;
}

// Returns the point of the anchor at which the panel is aligned, moved by the shadow. If the popup is to the
// right of the anchor or below it, the point is on that edge.
QPoint NuvoPopupWidget::getAnchorPos() const
{
    QPoint place;
    QSize extent(0, 0);
    if (d->hasCustomAnchor()) {
        extent = sizingStyle(style())->sizeMetric(NuvoStyle::IconSize);
        place = d->customAnchor - QPoint(0, extent.height());
    } else if (const QWidget* const reference = placementReference()) {
        place = getWidgetGlobalPos(reference);
        extent = reference->size();
    } else {
        return QPoint();
    }
    place = d->fromGlobal(place);
    if (d->direction == PD_Null)
        return place;

    const QMargins shadow = shadowMarginsHint();
    const QSize panel = contentRectHint().size();
    const bool isBeside = d->isHorizontal();
    int& along = isBeside ? place.ry() : place.rx();
    along -= isBeside ? shadow.top() : shadow.left();
    const int room = isBeside ? extent.height() - panel.height() : extent.width() - panel.width();
    if (d->align == A_CenterAlign)
        along += room / 2;
    else if (d->align == A_TailingAlign)
        along += room;

    // Inside the anchor, the panel begins at the near edge.
    switch (d->direction) {
    case PD_ToLeft:
        place.rx() += d->isInnerAnchored ? extent.width() : 0;
        break;
    case PD_ToRight:
        place.rx() += (d->isInnerAnchored ? 0 : extent.width()) - shadow.left();
        break;
    case PD_ToTop:
        place.ry() += d->isInnerAnchored ? extent.height() : 0;
        break;
    default:
        place.ry() += (d->isInnerAnchored ? 0 : extent.height()) - shadow.top();
        break;
    }
    return place;
}

QPoint NuvoPopupWidget::moveWithAnchor(bool* restricted, bool mirrorOffset, bool force, bool calculateOnly)
{
    if (restricted)
        *restricted = false;
    if (!placementReference() && !d->hasCustomAnchor())
        return calculateOnly ? QPoint() : pos();
    if (!isVisible())
        updateAllSize();

    const QPoint anchorPosition = getAnchorPos();
    const QMargins shadow = shadowMarginsHint();
    const QPoint offset = anchorOffset();
    const QPoint turned = mirrorOffset ? -offset : offset;
    QPoint place = anchorPosition + getArrowOffset();
    switch (d->direction) {
    case PD_ToLeft:
        place += QPoint(shadow.right() - width() + turned.x() - d->anchorSpacing, offset.y());
        break;
    case PD_ToRight:
        place += QPoint(turned.x() + d->anchorSpacing, offset.y());
        break;
    case PD_ToTop:
        place += QPoint(offset.x(), shadow.bottom() - height() + turned.y() - d->anchorSpacing);
        break;
    case PD_ToBottom:
        place += QPoint(offset.x(), turned.y() + d->anchorSpacing);
        break;
    default:
        place += offset;
        break;
    }
    if (!d->isOffsetFocused) {
        QPoint onScreen = d->toGlobal(place);
        const bool isRestricted =
            processScreenRestriction(onScreen, d->toGlobal(anchorPosition), force, calculateOnly);
        place = d->fromGlobal(onScreen);
        if (restricted)
            *restricted = isRestricted;
    }
    if (!calculateOnly) {
        d->anchoredPlace = QRect(place, size());
        move(place);
        cutToOutline(); // the arrow may have moved
    }
    return place;
}

// Moves the position onto the screen, but only along the anchor's edge: in the other direction, the popup may
// use the opposite side. Both positions are in screen coordinates.
bool NuvoPopupWidget::processScreenRestriction(QPoint& position, const QPoint& anchorPosition, bool force,
                                               bool calculateOnly)
{
    const QScreen* const there = anchorScreen();
    if (!there || (!d->hasCustomAnchor() && !getAnchorGlobalRect().isValid()))
        return false;
    const QRect screen = roomOf(this, *there);
    const QMargins shadow = shadowMarginsHint();
    const QPoint target = d->hasCustomAnchor() ? d->customAnchor : getAnchorGlobalRect().center();
    const bool isBeside = d->isHorizontal();
    int& place = isBeside ? position.ry() : position.rx();
    const int tip = isBeside ? target.y() : target.x();
    const int length = isBeside ? height() : width();
    const int before = isBeside ? shadow.top() : shadow.left();
    const int behind = isBeside ? shadow.bottom() : shadow.right();
    const int first = isBeside ? screen.top() : screen.left();
    const int last = isBeside ? screen.bottom() : screen.right();

    bool hasRoomForArrow = false;
    if (d->hasArrow) {
        // The arrow must be on the straight part of the edge.
        const int reach =
            (usingArrowIcon() ? d->arrowSize.width() : scaled(PopupArrowWidth)) / 2 + borderRadius();
        const int least = tip + reach + behind - length;
        const int most = tip - reach - before;
        place = least <= most ? qBound(least, place, most) : (least + most) / 2;
        hasRoomForArrow = tip + reach <= last && tip - reach >= first;
    }

    bool isRestricted = false;
    if (place + length - behind > last) {
        const QRect related = relatedWindowRect(this, false);
        const QScreen* const other =
            related.isValid() ? QGuiApplication::screenAt(related.topLeft()) : nullptr;
        if (!other || other == there) {
            place = last + behind - length;
            isRestricted = true;
        }
    } else if (place + before < first) {
        place = first - before;
        isRestricted = true;
    }

    const int anchorPlace = isBeside ? anchorPosition.y() : anchorPosition.x();
    if (d->hidesOffAnchor && !calculateOnly && place - before + length < anchorPlace) {
        QWidget* const widget = anchor();
        const bool isElsewhere = widget &&
                                 getRelatedWindowGlobalRect(widget).contains(getWidgetGlobalPos(widget)) &&
                                 widget->screen() != this->screen();
        if (force || isElsewhere)
            QMetaObject::invokeMethod(this, &NuvoPopupWidget::onDelayHide, Qt::QueuedConnection);
    }
    if (!calculateOnly)
        d->isArrowVisible = hasRoomForArrow;
    return isRestricted;
}

// Returns the opposite side if the popup would leave the screen by more than its shadow and is in that half
// of it.
NuvoPopupWidget::PopupDir NuvoPopupWidget::dirByRevertCheck(const QPoint& position, bool* reverted) const
{
    PopupDir direction = d->direction;
    if (const QScreen* const there = anchorScreen()) {
        const QRect screen = roomOf(this, *there);
        const QRect popup(d->toGlobal(position), size());
        const int shadow = shadowThickness();
        const QPoint end = popup.topLeft() + QPoint(width(), height());
        if (direction == PD_ToLeft && popup.x() + shadow < screen.left() && end.x() < screen.center().x())
            direction = PD_ToRight;
        else if (direction == PD_ToRight && end.x() - shadow > screen.right() &&
                 popup.x() >= screen.center().x())
            direction = PD_ToLeft;
        else if (direction == PD_ToTop && popup.y() + shadow < screen.top() && end.y() < screen.center().y())
            direction = PD_ToBottom;
        else if (direction == PD_ToBottom && end.y() - shadow > screen.bottom() &&
                 popup.y() >= screen.center().y())
            direction = PD_ToTop;
    }
    if (reverted)
        *reverted = direction != d->direction;
    return direction;
}

void NuvoPopupWidget::turnTo(PopupDir direction)
{
    d->direction = direction;
    updateMainLayoutContentsMargins();
}

void NuvoPopupWidget::doReAnchor(bool force, bool repaint)
{
    const auto place = [&](bool calculateOnly, bool* restricted = nullptr) {
        return moveWithAnchor(restricted, d->direction != d->presetDirection, force, calculateOnly);
    };
    bool isRestricted = false;
    const PopupDir before = d->direction;
    const QPoint position = place(false, &isRestricted);
    if (d->isRevertable) {
        bool isTurned = false;
        const PopupDir other = dirByRevertCheck(position, &isTurned);
        if (isTurned) {
            turnTo(other);
            place(false);
        } else if (before != d->presetDirection) {
            turnTo(d->presetDirection);
            dirByRevertCheck(place(true), &isTurned);
            if (isTurned)
                turnTo(before);
            else
                place(false);
        }
    }
    updateMainLayoutContentsMargins();
    if (d->hasArrow && (repaint || isRestricted || d->direction != before))
        update();
}

void NuvoPopupWidget::reAnchor()
{
    if (isVisible() && anchor())
        doReAnchor(true, true);
}

void NuvoPopupWidget::reAnchorWithDelay()
{
    constexpr int delay = 500;
    QTimer::singleShot(delay, this, &NuvoPopupWidget::onDelayReAnchor);
}

void NuvoPopupWidget::onDelayReAnchor()
{
    if (!isVisible())
        return;
    reAnchor();
    reJudgeContentWidget();
}

void NuvoPopupWidget::doAnchorOffsetChange()
{
    if (d->isOffsetFocused && isVisible())
        moveWithAnchor(nullptr, false, true, false);
}

void NuvoPopupWidget::prepareContentAnchor()
{
    ensureContentWidget();
    const QPoint position = moveWithAnchor(nullptr, d->direction != d->presetDirection, true, false);
    d->reanchorsAfterMove = false;
    if (d->isRevertable) {
        bool isTurned = false;
        const PopupDir other = dirByRevertCheck(position, &isTurned);
        if (isTurned) {
            turnTo(other);
            moveWithAnchor(nullptr, d->direction != d->presetDirection, true, false);
        }
    }
    if (!anchor() && !isWindow())
        placeInWindow();
    if (d->popupCalled)
        assignPopupAnimation();
}

// Moves a child widget without an anchor into its window.
void NuvoPopupWidget::placeInWindow()
{
    const QRect window = globalRect(parentWidget()->window());
    if (!window.contains(d->toGlobal(pos())))
        move(d->fromGlobal(kuiopt::calcCenterRect(window, size()).topLeft()));
}
