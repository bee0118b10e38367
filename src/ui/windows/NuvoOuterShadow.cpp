#include "ui/windows/NuvoOuterShadow.h"

#include "platform/desktop/Compositing.h"
#include "platform/desktop/WindowPlacement.h"
#include "ui/draw/DesignPixels.h"
#include "ui/windows/NuvoBoxShadow.h"
#include "ui/windows/ShadowWindow.h"
#include "ui/windows/WindowResizing.h"

#include <QPainter>
#include <QTimer>

namespace {

// How far from the host the mouse still resizes it.
constexpr int GripWidth = 8;

} // namespace

struct NuvoOuterShadow::Private
{
    QPointer<QWidget> host;
    QPointer<NuvoBoxShadow> shadow;
    bool isResizeEnabled = false;
    QTimer showTimer;
    WindowResizing resizing;
};

NuvoOuterShadow::NuvoOuterShadow(QWidget* parent, QWidget* host)
    : KFrameWidget(parent, Qt::Tool)
    , d(std::make_unique<Private>())
{
    initShadowWindow(this);
    d->host = host;
    d->showTimer.setSingleShot(true);
    connect(&d->showTimer, &QTimer::timeout, this, &NuvoOuterShadow::onDelayInit);
    d->showTimer.start();
    if (const auto* const compositing = platform::Compositing::watcher())
        connect(compositing, &platform::Compositing::changed, this, &NuvoOuterShadow::resetGeometry);
    if (host) {
        host->installEventFilter(this);
        connect(host, &QObject::destroyed, this, &QWidget::hide);
    }
}

NuvoOuterShadow::~NuvoOuterShadow() = default;

void NuvoOuterShadow::onDelayInit()
{
    if (!d->shadow)
        setShadow(new NuvoBoxShadow(this, 0, scaled(3), scaled(27), QColor(0, 0, 0, 58), 0));
    resetGeometry();
}

void NuvoOuterShadow::setShadow(NuvoBoxShadow* shadow)
{
    if (!shadow || shadow == d->shadow)
        return;
    if (d->shadow && d->shadow->parent() == this)
        delete d->shadow;
    shadow->setParent(this);
    shadow->setProperty("themeClassName", KDrawHelper::getObjectThemeClassName(this));
    d->shadow = shadow;
    if (isVisible())
        resetGeometry();
}

bool NuvoOuterShadow::isMaximized() const
{
    return d->host && d->host->isMaximized();
}

bool NuvoOuterShadow::resizeEnabled() const
{
    return d->isResizeEnabled;
}

void NuvoOuterShadow::setResizeEnabled(bool enabled)
{
    d->isResizeEnabled = enabled;
    if (isVisible())
        resetShape();
}

void NuvoOuterShadow::setVisible(bool visible)
{
    if (visible && !canShowShadow(d->isResizeEnabled))
        return;
    if (visible && d->host)
        prepareToShow(this, d->host);
    KFrameWidget::setVisible(visible);
}

void NuvoOuterShadow::showEvent(QShowEvent* event)
{
    if (d->host)
        joinHost(this, d->host);
    resetShape();
    KFrameWidget::showEvent(event);
}

void NuvoOuterShadow::resetGeometry()
{
    if (!d->host || !d->shadow)
        return;
    const bool isFree =
        d->host->windowState() & (Qt::WindowMinimized | Qt::WindowMaximized | Qt::WindowFullScreen);
    if (isFree || !canShowShadow(d->isResizeEnabled)) {
        hide();
    } else if (d->host->isVisible()) {
        const QRect host(d->host->mapToGlobal(QPoint()), d->host->size());
        setGeometry(host.marginsAdded(d->shadow->shadowMargins()));
        if (isHidden())
            show();
        else
            resetShape();
        update();
    }
}

QRect NuvoOuterShadow::hostArea() const
{
    return d->shadow ? d->shadow->caculateClientRect(rect()) : rect();
}

QRegion NuvoOuterShadow::getClientRegion(const QRect& host) const
{
    return host;
}

// The host keeps its place free also when it lies below its shadow.
void NuvoOuterShadow::resetShape()
{
    const QRect host = hostArea();
    setMask(shadowRegion(rect(), host) - getClientRegion(host));
    resetMouseRegion();
}

void NuvoOuterShadow::resetMouseRegion()
{
    const QRect host = hostArea();
    const QRect grip = host.adjusted(-GripWidth, -GripWidth, GripWidth, GripWidth);
    if (windowHandle())
        platform::setMouseRegion(*windowHandle(), d->isResizeEnabled ? grip : QRect());
}

void NuvoOuterShadow::paintEvent(QPaintEvent*)
{
    // Some window managers notice only what changes once they know the window.
    resetMouseRegion();
    QPainter painter(this);
    if (isPlainFrame())
        drawPlainFrame(&painter, rect());
    else if (d->shadow)
        d->shadow->draw(&painter, rect());
}

bool NuvoOuterShadow::eventFilter(QObject* watched, QEvent* event)
{
    if (watched != d->host)
        return KFrameWidget::eventFilter(watched, event);
    switch (event->type()) {
    case QEvent::Move:
    case QEvent::Resize:
    case QEvent::WindowStateChange:
        resetGeometry();
        break;
    case QEvent::Show:
        // The window system has to know the host first.
        d->showTimer.start();
        break;
    case QEvent::Hide:
        hide();
        break;
    default:
        break;
    }
    return KFrameWidget::eventFilter(watched, event);
}

bool NuvoOuterShadow::event(QEvent* event)
{
    if (d->isResizeEnabled)
        d->resizing.handleEvent(*event, this, d->host, hostArea());
    return KFrameWidget::event(event);
}

#include "moc_NuvoOuterShadow.cpp"
