/*
 * Paints a placeholder in a base colour with a moving highlight on top, both limited to an
 * outline. A change of size has setupSkeletonShape() compute the outline, which paintEvent() uses
 * as a clip. The skin supplies colours through onSkinChanged(), and start(), stop() and the show
 * and hide events are passed on to the sweep, which does the animation.
 */
#include "ui/composite/waiting/NuvoSkeletonLoadWidget.h"

#include "ui/composite/waiting/SkeletonSweep.h"
#include "ui/draw/DesignPixels.h"
#include "ui/draw/KDrawHelperBackground.h"
#include "ui/theme/NuvoSkin.h"

#include <QPainter>
#include <QStyleOption>

using namespace KDrawHelper;

namespace {

constexpr int UsualSpeedLevel = 5;

// Uses the run-time class, so a subclass with Q_OBJECT has its own theme class. In a base class
// constructor this would still return the base's name.
QString themeClassOf(const QObject* object)
{
    return object->metaObject()->className();
}

} // namespace

class NuvoSkeletonLoadWidget::Private
{
public:
    explicit Private(QWidget* widget)
        : sweep(widget)
    {
        sweep.setSpeedLevel(UsualSpeedLevel);
        // An alpha of 85 out of 255 makes the highlight one third opaque.
        sweep.setColor(QColor(0xCC, 0xCC, 0xCC, 85));
    }

    SkeletonSweep sweep;
    ShapeFunction shape;
    // While this is empty, the whole widget is filled.
    QPainterPath outline;
    QColor baseColor{0xEE, 0xEE, 0xEE};
    int borderRadius = scaled(2);
};

NuvoSkeletonLoadWidget::NuvoSkeletonLoadWidget(QWidget* parent)
    : VuviZiDelayInit<QWidget>(parent)
    , d(std::make_unique<Private>(this))
{}

NuvoSkeletonLoadWidget::~NuvoSkeletonLoadWidget() = default;

void NuvoSkeletonLoadWidget::init()
{
    if (const NuvoSkin* const skin = currentSkin())
        connect(skin, &NuvoSkin::skinChanged, this, &NuvoSkeletonLoadWidget::onSkinChanged);
    // The signal only tells of later changes, so the current skin must be applied here.
    onSkinChanged();
}

// Colours that the theme doesn't have remain unchanged.
void NuvoSkeletonLoadWidget::onSkinChanged()
{
    const QString themeClass = themeClassOf(this);
    setBaseColor(getColorFromTheme(themeClass, QStringLiteral("skeleton-background"), d->baseColor));
    // An invalid fallback reveals that the theme has no such colour, and the sweep then keeps its
    // own.
    const QColor highlight = getColorFromTheme(themeClass, QStringLiteral("skeleton-gradient"), QColor());
    if (highlight.isValid())
        setGradientColor(highlight);
    d->borderRadius = getHintFromTheme(themeClass, QStringLiteral("borderRadius"), 0);
    update();
}

// Only stores the function. The outline doesn't change until the next setupSkeletonShape(), so set
// it before the widget gets its size.
void NuvoSkeletonLoadWidget::setSkeletonShapeFunc(const ShapeFunction& function)
{
    d->shape = function;
}

void NuvoSkeletonLoadWidget::setupSkeletonShape()
{
    if (d->shape)
        d->outline = d->shape(this);
}

void NuvoSkeletonLoadWidget::start()
{
    d->sweep.start(0);
}

void NuvoSkeletonLoadWidget::stop()
{
    d->sweep.stop();
}

void NuvoSkeletonLoadWidget::onStep()
{
    d->sweep.step();
}

void NuvoSkeletonLoadWidget::setSpeedLevel(int level)
{
    d->sweep.setSpeedLevel(level);
}

void NuvoSkeletonLoadWidget::setRoundInterval(int milliseconds)
{
    d->sweep.setRest(milliseconds);
}

// Doesn't repaint by itself, and the next change of skin replaces the colour if the theme has one.
void NuvoSkeletonLoadWidget::setBaseColor(const QColor& color)
{
    d->baseColor = color;
}

void NuvoSkeletonLoadWidget::setGradientColor(const QColor& color)
{
    d->sweep.setColor(color);
}

QColor NuvoSkeletonLoadWidget::getBackgroundColor() const
{
    return d->baseColor;
}

int NuvoSkeletonLoadWidget::getBorderRadius() const
{
    return d->borderRadius;
}

void NuvoSkeletonLoadWidget::paintEvent(QPaintEvent* /*event*/)
{
    QPainter painter(this);
    const QString themeClass = themeClassOf(this);
    // The themed background goes first and without the clip, so it stays visible between the
    // shapes.
    if (hasThemeClass(themeClass)) {
        QStyleOption option;
        option.initFrom(this);
        KDrawBackGroundExArgs look;
        look.radius = scaledHint(themeClass, QStringLiteral("borderRadius"));
        painter.setRenderHint(QPainter::Antialiasing, look.radius > 0);
        drawBackGround(&painter, rect(), themeClass, &option, look);
    }
    painter.setRenderHint(QPainter::Antialiasing);
    if (!d->outline.isEmpty())
        painter.setClipPath(d->outline, Qt::ReplaceClip);
    // The clip confines both this fill and the sweep to the outline.
    painter.fillRect(rect(), d->baseColor);
    d->sweep.paint(painter);
}

void NuvoSkeletonLoadWidget::resizeEvent(QResizeEvent* event)
{
    d->sweep.onResized();
    // Virtual, so a subclass can obtain its outline in another way.
    setupSkeletonShape();
    VuviZiDelayInit<QWidget>::resizeEvent(event);
}

void NuvoSkeletonLoadWidget::showEvent(QShowEvent* event)
{
    VuviZiDelayInit<QWidget>::showEvent(event);
    d->sweep.onShown();
}

void NuvoSkeletonLoadWidget::hideEvent(QHideEvent* event)
{
    // Mirrors showEvent(): the sweep is told before the base class here, and after it there.
    d->sweep.onHidden();
    VuviZiDelayInit<QWidget>::hideEvent(event);
}

#include "moc_NuvoSkeletonLoadWidget.cpp"
