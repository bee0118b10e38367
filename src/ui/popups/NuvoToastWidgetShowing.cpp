#include "ui/controls/NuvoCloseButton.h"
#include "ui/popups/NuvoToastWidgetPrivate.h"

#include <QGuiApplication>
#include <QHoverEvent>
#include <QScreen>

#include <climits>

// Position.

void NuvoToastWidget::show(QWidget* anchor, Qt::Alignment alignment)
{
    d->alignment = alignment;
    showAtAnchor(anchor || !d->isAnchorPreset ? anchor : this->anchor());
}

void NuvoToastWidget::presetShowAnchor(QWidget* anchor, Qt::Alignment alignment)
{
    d->isAnchorPreset = true;
    d->alignment = alignment;
    setAnchor(anchor);
}

void NuvoToastWidget::prepareContentAnchor()
{
    ensureContentWidget();
    moveWithAnchor();
    assignShowUpAnimation();
}

void NuvoToastWidget::moveWithAnchor()
{
    const QWidget* const reference = placementReference();
    if (!reference)
        return;
    if (!isVisible()) {
        updateMainLayoutContentsMargins();
        tryAdjustSelfSize();
    }
    const auto aligned = [this](Qt::Alignment near, Qt::Alignment far, int room, int extent) {
        if (d->alignment & near)
            return 0;
        return d->alignment & far ? room - 1 : (room - extent) / 2;
    };
    QPoint place(aligned(Qt::AlignLeft, Qt::AlignRight, reference->width(), width()),
                 aligned(Qt::AlignTop, Qt::AlignBottom, reference->height(), height()));
    place = reference->mapToGlobal(place);
    if (!isWindow()) {
        move(parentWidget()->mapFromGlobal(place) + anchorOffset());
        return;
    }
    place += anchorOffset();
    const QScreen* const screen = reference->screen();
    // A long message can be wider than the window, which may be at the edge of the desktop.
    const QRect message = contentRectHint().translated(place);
    const QRect desktop = screen ? screen->virtualGeometry() : message;
    if (message.left() < desktop.left() || message.right() > desktop.right()) {
        const QRect free = screen->availableGeometry();
        place.rx() += qMax(free.left() - message.left(), qMin(0, free.right() - message.right()));
    }
    // The toast must not cover the desktop's panels.
    const QRect there(place, size());
    const QPoint center = place + QPoint(width() / 2, height() / 2);
    if (screen && screen->virtualGeometry().contains(there) && !screen->availableGeometry().contains(center))
        return;
    move(place);
}

bool NuvoToastWidget::eventFilter(QObject* watched, QEvent* event)
{
    const bool isRelated = watched == relatedWindowWidget(this);
    const bool isAnchor = watched == anchor();
    if (isVisible() && (isRelated || isAnchor)) {
        switch (event->type()) {
        case QEvent::Move:
        case QEvent::Resize:
        case QEvent::Show:
            if (d->followsAnchor)
                moveWithAnchor();
            break;
        case QEvent::ScreenChangeInternal:
            if (isRelated)
                moveWithAnchor();
            break;
        case QEvent::Hide:
        case QEvent::HideToParent:
            if (isAnchor && d->closesWithAnchor)
                close();
            break;
        default:
            break;
        }
    }
    return NuvoWidgetContainerWindow::eventFilter(watched, event);
}

bool NuvoToastWidget::needAutoCloseOnAnchorHide() const
{
    return d->closesWithAnchor;
}

void NuvoToastWidget::setAutoVisible(bool closeOnAnchorHide)
{
    d->closesWithAnchor = closeOnAnchorHide;
}

bool NuvoToastWidget::isFlowAnchorWidget() const
{
    return d->followsAnchor;
}

void NuvoToastWidget::setFlowAnchorWidget(bool follow)
{
    d->followsAnchor = follow;
}

// Durations.

bool NuvoToastWidget::isAutoHide() const
{
    return d->hidesItself;
}

void NuvoToastWidget::setAutoHide(bool hide)
{
    d->hidesItself = hide;
}

int NuvoToastWidget::showUpDuration() const
{
    constexpr int quick = 360, slow = 1000;
    if (d->hasOwnDurations)
        return d->showUpDuration;
    return d->fadeType == FadeType_CubicMove ? quick : slow;
}

int NuvoToastWidget::showOffDuration() const
{
    return d->hasOwnDurations ? d->showOffDuration : showUpDuration();
}

void NuvoToastWidget::setShowUpDuration(int duration)
{
    d->hasOwnDurations = true;
    d->showUpDuration = qMax(0, duration);
}

void NuvoToastWidget::setShowOffDuration(int duration)
{
    d->hasOwnDurations = true;
    d->showOffDuration = qMax(0, duration);
}

int NuvoToastWidget::showStayDuration(bool withCloseBtn) const
{
    return withCloseBtn ? d->stayDurationWithCloseButton : d->stayDuration;
}

void NuvoToastWidget::setShowStayDuration(int duration)
{
    d->stayDuration = qMax(0, duration);
}

int NuvoToastWidget::showStayDurationWithCloseBtn() const
{
    return d->stayDurationWithCloseButton;
}

void NuvoToastWidget::setShowStayDurationWithCloseBtn(int duration)
{
    d->stayDurationWithCloseButton = qMax(0, duration);
}

NuvoToastWidget::FadeType NuvoToastWidget::fadeType() const
{
    return d->fadeType;
}

void NuvoToastWidget::setFadeType(FadeType type)
{
    d->fadeType = type;
}

QPoint NuvoToastWidget::fadeMoveOffset() const
{
    return d->fadeMoveOffset;
}

void NuvoToastWidget::setFadeMoveOffset(const QPoint& offset)
{
    d->fadeMoveOffset = offset;
}

int NuvoToastWidget::stayDuration() const
{
    return showStayDuration(closeButton() && !closeButton()->isHidden());
}

// Appearing and fading out.

bool NuvoToastWidget::isOpacityInnerManaging() const
{
    return d->opacityManaging || d->opacityAnimation.state() == QAbstractAnimation::Running;
}

void NuvoToastWidget::fade(double opacity, int duration)
{
    runTo(d->opacityAnimation, this, opacityProperty().toLatin1(), opacity, duration,
          d->fadeType == FadeType_CubicMove ? QEasingCurve::OutCubic : QEasingCurve::Linear);
}

void NuvoToastWidget::slide(const QPoint& end, int duration)
{
    runTo(d->moveAnimation, this, "pos", end, duration, QEasingCurve::OutCubic);
}

void NuvoToastWidget::assignShowUpAnimation()
{
    d->stayTimer.stop();
    d->closeTimer.stop();
    d->opacityAnimation.stop();
    d->moveAnimation.stop();
    const int duration = showUpDuration();
    {
        const kuiutil::FlagTrigger managing(&d->opacityManaging);
        setWindowOpacity(duration > 0 ? 0 : 1);
        if (duration > 0) {
            fade(1, duration);
            if (d->fadeType == FadeType_CubicMove) {
                const QPoint end = pos();
                move(end - d->fadeMoveOffset);
                slide(end, duration);
            }
        }
    }
    if (d->hidesItself)
        d->stayTimer.start(int(qMin<qint64>(qint64(duration) + stayDuration(), INT_MAX)));
}

void NuvoToastWidget::onDelayHide()
{
    d->stayTimer.stop();
    const int duration = showOffDuration();
    if (duration < 1) {
        close();
        return;
    }
    fade(0, duration);
    if (d->fadeType == FadeType_CubicMove)
        slide(pos() - d->fadeMoveOffset, duration);
    d->closeTimer.start(duration);
}

void NuvoToastWidget::onDelayClose()
{
    d->closeTimer.stop();
    close();
}

bool NuvoToastWidget::isHoverStayModeEnabled() const
{
    return d->staysUnderMouse;
}

void NuvoToastWidget::setHoverStayModeEnabled(bool enabled)
{
    d->staysUnderMouse = enabled;
    setMouseTracking(enabled);
    setAttribute(Qt::WA_Hover, enabled);
}

// Handles hover events, which also report the mouse over child widgets.
bool NuvoToastWidget::event(QEvent* event)
{
    const bool isLeaving = event->type() == QEvent::HoverLeave;
    if ((event->type() == QEvent::HoverMove || isLeaving) && d->staysUnderMouse && isVisible()) {
        if (!isLeaving && contentRectHint().contains(static_cast<QHoverEvent*>(event)->pos()))
            d->stayTimer.stop();
        else
            restartStay();
    }
    return NuvoWidgetContainerWindow::event(event);
}

void NuvoToastWidget::restartStay()
{
    if (d->hidesItself && !d->stayTimer.isActive() && !d->closeTimer.isActive())
        d->stayTimer.start(stayDuration());
}
