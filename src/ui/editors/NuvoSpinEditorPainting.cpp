/*
 * Paints the spin editor, or leaves the whole job to Qt's style when the theme supports ask for
 * that. Otherwise paintEvent() collects the widget's state in a KStyleOptionLiteSpinBox and draw()
 * works from it: inner shadow, then face, then the step buttons on top. Each button gets a copy of
 * the option with hover, press, focus and enabled state narrowed to that button. Its symbol is the
 * option's icon if that has a picture, otherwise a triangle or bars in the indicator colour.
 * styledDraw() joins the same path with a caller's option.
 */
#include "ui/controls/IndicatorColor.h"
#include "ui/draw/DesignPixels.h"
#include "ui/draw/KDrawHelperBackground.h"
#include "ui/draw/KDrawHelperPath.h"
#include "ui/draw/KDrawHelperProperty.h"
#include "ui/draw/kuiopt.h"
#include "ui/draw/style/KStyleOptionLiteSpinBox.h"
#include "ui/editors/EditorFrame.h"
#include "ui/editors/NuvoLineEditor.h"
#include "ui/editors/NuvoSpinEditorPrivate.h"
#include "ui/icons/IconPictures.h"
#include "ui/icons/KDrawHelperIcon.h"

#include <QPainter>

#include <cmath>

using namespace KDrawHelper;

namespace {

// Corner bits for the round flags. Half of each value is the left corner at the same height (2
// gives 1, 8 gives 4), which drawButton() uses for right-to-left layouts.
constexpr int TopRight = 2;
constexpr int BottomRight = 8;

// The thickness of a symbol that is painted because there is no icon for it.
constexpr int BarThickness = 2;

// Returns the icon's rectangle in the button.
QRect symbolRect(const QRect& rect, const QSize& iconSize)
{
    // The intersection keeps an icon that is larger than its button from reaching outside it.
    return kuiopt::calcCenterRect(rect, iconSize) & rect;
}

bool drawIcon(QPainter* painter, const QIcon& icon, const QRect& place, bool enabled)
{
    // Returning false tells the caller to paint a substitute symbol in the same place.
    if (!hasPicture(icon))
        return false;
    icon.paint(painter, place, Qt::AlignCenter, enabled ? QIcon::Normal : QIcon::Disabled);
    return true;
}

void drawTriangle(QPainter* painter, const QRect& symbol, const QColor& color, bool pointsUp)
{
    // The triangle takes two thirds of the icon's space: 12 x 10 becomes 8 x 7, since 6.67 is
    // rounded up.
    const QSize size(int(std::round(symbol.width() * 2 / 3.0)), int(std::round(symbol.height() * 2 / 3.0)));
    const QRectF place = kuiopt::calcCenterRect(symbol, size);
    // With QRectF, bottom() is top plus height, whereas QRect's is one less, so the triangle spans
    // the full height of its place.
    const double base = pointsUp ? place.bottom() : place.top();
    const double tip = pointsUp ? place.top() : place.bottom();
    const QPointF corners[] = {{place.left(), base}, {place.right(), base}, {place.center().x(), tip}};
    painter->save();
    painter->setPen(Qt::NoPen);
    painter->setBrush(color);
    painter->drawConvexPolygon(corners, 3);
    painter->restore();
}

} // namespace

QString NuvoSpinEditor::propStyleWarning() const
{
    return EditorFrame::warningPrefix();
}

// Returns the icon in its displayed size, with colours for the theme's background.
QIcon NuvoSpinEditor::Private::buttonIcon(const Button& button, bool isIncrease) const
{
    // An icon that was set explicitly wins over the theme's. Without button symbols nothing is
    // loaded, and the result may be a null icon.
    if (!button.icon.isNull() || spin->buttonSymbols() == NoButtons)
        return button.icon;
    const bool isPlusMinus = spin->buttonSymbols() == PlusMinus;
    const char* const symbol =
        isPlusMinus ? (isIncrease ? "plus_m" : "minus_m") : (isIncrease ? "uparrow_l" : "downarrow_l");
    const double scale = Scaling::dpi();
    // The picture's name contains the size before scaling: a width of 24 at scale 1.5 asks for the
    // 16 picture. A scale of zero or less would break the division, so the width is then used as
    // it is.
    const int size = scale > 0 ? qRound(button.iconSize.width() / scale) : button.iconSize.width();
    const QString name = QStringLiteral("%1spinbox_stroke_%2_%3")
                             .arg(spin->themeCleanSurfaceFlag() ? "clean_" : "", symbol)
                             .arg(size);
    // Passes the normal and the disabled picture as one string, for example
    // "spinbox_stroke_plus_m_16;spinbox_stroke_plus_m_16_disable".
    return loadIcon(name + ';' + name + "_disable", spin);
}

void NuvoSpinEditor::initStyleOption(KStyleOptionLiteSpinBox& option) const
{
    if (!d->editor)
        return;
    // Has to come first: it fills in the rectangle, state and sub-controls, and the lines below
    // read or replace some of what it sets.
    QAbstractSpinBox::initStyleOption(&option);
    option.contentsMargins = contentsMargins();
    option.roundFlag = d->supports.roundFlag();
    option.borderRadius = d->supports.borderRadius();
    option.alignment = d->supports.alignment();
    option.themeClass = themeClassName();
    option.frame = hasFrame();
    // Remembers the press before the focus branch below removes State_Sunken from the state.
    // drawButton() needs it to tell a real press.
    option.pressed = option.state & QStyle::State_Sunken;
    // Unless steps are disabled at the bounds, both buttons look usable even at the end of the
    // range. This affects the painting only, not stepEnabled() itself.
    option.stepEnabled = isDisableOnBound() ? stepEnabled() : StepUpEnabled | StepDownEnabled;
    option.symbolButtonPos = d->position;
    option.borderWidth = d->borderWidth;
    option.buttonWidth = actualButtonSize().width();
    option.buttonSpacing = d->buttonSpacing;
    // -1 stands for a theme without this hint. In that case buttons at the left and right get a
    // scaled radius of 3, and the others follow the field's radius. A hint of 0 counts and gives
    // square corners.
    const int radius = getHintFromTheme(option.themeClass, d->layoutPropPrefix() + "borderRadius", -1);
    option.layoutBorderRadius = d->position == Pos_LeftRight ? scaled(3) : option.borderRadius;
    if (radius >= 0)
        option.layoutBorderRadius = scaled(radius);
    option.symbolName = QStringLiteral("button-");
    option.cleanSurface = themeCleanSurfaceFlag();
    // With focus, the field itself shows neither hover nor press, so these flags are removed from
    // state. The full set survives in focusState, from which drawButton() restores it for the
    // buttons.
    if (hasFocus() || d->editor->hasFocus()) {
        option.focusState = option.state | QStyle::State_HasFocus;
        option.state = option.focusState & ~(QStyle::State_MouseOver | QStyle::State_Sunken);
    }
    d->supports.assignStyleOptionState(option.state);
    option.increaseIcon = d->buttonIcon(d->increase, true);
    option.increaseIconSize = actualIncreaseIconSize();
    option.decreaseIcon = d->buttonIcon(d->decrease, false);
    option.decreaseIconSize = actualDecreaseIconSize();
}

void NuvoSpinEditor::paintEvent(QPaintEvent* /*event*/)
{
    QPainter painter(this);
    if (d->supports.useQtStyle()) {
        QStyleOptionSpinBox option;
        QAbstractSpinBox::initStyleOption(&option);
        style()->drawComplexControl(QStyle::CC_SpinBox, &option, &painter, this);
        return;
    }
    KStyleOptionLiteSpinBox option;
    initStyleOption(option);
    draw(&painter, &option);
}

void NuvoSpinEditor::styledDraw(const QStyleOption* option, QPainter* painter) const
{
    // The cast gives null for an option of another type, and such a call paints nothing.
    if (const auto* const own = qstyleoption_cast<const KStyleOptionLiteSpinBox*>(option); own && painter)
        draw(painter, own);
}

void NuvoSpinEditor::draw(QPainter* painter, const KStyleOptionLiteSpinBox* option) const
{
    if (!painter || !option)
        return;
    const QString themeClass = option->themeClass.isEmpty() ? themeClassName() : option->themeClass;
    // A radius below 1 in the option counts as not set, and the theme's hint is used instead.
    const int radius =
        option->borderRadius >= 1 ? option->borderRadius : scaledHint(themeClass, "borderRadius");
    const EditorFrame::Shape shape = {option->roundFlag, radius, hasFrame()};
    // Straight edges are painted without antialiasing. The hint is switched off again at the end,
    // whatever it was before the call.
    painter->setRenderHint(QPainter::Antialiasing, radius != 0);
    EditorFrame::drawInnerShadow(painter, *option, themeClass, shape, 1, 0);
    drawBackGround(painter, option->rect, themeClass, option,
                   EditorFrame::face(themeClass, shape, hasWarningStyle()));
    drawButtonSymbols(painter, option);
    painter->setRenderHint(QPainter::Antialiasing, false);
}

void NuvoSpinEditor::drawButtonSymbols(QPainter* painter, const KStyleOptionLiteSpinBox* option) const
{
    // Also skips both buttons if one of them would be wider than the whole field.
    if (!painter || !option || !option->rect.isValid() || option->buttonWidth <= 0 ||
        option->buttonWidth > option->rect.width() || option->buttonSymbols == NoButtons)
        return;
    drawIncreaseButton(painter, option);
    drawDecreaseButton(painter, option);
}

void NuvoSpinEditor::drawIncreaseButton(QPainter* painter, const KStyleOptionLiteSpinBox* option) const
{
    d->drawButton(painter, *option, true);
}

void NuvoSpinEditor::drawDecreaseButton(QPainter* painter, const KStyleOptionLiteSpinBox* option) const
{
    d->drawButton(painter, *option, false);
}

void NuvoSpinEditor::Private::drawButton(QPainter* painter, const KStyleOptionLiteSpinBox& option,
                                         bool isIncrease) const
{
    const QStyle::SubControl control = isIncrease ? QStyle::SC_SpinBoxUp : QStyle::SC_SpinBoxDown;
    // The rectangle comes from the widget's own layout, not from option.rect.
    const QRect rect = isIncrease ? increaseButtonRect() : decreaseButtonRect();
    if (!(option.subControls & control) || !rect.isValid())
        return;

    KStyleOptionLiteSpinBox button = option;
    const bool canStep = option.stepEnabled & (isIncrease ? StepUpEnabled : StepDownEnabled);
    // Brings back the hover and press flags that initStyleOption() took out of the state of a
    // focused field.
    if (option.state & QStyle::State_HasFocus)
        button.state = option.focusState;
    // Both buttons start from the same state, so the one that isn't active must lose these flags.
    // Otherwise hovering over one button would highlight both.
    if (option.activeSubControls != control)
        button.state &= ~(QStyle::State_Selected | QStyle::State_MouseOver | QStyle::State_HasFocus |
                          QStyle::State_Sunken);
    button.state.setFlag(QStyle::State_Sunken, button.state & QStyle::State_Sunken && option.pressed);
    if (!canStep)
        button.state &= ~QStyle::State_Enabled;

    int roundFlag = option.buttonRoundFlag;
    // The upper button touches the field's top corner and the lower one its bottom corner. Swapped
    // buttons swap the flags too: a reversed increase button gets BottomRight.
    if (position == Pos_UpDown) {
        roundFlag = isIncrease != isReversed ? TopRight : BottomRight;
        // Use the corners on the other side.
        if (spin->layoutDirection() == Qt::RightToLeft)
            roundFlag /= 2;
    }
    const QString& themeClass = option.themeClass;
    QColor color = getColorFromTheme(
        themeClass, tryGetColorPropertyName(themeClass, "background", option.symbolName, &button), QColor());
    const bool isUsed = button.state & (QStyle::State_MouseOver | QStyle::State_Sunken);
    // Without a theme class, a hovered or pressed button gets a faint tint with an alpha of 13 out
    // of 255. A disabled button gets none.
    if (themeClass.isEmpty() && isUsed && button.state & QStyle::State_Enabled)
        color = QColor::fromRgba(0x0D0D0D0D);
    if (color.isValid() && color.alpha() != 0) {
        painter->save();
        painter->setRenderHint(QPainter::Antialiasing, option.layoutBorderRadius >= 1);
        // The radius of the field's outer edge is larger by the border's width.
        const int radius = position == Pos_UpDown ? qMax(0, option.layoutBorderRadius - borderWidth)
                                                  : option.layoutBorderRadius;
        // For buttons one above the other, a layout radius of 4 and a border of 1 give 3 here. A
        // border wider than the radius gives 0, not a negative radius.
        painter->fillPath(getBoundPath(rect, radius, roundFlag), color);
        painter->restore();
    }

    // The symbol is dimmed if this direction is blocked or if the whole widget is disabled.
    const bool enabled = canStep && spin->isEnabled();
    const bool isPlusMinus = option.buttonSymbols == PlusMinus;
    if (isIncrease && isPlusMinus)
        spin->drawPlusIndicator(&button, painter, rect, enabled);
    else if (isIncrease)
        spin->drawUpArrow(&button, painter, rect, enabled);
    else if (isPlusMinus)
        spin->drawMinusIndicator(&button, painter, rect, enabled);
    else
        spin->drawDownArrow(&button, painter, rect, enabled);
}

QColor NuvoSpinEditor::defaultIndicatorColor(const QString& themeClass, bool enabled) const
{
    // The leading :: selects the free function. Without it, this method would call itself without
    // end.
    return ::defaultIndicatorColor(themeClass, enabled);
}

void NuvoSpinEditor::drawUpArrow(const KStyleOptionLiteSpinBox* option, QPainter* painter, const QRect& rect,
                                 bool enabled) const
{
    if (!option || !painter || !rect.isValid())
        return;
    const QRect symbol = symbolRect(rect, option->increaseIconSize);
    if (!drawIcon(painter, option->increaseIcon, symbol, enabled))
        drawTriangle(painter, symbol, defaultIndicatorColor(option->themeClass, enabled), true);
}

void NuvoSpinEditor::drawDownArrow(const KStyleOptionLiteSpinBox* option, QPainter* painter,
                                   const QRect& rect, bool enabled) const
{
    if (!option || !painter || !rect.isValid())
        return;
    const QRect symbol = symbolRect(rect, option->decreaseIconSize);
    if (!drawIcon(painter, option->decreaseIcon, symbol, enabled))
        drawTriangle(painter, symbol, defaultIndicatorColor(option->themeClass, enabled), false);
}

void NuvoSpinEditor::drawPlusIndicator(const KStyleOptionLiteSpinBox* option, QPainter* painter,
                                       const QRect& rect, bool enabled) const
{
    if (!option || !painter || !rect.isValid())
        return;
    const QRect symbol = symbolRect(rect, option->increaseIconSize);
    if (drawIcon(painter, option->increaseIcon, symbol, enabled))
        return;
    const QColor color = defaultIndicatorColor(option->themeClass, enabled);
    // The plus is two bars crossing in the middle of the symbol, one across its full width and one
    // over its full height. The minus below uses just the horizontal one.
    painter->fillRect(kuiopt::calcCenterRect(symbol, {symbol.width(), scaled(BarThickness)}), color);
    painter->fillRect(kuiopt::calcCenterRect(symbol, {scaled(BarThickness), symbol.height()}), color);
}

void NuvoSpinEditor::drawMinusIndicator(const KStyleOptionLiteSpinBox* option, QPainter* painter,
                                        const QRect& rect, bool enabled) const
{
    if (!option || !painter || !rect.isValid())
        return;
    const QRect symbol = symbolRect(rect, option->decreaseIconSize);
    if (!drawIcon(painter, option->decreaseIcon, symbol, enabled))
        painter->fillRect(kuiopt::calcCenterRect(symbol, {symbol.width(), scaled(BarThickness)}),
                          defaultIndicatorColor(option->themeClass, enabled));
}
