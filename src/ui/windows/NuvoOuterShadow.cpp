/*
 * Draws a box shadow in a tool window that a HostFollower keeps around the host. Construction only
 * schedules the first showing; onDelayInit() then creates a default shadow unless setShadow() has
 * supplied one. Each geometry update surrounds the host by the shadow's margins and then cuts the
 * window's mask, with a hole for the host.
 */
#include "ui/windows/NuvoOuterShadow.h"

#include "ui/draw/DesignPixels.h"
#include "ui/windows/NuvoBoxShadow.h"
#include "ui/windows/ShadowWindow.h"
#include "ui/windows/WindowResizing.h"

#include <QPainter>

namespace {

// How far from the host the mouse resizes it.
constexpr int GripWidth = 8;

} // namespace

struct NuvoOuterShadow::Private
{
    explicit Private(NuvoOuterShadow* shadow)
        : follower(shadow, HostFollower::AboveHost, [shadow](HostFollower::Change change) {
            if (change == HostFollower::Shown)
                shadow->onDelayInit();
            else
                shadow->resetGeometry();
        })
    {
        // Evaluated when the follower asks, so later calls of setResizeEnabled() count.
        follower.setHostResizable([this] { return isResizeEnabled; });
    }

    HostFollower follower;
    QPointer<NuvoBoxShadow> shadow;
    bool isResizeEnabled = false;
    WindowResizing resizing;
};

NuvoOuterShadow::NuvoOuterShadow(QWidget* parent, QWidget* host)
    : KFrameWidget(parent, Qt::Tool)
    , d(std::make_unique<Private>(this))
{
    initShadowWindow(this);
    d->follower.setHost(host);
    // Deferred, which gives the caller time to set its own shadow.
    d->follower.followSoon();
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
    // A former shadow that has been given another parent isn't deleted here.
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
    return d->follower.host() && d->follower.host()->isMaximized();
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
    // Hiding always goes through; showing needs the follower's consent.
    if (!visible || d->follower.prepareToShow(d->isResizeEnabled))
        KFrameWidget::setVisible(visible);
}

void NuvoOuterShadow::resetGeometry()
{
    if (!d->shadow || !d->follower.surroundHost(d->shadow->shadowMargins(), d->isResizeEnabled))
        return;
    // The mask is computed from the window's size, so it has to follow the change of geometry.
    resetShape();
    update();
}

QRect NuvoOuterShadow::hostArea() const
{
    return d->shadow ? d->shadow->caculateClientRect(rect()) : rect();
}

QRegion NuvoOuterShadow::getClientRegion(const QRect& host) const
{
    // A host with round corners has a mask.
    const QRegion shape = d->follower.host() ? d->follower.host()->mask() : QRegion();
    // The mask is in the host's coordinates and has to be moved to the host's place in this
    // window: with the host at (30, 27), its point (0, 0) lands there.
    return shape.isEmpty() ? QRegion(host) : shape.translated(host.topLeft());
}

// Leaves a hole for the host, in front of which the shadow may be.
void NuvoOuterShadow::resetShape()
{
    const QRect host = hostArea();
    setMask(shadowRegion(rect(), host) - getClientRegion(host));
    // A host of 800x600 at (30, 27) gives 816x616 at (22, 19).
    const QRect grip = host.adjusted(-GripWidth, -GripWidth, GripWidth, GripWidth);
    d->follower.setMouseRegion(d->isResizeEnabled ? grip : QRect());
}

void NuvoOuterShadow::paintEvent(QPaintEvent*)
{
    QPainter painter(this);
    if (isPlainFrame())
        drawPlainFrame(&painter, rect());
    else if (d->shadow)
        d->shadow->draw(&painter, rect());
}

bool NuvoOuterShadow::event(QEvent* event)
{
    // The base class still gets the event afterwards.
    if (d->isResizeEnabled)
        d->resizing.handleEvent(*event, this, d->follower.host(), hostArea());
    return KFrameWidget::event(event);
}

#include "moc_NuvoOuterShadow.cpp"
