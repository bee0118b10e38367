/*
 * Paints a themed background with an optional shadow around it. paintEvent() collects the widget's
 * state in a style option and passes it to draw(), which paints the shadow first and the
 * background over it. Both steps take their geometry from shadowMargins(), so the background fills
 * exactly what the margin leaves free. The border radius lives in the theme supports, the other
 * settings in Private.
 */
#include "ui/controls/NuvoWidget.h"

#include "ui/draw/KDrawHelperBackground.h"
#include "ui/draw/KDrawHelperShadow.h"
#include "ui/draw/Scaling.h"
#include "ui/draw/style/KStyleOptionLiteWidget.h"

#include <QPainter>

using namespace KDrawHelper;

namespace {

// Builds the colours for a widget without a theme class. Normal, hovered and pressed states share
// one colour, so the mouse changes nothing; only the disabled state differs.
KDrawBackGroundColorArgs paletteColors(const KStyleOptionLiteWidget* option, int roundFlags)
{
    const auto color = [option](QPalette::ColorGroup group, QPalette::ColorRole role) {
        return option->palette.color(group, role);
    };
    KDrawBackGroundColorArgs colors;
    colors.useColorArgs = true;
    colors.renderHints = QPainter::Antialiasing;
    colors.roundFlags = roundFlags;
    colors.radius = option->borderRadius;
    colors.bgNormal = colors.bgHover = colors.bgDown = color(QPalette::Active, QPalette::Window);
    colors.bgDisabled = color(QPalette::Disabled, QPalette::Window);
    colors.borderNormal = colors.borderHover = colors.borderDown =
        color(QPalette::Active, QPalette::AlternateBase);
    colors.borderDisabled = color(QPalette::Disabled, QPalette::AlternateBase);
    return colors;
}

} // namespace

class NuvoWidget::Private
{
public:
    // Runs after the base class is constructed, so getThemeSupports() can be called. Its result
    // must not be null.
    explicit Private(NuvoWidget* widget)
        : themeSupports(*widget->getThemeSupports())
    {}

    NuvoThemeSupports& themeSupports;
    int shadowMargin = 0;
    double shadowMultiplier = 0.75;
    bool fallbackBackground = false;
    bool themeBorder = true;
};

NuvoWidget::NuvoWidget(QWidget* parent, Qt::WindowFlags flags)
    : ThemedWidget(parent, flags)
    , d(std::make_unique<Private>(this))
{}

NuvoWidget::~NuvoWidget() = default;

NuvoThemeSupports* NuvoWidget::themeSupports() const
{
    return &d->themeSupports;
}

int NuvoWidget::getBorderRadius() const
{
    return d->themeSupports.borderRadius();
}

void NuvoWidget::setBorderRadius(int radius)
{
    d->themeSupports.setBorderRadius(radius, false);
}

int NuvoWidget::getShadowMargin() const
{
    return d->shadowMargin;
}

// Treats a negative margin as 0, which turns the shadow off. Doesn't request a repaint.
void NuvoWidget::setShadowMargin(int margin)
{
    d->shadowMargin = qMax(0, margin);
}

double NuvoWidget::getShadowMutiplier() const
{
    return d->shadowMultiplier;
}

void NuvoWidget::setShadowMutiplier(double multiplier)
{
    d->shadowMultiplier = qMax(0.0, multiplier);
}

bool NuvoWidget::isFallbackBackgroundEnabled() const
{
    return d->fallbackBackground;
}

void NuvoWidget::setFallbackBackgroundEnabled(bool enabled)
{
    setAndUpdate(d->fallbackBackground, enabled);
}

bool NuvoWidget::isThemeBorderEnabled() const
{
    return d->themeBorder;
}

void NuvoWidget::setThemeBorderEnabled(bool enabled)
{
    setAndUpdate(d->themeBorder, enabled);
}

// Changes one of the fields of Private through a reference. A hidden widget needs no update,
// because it is painted when it is shown.
void NuvoWidget::setAndUpdate(bool& setting, bool value)
{
    if (setting == value)
        return;
    setting = value;
    if (isVisible())
        update();
}

void NuvoWidget::initStyleOption(KStyleOptionLiteWidget& option) const
{
    // Comes first, as it fills in the general state, such as the rectangle and palette, that the
    // following lines complete.
    option.initFrom(this);
    option.themeClass = d->themeSupports.themeClassName();
    option.contentsMargins = contentsMargins();
    option.roundFlag = d->themeSupports.roundFlag();
    option.borderRadius = d->themeSupports.borderRadius();
}

void NuvoWidget::draw(const KStyleOptionLiteWidget* option, QPainter* painter) const
{
    if (!option || !painter)
        return;
    drawShadow(option, painter);
    drawBackground(option, painter);
}

void NuvoWidget::drawBackground(const KStyleOptionLiteWidget* option, QPainter* painter) const
{
    // Checked again here and in drawShadow(), because derived classes can call or override each
    // step separately.
    if (!option || !painter)
        return;
    // With a margin of 8 at a scale of 1, a widget of 100 x 60 gets a background of 84 x 44. If
    // the margins use up the whole widget, nothing is painted.
    const QRect rect = option->rect - shadowMargins();
    if (!rect.isValid())
        return;

    KDrawBackGroundExArgs look;
    look.roundFlags = option->borderRadius >= 1 ? option->roundFlag : 0;
    look.radius = option->borderRadius;
    look.fixedGeometry = true;
    look.propPrefix = d->themeSupports.themePropertyPrefix();
    // The palette is used only if there is no theme class and the fallback is enabled.
    if (option->themeClass.isEmpty() && d->fallbackBackground) {
        look.borderMode = option->borderMode;
        look.colorArgs = paletteColors(option, look.roundFlags);
    }
    // Must follow the fallback, whose border mode it overrides.
    if (!d->themeBorder)
        look.borderMode = KDrawBackGroundExArgs::NoBorder;

    // Keeps the antialiasing hint from affecting what is painted later with the same painter.
    painter->save();
    if (option->borderRadius != 0)
        painter->setRenderHint(QPainter::Antialiasing);
    drawBackGround(painter, rect, option->themeClass, option, look);
    painter->restore();
}

void NuvoWidget::drawShadow(const KStyleOptionLiteWidget* option, QPainter* painter) const
{
    if (!option || !painter || d->shadowMargin <= 0)
        return;
    const QMargins margins = shadowMargins();
    // The hint defaults to 1, so a theme class has a shadow unless its theme sets the hint to 0 or
    // less.
    if ((option->rect - margins).isValid() &&
        getHintFromTheme(option->themeClass, QStringLiteral("shadow"), 1) > 0)
        drawShadowBorder(painter, option->themeClass, option->rect, margins);
}

// Scales on each call instead of storing the result. An override moves the shadow and the
// background together.
QMargins NuvoWidget::shadowMargins() const
{
    const int margin = d->shadowMargin;
    return Scaling::dpiScaledMargins(margin, margin, margin, margin);
}

void NuvoWidget::paintEvent(QPaintEvent*)
{
    QPainter painter(this);
    KStyleOptionLiteWidget option;
    initStyleOption(option);
    draw(&option, &painter);
}

#include "moc_NuvoWidget.cpp"
