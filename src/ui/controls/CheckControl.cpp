/*
 * Does the work that check boxes and radio buttons have in common: it takes metrics from the
 * toolkit's style, fills the style option, divides the button into indicator and text, and draws
 * the text and the focus ring. The button calls initStyleOption() first, because layout, size and
 * drawing read their values from the option. The mark's animation runs on a dynamic property of
 * the button, which initStyleOption() copies into the option and revealedPart() turns into a
 * shape.
 */
#include "ui/controls/CheckControl.h"

#include "ui/controls/NuvoButton.h"
#include "ui/draw/DesignPixels.h"
#include "ui/draw/KDrawHelperBorder.h"
#include "ui/draw/KDrawHelperText.h"
#include "ui/draw/KDrawHelperTheme.h"
#include "ui/draw/kuiopt.h"
#include "ui/draw/style/INuvoStyleOptionDrawer.h"
#include "ui/draw/style/KStyleOptionLiteCheckBox.h"
#include "ui/draw/style/StandardFaces.h"
#include "ui/draw/style/StandardWidgets.h"
#include "ui/draw/style/StyleMetric.h"
#include "ui/icons/IconPictures.h"

#include <QAbstractButton>
#include <QPainter>

namespace {

constexpr int UsualIndicatorSize = 16;
constexpr int LongestAnimation = 3000;
// The ratio 2 / 24 applied to an indicator of 16 pixels gives about 1.33.
constexpr double EmptyEdge = 1.34; // of the indicator's icon, in design pixels; 2 of 24 in the larger icon

} // namespace

CheckControl::CheckControl(QAbstractButton* button, NuvoThemeSupports& supports,
                           NuvoStyle::KMargnsMetric margins)
    : button(button)
    , supports(supports)
    , marginsMetric(margins)
{
    // Keeps `supports` from emitting signals while the initial values are set, when the button is
    // still under construction.
    const QSignalBlocker constructing(supports);
    // 1 stands for a complete mark. A button that is checked without an animation thus shows its
    // whole mark at once.
    button->setProperty(MorphProperty, 1.0);

    const NuvoStyle* const toolkit = toolkitStyle();
    KStyleOptionLiteCheckBox option;
    // The state has to be in the option before the style is asked for metrics, since these may
    // depend on it.
    supports.assignStyleOptionState(option.state);
    const int spacing = toolkit->pixelMetric(NuvoStyle::PM_DefaultSpacing, &option, button);
    button->setContentsMargins(toolkit->marginsMetric(marginsMetric, &option, button));
    button->setIconSize(toolkit->sizeMetric(NuvoStyle::IconSize, &option, button));
    if (toolkit->styleHint(NuvoStyle::SH_HoverAttribute, &option, button))
        button->setAttribute(Qt::WA_Hover);
    supports.setSpacing(spacing, false);
    supports.setAlignment(Qt::AlignLeft | Qt::AlignVCenter, false);
    supports.setAdaptToFontScaling(true);
}

const NuvoStyle* CheckControl::toolkitStyle() const
{
    return sizingStyle(button->style());
}

QSize CheckControl::indicatorSize() const
{
    // An icon size with a zero or negative side would leave no indicator to draw or click, so the
    // usual size replaces it.
    const QSize size = button->iconSize();
    return size.isEmpty() ? Scaling::dpiScaledSize(UsualIndicatorSize, UsualIndicatorSize) : size;
}

QSize CheckControl::textSize(const KStyleOptionLiteBaseRadioCheckBox& option) const
{
    // With TextShowMnemonic the marker takes no room, so "&Save" is measured as "Save". The flag
    // has to match the one in drawText(), or the text could be elided although it fits.
    const int flags = Qt::TextSingleLine | (option.mnemonicModeEnabled ? Qt::TextShowMnemonic : 0);
    return m_measuredText.size(option.font, flags, option.text);
}

void CheckControl::setSpacing(int value)
{
    // Compared before the setter runs, because afterwards the old value is gone. The new spacing
    // changes the size hint, so a layout has to be told.
    const bool isNew = value != supports.spacing();
    supports.setSpacing(value);
    if (isNew && button->isVisible())
        button->updateGeometry();
}

void CheckControl::setAlignment(Qt::Alignment alignment)
{
    supports.setAlignment(alignment);
    button->update();
}

Qt::TextElideMode CheckControl::elideMode() const
{
    if (m_elideModeSet)
        return m_elideMode;
    // Until a mode is set, the text is cut at the end away from the indicator: on the left if the
    // indicator is on the right, otherwise on the right.
    return supports.alignment() & Qt::AlignRight ? Qt::ElideLeft : Qt::ElideRight;
}

void CheckControl::setElideMode(Qt::TextElideMode mode)
{
    if (mode == elideMode())
        return;
    m_elideMode = mode;
    // From now on elideMode() returns the stored mode and no longer follows the alignment.
    m_elideModeSet = true;
    button->update();
}

void CheckControl::setToggleAnimationDuration(int duration)
{
    // 5000 becomes 3000 and -1 becomes 0. With 0, reveal() starts no animation.
    toggleAnimationDuration = qBound(0, duration, LongestAnimation);
}

void CheckControl::setFocusBorderVisible(bool visible)
{
    if (visible == focusBorderVisible)
        return;
    focusBorderVisible = visible;
    if (button->isVisible())
        button->update();
}

void CheckControl::updateFont()
{
    if (supports.needAutoUpdateFont())
        button->setFont(supports.textFont());
}

void CheckControl::updateContentsMargins()
{
    // Both conditions must hold before the margins are replaced with those that the style gives
    // for the present state.
    if (!supports.needUsingDefaultContentsMargins() || !supports.needAutoUpdateContentsMargins())
        return;
    KStyleOptionLiteCheckBox option;
    supports.assignStyleOptionState(option.state);
    button->setContentsMargins(toolkitStyle()->marginsMetric(marginsMetric, &option, button));
}

void CheckControl::initStyleOption(KStyleOptionLiteBaseRadioCheckBox& option, const QString& themeClass) const
{
    option.contentsMargins = button->contentsMargins();
    option.alignment = supports.alignment();
    option.spacing = supports.spacing();
    option.mnemonicModeEnabled = mnemonicMode;
    option.font = button->font();
    option.fontMetrics = QFontMetrics(button->font());
    option.themeClass = themeClass;
    option.highlightCheck = highlightCheck;
    option.checkMorphValue = KDrawHelper::dynamicProperty(button, MorphProperty).toReal();
    // Asks the button's own style and not the toolkit's, so the underline follows the style that
    // the button actually uses.
    option.underlineShortcut = button->style()->styleHint(QStyle::SH_UnderlineShortcut, &option, button);
    option.elideMode = elideMode();
    option.focusBorder = focusBorderVisible;
    // The radius is in design pixels and has to be scaled. The round flags below name corners and
    // are used as they are.
    option.borderRadius =
        scaled(KDrawHelper::getHintFromTheme(themeClass, QStringLiteral("borderRadius"), 4));
    option.roundFlag =
        KDrawHelper::getHintFromTheme(themeClass, QStringLiteral("roundFlags"), KDrawHelper::AllCorners);
}

QMargins CheckControl::focusBorderMargins(const QStyleOption* option) const
{
    const int width = toolkitStyle()->pixelMetric(NuvoStyle::PM_FocusBorderWidth, option, button);
    if (width <= 0)
        return QMargins();
    // Adds the ring's width to all four sides. At a scale of 1, a width of 2 gives margins of 5 on
    // the left and right and 2 at the top and bottom.
    return Scaling::dpiScaledMargins(3, 0, 3, 0) + width;
}

CheckControl::Parts CheckControl::parts(const KStyleOptionLiteBaseRadioCheckBox& option) const
{
    const QSize size = indicatorSize();
    QMargins border = focusBorderMargins(&option);
    // The ring around what has the focus is a little narrower than the margin that a layout can cut off. The
    // difference is the empty edge of the indicator's icon, which may be cut off, too. Icons of the program may
    // have none.
    const int cut = StandardWidgets::cutChoiceMargin(button, StandardWidgets::choiceMargin());
    const int emptyEdge = hasPicture(option.icon) ? 0 : scaled(EmptyEdge);
    // The sum of the horizontal margins is fixed here, and the branches below only divide it
    // between the sides. The area therefore keeps its width wherever the indicator moves.
    const int both = border.left() + border.right() - cut;
    if (option.direction == Qt::RightToLeft) {
        const QWidget* const parent = button->parentWidget();
        // The number of pixels by which the button extends past its parent's right edge, or a
        // negative number if it ends before that. A button without a parent counts as 0.
        const int beyond = parent ? button->geometry().right() + 1 - parent->width() : 0;
        // With borders of 5, a cut of 4, 8 pixels beyond the parent, a choice margin of 8 and an
        // empty edge of 1, the right margin is max(5, 8 - 1) = 7 and the left one 6 - 7 = -1.
        border.setRight(qMax(border.right(), qMin(beyond, StandardWidgets::choiceMargin()) - emptyEdge));
        border.setLeft(both - border.right());
    } else {
        // With borders of 5, a cut of 8 and an empty edge of 1, the left margin is max(-3, -1) =
        // -1 and the right one 2 + 1 = 3. The lower limit lets no more than the icon's empty edge
        // be cut off.
        border.setLeft(qMax(border.left() - cut, -emptyEdge));
        border.setRight(both - border.left());
    }
    const QRect area = option.rect - border;
    // Without text the indicator is centred and the contents margins play no part. The text
    // rectangle is null.
    if (option.text.isEmpty())
        return {kuiopt::calcCenterRect(area, size), QRect()};

    const QRect content = area - option.contentsMargins;
    // Mirrors left and right for right-to-left layouts, so the test for AlignRight below refers to
    // the side on the screen.
    Qt::Alignment alignment = QStyle::visualAlignment(option.direction, option.alignment);
    alignment = (alignment & Qt::AlignHorizontal_Mask) | Qt::AlignVCenter;
    Parts parts{kuiopt::calcSubRect(content, size, alignment), content};
    // QRect's right edge is its last pixel, hence the extra 1. An indicator at 0 to 15 with a
    // spacing of 8 puts the text's left edge at 24, which leaves pixels 16 to 23 free.
    if (alignment & Qt::AlignRight)
        parts.text.setRight(parts.indicator.left() - option.spacing - 1);
    else
        parts.text.setLeft(parts.indicator.right() + option.spacing + 1);
    return parts;
}

// Returns the width of Qt's own size hint without measuring the text again.
int CheckControl::qtWidthHint(QStyle::ContentsType type,
                              const KStyleOptionLiteBaseRadioCheckBox& option) const
{
    constexpr int spaceAfterIcon = 4;
    // Adding to the width alone is enough, as the caller takes its height from elsewhere.
    QSize contents = textSize(option);
    if (!option.icon.isNull())
        contents.rwidth() += option.iconSize.width() + spaceAfterIcon;
    return button->style()->sizeFromContents(type, &option, contents, button).width();
}

QSize CheckControl::sizeHint(QStyle::ContentsType type, const KStyleOptionLiteBaseRadioCheckBox& option,
                             int extraWidth) const
{
    int textWidth = 0;
    // Spacing counts only if there is text to separate: an indicator of 16, a spacing of 8 and a
    // text of 50 need 74 pixels before margins and extra width.
    if (!option.text.isEmpty())
        textWidth = textSize(option).width() + option.spacing;
    const QMargins& margins = option.contentsMargins;
    const int width = qMax(qtWidthHint(type, option), indicatorSize().width() + margins.left() +
                                                          margins.right() + textWidth + extraWidth);
    // The taller of indicator and text line decides, so neither a large icon nor a large font is
    // cut off.
    const int height = qMax(indicatorSize().height(), KDrawHelper::getDesignTextLineHeight(button->font()));
    const QMargins border = focusBorderMargins(&option);
    return QSize(width + border.left() + border.right() + margins.left() + margins.right(),
                 height + margins.top() + margins.bottom());
}

QRect CheckControl::hitRect(const KStyleOptionLiteBaseRadioCheckBox& option) const
{
    const bool indicatorOnly = option.text.isEmpty() || option.alignment & Qt::AlignRight;
    return indicatorOnly ? parts(option).indicator : QRect();
}

QRect CheckControl::focusRect(const QRect& rect, int distance) const
{
    if (!focusBorderEnabled)
        return QRect();
    if (!button->text().isEmpty())
        return rect;
    const int grown = scaled(distance);
    // Without text the ring surrounds the centred indicator. At a scale of 1, an indicator of 16
    // and a distance of 2 give a square of 20.
    return kuiopt::calcCenterRect(rect, indicatorSize()).adjusted(-grown, -grown, grown, grown);
}

QIcon::Mode CheckControl::iconMode(const QStyleOption& option)
{
    // The order sets the priority: a disabled button stays disabled even under the mouse, and a
    // pressed one doesn't fall back to the hover icon.
    if (!(option.state & QStyle::State_Enabled))
        return QIcon::Disabled;
    if (option.state & (QStyle::State_Sunken | QStyle::State_Selected))
        return QIcon::Selected;
    return option.state & QStyle::State_MouseOver ? QIcon::Active : QIcon::Normal;
}

bool CheckControl::drawOwnIcon(QPainter* painter, const KStyleOptionLiteBaseRadioCheckBox& option,
                               const QRect& rect)
{
    if (!hasPicture(option.icon))
        return false;
    // The partly checked state uses the "on" picture, as QIcon has no third state.
    const bool checked = option.state & (QStyle::State_On | QStyle::State_NoChange);
    option.icon.paint(painter, rect, Qt::AlignCenter, iconMode(option), checked ? QIcon::On : QIcon::Off);
    return true;
}

QPainterPath CheckControl::revealedPart(const KStyleOptionLiteBaseRadioCheckBox& option, const QRectF& rect,
                                        AddShape addMiddle, double middleShare)
{
    const bool checked = option.state & (QStyle::State_On | QStyle::State_NoChange);
    // An unchecked indicator has no mark to reveal, so it gets an empty path just like a finished
    // one. Callers must not take that path as a clip, which would hide everything.
    if (!checked || qFuzzyCompare(option.checkMorphValue, 1.0))
        return QPainterPath();
    const auto middle = [&](double progress) {
        QPainterPath path;
        (path.*addMiddle)(kuiopt::calcCenterRectF(rect, rect.size() * middleShare * progress));
        return path;
    };
    QPainterPath whole;
    whole.addRect(rect);
    // Cuts the full middle out of the rectangle and puts back the part reached so far, so the
    // frame stays visible throughout. For a size of 16, a share of 0.5 and a progress of 0.5, the
    // hole measures 8 and the shape inside it 4.
    return whole - middle(1) + middle(qBound(0.0, option.checkMorphValue, 1.0));
}

void CheckControl::drawText(QPainter* painter, const KStyleOptionLiteBaseRadioCheckBox& option,
                            const QRect& rect, const QFont& font) const
{
    QRect textRect = rect;
    NuvoButton::alignTextRect(textRect, option.fontMetrics, option.rect);
    int flags = int(option.alignment | Qt::AlignVCenter);
    if (option.mnemonicModeEnabled)
        flags |= Qt::TextShowMnemonic;
    // Still treats "&" as a marker, but draws no underline.
    if (!option.underlineShortcut)
        flags |= Qt::TextHideMnemonic;
    // Stays invalid if there is a theme class. Without one, the palette supplies the colour for
    // the enabled or disabled state.
    QColor color;
    if (option.themeClass.isEmpty())
        color = option.palette.color(button->isEnabled() ? QPalette::Active : QPalette::Disabled,
                                     QPalette::WindowText);
    // Elides only a text that is wider than its rectangle, so one that fits exactly is drawn
    // whole.
    const bool isCut = textSize(option).width() > textRect.width();
    KDrawHelper::drawText(painter, textRect, option.text, flags, font, option.themeClass, &option,
                          isCut ? option.elideMode : Qt::ElideNone, "text", {}, color);
}

void CheckControl::drawFocusBorder(QPainter* painter, const KStyleOptionLiteBaseRadioCheckBox& option,
                                   const INuvoStyleOptionDrawer& drawer) const
{
    // All three switches must be on: the control's own, the option's border and the focus setting.
    // The ring is limited to the part of the button inside its parent, so it isn't cut off at the
    // parent's edge.
    if (focusBorderEnabled && option.borderVisible && option.focusBorder)
        KDrawHelper::drawFocusBorder(painter, option.rect & StandardFaces::partInsideParent(button),
                                     option.themeClass, &option,
                                     drawer.styledAdjustedFocusRoundFlag(option.roundFlag),
                                     drawer.styledAdjustedFocusBorderRadius(option.borderRadius));
}

void CheckControl::reveal(bool checked, double start)
{
    // If any condition fails, the property keeps its value and no animation runs. Unchecking isn't
    // animated here.
    if (checked && toggleAnimationDuration > 0 && button->isVisible() &&
        toolkitStyle()->styleHint(NuvoStyle::SH_CheckMorph, nullptr, button))
        supports.runMorph(MorphProperty, toggleAnimationDuration, QEasingCurve::OutQuart, true, false, start);
}
