#include "ui/windows/NuvoShadowBorder.h"

#include "platform/Compositing.h"
#include "platform/WindowPlacement.h"
#include "ui/windows/NuvoShadowBorderPrivate.h"

#include <QCloseEvent>
#include <QMouseEvent>
#include <QPainter>
#include <QWindow>

namespace {

constexpr int defaultReExposeDelay = 800;
constexpr char hotKeyPopup[] = "hotKeyPopup";

// Without one, its translucent parts would be black.
bool canShowShadows()
{
    return platform::canPlaceWindows() && platform::Compositing::isActive();
}

// The window manager leaves menus and the like alone, and their shadows have to stay with them.
bool isUnmanaged(const QWidget& window)
{
    const Qt::WindowType type = window.windowType();
    return type == Qt::Popup || type == Qt::ToolTip || window.windowFlags() & Qt::BypassWindowManagerHint;
}

} // namespace

NuvoShadowBorder::NuvoShadowBorder(QWidget* host, QWidget* parent, bool needResize, int thickness,
                                   const char* windowClassName)
    : QWidget(parent, Qt::Tool | Qt::FramelessWindowHint | Qt::WindowDoesNotAcceptFocus)
    , d(std::make_unique<Private>())
{
    d->needResize = needResize;
    d->option.shadowWidth = qMax(thickness, 0);
    d->option.drawShadow = true;
    d->option.layered = true;
    d->option.borderInset = true;
    d->option.grabHostCorners = true;

    // Marks it for those who count widgets.
    setProperty("BorderWidget", true);
    setWindowRole(windowClassName ? windowClassName : "shadow");
    setAttribute(Qt::WA_DontCreateNativeAncestors);
    setAttribute(Qt::WA_NativeWindow);
    setAttribute(Qt::WA_TranslucentBackground);
    setAttribute(Qt::WA_ShowWithoutActivating);
    setMouseTracking(true);
    setFocusPolicy(Qt::NoFocus);
    attachHost(host);

    d->reExposeTimer.setSingleShot(true);
    d->reExposeTimer.setInterval(defaultReExposeDelay);
    connect(&d->reExposeTimer, &QTimer::timeout, this, &NuvoShadowBorder::onReExposeIntrusion);
    connect(platform::Compositing::watcher(), &platform::Compositing::changed, this,
            [this] { resetGeometry(true, true); });
}

NuvoShadowBorder::~NuvoShadowBorder()
{
    attachHost(nullptr);
}

void NuvoShadowBorder::attachHost(QWidget* host)
{
    if (d->host) {
        d->host->removeEventFilter(this);
        disconnectWinHostAttributeSignals();
    }
    d->host = host;
    if (host) {
        host->installEventFilter(this);
        connectWinHostAttributeSignals();
    }
}

QWidget* NuvoShadowBorder::host() const
{
    return d->host;
}

QWidget* NuvoShadowBorder::dominantParent() const
{
    QWidget* parent = parentWidget();
    while (qobject_cast<NuvoShadowBorder*>(parent))
        parent = parent->parentWidget();
    return parent;
}

bool NuvoShadowBorder::eventFilter(QObject* watched, QEvent* event)
{
    if (watched != d->host)
        return QWidget::eventFilter(watched, event);
    switch (event->type()) {
    case QEvent::Paint:
        if (d->dropShadow && d->dropShadow->grabHostCorners && isVisible() &&
            !d->host->testAttribute(Qt::WA_TranslucentBackground)) {
            QPainter painter(d->host);
            d->dropShadow->paintHostCorners(&painter, d->host->rect());
        }
        break;
    case QEvent::Move:
        resetGeometry(true, false);
        break;
    case QEvent::Resize:
    case QEvent::ScreenChangeInternal:
        resetGeometry(true, true);
        break;
    case QEvent::Show:
        if (d->shownOnce) {
            resetGeometry(false, true);
        } else {
            delayHandleShowEvent();
            processOnHostFirstShown();
        }
        break;
    case QEvent::Hide:
        hide();
        break;
    case QEvent::WindowActivate:
    case QEvent::WindowDeactivate:
        retainZOrder();
        update();
        break;
    case QEvent::WindowStateChange:
        resetGeometry(true, true);
        followHostState(static_cast<QWindowStateChangeEvent*>(event)->oldState());
        break;
    case QEvent::WinIdChange:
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
        const Qt::WindowStates left = oldState & ~d->host->windowState();
        if (left & Qt::WindowMinimized)
            retainZOrder();
        else if (left & Qt::WindowMaximized)
            notifyRestoredWinState();
    }
    d->exitingMaximized = false;
}

void NuvoShadowBorder::connectWinHostAttributeSignals()
{
    if (!d->host || !d->host->isWindow() || !d->host->windowHandle())
        return;
    disconnectWinHostAttributeSignals();
    d->hostTransparent = qFuzzyIsNull(d->host->windowOpacity());
    d->opacityConnection = connect(d->host->windowHandle(), &QWindow::opacityChanged, this,
                                   &NuvoShadowBorder::onHostOpacityChanged);
}

void NuvoShadowBorder::disconnectWinHostAttributeSignals()
{
    disconnect(d->opacityConnection);
}

void NuvoShadowBorder::onHostOpacityChanged(qreal)
{
    const bool wasTransparent = d->hostTransparent;
    d->hostTransparent = d->host && qFuzzyIsNull(d->host->windowOpacity());
    if (wasTransparent != d->hostTransparent)
        update();
}

void NuvoShadowBorder::reset()
{
    delayHandleShowEvent();
}

void NuvoShadowBorder::delayHandleShowEvent()
{
    if (!std::exchange(d->delayedShow, true))
        QMetaObject::invokeMethod(this, &NuvoShadowBorder::onDelayedShow, Qt::QueuedConnection);
}

bool NuvoShadowBorder::hasDelayedShowingFlag() const
{
    return d->delayedShow;
}

void NuvoShadowBorder::clearDelayedShowingFlag()
{
    d->delayedShow = true;
}

void NuvoShadowBorder::processOnHostFirstShown()
{
    delayHandleShowEvent();
}

void NuvoShadowBorder::onDelayedShow()
{
    if (std::exchange(d->delayedShow, false))
        resetGeometry(true, true);
}

void NuvoShadowBorder::setVisible(bool visible)
{
    if (!visible) {
        QWidget::setVisible(false);
        return;
    }
    if (d->forceHide || !canShowShadows())
        return;
    if (d->host && isHidden()) {
        const bool unmanaged = isUnmanaged(*d->host->window());
        if (unmanaged != isUnmanaged(*this))
            setWindowFlag(Qt::BypassWindowManagerHint, unmanaged);
        // It shares the host's desktop and is minimised with it.
        winId();
        windowHandle()->setTransientParent(d->host->window()->windowHandle());
    }
    QWidget::setVisible(true);
}

void NuvoShadowBorder::showEvent(QShowEvent* event)
{
    if (!std::exchange(d->shownOnce, true))
        onFirstShown();
    QWidget::showEvent(event);
}

void NuvoShadowBorder::onFirstShown() {}

void NuvoShadowBorder::closeEvent(QCloseEvent* event)
{
    if (ingoreShadowClose())
        event->ignore();
    else
        QWidget::closeEvent(event);
}

bool NuvoShadowBorder::ingoreShadowClose() const
{
    return false;
}

bool NuvoShadowBorder::needRetainZOrderToParent() const
{
    return parentWidget() && (d->retainToParent || parentWidget()->property(hotKeyPopup).isValid());
}

void NuvoShadowBorder::retainZOrder()
{
    if (!isVisible() || !d->host)
        return;
    const QWidget* parent = parentWidget();
    if (!needRetainZOrderToParent()) {
        platform::stackBelow(*windowHandle(), d->host->effectiveWinId());
        return;
    }
    const auto popup = parent->property(hotKeyPopup).toULongLong();
    if (popup && parent->window()->windowHandle())
        platform::stackBelow(*parent->window()->windowHandle(), quintptr(popup));
    if (d->retainToParent)
        platform::stackBelow(*windowHandle(), parent->effectiveWinId());
}

void NuvoShadowBorder::notifyAppActivation()
{
    resetGeometry(true, false);
    retainZOrder();
    update();
}

void NuvoShadowBorder::notifyExitingMaximized()
{
    d->exitingMaximized = true;
}

void NuvoShadowBorder::notifyRestoredWinState()
{
    if (d->needCheckWinState && d->shownOnce && d->exitingMaximized)
        retainZOrder();
}

void NuvoShadowBorder::resizeEvent(QResizeEvent* event)
{
    // The pieces in the corners come back when the resizing has paused.
    if (d->option.cornerExtent > 0 && d->shownOnce && d->reExposeTimer.interval() > 0) {
        d->reExposeTimer.start();
        if (std::exchange(d->option.intrusionDisplayed, false))
            Q_EMIT intrusionExposeChanged(false);
    }
    QWidget::resizeEvent(event);
}

void NuvoShadowBorder::onReExposeIntrusion()
{
    if (d->option.cornerExtent < 1 || d->option.intrusionDisplayed)
        return;
    d->option.intrusionDisplayed = true;
    resetGeometry(true, true);
    repaint();
    Q_EMIT intrusionExposeChanged(true);
}

void NuvoShadowBorder::mouseMoveEvent(QMouseEvent* event)
{
    if (d->needResize) {
        d->resizing.moveTo(event->globalPos());
        if (!(event->buttons() & Qt::LeftButton))
            hover(event->pos());
    }
    QWidget::mouseMoveEvent(event);
}

void NuvoShadowBorder::hover(const QPoint& position)
{
    const int thickness = d->option.shadowWidth;
    QRect inner = rect().adjusted(thickness, thickness, -thickness, -thickness);
    if (!d->dropShadow)
        inner.translate(-d->option.shadowOffset);
    d->hoveredEdges = edgesAt(position, rect(), inner, d->option.radius);
    setCursor(cursorOfEdges(d->hoveredEdges));
}

void NuvoShadowBorder::mousePressEvent(QMouseEvent* event)
{
    if (d->needResize && event->button() == Qt::LeftButton && d->host) {
        hover(event->pos());
        d->resizing.start(d->host, d->hoveredEdges, event->globalPos());
    }
    QWidget::mousePressEvent(event);
}

void NuvoShadowBorder::mouseReleaseEvent(QMouseEvent* event)
{
    if (event->button() == Qt::LeftButton)
        d->resizing.end();
    QWidget::mouseReleaseEvent(event);
}

void NuvoShadowBorder::mouseDoubleClickEvent(QMouseEvent* event)
{
    if (d->needResize && d->host && d->hoveredEdges == Qt::TopEdge)
        stretchToTop(d->host);
    QWidget::mouseDoubleClickEvent(event);
}

void NuvoShadowBorder::leaveEvent(QEvent* event)
{
    setCursor(Qt::ArrowCursor);
    QWidget::leaveEvent(event);
}

#include "moc_NuvoShadowBorder.cpp"
