/*
 * Surrounds a host widget with a separate tool window that draws its shadow, and rounds the host
 * itself with a mask. The follower reports the host's changes to follow(), which leads to
 * resetGeometry() and, for a new shape, to resetHostMask(). Both go on to resetShape(), which
 * derives this window's mask from the host's. Masks and the corner path are computed from rect(),
 * so the geometry has to be set first. A registered paint method takes over the corners only after
 * a delay, when the timer sets hostCornersReady.
 */
#include "ui/windows/NuvoShadowBorderToFramelessWindow.h"

#include "ui/draw/DesignPixels.h"
#include "ui/draw/KDrawHelperPath.h"
#include "ui/draw/KDrawHelperShadow.h"
#include "ui/draw/kuiopt.h"
#include "ui/draw/style/NuvoStyle.h"
#include "ui/draw/style/NuvoStyleOptionShadowBorder.h"
#include "ui/windows/ShadowWindow.h"
#include "ui/windows/WindowResizing.h"
#include "ui/windows/WindowShape.h"

#include <QEasingCurve>
#include <QPainter>
#include <QTimer>

using namespace KDrawHelper;

namespace {

// The time after which the host has its final look, in milliseconds.
constexpr int CornerDelay = 1000;

} // namespace

struct NuvoShadowBorderToFramelessWindow::Private
{
    // The callback uses the owner's `d`, which is still unset while this constructor runs. The
    // follower may store the callback here but must not call it yet.
    explicit Private(NuvoShadowBorderToFramelessWindow* shadow)
        : follower(shadow, HostFollower::AboveHost,
                   [shadow](HostFollower::Change change) { shadow->follow(change); })
    {
        // The follower asks anew at mouse events, so a later setResizeable() takes effect without
        // telling it.
        follower.setHostResizable([this] { return resizeable; });
    }

    QWidget* host() const { return follower.host(); }
    bool paintsHostCorners() const { return hostPaintMethod && hostCornersReady && radius > 0; }

    HostFollower follower;
    int radius = 0;
    int shadowWidth = 0;
    bool resizeable = false;
    bool drawPrimitive = true;
    QColor primitiveColor;
    HostPaintMethod hostPaintMethod;
    bool paintHost = true;
    // Set by the first timeout and never cleared, so a host that is hidden and shown again does
    // not wait a second time.
    bool hostCornersReady = false;
    QPainterPath hostCornerPath;
    QTimer cornerTimer;
    WindowResizing resizing;
    std::unique_ptr<NuvoStyle> style;
    // Kept between paintings, because its radius, shadowWidth and drawShadow are set just once, in
    // the constructor.
    NuvoStyleOptionShadowBorder option;
};

NuvoShadowBorderToFramelessWindow::NuvoShadowBorderToFramelessWindow(QWidget* parent, QWidget* host,
                                                                     bool resizeable, int radius,
                                                                     int shadowWidth)
    : QWidget(parent, Qt::Tool)
    , d(std::make_unique<Private>(this))
{
    initShadowWindow(this);
    d->resizeable = resizeable;
    d->radius = d->option.radius = qMax(radius, 0);
    d->shadowWidth = d->option.shadowWidth = qMax(shadowWidth, 0);
    d->option.drawShadow = true;

    d->cornerTimer.setSingleShot(true);
    d->cornerTimer.setInterval(CornerDelay);
    connect(&d->cornerTimer, &QTimer::timeout, this,
            &NuvoShadowBorderToFramelessWindow::onDelayDrawHostCorner);
    d->follower.setHost(host);
    // This is in addition to the follower's own filter. Qt calls the filter installed last first,
    // so this window sees the host's events before the follower does.
    if (host)
        host->installEventFilter(this);
    // A host that is already visible sends no Show event that would start the following.
    if (host && host->isVisible())
        d->follower.followSoon();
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
    // A radius of 8 gives 16. The second value is the lower limit for small radii and for 0.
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

void NuvoShadowBorderToFramelessWindow::follow(int change)
{
    switch (change) {
    case HostFollower::Moved:
        resetGeometry();
        break;
    case HostFollower::Reshaped:
        // The geometry comes first, because the corner path is computed from this window's new
        // size.
        resetGeometry();
        resetHostMask();
        break;
    case HostFollower::Shown:
        onDelayInitGeometry();
        break;
    default:
        // Activation and deactivation change neither place nor shape, so a repaint is enough.
        update();
        break;
    }
}

bool NuvoShadowBorderToFramelessWindow::eventFilter(QObject* watched, QEvent* event)
{
    if (watched == d->host() && event->type() == QEvent::Paint)
        return handleHostPaintEvent();
    return QWidget::eventFilter(watched, event);
}

bool NuvoShadowBorderToFramelessWindow::handleHostPaintEvent()
{
    if (!d->hostPaintMethod || !d->paintHost)
        return false;
    // Qt passes the paint event to filters while the host is ready to be painted, so a painter can
    // be opened on it here. Returning true then keeps the event from the host's own paintEvent().
    QPainter painter(d->host());
    d->hostPaintMethod(painter, d->host()->rect(), d->radius, false);
    return true;
}

void NuvoShadowBorderToFramelessWindow::onDelayInitGeometry()
{
    resetGeometry();
    // Starting a running timer begins the delay anew, so several shows in quick succession lead to
    // one timeout.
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
    // show() and hide() end here too, including the follower's calls. Hiding always goes through,
    // while showing is dropped if prepareToShow() refuses.
    if (!visible || d->follower.prepareToShow(d->resizeable))
        QWidget::setVisible(visible);
}

void NuvoShadowBorderToFramelessWindow::resetGeometry()
{
    const int width = d->shadowWidth;
    // False means that the shadow was hidden or that the host is not visible. The mask then stays
    // as it was.
    if (d->follower.surroundHost(QMargins(width, width, width, width), d->resizeable))
        resetShape();
}

QRect NuvoShadowBorderToFramelessWindow::hostArea() const
{
    // Takes off the margins that resetGeometry() added. With a width of 20, a host of 400 x 300
    // lies at 20, 20 in a window of 440 x 340.
    return kuiopt::shrunk(rect(), d->shadowWidth);
}

// Cuts the host's corners. They are cut more if this window paints them.
void NuvoShadowBorderToFramelessWindow::resetHostMask()
{
    if (!d->host())
        return;
    // The fraction is dropped: a radius of 5 becomes 7, not 7.5.
    const int radius = d->paintsHostCorners() ? int(1.5 * d->radius) : d->radius;
    // The desktop would be visible in the corners of the screen.
    if (d->host()->window()->windowState() & (Qt::WindowMaximized | Qt::WindowFullScreen))
        d->host()->clearMask();
    else
        d->host()->setMask(roundedRegion(d->host()->rect(), radius));
    refreshHostCornerPath();
    resetShape();
}

// Leaves a hole for the host, in front of which the shadow may be.
void NuvoShadowBorderToFramelessWindow::resetShape()
{
    // The host's mask is in the host's coordinates and is moved to its place in this window. A
    // cleared mask is an empty region and so leaves no hole.
    const QRegion host = d->host() ? d->host()->mask().translated(hostArea().topLeft()) : QRegion();
    setMask(shadowRegion(rect(), hostArea()) - host);
    d->follower.setMouseRegion(d->resizeable ? rect() : QRect());
}

// Updates the path in which the host's corners are painted: a band along the inner side of the outline.
void NuvoShadowBorderToFramelessWindow::refreshHostCornerPath()
{
    d->hostCornerPath = QPainterPath();
    if (!d->paintsHostCorners())
        return;
    const int radius = d->radius;
    const int band = scaled(4);
    // If scaled(4) is 4 and dpiScaled(1) is 1, a radius of 8 gives 8 + max(4, 5) = 13. The band's
    // inner outline then has a radius of 13 - 4 = 9. The host's mask is cut with a radius of 12,
    // which stays within these 13 pixels.
    const int reach = radius + qMax(band, int(Scaling::dpiScaled(1) + 0.5 * radius));
    const QRect host = hostArea();
    QPainterPath straight;
    // The two rectangles form a cross that leaves only a square of `reach` pixels in each corner.
    // With the default fill rule, their overlap would count as outside.
    straight.setFillRule(Qt::WindingFill);
    straight.addRect(host.adjusted(reach, 0, -reach, 0));
    straight.addRect(host.adjusted(0, reach, 0, -reach));
    d->hostCornerPath = getBoundPath(host, radius, AllCorners) -
                        getBoundPath(kuiopt::shrunk(host, band), qMax(reach - band, 0), AllCorners) -
                        straight;
}

void NuvoShadowBorderToFramelessWindow::initStyleOption(NuvoStyleOptionShadowBorder& option) const
{
    option.initFrom(this);
    option.borderRect = hostArea();
}

void NuvoShadowBorderToFramelessWindow::paintEvent(QPaintEvent*)
{
    QPainter painter(this);
    // Without compositing, the mask leaves only a strip of scaled(3) around the host, so filling
    // the whole rectangle shows a thin frame.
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
    // The path is filled only while a paint method is set, so the method is not checked again
    // here.
    d->hostPaintMethod(painter, hostArea(), d->radius, true);
}

// Draws the shadow with the toolkit's style, even if the program has another one.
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
    // With a width of 20 and a radius of 8, this is 28: the distance from this window's edge to
    // where the host's rounding ends.
    shadow.blurRadius = d->shadowWidth + d->radius;
    drawShadowBorder(&painter, shadow);
}

bool NuvoShadowBorderToFramelessWindow::event(QEvent* event)
{
    // The result is not used: QWidget handles the event as well, whether or not it has to do with
    // resizing.
    if (d->resizeable)
        d->resizing.handleEvent(*event, this, d->host(), hostArea());
    return QWidget::event(event);
}

#include "moc_NuvoShadowBorderToFramelessWindow.cpp"
