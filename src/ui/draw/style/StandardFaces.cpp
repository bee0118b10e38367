#include "ui/draw/style/StandardFaces.h"

#include "ui/draw/DesignPixels.h"
#include "ui/draw/KDrawHelperBackground.h"
#include "ui/draw/KDrawHelperBorder.h"
#include "ui/draw/KDrawHelperProperty.h"
#include "ui/draw/WholePixels.h"
#include "ui/draw/kuiopt.h"

#include <QApplication>
#include <QPainter>
#include <QStyleOption>
#include <QWidget>

#include <algorithm>
#include <cmath>

using namespace KDrawHelper;

namespace {

bool showsFocus(const QStyleOption* option)
{
    const QStyle::State shown = QStyle::State_HasFocus | QStyle::State_KeyboardFocusChange;
    return (option->state & shown) == shown;
}

double luminance(const QColor& color)
{
    const auto linear = [](double part) { return std::pow(part, 2.2); };
    return 0.2126 * linear(color.redF()) + 0.7152 * linear(color.greenF()) + 0.0722 * linear(color.blueF());
}

bool isReadable(const QColor& text, const QColor& background)
{
    constexpr double leastContrast = 3;
    const auto [darker, lighter] = std::minmax({luminance(text), luminance(background)});
    return (lighter + 0.05) / (darker + 0.05) >= leastContrast;
}

// Returns the colour that the program has given to a field, for example to mark a wrong entry. Returns an
// invalid one if there is none, or if the text can't be read on it: many programs set a pale colour for dark
// text, and no colour for the text, which is light in a dark skin.
QColor ownFieldColor(const QPalette& palette)
{
    const QColor color = palette.color(QPalette::Base);
    const QPalette usual = QApplication::palette("QLineEdit");
    const bool isOwn = color.alpha() > 0 && color != usual.color(palette.currentColorGroup(), QPalette::Base);
    return isOwn && isReadable(palette.color(QPalette::Active, QPalette::Text), color) ? color : QColor();
}

} // namespace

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

QColor StandardFaces::fieldArrowColor(const QPalette& palette, bool enabled)
{
    if (!ownFieldColor(palette).isValid())
        return arrowColor(enabled);
    return palette.color(enabled ? palette.currentColorGroup() : QPalette::Disabled, QPalette::Text);
}

int StandardFaces::radius(const QString& themeClass, const QRect& rect)
{
    const int usual = getHintFromTheme(themeClass, QStringLiteral("borderRadius"), 0);
    constexpr int highestLow = 25;
    return rect.height() > scaled(highestLow)
               ? scaledHint(themeClass, QStringLiteral("borderRadius-high"), usual)
               : scaled(usual);
}

bool StandardFaces::drawFace(QPainter* painter, const QRect& rect, const QString& themeClass,
                             const QStyleOption* option, const QString& prefix, int radius,
                             const QColor& background)
{
    if (!hasThemeClass(themeClass))
        return false;
    KDrawBackGroundExArgs look;
    look.propPrefix = prefix;
    if (radius < 0 && getHintFromTheme(themeClass, QStringLiteral("borderRadius-high"), -1) >= 0)
        radius = StandardFaces::radius(themeClass, rect);
    look.fixedGeometry = radius >= 0;
    look.radius = qMax(0, radius);
    if (background.isValid()) {
        look.colorArgs.useColorArgs = true;
        look.colorArgs.bgNormal = background;
        look.colorArgs.radius = look.radius;
        look.colorArgs.renderHints = getHintFromTheme(themeClass, QStringLiteral("RenderHints"), -1);
    }
    drawBackGround(painter, rect, themeClass, option, look);
    return true;
}

bool StandardFaces::drawEditorFace(QPainter* painter, const QString& themeClass, const QStyleOption* option)
{
    QStyleOption face = *option;
    face.state &= ~(QStyle::State_Sunken | QStyle::State_Selected);
    if (option->state & QStyle::State_HasFocus)
        face.state &= ~QStyle::State_MouseOver;
    return drawFace(painter, option->rect, themeClass, &face, QString(), -1,
                    themeClass == QLatin1String("QLineEdit") ? ownFieldColor(option->palette) : QColor());
}

QPalette StandardFaces::rowPalette(const QPalette& palette)
{
    const QColor selection =
        color(QStringLiteral("Item_Of_QAbstractItemView"), QStringLiteral("background-selected"));
    const QString usual = QStringLiteral("QApplication");
    if (!selection.isValid() ||
        palette.color(QPalette::Active, QPalette::Highlight) != color(usual, QStringLiteral("highlight")) ||
        palette.color(QPalette::Active, QPalette::HighlightedText) !=
            color(usual, QStringLiteral("highlightedText")))
        return palette;
    QPalette soft = palette;
    for (const QPalette::ColorGroup group : {QPalette::Active, QPalette::Inactive}) {
        soft.setColor(group, QPalette::Highlight, selection);
        soft.setColor(group, QPalette::HighlightedText, palette.color(group, QPalette::Text));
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
    for (const QRect& line : QRegion(outer) - inner)
        painter->fillRect(line, color);
}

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
    drawRoundedRectBorder(*painter, kuiopt::shrunk(rect, width - line), radius - width + line,
                          color(themeClass, QStringLiteral("borderInner")), 2 * line);
    drawRoundedRectBorder(*painter, rect, radius, color(themeClass, QStringLiteral("border")), width);
}

QString StandardFaces::buttonPrefix(const QStyleOption* option)
{
    const auto* button = qstyleoption_cast<const QStyleOptionButton*>(option);
    QString prefix;
    if (button && button->features & QStyleOptionButton::DefaultButton)
        prefix = QStringLiteral("default-");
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
    const double radius = qMin(rect.width(), rect.height()) / 2;
    painter->save();
    painter->setRenderHint(QPainter::Antialiasing);
    painter->setPen(Qt::NoPen);
    painter->setBrush(color);
    painter->drawRoundedRect(rect, radius, radius);
    painter->restore();
}

void StandardFaces::fillBar(QPainter* painter, const QRect& rect, const QColor& color)
{
    const WholePixels pixels(painter, rect);
    fillRound(painter, pixels.rect(), color);
}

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
        edge.setLeft(edge.right() + 1 - thickness);
        break;
    case QTabBar::RoundedEast:
    case QTabBar::TriangularEast:
        edge.setWidth(thickness);
        break;
    default:
        edge.setTop(edge.bottom() + 1 - thickness);
    }
    return edge;
}
