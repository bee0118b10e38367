/*
 * Chooses colours and draws the shared shapes for the theme's versions of Qt's widgets:
 * backgrounds, focus rings, lines, marks and round bars. Most of the work is deciding between the
 * theme's colours and the program's. programsGround judges whether the palette holds a background
 * that the program has chosen and its text can be read on, ownBackground adapts that colour to the
 * widget's state, and drawFace paints it in place of the theme's. The functions for labels and
 * arrows use the same judgement through hasOwnGround, so that text, arrow and background match. An
 * invalid QColor means that there is no such colour.
 */
#include "ui/draw/style/StandardFaces.h"

#include "ui/draw/DesignPixels.h"
#include "ui/draw/KDrawHelperBackground.h"
#include "ui/draw/KDrawHelperBorder.h"
#include "ui/draw/KDrawHelperProperty.h"
#include "ui/draw/WholePixels.h"
#include "ui/draw/kuiopt.h"
#include "ui/draw/morph/KMorphHelpFunc.h"

#include <QPainter>
#include <QPushButton>
#include <QStyleOption>
#include <QToolButton>

#include <algorithm>
#include <cmath>

using namespace KDrawHelper;
using StandardFaces::isReadable;

namespace {

// Focus from a mouse click has only the first flag. Both are needed, so a ring appears just for
// those who use the keyboard.
bool showsFocus(const QStyleOption* option)
{
    const QStyle::State shown = QStyle::State_HasFocus | QStyle::State_KeyboardFocusChange;
    return (option->state & shown) == shown;
}

double luminance(const QColor& color)
{
    // The power 2.2 approximates the step from stored to linear light.
    const auto linear = [](double part) { return std::pow(part, 2.2); };
    // The weights add up to 1, so white gives 1 and black 0. Green counts most, as the eye is most
    // sensitive to it.
    return 0.2126 * linear(color.redF()) + 0.7152 * linear(color.greenF()) + 0.0722 * linear(color.blueF());
}

// The backgrounds in a palette and the text on each, with the theme's names for their colours.
const struct Ground
{
    QPalette::ColorRole role;
    const char* property;
    QPalette::ColorRole text;
    const char* textProperty;
} Grounds[] = {
    {QPalette::Base, "base", QPalette::Text, "text"},
    {QPalette::Window, "window", QPalette::WindowText, "windowText"},
    {QPalette::Button, "button", QPalette::ButtonText, "buttonText"},
};

// Returns null for other roles, such as NoRole. ownBackground accepts that, but the functions that
// use the result directly need Base, Window or Button.
const Ground* groundOf(QPalette::ColorRole role)
{
    const auto* const found =
        std::find_if(std::begin(Grounds), std::end(Grounds), [=](const Ground& g) { return g.role == role; });
    return found == std::end(Grounds) ? nullptr : found;
}

// Returns a colour of the skin's palette. The application's palette can be the program's.
QColor skinsColor(const char* name, bool isDisabled = false)
{
    const QString themeClass = QStringLiteral("QApplication");
    const QString property = QString::fromLatin1(name);
    const QColor color = getColorFromTheme(themeClass, property, QColor());
    // If the theme has no separate colour for the disabled state, the normal one is used for it.
    return isDisabled ? getColorFromTheme(themeClass, property + "-disable", color) : color;
}

QColor skinsGround(const Ground& ground, const QStyleOption* option)
{
    return skinsColor(ground.property, option->palette.currentColorGroup() == QPalette::Disabled);
}

// Returns whether the button has no background in this state.
bool showsWhatIsBehind(const QAbstractButton* button, QStyle::State state)
{
    const auto* const pushButton = qobject_cast<const QPushButton*>(button);
    // A null button gives false. A flat button that is pressed or checked does have a background,
    // so it isn't included.
    return pushButton && pushButton->isFlat() && !pushButton->autoFillBackground() &&
           !(state & (QStyle::State_On | QStyle::State_Sunken));
}

// Returns whether the text can't be read on the colour behind the button. Returns false if there is a
// gradient, an image or nothing, and if the button has its own palette, which can be meant for what its
// parent paints.
bool isLostBehind(const QAbstractButton* button, const QColor& text)
{
    if (button->testAttribute(Qt::WA_SetPalette))
        return false;
    const auto background = [](const QWidget* w) { return w->palette().brush(w->backgroundRole()); };
    const QWidget* behind = button->parentWidget();
    // Goes up past parents with a fully transparent background to the first one that shows a
    // colour.
    while (behind && background(behind).color().alpha() == 0)
        behind = behind->parentWidget();
    // Without such a parent the brush is empty. Its style isn't SolidPattern, so the result is
    // false.
    const QBrush ground = behind ? background(behind) : QBrush();
    return ground.style() == Qt::SolidPattern && !isReadable(text, ground.color());
}

// Returns the background that the program has set in a palette or style sheet. Returns an invalid colour if
// it has set none, or a pale one for dark text without a colour for the text, which is light in a dark skin.
QColor programsGround(const Ground& ground, const QStyleOption* option)
{
    const QBrush& brush = option->palette.brush(ground.role);
    const QColor skins = skinsGround(ground, option);
    QColor own = brush.color();
    const double opacity = own.alphaF();
    // A palette of the theme's colours has some for a button that is used, but none for a disabled one.
    const bool hasColor = option->palette.color(QPalette::Disabled, ground.role).isValid();
    // A colour equal to the skin's wasn't changed by the program. Fully transparent ones and
    // gradients can't be used as a single colour for the face.
    if (brush.style() != Qt::SolidPattern || !hasColor || opacity == 0 || !skins.isValid() || own == skins)
        return QColor();
    own.setAlpha(255);
    // The colour that is really seen: at an opacity of 0.25 it is a quarter of the way from the
    // skin's colour to the program's.
    const QColor overSkins = KMorphHelpFunc::interpolate(skins, own, opacity);
    // The text of the active group is used even in a disabled widget, whose faded text would
    // wrongly count as unreadable.
    const QColor text = option->palette.color(QPalette::Active, ground.text);
    const auto* const button = qobject_cast<const QAbstractButton*>(option->styleObject);
    // This has to come before the test of contrast, because the button's own colour isn't visible
    // in this state. A null button stops at the first function, so the second gets a real one.
    if (showsWhatIsBehind(button, option->state) && isLostBehind(button, text))
        return QColor();
    // A button with neither text nor icon may be just a sample of a colour, and there is nothing
    // to read on it.
    if (isReadable(text, overSkins) || (button && button->text().isEmpty() && button->icon().isNull()))
        return overSkins;
    // A translucent colour can be meant for a picture behind the widget.
    const bool isForText = text != skinsColor(ground.textProperty) || isReadable(text, own);
    // A field can be marked by a pale colour, while the text's is set for all widgets of a dark program.
    const bool isMark = ground.role == QPalette::Base && opacity == 1 && isReadable(text, skins);
    // Text and background that were chosen together are kept even with a low contrast, and with
    // their opacity. Light text from the skin on an opaque pale button gives an invalid colour
    // instead, so the theme's background stays.
    return isForText && !isMark ? brush.color() : QColor();
}

// Returns whether Qt draws the text of a push button, in the palette's colour, because of a style sheet.
bool hasTextOfSheet(const QStyleOption* option)
{
    const auto* const widget = qobject_cast<const QWidget*>(option->styleObject);
    const auto* const button = qstyleoption_cast<const QStyleOptionButton*>(option);
    return widget && widget->testAttribute(Qt::WA_StyleSheetTarget) &&
           !(button && button->features & StandardFaces::HasThemesLabel);
}

} // namespace

// Looks for the property's name in the widget's state first, so that the same call gives the
// colour for hovering or pressing. Callers test the result with isValid(), as the theme may lack
// the colour.
QColor StandardFaces::color(const QString& themeClass, const QString& property, const QStyleOption* option)
{
    return getColorFromTheme(themeClass, tryGetColorPropertyName(themeClass, property, QString(), option),
                             QColor());
}

QColor StandardFaces::arrowColor(bool enabled)
{
    return color(QStringLiteral("arrow"),
                 enabled ? QStringLiteral("arrow-enable") : QStringLiteral("arrow-disable"));
}

bool StandardFaces::hasOwnGround(const QStyleOption* option, QPalette::ColorRole ground)
{
    return programsGround(*groundOf(ground), option).isValid();
}

// The flag can differ from the widget's state: a spin box at its maximum is enabled, but its upper
// arrow isn't. On a program's background the arrow has the colour of the text there.
QColor StandardFaces::arrowColorOn(const QStyleOption* option, QPalette::ColorRole ground, bool enabled)
{
    if (!hasOwnGround(option, ground))
        return arrowColor(enabled);
    return option->palette.color(enabled ? option->palette.currentColorGroup() : QPalette::Disabled,
                                 groundOf(ground)->text);
}

QPalette StandardFaces::labelPalette(const QStyleOption* option, QPalette::ColorRole ground,
                                     const QWidget* widget)
{
    QPalette palette = option->palette;
    const QPalette::ColorRole role = groundOf(ground)->text;
    QColor text = palette.color(QPalette::Disabled, role);
    // A calendar sets the colour of its title for the present state.
    const bool isForState = widget && (widget->testAttribute(Qt::WA_StyleSheetTarget) ||
                                       widget->objectName().startsWith(QLatin1String("qt_calendar_")));
    // Equal colours in both groups mean that the program has set one for all states, so that a
    // disabled label would look enabled. Half the opacity makes up for it: 1 becomes 0.5. Without
    // a background of the program's, the palette is returned unchanged.
    if (text == palette.color(QPalette::Active, role) && !isForState && hasOwnGround(option, ground)) {
        text.setAlphaF(text.alphaF() / 2);
        palette.setColor(QPalette::Disabled, role, text);
    }
    return palette;
}

QColor StandardFaces::buttonArrowColor(const QStyleOption* option, QPalette::ColorRole ground,
                                       const QWidget* widget)
{
    // The arrow takes its colour from the changed palette, so it fades together with the label.
    QStyleOption arrow = *option;
    arrow.palette = labelPalette(option, ground, widget);
    return arrowColorOn(&arrow, ground, option->state & QStyle::State_Enabled);
}

// Returns the program's background, adapted to the state, or an invalid colour if the theme's is
// to be used. An unknown role gives an invalid one too.
QColor StandardFaces::ownBackground(const QString& themeClass, const QStyleOption* option,
                                    QPalette::ColorRole role, const QString& prefix)
{
    const Ground* const ground = groundOf(role);
    if (!ground)
        return QColor();
    const auto themes = [&](const char* property, const QStyleOption* state) {
        return getColorFromTheme(themeClass, tryGetColorPropertyName(themeClass, property, prefix, state),
                                 QColor());
    };
    const QColor text = option->palette.color(ground->text);
    QColor own = programsGround(*ground, option);
    // The strong colour of a default button is for white text.
    if (!own.isValid() && prefix.startsWith(QLatin1String("default-")) && hasTextOfSheet(option) &&
        isReadable(text, themes("text", option)) && isReadable(text, skinsGround(*ground, option)))
        own = skinsGround(*ground, option);
    // If the theme has no background for this state, the program's isn't used either.
    const QColor usual = own.isValid() ? themes("background", option) : QColor();
    if (!usual.isValid())
        return QColor();
    // Where the theme has another colour for a state, the program's gets nearer to that of the text.
    QStyleOption resting = *option;
    resting.state &= ~(QStyle::State_Sunken | QStyle::State_MouseOver);
    // Compares the theme's colours with and without the mouse, to learn whether the theme reacts
    // to this state at all.
    const bool isUsed = usual != themes("background", &resting);
    const bool isOn = option->state & QStyle::State_On;
    // A checked button, or a pressed one if the theme reacts, gets a fifth of the text's colour,
    // and hovering a tenth. A white background with black text becomes about 230 under the mouse
    // and 204 when pressed.
    const double nearer = isOn || (isUsed && option->state & QStyle::State_Sunken) ? 0.2 : isUsed ? 0.1 : 0;
    return KMorphHelpFunc::interpolate(own, text, nearer);
}

// Returns whether the contrast is at least 3 to 1. White on black gives 1.05 / 0.05 = 21, two
// equal colours give 1. The order of the colours doesn't matter, and their opacity is ignored.
bool StandardFaces::isReadable(const QColor& text, const QColor& background)
{
    constexpr double leastContrast = 3;
    // Given a braced list, std::minmax returns copies, so both values stay valid after this line.
    const auto [darker, lighter] = std::minmax({luminance(text), luminance(background)});
    return (lighter + 0.05) / (darker + 0.05) >= leastContrast;
}

int StandardFaces::radius(const QString& themeClass, const QRect& rect)
{
    const int usual = getHintFromTheme(themeClass, QStringLiteral("borderRadius"), 0);
    constexpr int highestLow = 25;
    // A height of exactly the scaled 25 still counts as low. Without a radius for high widgets,
    // the usual one is passed on as the default.
    return rect.height() > scaled(highestLow)
               ? scaledHint(themeClass, QStringLiteral("borderRadius-high"), usual)
               : scaled(usual);
}

bool StandardFaces::drawFace(QPainter* painter, const QRect& rect, const QString& themeClass,
                             const QStyleOption* option, QPalette::ColorRole ground, const QString& prefix,
                             int radius)
{
    if (!hasThemeClass(themeClass))
        return false;
    // This must be known before the radius is chosen, because a program's colour always gets a
    // fixed one.
    const QColor own = ownBackground(themeClass, option, ground, prefix);
    KDrawBackGroundExArgs look;
    look.propPrefix = prefix;
    if (radius < 0 &&
        (own.isValid() || getHintFromTheme(themeClass, QStringLiteral("borderRadius-high"), -1) >= 0))
        radius = StandardFaces::radius(themeClass, rect);
    look.fixedGeometry = radius >= 0;
    look.radius = qMax(0, radius);
    if (own.isValid()) {
        // Replaces the theme's colour only. The class, prefix and option are still passed on
        // below.
        look.colorArgs.useColorArgs = true;
        look.colorArgs.bgNormal = own;
        look.colorArgs.radius = look.radius;
        look.colorArgs.renderHints = getHintFromTheme(themeClass, QStringLiteral("RenderHints"), -1);
    }
    drawBackGround(painter, rect, themeClass, option, look);
    return true;
}

bool StandardFaces::drawEditorFace(QPainter* painter, const QString& themeClass, const QStyleOption* option,
                                   QPalette::ColorRole ground)
{
    QStyleOption face = *option;
    // A field isn't pressed like a button, so clicking into it must not change its face.
    face.state &= ~(QStyle::State_Sunken | QStyle::State_Selected);
    // With both states at once, the focus wins over hovering.
    if (option->state & QStyle::State_HasFocus)
        face.state &= ~QStyle::State_MouseOver;
    return drawFace(painter, option->rect, themeClass, &face, ground);
}

QPalette StandardFaces::rowPalette(const QPalette& palette)
{
    const QColor selection =
        color(QStringLiteral("Item_Of_QAbstractItemView"), QStringLiteral("background-selected"));
    const QString usual = QStringLiteral("QApplication");
    // The soft colour is used only if both highlight colours are still the theme's. If the program
    // has changed one of them, its palette is returned as it is.
    if (!selection.isValid() ||
        palette.color(QPalette::Active, QPalette::Highlight) != color(usual, QStringLiteral("highlight")) ||
        palette.color(QPalette::Active, QPalette::HighlightedText) !=
            color(usual, QStringLiteral("highlightedText")))
        return palette;
    QPalette soft = palette;
    // The disabled group keeps its colours.
    for (const QPalette::ColorGroup group : {QPalette::Active, QPalette::Inactive}) {
        soft.setColor(group, QPalette::Highlight, selection);
        const QColor text = palette.color(group, QPalette::Text);
        // The row's normal text is kept if it can be read on the soft colour; otherwise the
        // theme's text is used.
        soft.setColor(group, QPalette::HighlightedText,
                      isReadable(text, selection) ? text : color(usual, QStringLiteral("text")));
    }
    return soft;
}

void StandardFaces::drawLines(QPainter* painter, const QRect& rect, const QMargins& widths,
                              const QColor& color)
{
    const WholePixels pixels(painter, rect);
    const QRect& outer = pixels.rect();
    const QRect inner = outer - QMargins(pixels.line(widths.left()), pixels.line(widths.top()),
                                         pixels.line(widths.right()), pixels.line(widths.bottom()));
    // Subtracting the inner part leaves strips that don't overlap, so a translucent colour isn't
    // darker at the corners.
    for (const QRect& line : QRegion(outer) - inner)
        painter->fillRect(line, color);
}

// Returns whether the theme has a colour for the ring, even if none is drawn. Callers use this to
// decide who draws the focus.
bool StandardFaces::drawFocusRing(QPainter* painter, const QRect& rect, const QStyleOption* option)
{
    const QColor ring = color(QStringLiteral("NuvoFocusFrame"), QStringLiteral("border"));
    if (ring.isValid() && showsFocus(option))
        drawRoundedRectBorder(*painter, rect, scaled(4), ring, scaled(2));
    return ring.isValid();
}

QRect StandardFaces::partInsideParent(const QWidget* widget)
{
    const bool isInside = !widget->isWindow() && widget->parentWidget();
    // The parent's rectangle is moved into the widget's coordinates. A widget 100 wide at x = -10
    // in a parent 200 wide sees it over 10 to 209, so 10 to 99 remains.
    return isInside ? widget->rect() & widget->parentWidget()->rect().translated(-widget->pos())
                    : widget->rect();
}

void StandardFaces::drawButtonFocus(QPainter* painter, const QRect& rect, const QStyleOption* option)
{
    if (!showsFocus(option))
        return;
    const QString themeClass = QStringLiteral("NuvoFocusFrame");
    const int radius = StandardFaces::radius(QStringLiteral("QPushButton"), rect);
    const int width = scaled(2);
    // The inner line continues under the outer ring, so that there is no gap at any scale.
    const int line = scaled(1);
    // With widths of 2 and 1, the inner line starts 1 pixel inside and is 2 wide. The outer ring
    // covers its first pixel, so 1 stays visible. The outer ring therefore has to be drawn last.
    drawRoundedRectBorder(*painter, kuiopt::shrunk(rect, width - line), radius - width + line,
                          color(themeClass, QStringLiteral("borderInner")), 2 * line);
    drawRoundedRectBorder(*painter, rect, radius, color(themeClass, QStringLiteral("border")), width);
}

QString StandardFaces::buttonPrefix(const QStyleOption* option)
{
    const auto* button = qstyleoption_cast<const QStyleOptionButton*>(option);
    QString prefix;
    // A flat button and a command link don't have the strong background of the default one.
    constexpr auto withoutBackground = QStyleOptionButton::Flat | QStyleOptionButton::CommandLinkButton;
    // The cast gives null for other options, such as those of tool buttons, which can only get
    // "selected-".
    if (button && button->features & QStyleOptionButton::DefaultButton &&
        !(button->features & withoutBackground))
        prefix = QStringLiteral("default-");
    // The order matters, as the prefix becomes part of a property's name: "default-selected-", not
    // the reverse.
    if (option->state & QStyle::State_On)
        prefix += QStringLiteral("selected-");
    return prefix;
}

void StandardFaces::drawMark(QPainter* painter, StyleMark mark, const QRect& area, const QColor& color)
{
    // The mark covers only 7 of the icon's 16 units. A small area gets a smaller one.
    const int size = qMin(scaled(16), qMin(area.width(), area.height()) * 16 / 7);
    drawStyleMark(painter, mark, kuiopt::calcCenterRect(area, QSize(size, size)), color);
}

void StandardFaces::fillRound(QPainter* painter, const QRectF& rect, const QColor& color)
{
    // Half the shorter side makes a square a circle and a bar one with round ends.
    const double radius = qMin(rect.width(), rect.height()) / 2;
    painter->save();
    painter->setRenderHint(QPainter::Antialiasing);
    painter->setPen(Qt::NoPen);
    painter->setBrush(color);
    painter->drawRoundedRect(rect, radius, radius);
    painter->restore();
}

// Fits the bar to whole pixels first, so that the long edges of a thin one aren't blurred.
void StandardFaces::fillBar(QPainter* painter, const QRect& rect, const QColor& color)
{
    const WholePixels pixels(painter, rect);
    fillRound(painter, pixels.rect(), color);
}

// Returns the strip of a tab that touches the page. Tabs below the page have it at the top, tabs
// on the left at their right side.
QRect StandardFaces::tabEdge(const QRect& rect, QTabBar::Shape shape, int thickness)
{
    QRect edge = rect;
    switch (shape) {
    case QTabBar::RoundedSouth:
    case QTabBar::TriangularSouth:
        edge.setHeight(thickness);
        break;
    case QTabBar::RoundedWest:
    case QTabBar::TriangularWest:
        // The right edge stays and the left one moves. As right() is the last column inside, a tab
        // over 0 to 99 and a thickness of 2 give 98, which leaves columns 98 and 99.
        edge.setLeft(edge.right() + 1 - thickness);
        break;
    case QTabBar::RoundedEast:
    case QTabBar::TriangularEast:
        edge.setWidth(thickness);
        break;
    default:
        // The remaining shapes are those above the page, so the strip is at the bottom.
        edge.setTop(edge.bottom() + 1 - thickness);
    }
    return edge;
}
