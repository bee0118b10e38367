/*
 * Paints a shadow into the margins of a window and works out how wide those margins are.
 * initFrame() attaches an event filter to the window; from then on, paint events run draw(), while
 * show, resize and state events recompute the window's mask. The getters ask the theme first and
 * fall back to the stored values, so the margins, the drawing and the mask read their lengths
 * through them and not from the private fields. A maximised or full-screen window gets neither
 * margins nor a mask.
 */
#include "ui/windows/NuvoBoxShadow.h"

#include "platform/desktop/Compositing.h"
#include "ui/draw/DesignPixels.h"
#include "ui/draw/KDrawHelperShadow.h"
#include "ui/windows/WindowShape.h"

#include <QEasingCurve>
#include <QEvent>
#include <QPainter>
#include <QPointer>

using namespace KDrawHelper;

struct NuvoBoxShadow::Private
{
    // Returns the theme's value in screen pixels, or else the shadow's own.
    static int resolved(const NuvoBoxShadow* shadow, const char* name, int own)
    {
        // The theme's value is scaled here, but the own one is returned as it is, so callers have
        // to pass lengths that are scaled already.
        const int hint = getHintFromTheme(getObjectThemeClassName(shadow), name, InvalidHint);
        return hint == InvalidHint ? own : scaled(hint);
    }

    bool isWindowFull() const
    {
        // This is false before initFrame() and after the window's deletion, so the usual margins
        // apply then.
        return window && window->windowState() & (Qt::WindowMaximized | Qt::WindowFullScreen);
    }

    QMargins onShadowedSides(int left, int top, int right, int bottom) const
    {
        // An offset that is larger than the extent would make a side negative; such a side gets no
        // margin.
        return QMargins(hasLeft ? qMax(0, left) : 0, hasTop ? qMax(0, top) : 0, hasRight ? qMax(0, right) : 0,
                        hasBottom ? qMax(0, bottom) : 0);
    }

    static QMargins usualMargins(const NuvoBoxShadow* shadow)
    {
        // The offset widens one side and narrows the opposite one. With offsets 0 and 8, blur 25
        // and spread 0, the margins are left 25, top 17, right 25 and bottom 33.
        const int extent = shadow->blur() + shadow->spread();
        const int x = shadow->offsetX();
        const int y = shadow->offsetY();
        return shadow->d->onShadowedSides(extent - x, extent - y, extent + x, extent + y);
    }

    int offsetX = 0;
    int offsetY = 0;
    int blur = 0;
    int spread = 0;
    int radius = scaled(4);
    QColor color;
    bool hasLeft = true, hasTop = true, hasRight = true, hasBottom = true;
    // Becomes null when the window is deleted.
    QPointer<QWidget> window;
};

NuvoBoxShadow::NuvoBoxShadow(QObject* parent, int offsetX, int offsetY, int blur, const QColor& color,
                             int spread)
    : QObject(parent)
    , d(std::make_unique<Private>())
{
    d->offsetX = offsetX;
    d->offsetY = offsetY;
    d->blur = blur;
    d->spread = spread;
    d->color = color;
}

NuvoBoxShadow::~NuvoBoxShadow() = default;

int NuvoBoxShadow::offsetX() const
{
    return Private::resolved(this, "offsetX", d->offsetX);
}

int NuvoBoxShadow::offsetY() const
{
    return Private::resolved(this, "offsetY", d->offsetY);
}

// Only stores the values; it neither repaints the window nor recomputes its mask.
void NuvoBoxShadow::setOffset(int x, int y)
{
    d->offsetX = x;
    d->offsetY = y;
}

int NuvoBoxShadow::blur() const
{
    return Private::resolved(this, "blur", d->blur);
}

void NuvoBoxShadow::setBlur(int blur)
{
    d->blur = blur;
}

int NuvoBoxShadow::spread() const
{
    return Private::resolved(this, "spread", d->spread);
}

void NuvoBoxShadow::setSpread(int spread)
{
    d->spread = spread;
}

int NuvoBoxShadow::radius() const
{
    return Private::resolved(this, "borderRadius", d->radius);
}

void NuvoBoxShadow::setRadius(int radius)
{
    d->radius = radius;
}

QColor NuvoBoxShadow::color() const
{
    return getColorFromTheme(getObjectThemeClassName(this), "shadow", d->color);
}

void NuvoBoxShadow::setColor(const QColor& color)
{
    d->color = color;
}

void NuvoBoxShadow::setShadowBorder(bool left, bool top, bool right, bool bottom)
{
    d->hasLeft = left;
    d->hasTop = top;
    d->hasRight = right;
    d->hasBottom = bottom;
}

QMargins NuvoBoxShadow::shadowMargins() const
{
    return d->isWindowFull() ? QMargins() : Private::usualMargins(this);
}

QMargins NuvoBoxShadow::blurMargins() const
{
    const int extent = d->isWindowFull() ? 0 : blur();
    return d->onShadowedSides(extent, extent, extent, extent);
}

QRect NuvoBoxShadow::caculateClientRect(const QRect& window) const
{
    return window.marginsRemoved(shadowMargins());
}

QSize NuvoBoxShadow::caculateSize(const QSize& frame) const
{
    // A maximised window will need its shadow when it is restored.
    return frame.grownBy(d->isWindowFull() ? Private::usualMargins(this) : shadowMargins());
}

void NuvoBoxShadow::draw(QPainter* painter, const QRect& window) const
{
    const QMargins margins = shadowMargins();
    if (!painter || margins.isNull())
        return;
    KDrawShadowArgs shadow;
    shadow.rect = window;
    shadow.color = color();
    shadow.radius = radius();
    shadow.blurRadius = blur();
    shadow.spreadRadius = spread();
    shadow.offsetX = 0; // included in the margins
    shadow.offsetY = 0;
    shadow.shadowMargins = margins;
    shadow.curve = QEasingCurve::OutCubic;
    shadow.renderHints = QPainter::Antialiasing;
    shadow.themeClass = getObjectThemeClassName(this);
    drawShadowBorder(painter, shadow);
}

void NuvoBoxShadow::initFrame(QWidget* window)
{
    if (!window || window == d->window)
        return;
    // Going from one living window to another moves just the event filter, because the connection
    // to the watcher still exists.
    if (d->window)
        d->window->removeEventFilter(this);
    else
        connect(platform::Compositing::watcher(), &platform::Compositing::changed, this,
                &NuvoBoxShadow::resetWindowShape);
    d->window = window;
    // Without this, the margins would be opaque behind the shadow.
    window->setAttribute(Qt::WA_TranslucentBackground);
    window->installEventFilter(this);
    resetWindowShape();
}

void NuvoBoxShadow::resetWindowShape()
{
    if (!d->window || !d->window->isWindow())
        return;
    // Compositing blends the translucent margins, and a full window has none. A mask from an
    // earlier state has to go in both cases.
    if (platform::Compositing::isActive() || d->isWindowFull()) {
        d->window->clearMask();
        return;
    }
    // Without blur, the shadow is a border, which is visible on any desktop.
    const QRect window = d->window->rect();
    const bool isLine = blur() == 0;
    // A line keeps the whole window, and its outer corners are rounder than the frame's by the
    // spread: radius 4 and spread 1 give 5. A blurred shadow is cut off down to the frame.
    d->window->setMask(regionInsideRounded(isLine ? window : caculateClientRect(window),
                                           radius() + (isLine ? spread() : 0)));
}

bool NuvoBoxShadow::eventFilter(QObject* watched, QEvent* event)
{
    if (watched == d->window) {
        switch (event->type()) {
        // The filter runs before the window's own paintEvent(), so the shadow lies below the
        // contents. The painter must end with this block, because a widget can have just one
        // active painter at a time.
        case QEvent::Paint: {
            QPainter painter(d->window);
            draw(&painter, d->window->rect());
            break;
        }
        case QEvent::Show:
        case QEvent::Resize:
        case QEvent::WindowStateChange:
            resetWindowShape();
            break;
        default:
            break;
        }
    }
    return QObject::eventFilter(watched, event);
}

#include "moc_NuvoBoxShadow.cpp"
