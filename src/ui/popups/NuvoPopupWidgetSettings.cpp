/*
 * Keeps the options of a popup in its private data, where the code that shows, places and animates
 * the popup reads them. Many setters only store a value, so an open popup doesn't change until
 * that code next runs. The setters for direction and arrow also update the layout margins at once.
 * Two modes depend on the window type, and their setters leave everything as it is if the type
 * doesn't match.
 */
#include "ui/popups/NuvoPopupWidgetPrivate.h"

NuvoPopupWidget::PopupDir NuvoPopupWidget::popupDirection() const
{
    return d->direction;
}

void NuvoPopupWidget::setPopupDirection(PopupDir direction, bool animated, int moveDistance, int duration)
{
    resetPopupDirection(direction);
    d->isAnimated = animated;
    // A distance of 0 or less keeps the earlier one, unlike in setPopupAnimationMoveDist(), where
    // it selects the default distance.
    if (moveDistance > 0)
        d->animationDistance = moveDistance;
    constexpr int least = 20;
    // Shorter durations are ignored here but raised in setPopupAnimationDuration(): 10 leaves the
    // initial 300 in place, while a direct call with 10 sets 20.
    if (duration > least)
        setPopupAnimationDuration(duration);
    updateButtonGroup();
}

void NuvoPopupWidget::resetPopupDirection(PopupDir direction)
{
    d->direction = direction;
    // popup() turns to presetDirection before each showing, so setting only the current direction
    // would not outlast the next call.
    d->presetDirection = direction;
    updateMainLayoutContentsMargins();
}

NuvoPopupWidget::AnchorAlign NuvoPopupWidget::anchorAlign() const
{
    return d->align;
}

bool NuvoPopupWidget::directionAutoRevertable() const
{
    return d->isRevertable;
}

void NuvoPopupWidget::setDirectionAutoRevertable(bool revertable)
{
    d->isRevertable = revertable;
}

bool NuvoPopupWidget::arrowDisplay() const
{
    return d->hasArrow;
}

void NuvoPopupWidget::setArrowDisplay(bool display)
{
    d->hasArrow = display;
    d->isArrowVisible = display;
    updateMainLayoutContentsMargins();
    // A hidden popup gets only the new margins here, an open one must also change its size.
    if (isVisible())
        updateAllSize();
}

QIcon NuvoPopupWidget::arrowIcon() const
{
    return d->arrowIcon;
}

void NuvoPopupWidget::setArrowIcon(const QIcon& icon)
{
    d->arrowIcon = icon;
    updateMainLayoutContentsMargins();
    update();
}

QSize NuvoPopupWidget::arrowSize() const
{
    return d->arrowSize;
}

void NuvoPopupWidget::setArrowSize(const QSize& size)
{
    // QSize() is invalid, so it can't clear a size once set. QSize(0, 0) is valid and is stored.
    if (!size.isValid() || size == d->arrowSize)
        return;
    d->arrowSize = size;
    updateMainLayoutContentsMargins();
    update();
}

int NuvoPopupWidget::anchorSpacing() const
{
    return d->anchorSpacing;
}

void NuvoPopupWidget::setAnchorSpacing(int spacing)
{
    d->anchorSpacing = spacing;
}

QPoint NuvoPopupWidget::customAnchorPos() const
{
    return d->customAnchor;
}

void NuvoPopupWidget::setCustomAnchorPos(const QPoint& position)
{
    // KDrawHelper::getInvalidPoint() removes the custom anchor, because hasCustomAnchor() compares
    // with it.
    d->customAnchor = position;
}

bool NuvoPopupWidget::anchorOffsetFocusMode() const
{
    return d->isOffsetFocused;
}

void NuvoPopupWidget::setAnchorOffsetFocusMode(bool focus)
{
    d->isOffsetFocused = focus;
}

bool NuvoPopupWidget::anchorClickHideMode() const
{
    return d->hidesOnAnchorClick;
}

void NuvoPopupWidget::setAnchorClickHideMode(bool hide)
{
    d->hidesOnAnchorClick = hide;
}

bool NuvoPopupWidget::respondToEscKey() const
{
    return d->respondsToEscape;
}

void NuvoPopupWidget::setRespondToEscKey(bool respond)
{
    d->respondsToEscape = respond;
}

bool NuvoPopupWidget::autoHiddenRestrictionMode() const
{
    return d->hidesOffAnchor;
}

void NuvoPopupWidget::setAutoHiddenRestrictionMode(bool hide)
{
    // For other window types the call has no effect, whether it turns the mode on or off.
    if (windowType() == Qt::Tool)
        d->hidesOffAnchor = hide;
}

bool NuvoPopupWidget::hoverOnlyDisplayMode() const
{
    return d->isHoverOnly;
}

bool NuvoPopupWidget::setHoverOnlyDisplayMode(bool hoverOnly, int hideDelay)
{
    if (windowType() != Qt::Popup)
        return false;
    d->isHoverOnly = hoverOnly;
    d->hoverHideDelay = qMax(0, hideDelay);
    // Without tracking, moves arrive only while a button is pressed, and event() could not start
    // or stop the hide timer as the mouse moves.
    setMouseTracking(hoverOnly);
    return true;
}

void NuvoPopupWidget::resetHoverOnlyDisplayMode(bool hoverOnly)
{
    setHoverOnlyDisplayMode(hoverOnly, d->hoverHideDelay);
}

bool NuvoPopupWidget::popupActionEnabled() const
{
    return d->isPopupEnabled;
}

void NuvoPopupWidget::resetPopupActionEnableState(bool enabled)
{
    d->isPopupEnabled = enabled;
}

bool NuvoPopupWidget::popupAnimationEnabled() const
{
    return d->isAnimated;
}

void NuvoPopupWidget::setPopupAnimationEnabled(bool enabled)
{
    d->isAnimated = enabled;
}

int NuvoPopupWidget::popupAnimationMoveDist() const
{
    return d->animationDistance;
}

void NuvoPopupWidget::setPopupAnimationMoveDist(int distance)
{
    d->animationDistance = qMax(0, distance);
}

int NuvoPopupWidget::popupAnimationDuration() const
{
    return d->animationDuration;
}

void NuvoPopupWidget::setPopupAnimationDuration(int duration)
{
    constexpr int least = 20;
    d->animationDuration = qMax(least, duration);
    // Setting a duration switches the animation on, so a caller who wants it off must call
    // setPopupAnimationEnabled(false) afterwards.
    d->isAnimated = true;
}
