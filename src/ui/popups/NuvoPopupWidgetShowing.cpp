/*
 * Shows a popup at its anchor, keeps it there while windows move, and hides it again. popup()
 * chooses the anchor, installs event filters and calls onDelayShow() at once or through a timer;
 * hidePopup() removes the filters. While the popup is open, event() handles its own input and
 * eventFilter() follows the anchor, the anchor's parent and the related window. A slide in
 * progress can't be redirected, so changes during it set reanchorsAfterMove, which onMoveAnimEnd()
 * evaluates. The time of the last hiding is shared with popup() so that one click doesn't close
 * and reopen the popup.
 */
#include "ui/popups/NuvoPopupWidgetPrivate.h"

#include "platform/desktop/Compositing.h"
#include "platform/desktop/WindowPlacement.h"

#include <QApplication>
#include <QMouseEvent>
#include <QWindow>

void NuvoPopupWidget::Private::watchAnchor()
{
    QWidget* const anchor = q->NuvoPopupWidget::anchor();
    if (!anchor)
        return;
    anchor->installEventFilter(q);
    QWidget* const parent = anchor->parentWidget();
    // The related window is left out because its events are handled separately, and
    // unwatchAnchor() must not remove its filter.
    if (parent && !q->isTypeEqualWithRelatedWindow(parent)) {
        parent->installEventFilter(q);
        watchedParent = parent;
    }
}

void NuvoPopupWidget::Private::unwatchAnchor()
{
    // Reads the current anchor, so call this before setAnchor() replaces it. Otherwise the old
    // anchor would keep its filter and go on moving the popup.
    for (QWidget* const watched : {q->anchor(), watchedParent.data()}) {
        if (watched && watched != q->immutableRelatedWindow())
            watched->removeEventFilter(q);
    }
    watchedParent = nullptr;
}

void NuvoPopupWidget::presetPopupAnchor(QWidget* anchor, AnchorAlign align, bool innerAnchoring)
{
    // The false keeps the other overload from changing the alignment, which is set afterwards.
    presetPopupAnchor(anchor, false, innerAnchoring);
    d->align = align;
}

void NuvoPopupWidget::presetPopupAnchor(QWidget* anchor, bool centerAlign, bool innerAnchoring)
{
    d->unwatchAnchor();
    // Makes a later popup() without an anchor keep this one.
    d->isAnchorPreset = true;
    d->isInnerAnchored = innerAnchoring;
    if (centerAlign)
        d->align = A_CenterAlign;
    setAnchor(anchor);
}

void NuvoPopupWidget::popup(QWidget* anchor, bool centerAlign, bool innerAnchoring, bool delayed)
{
    // The anchor also gets the click that has just closed the popup.
    if (!d->isPopupEnabled ||
        (d->sinceHiding.isValid() && !d->sinceHiding.hasExpired(QApplication::doubleClickInterval() / 2)))
        return;
    // A new call replaces a pending one, so the delay starts again from zero.
    d->showTimer.stop();
    d->unwatchAnchor();
    turnTo(d->presetDirection);
    // A null anchor keeps the preset anchor and its options, but clears the anchor if none has
    // been preset. If centerAlign is false, the earlier alignment stays.
    if (anchor || !d->isAnchorPreset) {
        setAnchor(anchor);
        d->isInnerAnchored = innerAnchoring;
        if (centerAlign)
            d->align = A_CenterAlign;
    }
    d->watchAnchor();
    d->isShowingAtAnchor = this->anchor();
    constexpr int delay = 800;
    if (delayed)
        d->showTimer.start(delay);
    else
        onDelayShow();
}

void NuvoPopupWidget::onDelayShow()
{
    // The anchor may have gone during the delay, and the popup would then have no place. A popup
    // that was called without an anchor is still shown.
    if (d->isShowingAtAnchor && !anchor())
        return;
    {
        // Lets isReadyShowWithAnchor() tell a showing by popup() from a plain show(). The flag
        // must cover show(), as the events of showing are handled within that call.
        const kuiutil::FlagTrigger called(&d->popupCalled);
        ensureInit();
        prepareContentAnchor();
        // If programs can't place windows, the desktop puts the popup beside its parent window.
        if (isWindow() && anchor() && !platform::canPlaceWindows()) {
            // windowHandle() is null until the native window exists, and the transient parent must
            // be set before the window is shown.
            createWinId();
            windowHandle()->setTransientParent(anchor()->window()->windowHandle());
        }
        show();
    }
    reJudgeContentWidget();
}

void NuvoPopupWidget::hidePopup()
{
    // A plain hide() leaves the filters installed until the next popup() or hidePopup(). Until
    // then eventFilter() handles only the hiding of the anchor.
    d->unwatchAnchor();
    // Only close() honours Qt::WA_DeleteOnClose. It defers the deletion, so callers can still emit
    // signals after hidePopup().
    if (testAttribute(Qt::WA_DeleteOnClose))
        close();
    else
        hide();
}

// An explicit call replaces a delayed one.
void NuvoPopupWidget::setVisible(bool visible)
{
    d->showTimer.stop();
    NuvoWidgetContainerWindow::setVisible(visible);
}

void NuvoPopupWidget::showEvent(QShowEvent* event)
{
    updateContent();
    NuvoWidgetContainerWindow::showEvent(event);
}

void NuvoPopupWidget::hideEvent(QHideEvent* event)
{
    // A timer left running would hide the popup soon after its next showing.
    d->hideTimer.stop();
    d->sinceHiding.start();
    d->isEscapePressed = false; // another window gets the release
    NuvoWidgetContainerWindow::hideEvent(event);
}

void NuvoPopupWidget::invalidateHiddenTimeDetection()
{
    // Lets popup() work right after a hiding. Otherwise, with a double-click interval of 400 ms,
    // it would ignore calls for 200 ms.
    d->sinceHiding.invalidate();
}

bool NuvoPopupWidget::isHideForBorderPress() const
{
    return d->isBorderPressed;
}

bool NuvoPopupWidget::isReadyShowWithAnchor() const
{
    return d->popupCalled && anchor();
}

void NuvoPopupWidget::onDelayHide()
{
    hidePopup();
}

void NuvoPopupWidget::delayHideForHoverOnly()
{
    // A running timer isn't restarted, so continued movement outside doesn't postpone the hiding.
    // With the initial delay, the popup hides 200 ms after the mouse has left, unless it returns.
    if (!d->hideTimer.isActive())
        d->hideTimer.start(d->hoverHideDelay);
}

// Events of the popup.

QRect NuvoPopupWidget::ownAnchorRect() const
{
    // An empty rectangle contains no point, so without an anchor only the popup's content counts
    // in isAround().
    return anchor() ? getAnchorGlobalRect() : QRect();
}

bool NuvoPopupWidget::isAround(const QPoint& globalPosition) const
{
    return contentRectHint().contains(mapFromGlobal(globalPosition)) ||
           ownAnchorRect().contains(globalPosition);
}

bool NuvoPopupWidget::event(QEvent* event)
{
    const bool isPopup = windowType() == Qt::Popup;
    switch (event->type()) {
    case QEvent::MouseButtonPress:
    case QEvent::MouseButtonDblClick:
        if (isPopup) {
            onMousePress(static_cast<QMouseEvent*>(event));
            // Returning here keeps the press from QWidget, which would close the popup by its own
            // rules.
            return true;
        }
        break;
    case QEvent::MouseMove:
        if (d->isHoverOnly && isVisible()) {
            if (isAround(static_cast<QMouseEvent*>(event)->globalPos()))
                d->hideTimer.stop();
            else
                delayHideForHoverOnly();
        }
        break;
    case QEvent::FocusOut:
        if (isPopup && isVisible())
            hidePopup();
        break;
    case QEvent::Enter:
        if (isVisible())
            Q_EMIT entered();
        break;
    case QEvent::Leave:
        // There is no mouse move outside of the popup.
        if (d->isHoverOnly && isVisible())
            delayHideForHoverOnly();
        if (isVisible())
            Q_EMIT leaved();
        break;
    case QEvent::KeyboardLayoutChange:
        update();
        break;
    case QEvent::LayoutRequest:
        // Without a content widget, each adaptation would request the next one.
        if (isVisible() && contentWidget())
            fitChangedContent();
        break;
    // A widget in the popup may accept the press, but not the ShortcutOverride event before it.
    case QEvent::ShortcutOverride: {
        const QWidget* const top = QApplication::activePopupWidget(); // such as a list of suggestions
        // While a list is open above the popup, top is that list, so the flag is false and neither
        // the press nor the release of Escape hides the popup. The next Escape finds no other
        // popup on top and sets the flag.
        d->isEscapePressed =
            static_cast<QKeyEvent*>(event)->key() == Qt::Key_Escape && (!top || top == window());
        break;
    }
    case QEvent::KeyPress:
        // Qt would close the popup although the key has just closed a list in it.
        if (static_cast<QKeyEvent*>(event)->key() == Qt::Key_Escape && !d->isEscapePressed) {
            event->accept();
            return true;
        }
        break;
    // An Escape release clears the flag even if the popup doesn't respond to the key, so a press
    // counts for one release at most.
    case QEvent::KeyRelease:
        if (static_cast<QKeyEvent*>(event)->key() == Qt::Key_Escape &&
            std::exchange(d->isEscapePressed, false) && d->respondsToEscape && isVisible())
            hidePopup();
        break;
    default:
        break;
    }
    return NuvoWidgetContainerWindow::event(event);
}

// Adapts an open popup to its content, whose data may arrive late. If the program has set the size, the popup
// keeps it. If the program or the user has moved the popup, it stays there.
void NuvoPopupWidget::fitChangedContent()
{
    if (size() != d->fittedSize)
        return;
    onUpdateLayout();
    const bool isSliding = d->moveAnimation.state() == QAbstractAnimation::Running;
    // A new text has already changed the size.
    const QRect& place = d->anchoredPlace;
    // During a slide the position differs from the final place anyway, so it isn't taken as a move
    // by the user.
    if (size() == place.size() || !anchor() || (pos() != place.topLeft() && !isSliding))
        return;
    // The running slide would still end at the old place, so the popup is anchored again
    // afterwards. The |= keeps an earlier request.
    d->reanchorsAfterMove |= isSliding;
    doReAnchor(true, true);
}

// Handles a press, which a window of type Qt::Popup gets wherever the mouse is.
void NuvoPopupWidget::onMousePress(QMouseEvent* event)
{
    event->accept();
    const bool isOnAnchor = ownAnchorRect().contains(event->globalPos());
    const bool isInside = rect().contains(event->pos());
    // Closes the popups above this one, topmost first.
    while (QWidget* const above = QApplication::activePopupWidget()) {
        if (above == this)
            break;
        above->close();
        // A widget can refuse close(). Without hide() it would stay on top and the loop would
        // never end.
        if (QApplication::activePopupWidget() == above)
            above->hide();
    }
    // Closing the others may have hidden this popup too.
    if (!isVisible())
        return;
    if (!isAround(event->globalPos())) {
        // A press on the shadow is inside rect() but outside the content, so the flag is true. It
        // holds only during hidePopup(), where handlers can query isHideForBorderPress().
        d->isBorderPressed = isInside;
        hidePopup();
        d->isBorderPressed = false;
    } else if (d->hidesOnAnchorClick && isOnAnchor) {
        hidePopup();
        Q_EMIT hiddenForAnchorClick();
    }
}

// Events of the anchor and its window.

bool NuvoPopupWidget::eventFilter(QObject* watched, QEvent* event)
{
    const QWidget* const related = relatedWindowWidget(this);
    // Comes before the visibility check because a delayed popup isn't visible yet, but its timer
    // must stop when the anchor hides.
    if (watched == anchor() && event->type() == QEvent::Hide) {
        d->showTimer.stop();
        if (isVisible() && isWindow())
            hidePopup();
    }
    if (!isVisible())
        return NuvoWidgetContainerWindow::eventFilter(watched, event);

    if (watched == related)
        onRelatedWindowEvent(*event);
    else if (event->type() == QEvent::Move || event->type() == QEvent::Resize ||
             event->type() == QEvent::Show)
        doReAnchor(false, false);
    return NuvoWidgetContainerWindow::eventFilter(watched, event);
}

void NuvoPopupWidget::onRelatedWindowEvent(const QEvent& event)
{
    const bool isPopup = windowType() == Qt::Popup;
    switch (event.type()) {
    case QEvent::Move: {
        const auto& move = static_cast<const QMoveEvent&>(event);
        const bool hasMoved = move.pos() != move.oldPos();
        d->reanchorsAfterMove |= d->moveAnimation.state() == QAbstractAnimation::Running;
        doReAnchor(hasMoved, !hasMoved);
        break;
    }
    case QEvent::Resize:
        d->reanchorsAfterMove |= d->moveAnimation.state() == QAbstractAnimation::Running;
        doReAnchor(false, false);
        break;
    case QEvent::Show:
        doReAnchor(false, false);
        break;
    case QEvent::ScreenChangeInternal:
        reAnchorWithDelay();
        break;
    case QEvent::WindowStateChange:
        if (d->hasArrow)
            update();
        break;
    case QEvent::MouseButtonPress:
        if (isPopup)
            hidePopup();
        break;
    case QEvent::WindowDeactivate:
        // The related window is also deactivated when the popup itself becomes active, which must
        // not hide it.
        if (isPopup && !isActiveWindow())
            hidePopup();
        break;
    default:
        break;
    }
}

// Animation: the popup slides out of its anchor and fades in.

bool NuvoPopupWidget::isOpacityInnerManaging() const
{
    return d->opacityAnimating || d->opacityAnimation.state() == QAbstractAnimation::Running;
}

void NuvoPopupWidget::assignPopupAnimation()
{
    d->moveAnimation.stop();
    d->opacityAnimation.stop();
    if (d->direction == PD_Null || !d->isAnimated) {
        // qFuzzyCompare() is unsuitable for values near 0, so both sides are shifted by 1.
        if (!qFuzzyCompare(1 + windowOpacity(), 1 + requestedOpacity()))
            setWindowOpacity(requestedOpacity());
        return;
    }
    // The opacity drops to 0 before its animation runs. The flag makes isOpacityInnerManaging()
    // true in that interval too.
    const kuiutil::FlagTrigger animating(&d->opacityAnimating);
    if (!isWindow() || platform::Compositing::isActive()) {
        // The current position is the end of the slide, so the popup must already be in its final
        // place.
        const QPoint end = pos();
        const int distance = d->animationDistance > 0 ? d->animationDistance
                             : d->isHorizontal()      ? width()
                                                      : height();
        // The popup starts shifted back towards its anchor. With PD_ToBottom, a distance of 40 and
        // the end at (100, 200), it starts at (100, 160) and slides down.
        const int sign = d->direction == PD_ToRight || d->direction == PD_ToBottom ? -1 : 1;
        move(end + (d->isHorizontal() ? QPoint(sign * distance, 0) : QPoint(0, sign * distance)));
        runTo(d->moveAnimation, this, "pos", end, d->animationDuration, QEasingCurve::OutQuart);
    }
    setWindowOpacity(0);
    // Halfway through the time, the slide has covered 15/16 of its distance, but the opacity has
    // reached only 1/16 of its target.
    runTo(d->opacityAnimation, this, opacityProperty().toLatin1(), requestedOpacity(), d->animationDuration,
          QEasingCurve::InQuart);
}

void NuvoPopupWidget::onMoveAnimEnd()
{
    // Clears the request first, so several changes during a slide lead to a single new anchoring.
    if (std::exchange(d->reanchorsAfterMove, false))
        reAnchor();
    reJudgeContentWidget();
    update();
}
