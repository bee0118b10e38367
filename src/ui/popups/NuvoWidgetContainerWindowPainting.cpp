#include "platform/desktop/Compositing.h"
#include "ui/draw/DesignPixels.h"
#include "ui/draw/KDrawHelperBackground.h"
#include "ui/draw/KDrawHelperPath.h"
#include "ui/draw/KDrawHelperShadow.h"
#include "ui/draw/style/KStyleOptionLiteWidget.h"
#include "ui/popups/NuvoWidgetContainerWindowPrivate.h"
#include "ui/windows/WindowShape.h"

#include <QPainter>

using namespace KDrawHelper;

namespace {

constexpr char UsualBorderColor[] = "#1A0D0D0D";

QStringList knownClasses(std::initializer_list<const QWidget*> widgets)
{
    QStringList classes;
    for (const QWidget* const widget : widgets) {
        if (widget && hasThemeClass(widget->metaObject()->className()))
            classes.append(widget->metaObject()->className());
    }
    return classes;
}

} // namespace

void NuvoWidgetContainerWindow::paintEvent(QPaintEvent*)
{
    KStyleOptionLiteWidget option;
    initStyleOption(option);
    QPainter painter(this);
    draw(&option, &painter);
}

void NuvoWidgetContainerWindow::styledDraw(const QStyleOption* option, QPainter* painter) const
{
    draw(qstyleoption_cast<const KStyleOptionLiteWidget*>(option), painter);
}

void NuvoWidgetContainerWindow::initStyleOption(KStyleOptionLiteWidget& option) const
{
    option.initFrom(this);
    option.contentsMargins = contentsMargins();
    option.spacing = spacing();
    option.borderRadius = borderRadius();
    option.roundFlag = AllCorners;
    option.themeClass = themeClassName();
    option.fontMetrics = QFontMetrics(d->supports.textFontWithTheme(option.themeClass));
    option.borderMode = borderWrapType();
}

void NuvoWidgetContainerWindow::draw(const KStyleOptionLiteWidget* option, QPainter* painter) const
{
    if (!option || !painter)
        return;
    preparePainterOpacity(painter);
    const QRect panel = contentRectHint();
    if (isCutToOutline())
        fillBehindOutline(painter, option);
    else
        drawShadow(painter, option, panel);
    drawBackground(painter, option, panel);
}

// Paints the shadow only around the panel, whose background may be translucent.
void NuvoWidgetContainerWindow::drawShadow(QPainter* painter, const KStyleOptionLiteWidget* option,
                                           const QRect& panel) const
{
    if (!hasShadow())
        return;
    const int border = option->borderMode == KDrawBackGroundExArgs::BorderAround
                           ? scaledHint(option->themeClass, "borderWidth")
                           : 0;
    const QPainterPath inside = getBoundPath(panel.adjusted(border, border, -border, -border),
                                             option->borderRadius, option->roundFlag);
    QPainterPath all;
    all.addRect(rect());
    const QMargins margins = shadowMarginsHint();
    painter->save();
    painter->setClipPath(pathBetween(all, inside));
    drawShadowBorder(painter, themeClassName(), panel.marginsAdded(margins), margins);
    painter->restore();
}

void NuvoWidgetContainerWindow::prepareDrawBackGroundArgs(const KStyleOptionLiteWidget* option,
                                                          KDrawBackGroundExArgs& args) const
{
    const QString themeClass = option->themeClass.isEmpty() ? themeClassName() : option->themeClass;
    const QColor border = getThemeBorderColor(themeClass);
    args.roundFlags = option->roundFlag;
    args.radius =
        option->borderRadius > 0 ? option->borderRadius : scaled(getThemeSurfaceHint("borderRadius", 0));
    args.borderMode = border.isValid() ? option->borderMode : KDrawBackGroundExArgs::NoBorder;

    KDrawBackGroundColorArgs& own = args.colorArgs;
    own.themeClass = themeClass;
    own.propPrefix = specificThemeProperty(QString());
    own.bgNormal = getThemeBackgroundColor(themeClass);
    own.borderNormal = border;
    own.borderWidth = scaled(1);
    own.renderHints = getThemeSurfaceHint("RenderHints", 1);
    own.roundAlphaBgHint = getThemeSurfaceHint("RoundAlphaBgHint", 0);
    own.roundFlags = args.roundFlags;
    own.radius = args.radius;
    own.useColorArgs = true;
}

void NuvoWidgetContainerWindow::drawBackground(QPainter* painter, const KStyleOptionLiteWidget* option,
                                               const QRect& rect) const
{
    if (!painter || !option || !rect.isValid())
        return;
    KDrawBackGroundExArgs args;
    prepareDrawBackGroundArgs(option, args);
    painter->setRenderHint(QPainter::Antialiasing, args.radius != 0);
    drawBackGround(painter, rect, args.colorArgs.themeClass, option, args);
    painter->setRenderHint(QPainter::Antialiasing, false);
}

QColor NuvoWidgetContainerWindow::getThemeBackgroundColor(const QString& themeClass) const
{
    const QColor plain =
        getColorFromTheme(themeClass.isEmpty() ? themeClassName() : themeClass, "background", Qt::white);
    return getThemeSurfaceColor(specificThemeProperty("background"), plain);
}

QColor NuvoWidgetContainerWindow::getThemeBorderColor(const QString& themeClass) const
{
    const QColor plain = getColorFromTheme(themeClass.isEmpty() ? themeClassName() : themeClass, "border",
                                           QColor(UsualBorderColor));
    return getThemeSurfaceColor(specificThemeProperty("border"), plain);
}

QColor NuvoWidgetContainerWindow::getThemeSurfaceColor(const QString& property, const QColor& fallback) const
{
    if (property.isEmpty())
        return fallback;
    for (const QString& themeClass : knownClasses({d->content, d->anchor})) {
        const QColor color = getColorFromTheme(themeClass, property, QColor());
        if (color.isValid())
            return color;
    }
    return getColorFromTheme(themeClassName(), property, fallback);
}

int NuvoWidgetContainerWindow::getThemeSurfaceHint(const QString& property, int fallback) const
{
    if (property.isEmpty())
        return fallback;
    for (const QString& themeClass : knownClasses({d->content, d->anchor})) {
        const int hint = getHintFromTheme(themeClass, property, InvalidHint);
        if (hint != InvalidHint)
            return hint;
    }
    return getHintFromTheme(themeClassName(), property, fallback);
}

int NuvoWidgetContainerWindow::borderWrapType() const
{
    return KDrawBackGroundExArgs::BorderAround;
}

QMargins NuvoWidgetContainerWindow::shadowMarginsHint() const
{
    if (d->shadowThickness >= 0)
        return QMargins(d->shadowThickness, d->shadowThickness, d->shadowThickness, d->shadowThickness);
    return contentsMarginsOfShadow(themeClassName());
}

QRect NuvoWidgetContainerWindow::contentRectHint() const
{
    return rect().marginsRemoved(shadowMarginsHint());
}

void NuvoWidgetContainerWindow::preparePainterOpacity(QPainter* painter) const
{
    if (painter && d->painterOpacity < 1)
        painter->setOpacity(d->painterOpacity);
}

QRegion NuvoWidgetContainerWindow::outline() const
{
    return roundedRegion(contentRectHint(), borderRadius());
}

// Returns whether the window is cut to its outline, because translucent pixels would be black without a
// compositing manager.
bool NuvoWidgetContainerWindow::isCutToOutline() const
{
    return isWindow() && !platform::Compositing::isActive();
}

// Without a compositing manager, gives the smooth pixels along the outline the border's colour instead of
// black.
void NuvoWidgetContainerWindow::fillBehindOutline(QPainter* painter,
                                                  const KStyleOptionLiteWidget* option) const
{
    for (const QColor& color :
         {getThemeBackgroundColor(option->themeClass), getThemeBorderColor(option->themeClass)}) {
        if (color.isValid())
            painter->fillRect(rect(), color);
    }
}

void NuvoWidgetContainerWindow::cutToOutline()
{
    if (isCutToOutline())
        setMask(outline());
    else if (!mask().isEmpty())
        clearMask();
}
