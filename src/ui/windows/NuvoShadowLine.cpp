/*
 * Lays a thin tool window, which lets input through, along one edge of a host and has the style
 * paint a shadow in it. setVisible() and the two controllers only store what they want;
 * _updateVisibleState() combines this with canShowShadow() and is where the window is really shown
 * or hidden. The follower's changes lead there too, some of them through a queued show().
 */
#include "ui/windows/NuvoShadowLine.h"

#include "ui/draw/style/NuvoStyle.h"
#include "ui/draw/style/NuvoStyleOptionShadowLine.h"
#include "ui/windows/ShadowWindow.h"

#include <QPainter>

#include <array>

struct NuvoShadowLine::Private
{
    explicit Private(NuvoShadowLine* line)
        : follower(line, HostFollower::AboveHost,
                   [line](HostFollower::Change change) { line->follow(change); })
    {}

    HostFollower follower;
    Qt::AlignmentFlag alignment = Qt::AlignBottom;
    bool isInner = false;
    int thickness = 0;
    float colorMultiplier = 1;
    // The last request to setVisible(). The follower's hide() for a hidden host also clears it, so
    // the line needs a new show(), which onDelayedShowTimer() makes.
    bool isWanted = false;
    std::array<bool, 2> isAllowed = {true, true};
};

// The host comes before the parent here, unlike in NuvoShadowBorderToFramelessWindow. Both are
// widgets, so the compiler accepts them in either order.
NuvoShadowLine::NuvoShadowLine(QWidget* host, QWidget* parent, Qt::AlignmentFlag alignment, bool inner,
                               int thickness)
    : QWidget(parent, Qt::Tool)
    , d(std::make_unique<Private>(this))
{
    initShadowWindow(this);
    // Has to follow initShadowWindow(), which replaces all window flags.
    setWindowFlag(Qt::WindowTransparentForInput);
    setProperty("disableAccessible", true);
    d->follower.setHost(host);
    d->follower.setMouseRegion(QRegion());
    d->alignment = alignment;
    d->isInner = inner;
    d->thickness = qMax(0, thickness);
}

NuvoShadowLine::~NuvoShadowLine() = default;

QWidget* NuvoShadowLine::host() const
{
    return d->follower.host();
}

int NuvoShadowLine::borderThickness() const
{
    return d->thickness;
}

void NuvoShadowLine::setBorderThickness(int thickness)
{
    // The window keeps its size until the next resetGeometry(), for example through
    // updatePosition().
    d->thickness = qMax(0, thickness);
}

void NuvoShadowLine::setColorMultiplier(float multiplier)
{
    // Zero, negative values and NaN all give 1.
    d->colorMultiplier = multiplier > 0 ? multiplier : 1;
}

void NuvoShadowLine::setVisible(bool visible)
{
    d->isWanted = visible;
    _updateVisibleState();
}

void NuvoShadowLine::setVisibleState(ControlerVisibleState state, bool visible)
{
    // The state is used as an index into an array of two, so no other value may pass.
    if (state != FirstControler && state != SecondControler)
        return;
    d->isAllowed[state] = visible;
    _updateVisibleState();
}

void NuvoShadowLine::_updateVisibleState()
{
    const bool visible =
        d->isWanted && d->isAllowed[FirstControler] && d->isAllowed[SecondControler] && canShowShadow(false);
    // Placed before it is shown, so that it does not appear at its old position. A visible line
    // also follows the host's moves this way.
    if (visible)
        resetGeometry();
    if (visible == isVisible())
        return;
    // Calls the base class, because this class's setVisible() would overwrite isWanted and come
    // back here.
    if (!visible || d->follower.prepareToShow(false))
        QWidget::setVisible(visible);
}

void NuvoShadowLine::updatePosition()
{
    if (isVisible())
        resetGeometry();
}

void NuvoShadowLine::resetGeometry()
{
    if (!this->host() || !this->host()->isVisible())
        return;
    const QRect host = d->follower.hostGeometry();
    const int thickness = d->thickness;
    QRect line = host;
    switch (d->alignment) {
    case Qt::AlignLeft:
        line.setWidth(thickness);
        line.translate(d->isInner ? 0 : -thickness, 0);
        break;
    case Qt::AlignRight:
        // QRect::right() is the last pixel inside. For a host at x = 100 with a width of 200 it is
        // 299, so a line of 4 starts at 300 outside or at 296 inside. setLeft() also changes the
        // width, which is therefore set afterwards.
        line.setLeft(host.right() + 1 - (d->isInner ? thickness : 0));
        line.setWidth(thickness);
        break;
    case Qt::AlignTop:
        line.setHeight(thickness);
        line.translate(0, d->isInner ? 0 : -thickness);
        break;
    default:
        line.setTop(host.bottom() + 1 - (d->isInner ? thickness : 0));
        line.setHeight(thickness);
    }
    setGeometry(line);
}

void NuvoShadowLine::follow(int change)
{
    switch (change) {
    case HostFollower::Shown:
        onDelayedShowTimer();
        break;
    case HostFollower::Activated:
        // Comes back as Shown from the event loop; several requests before that are merged into
        // one.
        d->follower.followSoon();
        break;
    case HostFollower::Deactivated:
        update();
        break;
    default:
        _updateVisibleState();
        break;
    }
}

void NuvoShadowLine::onDelayedShowTimer()
{
    // The host may have been hidden or deactivated since the call was queued.
    if (host() && host()->isVisible() && host()->isActiveWindow())
        show();
}

void NuvoShadowLine::initStyleOption(NuvoStyleOptionShadowLine& option) const
{
    option.initFrom(this);
    option.shadowWidth = d->thickness;
    option.opacity = double(d->colorMultiplier);
    option.side = d->alignment;
    option.drawInnerLine = d->isInner;
    option.valid = true;
}

void NuvoShadowLine::paintEvent(QPaintEvent*)
{
    NuvoStyleOptionShadowLine option;
    initStyleOption(option);
    QPainter painter(this);
    // Uses the widget's current style, whereas the border window creates a NuvoStyle of its own.
    style()->drawPrimitive(NuvoStyle::PE_KShadowLine, &option, &painter, this);
}

#include "moc_NuvoShadowLine.cpp"
