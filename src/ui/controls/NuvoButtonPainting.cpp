/*
 * Draws the button in the look of its theme class, or hands it to the QStyle when Qt's own style
 * is in use. paintEvent sets up a painter for paintOn, which applies flip and opacity and has
 * initStyleOption copy the widget's settings into one option. draw then gets the rectangles of the
 * parts from getRect and paints them from back to front. The parts take their settings from this
 * option, apart from a few read from d, so a new setting that affects the look usually has to be
 * copied there, too. The enforced general style takes background, border and text colours from a
 * fixed table instead of the theme.
 */
#include "ui/controls/NuvoButtonPrivate.h"

#include "ui/draw/DesignPixels.h"
#include "ui/draw/KDrawHelperBackground.h"
#include "ui/draw/KDrawHelperBorder.h"
#include "ui/draw/KDrawHelperImage.h"
#include "ui/draw/KDrawHelperPath.h"
#include "ui/draw/KDrawHelperProperty.h"
#include "ui/draw/KDrawHelperShadow.h"
#include "ui/draw/KDrawHelperShapes.h"
#include "ui/draw/KDrawHelperText.h"
#include "ui/draw/kuiopt.h"
#include "ui/icons/IconPictures.h"
#include "ui/icons/KDrawHelperIcon.h"

#include <QPainter>

using namespace KDrawHelper;

namespace {

// The value of the theme hint "borderWrapType" with which prepareBackground adds a shadow below
// the button.
constexpr int BottomWrap = 1;
// Used by indicatorColor when the theme class has no indicator colour.
const QColor UsualIndicator(36, 83, 222);
// Replaces an icon's own colours where they would be invisible on a strongly coloured background.
const QString WhiteIconColors = QStringLiteral("NuvoButton_White_IconColor");

// Returns the colours of the general style, which are the same in every skin.
const QHash<QString, QColor>& generalColors()
{
    // A key is an optional "default-", the property and an optional state. States without an entry
    // of their own use the key without a state: "text" has a single entry and so looks the same in
    // every state, while "default-text" differs when disabled.
    static const QHash<QString, QColor> colors = {
        {"background", Qt::white},
        {"background-hover", QColor(242, 242, 242)},
        {"background-down", QColor(230, 230, 230, 230)},
        {"background-disable", QColor(230, 230, 230, 76)},
        {"border", QColor(13, 13, 13, 31)},
        {"border-hover", QColor(13, 13, 13, 31)},
        {"border-down", QColor(13, 13, 13, 31)},
        {"border-disable", QColor(13, 13, 13, 26)},
        {"text", QColor(13, 13, 13, 230)},
        {"shadow", QColor(13, 13, 13, 61)},
        {"default-background", QColor(10, 108, 255)},
        {"default-background-hover", QColor(59, 137, 255)},
        {"default-background-down", QColor(0, 99, 244)},
        {"default-background-disable", QColor(230, 232, 236)},
        {"default-border", Qt::transparent},
        {"default-border-disable", Qt::transparent},
        {"default-text", Qt::white},
        {"default-text-disable", QColor(185, 189, 198)},
    };
    return colors;
}
// In design pixels, so it must go through scaled() before use.
constexpr int GeneralBorderRadius = 6;

// Only the plain button has a border in the general style. Any prefix, such as "default-", gives
// width 0, which also rules out the shadow in prepareBackground.
int generalBorderWidth(const QString& prefix)
{
    return prefix.isEmpty() ? scaled(1) : 0;
}

QColor generalColor(const QString& property, const QStyleOption* option)
{
    const QColor color = generalColors().value(attachPropState(property, option));
    // A key that is missing from the table gives an invalid colour and leads to the entry without
    // a state. Qt::transparent is a valid colour, so "default-border" stays transparent and
    // doesn't fall back.
    return color.isValid() ? color : generalColors().value(property);
}

int capsuleRadius(const QRect& rect)
{
    // Half of the shorter side makes the short ends semicircles: 100 x 32 gives 16, and so does
    // 100 x 33, because the division drops the remainder.
    return qMin(rect.width(), rect.height()) / 2;
}

QString propertyPrefix(bool isDefault)
{
    return isDefault ? QStringLiteral("default-") : QString();
}

QString propertyPrefix(const KStyleOptionLiteButton& option)
{
    // Asks the option and not the widget, so that all parts painted from one option agree on the
    // prefix.
    return propertyPrefix(option.features & QStyleOptionButton::DefaultButton);
}

// Returns the colour of arrows. If it is white, icons are white, too.
QColor indicatorColor(const KStyleOptionLiteButton& option)
{
    const QString name =
        tryGetColorPropertyName(option.themeClass, "indicator", propertyPrefix(option), &option);
    return getColorFromTheme(option.themeClass, name, UsualIndicator);
}

} // namespace

QString NuvoButton::styledAdjustedThemeProperty(const QString& property)
{
    // Qt's style knows no prefixed names, so the property stays as it is. Otherwise "text" becomes
    // "default-text" for a default button.
    return d->supports.useQtStyle() ? property : propertyPrefix(d->isDefault) + property;
}

// The focus ring of a capsule is a capsule, too.
int NuvoButton::styledAdjustedFocusBorderRadius(int radius) const
{
    return d->capsuleMode ? capsuleRadius(rect())
                          : INuvoStyleOptionDrawer::styledAdjustedFocusBorderRadius(radius);
}

// Fills the option that all themed painting works from. The order matters in places: the state
// must be complete before the theme supports see it, and the theme class must be known before the
// line spacing is looked up.
void NuvoButton::initStyleOption(KStyleOptionLiteButton& option) const
{
    initQtStyleOption(option);
    // Qt's own choice between sunken and raised is dropped, because the lines below decide anew
    // what counts as pressed.
    option.state &= ~(QStyle::State_Sunken | QStyle::State_Raised);
    // Checked wins over pressed: a checked button that is held down gets State_On but not
    // State_Sunken. drawArrow and drawDownArrowIcon rely on this, as each of the two states turns
    // the arrow by 180 degrees and together they would cancel out.
    if (isChecked())
        option.state |= QStyle::State_On | QStyle::State_Selected;
    else if (isDown() || d->clickingStyle)
        option.state |= QStyle::State_Sunken;
    // A waiting button is only painted as disabled. The widget itself isn't disabled here.
    if (d->waitingStyle)
        option.state &= ~QStyle::State_Enabled;
    d->supports.assignStyleOptionState(option.state);

    option.iconSize = actualIconSize();
    option.contentsMargins = contentsMargins();
    option.alignment = d->supports.alignment();
    option.spacing = d->supports.spacing();
    option.roundFlag = d->supports.roundFlag();
    option.borderRadius = d->supports.borderRadius();
    option.arrowType = d->arrowType;
    option.arrowIcon = d->arrowIcon;
    option.arrowSize = actualArrowSize();
    option.arrowSpacing = arrowSpacing();
    option.mnemonicModeEnabled = d->mnemonicMode;
    option.capsuleModeEnabled = d->capsuleMode;
    option.waitingStyle = d->waitingStyle;
    option.iconPosition = d->iconPosition;
    option.arrowPosition = arrowPosition();
    option.font = font();
    // With mnemonics on, the "&" that marks the shortcut isn't displayed and must not count for
    // the width. drawText compares this width with the available space to decide whether to elide.
    option.textWidth =
        d->measuredText.size(option.font, d->mnemonicMode ? Qt::TextShowMnemonic : 0, option.text).width();
    option.themeClass = themeClassName();
    option.painterOpacity = d->painterOpacity;
    option.iconRotation = iconRotation();
    // Gives the same result as actualLineSpacing(), but reuses the theme class found above instead
    // of determining it again.
    option.lineSpacing = d->supports.adaptedMetric(d->lineSpacingIn(option.themeClass));
    option.cleanSurface = d->supports.getCleanSurfaceFlag();
    option.wordWrap = d->wordWrap;
    // Wrapped text continues on the next line, so word wrap switches eliding off even if both are
    // set.
    option.textElide = d->textAutoElide && !d->wordWrap;
    option.underlineShortcut = style()->styleHint(QStyle::SH_UnderlineShortcut, &option, this);
    option.borderVisible = d->borderVisible;
    option.focusBorder = d->focusBorderVisible;
    option.enforcedGeneralStyle = d->enforcedGeneralStyle;
}

void NuvoButton::paintEvent(QPaintEvent*)
{
    QPainter painter(this);
    painter.setLayoutDirection(layoutDirection());
    paintOn(painter);
}

// Paints the whole button on any painter, with flip and opacity applied before either way of
// drawing, so that they also work with Qt's style.
void NuvoButton::paintOn(QPainter& painter)
{
    // The flip setting is a set of bits: 1 mirrors left to right, 2 top to bottom, and 3 does
    // both.
    constexpr int leftToRight = 1;
    constexpr int topToBottom = 2;
    if (d->flip & leftToRight) {
        // Scaling by -1 alone would move everything to negative coordinates, outside the widget.
        // With the shift first, x becomes width - x: in a button 100 wide, 10 is painted at 90.
        painter.translate(width(), 0);
        painter.scale(-1, 1);
    }
    if (d->flip & topToBottom) {
        painter.translate(0, height());
        painter.scale(1, -1);
    }
    if (d->painterOpacity < 1)
        painter.setOpacity(d->painterOpacity);

    // The style needs only the plain Qt option. initStyleOption is skipped here, and with it the
    // clicking and waiting looks that it sets.
    if (d->supports.useQtStyle()) {
        QStyleOptionButton option;
        initQtStyleOption(option);
        style()->drawControl(QStyle::CE_PushButton, &option, &painter, this);
        return;
    }
    KStyleOptionLiteButton option;
    initStyleOption(option);
    draw(&option, &painter);
}

void NuvoButton::styledDraw(const QStyleOption* option, QPainter* painter) const
{
    // The cast gives null for an option of another type, in which case draw does nothing.
    draw(qstyleoption_cast<const KStyleOptionLiteButton*>(option), painter);
}

void NuvoButton::draw(const KStyleOptionLiteButton* option, QPainter* painter) const
{
    if (!option || !painter)
        return;
    QRect iconRect, textRect, backgroundRect, arrowRect;
    getRect(*option, iconRect, textRect, backgroundRect, arrowRect);
    // getRect works from left to right, so these parts are mirrored for right-to-left layouts. In
    // a button 100 wide, an icon 16 wide at x = 8 moves to x = 76. The background rectangle is
    // used as it is.
    for (QRect* part : {&iconRect, &textRect, &arrowRect})
        *part = QStyle::visualRect(option->direction, option->rect, *part);
    // Later parts are painted over earlier ones, so the background must come first.
    drawBackground(painter, option, backgroundRect);
    drawFocusBorder(painter, option);
    drawText(painter, option, textRect);
    drawArrow(painter, option, arrowRect);
    drawIcon(painter, option, iconRect);
}

// Returns the arguments for drawBackGround, but also paints the shadow and sets the antialiasing
// hint on the painter. It must therefore run before the background is drawn, and the caller has to
// reset the hint.
KDrawBackGroundExArgs NuvoButton::prepareBackground(QPainter* painter, const KStyleOptionLiteButton& option,
                                                    const QRect& rect) const
{
    const bool isGeneral = option.enforcedGeneralStyle;
    // The last rule that applies wins: the option's radius, the theme's if that is below 1, the
    // fixed one of the general style, and finally the capsule's. The option's radius is used
    // unscaled, while the theme's and the general one are design pixels.
    int radius = option.borderRadius;
    if (radius < 1)
        radius = scaled(getHintFromTheme(option.themeClass, "borderRadius", 0));
    if (isGeneral)
        radius = scaled(GeneralBorderRadius);
    if (option.capsuleModeEnabled)
        radius = capsuleRadius(rect);
    painter->setRenderHint(QPainter::Antialiasing, radius > 0);

    // The focus ring replaces the border.
    const bool hasFocusRing = !isGeneral && option.state & QStyle::State_HasFocus &&
                              scaled(getHintFromTheme(option.themeClass, "borderWidth-focus", 1)) > 0 &&
                              getColorFromTheme(option.themeClass, "border-focus", QColor()).isValid();
    // In the general style hasFocusRing is false, so the border stays when the button gets the
    // focus.
    const bool hasBorder = option.borderVisible && !hasFocusRing;

    KDrawBackGroundExArgs args;
    args.roundFlags = radius > 0 ? option.roundFlag : 0;
    args.radius = radius;
    args.borderMode = hasBorder ? KDrawBackGroundExArgs::BorderAround : KDrawBackGroundExArgs::NoBorder;
    args.fixedGeometry = true;
    args.dpiScaledBorder = true;
    args.propPrefix = d->supports.themePropertyPrefix() + propertyPrefix(option);
    int borderWidth = scaled(getHintFromTheme(option.themeClass, "borderWidth", 0));
    if (isGeneral) {
        borderWidth = generalBorderWidth(args.propPrefix);
        KDrawBackGroundColorArgs& colors = args.colorArgs;
        colors.useColorArgs = true;
        colors.radius = radius;
        colors.borderWidth = borderWidth;
        // generalColor has already chosen the colour for the current state, so all four slots get
        // the same one and it doesn't matter which of them is used for drawing.
        colors.bgNormal = colors.bgHover = colors.bgDown = colors.bgDisabled =
            generalColor(args.propPrefix + "background", &option);
        colors.borderNormal = colors.borderHover = colors.borderDown = colors.borderDisabled =
            generalColor(args.propPrefix + "border", &option);
    }

    // Without a hint in the theme, the shadow goes together with the border and disappears when
    // the focus ring replaces it. A theme that sets the hint explicitly keeps the shadow in that
    // case. The border width is also the shadow's offset, so without a width there is nothing to
    // show.
    if (getHintFromTheme(option.themeClass, "borderWrapType", hasBorder ? BottomWrap : 0) != BottomWrap ||
        !option.borderVisible || borderWidth <= 0)
        return args;
    const QColor shadow = getColorFromTheme(
        option.themeClass, tryGetColorPropertyName(option.themeClass, "shadow", args.propPrefix, &option),
        isGeneral ? generalColor("shadow", &option) : QColor());
    if (!shadow.isValid() || shadow.alpha() == 0)
        return args;
    // The shadow is this inner rectangle moved down by the border width. For a 100 x 32 button
    // with width 1, it covers rows 1 to 30 and its shadow rows 2 to 31, so apart from the corners
    // only row 31 shows.
    const QRect inner = option.rect.marginsRemoved(QMargins() + borderWidth);
    QPainterPath around;
    around.addRect(option.rect);
    painter->save();
    // Keeps the shadow out of the button's body, where it would show through translucent
    // backgrounds such as that of the pressed general style. Intersecting preserves a clip that
    // the painter already has.
    painter->setClipPath(around - getBoundPath(inner, option.borderRadius, AllCorners), Qt::IntersectClip);
    KDrawShadowArgs shadowArgs(option.themeClass);
    shadowArgs.radius = radius;
    shadowArgs.offsetX = 0;
    shadowArgs.offsetY = borderWidth;
    shadowArgs.blurRadius = 0;
    shadowArgs.rect = inner;
    shadowArgs.color = shadow;
    drawShadowBorder(painter, shadowArgs);
    painter->restore();
    return args;
}

void NuvoButton::drawBackground(QPainter* painter, const KStyleOptionLiteButton* option,
                                const QRect& rect) const
{
    if (!painter || !option || !rect.isValid())
        return;
    KDrawBackGroundExArgs args = prepareBackground(painter, *option, rect);
    // While disabled, a checked button looks like a check button if the theme has these colours. The usual
    // ones for disabled buttons don't show that it is on.
    const QString checked = args.propPrefix + QStringLiteral("selected-");
    if (option->state & QStyle::State_Selected && !(option->state & QStyle::State_Enabled) &&
        getColorFromTheme(option->themeClass, checked + "background-disable", QColor()).isValid())
        args.propPrefix = checked;
    drawBackGround(painter, rect, option->themeClass, option, args);
    // prepareBackground may have switched this on. The parts drawn next must not inherit it.
    painter->setRenderHint(QPainter::Antialiasing, false);
}

void NuvoButton::drawFocusBorder(QPainter* painter, const KStyleOptionLiteButton* option) const
{
    if (!painter || !option || !option->borderVisible || !option->focusBorder)
        return;
    KDrawHelper::drawFocusBorder(
        painter, option->rect, option->themeClass, option, styledAdjustedFocusRoundFlag(option->roundFlag),
        styledAdjustedFocusBorderRadius(option->borderRadius), {}, propertyPrefix(*option));
}

void NuvoButton::drawText(QPainter* painter, const KStyleOptionLiteButton* option, const QRect& rect) const
{
    if (!painter || !option || !rect.isValid() || option->text.isEmpty())
        return;
    QRect textRect = rect;
    int flags = Qt::AlignHCenter;
    // May change both the rectangle and the flags, so the width is compared only afterwards.
    prepareTextArea(*option, textRect, flags);

    KDrawTextColorArgs colors;
    colors.propPrefix = propertyPrefix(*option);
    if (option->enforcedGeneralStyle) {
        colors.textNormal = colors.textHover = colors.textDown = colors.textDisabled =
            generalColor(colors.propPrefix + "text", option);
        colors.useColorArgs = true;
    }
    // Text that doesn't fit on its line is elided even if eliding is off: a width of 120 in a
    // space of 100 ends in an ellipsis. Wrapped text is exempt.
    const bool isCut = !option->wordWrap && option->textWidth > textRect.width();
    KDrawHelper::drawText(painter, textRect, option->text, flags, option->font, option->themeClass, option,
                          option->textElide || isCut ? Qt::ElideRight : Qt::ElideNone, "text", colors,
                          QColor(), option->lineSpacing);
}

void NuvoButton::drawIcon(QPainter* painter, const KStyleOptionLiteButton* option, const QRect& rect) const
{
    if (!painter || !option || !rect.isValid() || option->icon.isNull())
        return;
    const QRect target = kuiopt::calcCenterRect(rect, option->iconSize);
    painter->save();
    // Turns the painter and not the picture, so the waiting ring rotates in the same way as an
    // icon. Smoothing is needed only for turned pictures, and restore() below takes it back.
    if (!qFuzzyIsNull(option->iconRotation)) {
        rotateAbout(painter, QRectF(target).center(), option->iconRotation);
        painter->setRenderHints(QPainter::Antialiasing | QPainter::SmoothPixmapTransform);
    }
    // The ring takes the icon's place and size. A button without an icon has returned above and
    // shows no ring.
    if (option->waitingStyle) {
        drawWaitingIndicator(painter, option, target);
    } else {
        const bool isWhite = indicatorColor(*option) == QColor(Qt::white);
        KDrawHelper::drawIcon(painter, target,
                              isWhite ? bindIconStyleColor(option->icon, WhiteIconColors) : option->icon,
                              option, true, option->themeClass);
    }
    painter->restore();
}

void NuvoButton::drawWaitingIndicator(QPainter* painter, const KStyleOptionLiteButton* option,
                                      const QRect& rect) const
{
    if (!painter || !option || !rect.isValid())
        return;
    const double side = qMin(rect.width(), rect.height());
    // Half of the pen's width lies outside the path, so the ring is made smaller by one thickness.
    // For a side of 16 the pen is 2 wide and the path 14 across, which fills exactly 16.
    const double thickness = side / 8;
    const QRectF ring = kuiopt::calcCenterRectF(QRectF(rect), QSizeF(side - thickness, side - thickness));
    // The ring starts at the top and fades out clockwise.
    QConicalGradient fading(ring.center(), 100);
    fading.setColorAt(0, indicatorColor(*option));
    fading.setColorAt(1, Qt::transparent);
    painter->save();
    painter->setRenderHint(QPainter::Antialiasing);
    painter->setPen(QPen(QBrush(fading), thickness, Qt::SolidLine, Qt::RoundCap));
    painter->setBrush(Qt::NoBrush);
    // Qt counts in sixteenths of a degree, with 90 at the top and negative spans running
    // clockwise. The arc covers 300 degrees and leaves a gap of 60.
    painter->drawArc(ring, 90 * 16, -300 * 16);
    painter->restore();
}

void NuvoButton::drawArrow(QPainter* painter, const KStyleOptionLiteButton* option, const QRect& rect) const
{
    if (!painter || !option || !rect.isValid() || option->arrowType == Qt::NoArrow)
        return;
    QIcon icon = option->arrowIcon;
    // An icon set with setArrowIcon wins. Otherwise the theme's picture is chosen by indicator
    // colour, highlight and surface.
    if (icon.isNull()) {
        const auto isHighlighted = [&](const char* hint) {
            return getHintFromTheme(option->themeClass, hint, 0) >= 1;
        };
        QString name = "button_stroke_arrow_white";
        if (indicatorColor(*option) != QColor(Qt::white)) {
            const bool highlight =
                isHighlighted("highlightStyle") ||
                (option->state & QStyle::State_Selected && isHighlighted("highlightStyle-selected"));
            if (option->cleanSurface)
                name = highlight ? "clean_bbutton_stroke_arrow_highlight" : "clean_button_stroke_arrow";
            else
                name = highlight ? "button_stroke_arrow_highlight" : "button_stroke_arrow";
        }
        icon = loadIcon(name, this, IconDimensionSmall);
    }
    // Both an unset size (-1 x -1) and 0 x 0 fall back to the icon size.
    const QSize size =
        option->arrowSize.isValid() && !option->arrowSize.isNull() ? option->arrowSize : iconSize();
    const QRect target = icon.isNull() ? rect : kuiopt::calcCenterRect(rect, size);

    // A horizontal arrow points forwards or back, which depends on the layout direction.
    const int onwards = option->direction == Qt::RightToLeft ? 90 : -90;
    // The picture points down, and positive angles turn clockwise. From left to right, a right
    // arrow turns by -90 and points right; from right to left, it turns by 90 and points left.
    double turn = 0;
    if (option->arrowType == Qt::UpArrow)
        turn = 180;
    else if (option->arrowType == Qt::RightArrow)
        turn = onwards;
    else if (option->arrowType == Qt::LeftArrow)
        turn = -onwards;
    // A checked button shows its arrow reversed, so a down arrow points up.
    if (option->state & QStyle::State_On && d->autoRotateArrow)
        turn += 180;
    painter->save();
    if (!qFuzzyIsNull(turn))
        rotateAbout(painter, QRectF(target).center(), turn);
    drawDownArrowIcon(painter, option, target, icon);
    painter->restore();
}

void NuvoButton::drawDownArrowIcon(QPainter* painter, const KStyleOptionLiteButton* option, const QRect& rect,
                                   const QIcon& icon) const
{
    if (!painter || !option || !rect.isValid())
        return;
    painter->save();
    // Reverses the arrow while the button is pressed, on top of the turn already made in
    // drawArrow.
    if (option->state & QStyle::State_Sunken)
        rotateAbout(painter, QRectF(rect).center(), 180);
    // An icon given by the caller is drawn as it is. One loaded from the theme may have no
    // picture, and then an arrow is painted in the text colour of the current state, in the plain
    // text colour if there is none, or else in gray.
    if (!option->arrowIcon.isNull() || hasPicture(icon)) {
        KDrawHelper::drawIcon(painter, rect, icon, option, true);
    } else {
        const QColor plain = getColorFromTheme(option->themeClass, "text", Qt::gray);
        const QColor color = getColorFromTheme(option->themeClass, attachPropState("text", option), plain);
        // The painted arrow takes half of the space, rounded: 16 x 16 gives 8 x 8.
        drawDownArraw(*painter, kuiopt::calcCenterRect(rect, (QSizeF(rect.size()) / 2).toSize()), color);
    }
    painter->restore();
}
