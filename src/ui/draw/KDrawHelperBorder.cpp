/*
 * Draws borders and focus frames around rounded or custom shapes. A border that is looked up by
 * theme class is stroked as a line. One with a given width and colour is filled as the strip
 * between an outer and an inner outline, as are focus frames and drawRoundedRectBorder().
 * drawBackGroundPlus() instead fills the border as a whole shape and paints the brush over it. The
 * filling functions take their measures from WholePixels, so rectangle, radius and line width must
 * come from the same object.
 */
#include "ui/draw/KDrawHelperBorder.h"

#include "ui/draw/DesignPixels.h"
#include "ui/draw/KDrawHelperPath.h"
#include "ui/draw/KDrawHelperProperty.h"
#include "ui/draw/ThemedValues.h"
#include "ui/draw/WholePixels.h"
#include "ui/draw/kuiopt.h"
#include "ui/draw/style/KStyleOptionLiteButton.h"
#include "ui/draw/style/StyleMetric.h"

#include <QPainter>
#include <QWidget>

namespace {

void fillBetween(QPainter* painter, const QPainterPath& outer, const QPainterPath& inner, const QColor& color)
{
    if (color.isValid() && color.alpha() > 0)
        painter->fillPath(outer.subtracted(inner), color);
}

// The style decides the width if the option names a widget. A null or different style object makes
// the cast return null, and the width is then scaled(2).
int focusBorderWidth(const QStyleOption* option)
{
    const auto* widget = qobject_cast<const QWidget*>(option->styleObject);
    return widget ? sizingStyle(widget->style())->pixelMetric(NuvoStyle::PM_FocusBorderWidth, option, widget)
                  : scaled(2);
}

bool isSolidButton(const QStyleOption* option, const QColor& background)
{
    return option->type == KStyleOptionLiteButton::Type && background.isValid() && background != Qt::white &&
           background.alpha() == 255;
}

} // namespace

namespace KDrawHelper {

// The unnamed parameters, option and hover progress, have no effect here: the colour must already
// be the one for the state. A width below 1 draws nothing.
void drawBorder(QPainter* painter, const QRect& rect, const QString& themeClass, const QStyleOption*,
                const QColor& color, int roundFlags, int radius, double, const PathFunction& pathFunction,
                const QString& widthProperty, int defaultWidth)
{
    const int width = getHintFromTheme(themeClass, widthProperty, defaultWidth);
    if (!color.isValid() || width < 1)
        return;
    const QPainterPath outline =
        pathFunction ? pathFunction(rect, radius, roundFlags) : getBoundPath(rect, radius, roundFlags);
    // A line of odd width covers whole pixels if it goes through their centres.
    const double middle = width % 2 ? 0.5 : 0.0;
    painter->strokePath(outline.translated(middle, middle),
                        QPen(color, width, Qt::SolidLine, Qt::SquareCap, Qt::MiterJoin));
}

// Works in two ways. With a theme class, colour and width come from the theme, and the last two
// parameters are ignored. With an empty one, these two are used, and the option and the border
// property are ignored.
void drawBorder(QPainter* painter, const QRect& rect, const QString& themeClass, const QStyleOption* option,
                int roundFlags, int radius, double hoverProgress, const QString& borderProperty,
                const PathFunction& pathFunction, int width, const QColor& color)
{
    if (!painter)
        return;
    if (!themeClass.isEmpty()) {
        // Carries just the hover progress, so that the colour is resolved for the running
        // animation.
        KDrawBackGroundExArgs args;
        args.hoverProgress = hoverProgress;
        drawBorder(painter, rect, themeClass, option,
                   ThemedValues(themeClass, option, args).borderColor(borderProperty), roundFlags, radius,
                   hoverProgress, pathFunction, "borderWidth", 1);
        return;
    }
    if (!rect.isValid() || width <= 0 || !color.isValid())
        return;

    const PathFunction outline = pathFunction ? pathFunction : getBoundPath;
    // A custom path keeps the original coordinates, because its function expects the rectangle it
    // was written for.
    const WholePixels pixels(painter, rect, !pathFunction);
    const QPainterPath outer = outline(pixels.rect(), pixels.radius(radius), roundFlags);
    const QRect innerRect = kuiopt::shrunk(pixels.rect(), pixels.line(width));
    // A radius of 4 and a line of 1 give an inner radius of 3. A line thicker than the radius
    // gives straight inner corners.
    const int innerRadius = qMax(0, pixels.radius(radius) - pixels.line(width));
    QPainterPath inner;
    // If the line leaves no room inside, `inner` stays empty and nothing is cut out of the outer
    // shape.
    if (!innerRect.isEmpty())
        inner = outline(innerRect, innerRadius, roundFlags);
    // Straight inner corners are drawn without antialiasing, which keeps their edges sharp. The
    // hint stays set on the painter after the call.
    painter->setRenderHint(QPainter::Antialiasing, innerRadius > 0);
    painter->fillPath(pathFunction ? outer.subtracted(inner) : pathBetween(outer, inner), color);
}

void drawFocusBorder(QPainter* painter, const QRect& rect, const QString& themeClass,
                     const QStyleOption* option, int roundFlags, int radius, const PathFunction& pathFunction,
                     const QString& prefix)
{
    if (!painter || !rect.isValid() || themeClass.isEmpty() || !option)
        return;
    const WholePixels pixels(painter, rect, !pathFunction);
    const int width = pixels.line(focusBorderWidth(option));
    const QRect innerRect = kuiopt::shrunk(pixels.rect(), width);
    // A rectangle too small for the frame gets none, instead of being filled with the focus
    // colour.
    if (innerRect.isEmpty())
        return;

    const PathFunction outline = pathFunction ? pathFunction : getBoundPath;
    // The radius is limited here because the callers subtract line widths: radius 2 and width 4
    // give 0, not -2.
    const auto outlineAt = [&](const QRect& at, int atRadius) {
        return outline(at, qMax(0, atRadius), roundFlags);
    };
    const QString border = attachPropState(tryGetColorPropertyName(themeClass, "border", prefix), StateFocus);
    const QColor background = getColorFromTheme(
        themeClass, tryGetColorPropertyName(themeClass, "background", prefix), Qt::transparent);
    // The last two choices for the frame's colour, after the theme's own border colour for the
    // focus state: the common palette, then a fixed blue.
    const QColor common =
        getColorFromTheme("CommonThemePalette", "zq-color-public-hover", QColor(59, 137, 255));

    painter->setRenderHint(QPainter::Antialiasing, radius > 0);
    const int outerRadius = pixels.radius(radius);
    // This outline is the inner edge of the frame and the outer edge of the second line, so the
    // two meet without a gap.
    const QPainterPath inner = outlineAt(innerRect, outerRadius - width);
    fillBetween(painter, outlineAt(pixels.rect(), outerRadius), inner,
                getColorFromTheme(themeClass, border, common));

    const int lineWidth = pixels.line(scaled(1));
    const QRect lineRect = kuiopt::shrunk(innerRect, lineWidth);
    // Opaque buttons that aren't white get a second line inside the frame. With an outer radius of
    // 8, a frame of 2 and a line of 1, the frame goes from radius 8 to 6 and the line from 6 to 5.
    // The line is white only if the theme has no focus border colour.
    if (isSolidButton(option, background) && !lineRect.isEmpty())
        fillBetween(painter, inner, outlineAt(lineRect, outerRadius - width - lineWidth),
                    getColorFromTheme(themeClass, border, Qt::white));
}

void drawRoundedRectBorder(QPainter& painter, const QRect& rect, int radius, const QColor& color, int width)
{
    // Thin rings look even if the inner corner is a little sharper.
    double innerRadius = radius;
    // If dpiScaled() doubles its input, the limits are 6, 4 and 2. With radius 10, a width of 5
    // then gives 6, widths of 3 and 4 give 7, and a width of 2 or of 6 and more keeps 10.
    if (width < Scaling::dpiScaled(3.0)) {
        if (width > Scaling::dpiScaled(2.0))
            innerRadius = radius * 0.6;
        else if (width > Scaling::dpiScaled(1.0))
            innerRadius = radius * 0.7;
    }
    const int roundFlags = radius ? AllCorners : 0;
    const WholePixels pixels(&painter, rect);
    painter.setRenderHint(QPainter::Antialiasing);
    // innerRadius can have a fraction, so it is multiplied by the scale, and the outlines are
    // built by the function for fractional radii.
    fillBetween(&painter, getBoundPathF(pixels.rect(), pixels.radius(radius), roundFlags),
                getBoundPathF(kuiopt::shrunk(pixels.rect(), pixels.line(width)), innerRadius * pixels.scale(),
                              roundFlags),
                color);
}

// The border colour fills the whole shape, not a strip, so it shows through a translucent brush
// and stays visible everywhere if there is no brush. A radius below 1 gives straight corners
// whatever roundFlags says.
void drawBackGroundPlus(QPainter* painter, const QRect& rect, const QBrush& brush, const QColor& borderColor,
                        int radius, int roundFlags)
{
    // A gradient has its own coordinates, so the shape isn't converted for it.
    const WholePixels pixels(painter, rect, !brush.gradient());
    const int line = pixels.line(scaled(1));
    const QRect inner = borderColor.isValid() ? kuiopt::shrunk(pixels.rect(), line) : pixels.rect();
    const int outerRadius = pixels.radius(radius);
    const bool round = radius >= 1;
    if (round)
        painter->setRenderHint(QPainter::Antialiasing);
    if (borderColor.isValid())
        painter->fillPath(getBoundPath(pixels.rect(), outerRadius, round ? roundFlags : 0), borderColor);
    if (brush != QBrush(Qt::NoBrush))
        painter->fillPath(getBoundPath(inner, qMax(0, outerRadius - line), round ? roundFlags : 0), brush);
}

} // namespace KDrawHelper
