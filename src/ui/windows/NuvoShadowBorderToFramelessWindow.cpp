#include "ui/windows/NuvoShadowBorderToFramelessWindow.h"

#include "platform/desktop/Compositing.h"
#include "platform/desktop/WindowPlacement.h"
#include "ui/draw/DesignPixels.h"
#include "ui/draw/KDrawHelperPath.h"
#include "ui/draw/KDrawHelperShadow.h"
#include "ui/draw/style/NuvoStyle.h"
#include "ui/draw/style/NuvoStyleOptionShadowBorder.h"
#include "ui/windows/ShadowWindow.h"
#include "ui/windows/WindowResizing.h"
#include "ui/windows/WindowShape.h"

#include <QEasingCurve>
#include <QPainter>
#include <QPointer>
#include <QTimer>

using namespace KDrawHelper;

namespace {

// The host has its final look by then.
constexpr int CornerDelay = 1000;

QRect inset(const QRect& rect, int length)
{
    return rect.adjusted(length, length, -length, -length);
}

} // namespace

struct NuvoShadowBorderToFramelessWindow::Private
{
    bool paintsHostCorners() const { return hostPaintMethod && hostCornersReady && radius > 0; }

    QPointer<QWidget> host;
    int radius = 0;
    int shadowWidth = 0;
    bool resizeable = false;
    bool drawPrimitive = true;
    QColor primitiveColor;
    HostPaintMethod hostPaintMethod;
    bool paintHost = true;
    bool hostCornersReady = false;
    QPainterPath hostCornerPath;
    QTimer showTimer;
    QTimer cornerTimer;
    WindowResizing resizing;
    std::unique_ptr<NuvoStyle> style;
    NuvoStyleOptionShadowBorder option;
};

NuvoShadowBorderToFramelessWindow::NuvoShadowBorderToFramelessWindow(QWidget* parent, QWidget* host,
                                                                     bool resizeable, int radius,
                                                                     int shadowWidth)
    : QWidget(parent, Qt::Tool)
    , d(std::make_unique<Private>())
{
    initShadowWindow(this);
    d->host = host;
    d->resizeable = resizeable;
    d->radius = d->option.radius = qMax(radius, 0);
    d->shadowWidth = d->option.shadowWidth = qMax(shadowWidth, 0);
    d->option.drawShadow = true;

    d->showTimer.setSingleShot(true);
    d->cornerTimer.setSingleShot(true);
    d->cornerTimer.setInterval(CornerDelay);
    connect(&d->showTimer, &QTimer::timeout, this, &NuvoShadowBorderToFramelessWindow::onDelayInitGeometry);
    connect(&d->cornerTimer, &QTimer::timeout, this,
            &NuvoShadowBorderToFramelessWindow::onDelayDrawHostCorner);
    connect(platform::Compositing::watcher(), &platform::Compositing::changed, this,
            [this] { resetGeometry(); });
    if (host)
        host->installEventFilter(this);
    if (host && host->isVisible())
        d->showTimer.start();
}

NuvoShadowBorderToFramelessWindow::~NuvoShadowBorderToFramelessWindow() = default;

int NuvoShadowBorderToFramelessWindow::radius() const
{
    return d->radius;
}

int NuvoShadowBorderToFramelessWindow::shadowWidth() const
{
    return d->shadowWidth;
}

int NuvoShadowBorderToFramelessWindow::getHostCornerAdditionDrawRadius() const
{
    return qMax(2 * d->radius, scaled(5));
}

void NuvoShadowBorderToFramelessWindow::setResizeable(bool resizeable)
{
    d->resizeable = resizeable;
    resetShape();
}

void NuvoShadowBorderToFramelessWindow::setDrawPrimitive(bool byStyle, const QColor& color)
{
    d->drawPrimitive = byStyle;
    d->primitiveColor = color;
    update();
}

void NuvoShadowBorderToFramelessWindow::registerHostPaintMethod(HostPaintMethod method, bool paintHost)
{
    d->hostPaintMethod = std::move(method);
    d->paintHost = paintHost;
    resetHostMask();
}

bool NuvoShadowBorderToFramelessWindow::eventFilter(QObject* watched, QEvent* event)
{
    if (watched != d->host)
        return QWidget::eventFilter(watched, event);
    switch (event->type()) {
    case QEvent::Paint:
        return handleHostPaintEvent();
    case QEvent::Move:
    case QEvent::WindowStateChange:
        resetGeometry();
        break;
    case QEvent::Resize:
        resetGeometry();
        resetHostMask();
        break;
    case QEvent::Show:
        // The window system has to know the host first.
        d->showTimer.start();
        break;
    case QEvent::Hide:
        hide();
        break;
    case QEvent::WindowActivate:
    case QEvent::WindowDeactivate:
        update();
        break;
    default:
        break;
    }
    return QWidget::eventFilter(watched, event);
}

bool NuvoShadowBorderToFramelessWindow::handleHostPaintEvent()
{
    if (!d->hostPaintMethod || !d->paintHost)
        return false;
    QPainter painter(d->host);
    d->hostPaintMethod(painter, d->host->rect(), d->radius, false);
    return true;
}

void NuvoShadowBorderToFramelessWindow::onDelayInitGeometry()
{
    resetGeometry();
    d->cornerTimer.start();
}

void NuvoShadowBorderToFramelessWindow::onDelayDrawHostCorner()
{
    d->hostCornersReady = true;
    resetHostMask();
    update();
}

void NuvoShadowBorderToFramelessWindow::setVisible(bool visible)
{
    if (visible && !canShowShadow(d->resizeable))
        return;
    if (visible && d->host)
        prepareToShow(this, d->host);
    QWidget::setVisible(visible);
}

void NuvoShadowBorderToFramelessWindow::showEvent(QShowEvent* event)
{
    if (d->host)
        joinHost(this, d->host);
    resetShape();
    QWidget::showEvent(event);
}

bool NuvoShadowBorderToFramelessWindow::isNeedHide() const
{
    return d->host->windowState() & (Qt::WindowMinimized | Qt::WindowMaximized | Qt::WindowFullScreen);
}

void NuvoShadowBorderToFramelessWindow::resetGeometry()
{
    if (!d->host)
        return;
    if (isNeedHide() || !canShowShadow(d->resizeable)) {
        hide();
    } else if (d->host->isVisible()) {
        setGeometry(inset(d->host->geometry(), -d->shadowWidth));
        if (isHidden())
            show();
        else
            resetShape();
    }
}

QRect NuvoShadowBorderToFramelessWindow::hostArea() const
{
    return inset(rect(), d->shadowWidth);
}

// Where this window paints the corners, the host has to make room for them.
void NuvoShadowBorderToFramelessWindow::resetHostMask()
{
    if (!d->host)
        return;
    const int radius = d->paintsHostCorners() ? int(1.5 * d->radius) : d->radius;
    d->host->setMask(roundedRegion(d->host->rect(), radius));
    refreshHostCornerPath();
    resetShape();
}

// The host keeps its place free also when it lies below its shadow.
void NuvoShadowBorderToFramelessWindow::resetShape()
{
    const QRegion host = d->host ? d->host->mask().translated(hostArea().topLeft()) : QRegion();
    setMask(shadowRegion(rect(), hostArea()) - host);
    if (windowHandle())
        platform::setMouseRegion(*windowHandle(), d->resizeable ? rect() : QRect());
}

// A band along the round corners, inside them.
void NuvoShadowBorderToFramelessWindow::refreshHostCornerPath()
{
    d->hostCornerPath = QPainterPath();
    if (!d->paintsHostCorners())
        return;
    const int radius = d->radius;
    const int band = scaled(4);
    const int reach = radius + qMax(band, int(Scaling::dpiScaled(1) + 0.5 * radius));
    const QRect host = hostArea();
    QPainterPath straight;
    straight.setFillRule(Qt::WindingFill);
    straight.addRect(host.adjusted(reach, 0, -reach, 0));
    straight.addRect(host.adjusted(0, reach, 0, -reach));
    d->hostCornerPath = getBoundPath(host, radius, AllCorners) -
                        getBoundPath(inset(host, band), qMax(reach - band, 0), AllCorners) - straight;
}

void NuvoShadowBorderToFramelessWindow::initStyleOption(NuvoStyleOptionShadowBorder& option) const
{
    option.initFrom(this);
    option.borderRect = hostArea();
}

void NuvoShadowBorderToFramelessWindow::paintEvent(QPaintEvent*)
{
    QPainter painter(this);
    if (isPlainFrame())
        drawPlainFrame(&painter, rect());
    else if (d->drawPrimitive)
        drawByStyle(&painter);
    else
        drawCustom(painter);
    if (d->hostCornerPath.isEmpty())
        return;
    painter.setRenderHint(QPainter::Antialiasing);
    painter.setClipPath(d->hostCornerPath);
    d->hostPaintMethod(painter, hostArea(), d->radius, true);
}

// Whatever style the program has.
void NuvoShadowBorderToFramelessWindow::drawByStyle(QPainter* painter)
{
    if (!d->style)
        d->style = std::make_unique<NuvoStyle>();
    initStyleOption(d->option);
    d->style->drawPrimitive(NuvoStyle::PE_KShadowBorder, &d->option, painter, this);
}

void NuvoShadowBorderToFramelessWindow::drawCustom(QPainter& painter) const
{
    KDrawShadowArgs shadow;
    shadow.rect = rect();
    shadow.color = d->primitiveColor;
    shadow.curve = QEasingCurve::OutQuart;
    shadow.radius = 0;
    shadow.spreadRadius = 0;
    shadow.blurRadius = d->shadowWidth + d->radius;
    drawShadowBorder(&painter, shadow);
}

bool NuvoShadowBorderToFramelessWindow::event(QEvent* event)
{
    if (d->resizeable)
        d->resizing.handleEvent(*event, this, d->host, hostArea());
    return QWidget::event(event);
}

#include "moc_NuvoShadowBorderToFramelessWindow.cpp"
