/*
 * Implements a shadow window that follows a host and, if allowed, resizes it. The HostFollower
 * reports moves, new shapes and activation to follow(), while an event filter on the host deals
 * with painting, the first show, window states and a new native window. Showing is deferred:
 * reset() asks the follower, which later leads to onDelayedShow() and resetGeometry(). While the
 * size changes, the pieces in the host's corners are hidden, and a timer brings them back.
 */
#include "ui/windows/NuvoShadowBorder.h"

#include "platform/desktop/WindowPlacement.h"
#include "ui/windows/NuvoShadowBorderPrivate.h"

#include <QCloseEvent>
#include <QPainter>
#include <QWindow>

namespace {

// In milliseconds, counted from the last resize.
constexpr int DefaultReExposeDelay = 800;
constexpr char HotKeyPopup[] = "hotKeyPopup";

// Returns the native window's ID. That of QWidget may be outdated, because Qt creates a tool tip's window
// again when it is shown.
quintptr handleOf(const QWidget& widget)
{
    const QWindow* window = widget.window()->windowHandle();
    // 0 if the native window doesn't exist yet.
    return window ? window->winId() : 0;
}

} // namespace

NuvoShadowBorder::Private::Private(NuvoShadowBorder* shadow)
    : follower(shadow, HostFollower::AboveHost,
               [shadow](HostFollower::Change change) { shadow->follow(change); })
{
    // A shadow that is forced to hide has no edge by which to resize the host.
    follower.setHostResizable([this] { return resizesHost() && !forceHide; });
}

NuvoShadowBorder::NuvoShadowBorder(QWidget* host, QWidget* parent, bool needResize, int thickness,
                                   const char* windowClassName)
    : QWidget(parent, Qt::Tool)
    , d(std::make_unique<Private>(this))
{
    d->needResize = needResize;
    d->option.shadowWidth = qMax(thickness, 0);
    d->option.drawShadow = true;
    d->option.layered = true;
    d->option.borderInset = true;
    d->option.grabHostCorners = true;

    initShadowWindow(this);
    setWindowRole(windowClassName ? windowClassName : "shadow");
    attachHost(host);

    d->reExposeTimer.setSingleShot(true);
    d->reExposeTimer.setInterval(DefaultReExposeDelay);
    connect(&d->reExposeTimer, &QTimer::timeout, this, &NuvoShadowBorder::onReExposeIntrusion);
}

NuvoShadowBorder::~NuvoShadowBorder()
{
    // The host may outlive the shadow, so the event filter and the mask must not stay behind on
    // it.
    attachHost(nullptr);
}

void NuvoShadowBorder::attachHost(QWidget* host)
{
    QWidget* const former = d->host();
    // Without this check, attaching the same host again would hide the shadow and clear the host's
    // mask.
    if (host == former)
        return;
    if (former) {
        former->removeEventFilter(this);
        disconnectWinHostAttributeSignals();
        // Restores the corners that were cut off for the shadow.
        if (!d->hostMask.isEmpty())
            former->clearMask();
        hide();
    }
    d->hostMask = QRegion();
    d->follower.setHost(host);
    if (host) {
        host->installEventFilter(this);
        connectWinHostAttributeSignals();
    }
}

QWidget* NuvoShadowBorder::host() const
{
    return d->host();
}

QWidget* NuvoShadowBorder::dominantParent() const
{
    QWidget* parent = parentWidget();
    // Skips shadows nested in one another: for a shadow inside a shadow inside a window, the
    // result is the window. It is null if the outermost shadow has no parent.
    while (qobject_cast<NuvoShadowBorder*>(parent))
        parent = parent->parentWidget();
    return parent;
}

void NuvoShadowBorder::follow(int change)
{
    switch (change) {
    case HostFollower::Moved:
        resetGeometry(false);
        break;
    case HostFollower::Reshaped:
        resetGeometry(true);
        break;
    case HostFollower::Shown:
        onDelayedShow();
        break;
    case HostFollower::Activated:
    case HostFollower::Deactivated:
        // Activation can change the order of the windows, so the shadow is put below its host
        // again.
        retainZOrder();
        update();
        break;
    }
}

bool NuvoShadowBorder::eventFilter(QObject* watched, QEvent* event)
{
    QWidget* const host = d->host();
    if (watched != host)
        return QWidget::eventFilter(watched, event);
    switch (event->type()) {
    case QEvent::Paint:
        if (d->dropShadow && d->dropShadow->grabHostCorners && isVisible() &&
            !host->testAttribute(Qt::WA_TranslucentBackground)) {
            // Runs before the host's own paintEvent(). The painter has to end in this block, as Qt
            // allows only one active painter per widget.
            QPainter painter(host);
            d->dropShadow->paintHostCorners(&painter, host->rect());
        }
        break;
    case QEvent::Show:
        // Until the shadow itself has been shown once, each Show event of the host tries again.
        if (!d->shownOnce)
            processOnHostFirstShown();
        break;
    case QEvent::WindowStateChange:
        followHostState(static_cast<QWindowStateChangeEvent*>(event)->oldState());
        break;
    case QEvent::WinIdChange:
        // A new native window comes with another QWindow, whose opacity signal has to be
        // connected.
        connectWinHostAttributeSignals();
        break;
    default:
        break;
    }
    return QWidget::eventFilter(watched, event);
}

void NuvoShadowBorder::followHostState(Qt::WindowStates oldState)
{
    if (d->needCheckWinState && d->shownOnce) {
        // The states that have just ended. From minimised and maximised (1 | 2) to maximised (2),
        // this leaves 1: only minimising has ended.
        const Qt::WindowStates left = oldState & ~d->host()->windowState();
        if (left & Qt::WindowMinimized)
            retainZOrder();
        else if (left & Qt::WindowMaximized)
            notifyRestoredWinState();
    }
    // The announcement holds for a single state change, whether it was used or not.
    d->exitingMaximized = false;
}

void NuvoShadowBorder::connectWinHostAttributeSignals()
{
    if (!d->host() || !d->host()->isWindow() || !d->host()->windowHandle())
        return;
    // Keeps a repeated call from connecting the slot twice.
    disconnectWinHostAttributeSignals();
    d->hostTransparent = qFuzzyIsNull(d->host()->windowOpacity());
    d->opacityConnection = connect(d->host()->windowHandle(), &QWindow::opacityChanged, this,
                                   &NuvoShadowBorder::onHostOpacityChanged);
}

void NuvoShadowBorder::disconnectWinHostAttributeSignals()
{
    disconnect(d->opacityConnection);
}

void NuvoShadowBorder::onHostOpacityChanged(qreal)
{
    const bool wasTransparent = d->hostTransparent;
    d->hostTransparent = d->host() && qFuzzyIsNull(d->host()->windowOpacity());
    // Only a step to or from full transparency counts: 1.0 to 0.5 needs no repaint here, 0.5 to 0
    // does.
    if (wasTransparent != d->hostTransparent)
        update();
}

void NuvoShadowBorder::reset()
{
    delayHandleShowEvent();
}

void NuvoShadowBorder::delayHandleShowEvent()
{
    d->follower.followSoon();
}

bool NuvoShadowBorder::hasDelayedShowingFlag() const
{
    return d->follower.isFollowingSoon();
}

void NuvoShadowBorder::clearDelayedShowingFlag()
{
    d->follower.ignoreShowing();
}

void NuvoShadowBorder::processOnHostFirstShown()
{
    delayHandleShowEvent();
}

void NuvoShadowBorder::onDelayedShow()
{
    resetGeometry(true);
}

void NuvoShadowBorder::setVisible(bool visible)
{
    // Hiding always goes through. To show the shadow, the force-hide flag must be clear and the
    // follower must agree.
    if (!visible || (!d->forceHide && d->follower.prepareToShow(d->resizesHost())))
        QWidget::setVisible(visible);
}

void NuvoShadowBorder::showEvent(QShowEvent* event)
{
    resetMouseRegion();
    // The flag is set before the call, so onFirstShown() runs only once.
    if (!std::exchange(d->shownOnce, true))
        onFirstShown();
    QWidget::showEvent(event);
}

void NuvoShadowBorder::onFirstShown() {}

void NuvoShadowBorder::closeEvent(QCloseEvent* event)
{
    // By default only the shadow closes. If a derived class returns true, the request goes to the
    // host, and the shadow agrees if the host does or if there is none.
    if (!ingoreShadowClose())
        return QWidget::closeEvent(event);
    // A program only ends, and a desktop only logs out, if each window that they close agrees.
    event->setAccepted(!d->host() || d->host()->close());
}

bool NuvoShadowBorder::ingoreShadowClose() const
{
    return false;
}

bool NuvoShadowBorder::needRetainZOrderToParent() const
{
    // The property only has to exist; its value doesn't matter here.
    return parentWidget() && (d->retainToParent || parentWidget()->property(HotKeyPopup).isValid());
}

// Keeps the shadow directly below its host. Managed windows don't need this: the window manager does it.
void NuvoShadowBorder::retainZOrder()
{
    // A visible window has a native one, so windowHandle() can be dereferenced below.
    if (!isVisible() || !d->host() || !isUnmanaged(this))
        return;
    if (!needRetainZOrderToParent()) {
        platform::stackBelow(*windowHandle(), handleOf(*d->host()));
        return;
    }
    // The order from top to bottom is popup, parent, shadow. The parent moves first, because the
    // shadow is then placed relative to it.
    const auto popup = parentWidget()->property(HotKeyPopup).toULongLong();
    if (popup && parentWidget()->window()->windowHandle())
        platform::stackBelow(*parentWidget()->window()->windowHandle(), quintptr(popup));
    if (d->retainToParent)
        platform::stackBelow(*windowHandle(), handleOf(*parentWidget()));
}

void NuvoShadowBorder::notifyAppActivation()
{
    resetGeometry(false);
    retainZOrder();
    update();
}

void NuvoShadowBorder::notifyExitingMaximized()
{
    // Has to be set before the host is restored: followHostState() reads it during the state
    // change and then clears it.
    d->exitingMaximized = true;
}

void NuvoShadowBorder::notifyRestoredWinState()
{
    if (d->needCheckWinState && d->shownOnce && d->exitingMaximized)
        retainZOrder();
}

void NuvoShadowBorder::resizeEvent(QResizeEvent* event)
{
    // The pieces in the corners reappear when the user stops resizing.
    if (d->option.cornerExtent > 0 && d->shownOnce && d->reExposeTimer.interval() > 0) {
        // Each resize starts the wait again: at the default interval, resizes at 0, 300 and 600 ms
        // let the timer fire at 1400 ms.
        d->reExposeTimer.start();
        // The exchange makes the signal go out once for a series of resizes, not for each of them.
        if (std::exchange(d->option.intrusionDisplayed, false))
            Q_EMIT intrusionExposeChanged(false);
    }
    QWidget::resizeEvent(event);
}

void NuvoShadowBorder::onReExposeIntrusion()
{
    if (d->option.cornerExtent < 1 || d->option.intrusionDisplayed)
        return;
    // Set before the layout and the repaint, so that they already work with it. The signal comes
    // last, when the pieces have been painted.
    d->option.intrusionDisplayed = true;
    resetGeometry(true);
    repaint();
    Q_EMIT intrusionExposeChanged(true);
}

bool NuvoShadowBorder::event(QEvent* event)
{
    if (d->resizesHost()) {
        const int thickness = d->option.shadowWidth;
        // The part inside the shadow's edges, shifted against the offset: 820x620 with a thickness
        // of 10 and an offset of (0, 2) gives 800x600 at (10, 8).
        const QRect inner =
            rect().adjusted(thickness, thickness, -thickness, -thickness).translated(-d->option.shadowOffset);
        d->resizing.handleEvent(*event, this, d->host(), inner, d->option.radius);
    }
    return QWidget::event(event);
}

#include "moc_NuvoShadowBorder.cpp"
