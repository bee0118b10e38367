/*
 * Computes the sizes of the spin box and the places of its text and step buttons. updateMetrics()
 * collects the sizes, from the theme class where it has them and otherwise from the style, and
 * ends in relayout(), which drops the cached size hint and arranges the contents. Places are
 * computed from left to right and mirrored as the last step. With Qt's own drawing, the places of
 * the buttons come from Qt's style instead. The handlers at the end first update what a change of
 * theme, font or style affects and then lay out again.
 */
#include "ui/controls/NuvoLabel.h"
#include "ui/draw/DesignPixels.h"
#include "ui/draw/KDrawHelperText.h"
#include "ui/draw/ScaledSum.h"
#include "ui/draw/kuiopt.h"
#include "ui/draw/style/KStyleOptionLiteSpinBox.h"
#include "ui/draw/style/StyleMetric.h"
#include "ui/editors/EditorFrame.h"
#include "ui/editors/NuvoLineEditor.h"
#include "ui/editors/NuvoSpinEditorPrivate.h"

#include <QApplication>
#include <QHBoxLayout>

using namespace KDrawHelper;

// Sizes, from the theme class or the style.

const NuvoStyle* NuvoSpinEditor::Private::style() const
{
    return sizingStyle(spin->style());
}

KStyleOptionLiteSpinBox NuvoSpinEditor::Private::metricOption() const
{
    // Only what is set here can influence the style's answer; the rest of the option keeps its
    // defaults.
    KStyleOptionLiteSpinBox option;
    option.buttonSymbols = spin->buttonSymbols();
    option.symbolButtonPos = position;
    supports.assignStyleOptionState(option.state);
    return option;
}

// Returns the prefix of the theme's properties for the buttons.
QString NuvoSpinEditor::Private::layoutPropPrefix() const
{
    // The prefix selects one set of theme properties for each placement. With Pos_UpDown,
    // updateButtonMetrics() looks for names that start with "up-down-button-".
    switch (position) {
    case Pos_Right:
        return QStringLiteral("right-");
    case Pos_UpDown:
        return QStringLiteral("up-down-");
    case Pos_LeftRight:
        return QStringLiteral("left-right-");
    }
    return QString();
}

// Reads the sizes again after a change of theme, style or placement. The layout comes last,
// because it uses all of them.
void NuvoSpinEditor::Private::updateMetrics()
{
    if (supports.needUsingDefaultBorderRadius()) {
        const KStyleOptionLiteSpinBox option = metricOption();
        supports.setBorderRadius(style()->pixelMetric(NuvoStyle::PM_SpinEditorBorderRadius, &option), false);
    }
    borderWidth = scaledHint(supports.themeClassName(), QStringLiteral("borderWidth"), 1);
    updateButtonMetrics();
    updateIconSizes();
    updateContentsMargins();
    relayout();
}

void NuvoSpinEditor::Private::updateButtonMetrics()
{
    const KStyleOptionLiteSpinBox option = metricOption();
    const QString themeClass = supports.themeClassName();
    const QString prefix = layoutPropPrefix() + "button-";
    const QSize themedSize = getSizeFromTheme(themeClass, QSize(), true, prefix);
    // A spacing of 0 is a valid setting, so -1 marks one that the theme doesn't have. Likewise,
    // the size falls back to an invalid one, not to an empty one.
    const int themedSpacing = getHintFromTheme(themeClass, prefix + "spacing", -1);
    if (themedSize.isValid())
        buttonSize = themedSize;
    else
        buttonSize = style()->sizeMetric(NuvoStyle::SpinEditorSymbolBtnSize, &option);
    // The theme's number is scaled here, the style's metric is used as it comes.
    if (themedSpacing != -1)
        buttonSpacing = scaled(themedSpacing);
    else
        buttonSpacing = style()->pixelMetric(NuvoStyle::PM_SpinEditorSymbolBtnSpacing, &option);
}

void NuvoSpinEditor::Private::updateIconSizes()
{
    const KStyleOptionLiteSpinBox option = metricOption();
    const QSize size = style()->sizeMetric(NuvoStyle::SpinEditorSymbolBtnIconSize, &option, spin);
    for (Button* const button : {&increase, &decrease}) {
        // An icon size set for a single button has priority over the style's.
        if (!button->hasOwnSize)
            button->iconSize = size;
    }
}

void NuvoSpinEditor::Private::updateContentsMargins()
{
    // Without automatic updates, the margins stay as they were set.
    if (!supports.needAutoUpdateContentsMargins())
        return;
    const bool usesDefault = supports.needUsingDefaultContentsMargins();
    if (supports.useQtStyle()) {
        // The margins are saved only once. A second call with Qt's drawing would otherwise save
        // the narrow ones set below. With own margins of 8, the first call saves 8, later ones
        // leave that alone, and the return to the theme's drawing restores 8 and clears the copy
        // for the next change.
        if (!usesDefault && !savedMargins)
            savedMargins = spin->contentsMargins();
        spin->QWidget::setContentsMargins(Scaling::dpiScaledMargins(1, 1, 1, 1));
    } else if (usesDefault) {
        const KStyleOptionLiteSpinBox option = metricOption();
        spin->QWidget::setContentsMargins(style()->marginsMetric(NuvoStyle::DefaultSpinBox, &option));
    } else if (savedMargins) {
        spin->QWidget::setContentsMargins(*savedMargins);
        savedMargins.reset();
    }
}

void NuvoSpinEditor::Private::relayout()
{
    // The cached hint is dropped before updateGeometry(), because the parent's layout then asks
    // for the size again.
    sizeHint = QSize();
    spin->updateGeometry();
    placeContents();
    spin->update();
}

void NuvoSpinEditor::Private::adjustSize()
{
    // Within a layout, the size is the layout's decision, and updateGeometry() has already
    // informed it.
    if (!spin->parentWidget() || !spin->parentWidget()->layout())
        spin->adjustSize();
}

int NuvoSpinEditor::borderWidth() const
{
    return d->borderWidth;
}

int NuvoSpinEditor::buttonSpacing() const
{
    return d->buttonSpacing;
}

QSize NuvoSpinEditor::actualButtonSize() const
{
    QSize size = d->buttonSize;
    // Qt's drawing gets buttons in a ratio of 8 to 5, but no wider than a quarter of the field and
    // no narrower than 16. With a height of 20, the width is 32 in a field of 200, 25 in one of
    // 100 and 16 in one of 40.
    if (d->supports.useQtStyle())
        size.setWidth(qMax(16, qMin(size.height() * 8 / 5, width() / 4)));
    return d->supports.adaptedMetric(size);
}

QMargins NuvoSpinEditor::totalContentsMargins() const
{
    // Three nested widgets have margins around the text: the spin box, the field and the text
    // widget. Their sum is the distance from the text to the edge.
    QMargins margins = contentsMargins();
    if (d->editor)
        margins += d->editor->contentsMargins();
    if (const QLineEdit* const edit = lineEdit())
        margins += edit->contentsMargins();
    return margins;
}

QSize NuvoSpinEditor::Private::computeSizeHint() const
{
    constexpr int longestNumber = 18;
    constexpr int roomForCursor = 2;
    // The style may still change the font when it polishes the widget, so this has to happen
    // before the text is measured.
    spin->ensurePolished();
    const QFontMetrics metrics = spin->fontMetrics();
    const QString around = spin->prefix() + spin->suffix() + ' ';
    int width = metrics.horizontalAdvance(spin->specialValueText());
    // Either end of the range may be the wider one, as in a range from -1000 to 10. Numbers are
    // cut after 18 characters, so that a huge range doesn't make the field huge.
    for (const QVariant& end : {minimum, maximum}) {
        const QString text = spin->textFromValue(end).left(longestNumber) + around;
        width = qMax(width, metrics.horizontalAdvance(text));
    }
    const QMargins margins = spin->totalContentsMargins();
    const QSize button = spin->actualButtonSize();
    // Buttons above each other need the width of one, the others that of two. With a button width
    // of 20, a button spacing of 2 and a general spacing of 4, the result is 24 for Pos_UpDown, 46
    // for Pos_Right and 48 for Pos_LeftRight.
    int buttons = position == Pos_UpDown ? button.width() : 2 * button.width();
    if (position == Pos_Right)
        buttons += buttonSpacing;
    else if (position == Pos_LeftRight)
        buttons += supports.spacing();
    if (spin->buttonSymbols() == NoButtons)
        buttons = 0;
    else
        buttons += supports.spacing();
    // All fields with the same size type and font have the same height. Other large ones have lower margins
    // around a higher line.
    constexpr int smallHeight = 24;
    const bool isSmall = supports.sizeType() == NuvoThemeSupports::ST_Small;
    const int least = isSmall ? scaled(smallHeight) : 0;
    const int line = getDesignTextLineHeight(spin->font()) - (isSmall ? 0 : scaled(2));
    // For the height, only the margins of the spin box itself count, while the width includes
    // those of the field and the text widget.
    const QMargins own = spin->contentsMargins();
    return QSize(width + margins.left() + margins.right() + buttons + roomForCursor,
                 qMax(least, scaledSum({qMax(usualTextHeight(), line), own.top(), own.bottom()})));
}

QSize NuvoSpinEditor::sizeHint() const
{
    // The hint is computed from the texts of both ends of the range, so Qt's own size has to do
    // until a range is set.
    if (d->supports.useQtStyle() || !d->isInitialized || !d->minimum.isValid())
        return QAbstractSpinBox::sizeHint();
    // The result is kept until relayout() clears it. A change that affects the size therefore has
    // to go through relayout().
    if (d->sizeHint.isEmpty())
        d->sizeHint = d->computeSizeHint();
    return d->sizeHint;
}

QSize NuvoSpinEditor::minimumSizeHint() const
{
    // With the theme's drawing, a layout can't make the field smaller than its hint.
    return d->supports.useQtStyle() ? QAbstractSpinBox::minimumSizeHint() : sizeHint();
}

// Positions.

QRect NuvoSpinEditor::Private::buttonPlace(bool isFirst) const
{
    // The first button is the left or the upper one. The place is still that of a layout from left
    // to right, which editFieldRect() relies on; buttonRect() mirrors it.
    const QRect room = spin->contentsRect();
    QRect place(QPoint(), spin->actualButtonSize());
    if (position == Pos_UpDown) {
        // Buttons above each other fill the height within the border and ignore the contents
        // margins. Each gets half of it, rounded down: with a height of 21 both are 10 high, and
        // one row stays free between them.
        const QRect inside = spin->rect().adjusted(borderWidth, borderWidth, -borderWidth, -borderWidth);
        place.setHeight(inside.height() / 2);
        if (isFirst)
            place.moveTopRight(inside.topRight());
        else
            place.moveBottomRight(inside.bottomRight());
        return place;
    }
    place.moveCenter(room.center());
    // The right edge of a QRect is its last pixel. In a room that ends at 99, with buttons 20 wide
    // and a spacing of 2, the second button covers 80 to 99 and the first 58 to 77, which leaves
    // the two pixels 78 and 79 between them.
    if (position == Pos_LeftRight && isFirst)
        place.moveLeft(room.left());
    else
        place.moveRight(isFirst ? room.right() - buttonSpacing - place.width() : room.right());
    return place;
}

QRect NuvoSpinEditor::Private::buttonRect(bool isFirst) const
{
    // The empty rectangle contains no point, so hidden buttons can't be hit by the mouse.
    if (spin->buttonSymbols() == NoButtons)
        return QRect();
    return QStyle::visualRect(spin->layoutDirection(), spin->rect(), buttonPlace(isFirst));
}

QRect NuvoSpinEditor::Private::styleRect(QStyle::SubControl part) const
{
    QStyleOptionSpinBox option;
    // The qualification is needed because this class has an initStyleOption() of its own, for a
    // different type of option, which hides Qt's.
    spin->QAbstractSpinBox::initStyleOption(&option);
    return spin->style()->subControlRect(QStyle::CC_SpinBox, &option, part, spin);
}

QRect NuvoSpinEditor::Private::increaseButtonRect() const
{
    // The button that increases the value is the first one, unless the buttons are swapped.
    // decreaseButtonRect() takes the other place.
    return supports.useQtStyle() ? styleRect(QStyle::SC_SpinBoxUp) : buttonRect(!isReversed);
}

QRect NuvoSpinEditor::Private::decreaseButtonRect() const
{
    return supports.useQtStyle() ? styleRect(QStyle::SC_SpinBoxDown) : buttonRect(isReversed);
}

int NuvoSpinEditor::Private::usualTextHeight() const
{
    const KStyleOptionLiteSpinBox option = metricOption();
    return supports.adaptedMetric(style()->pixelMetric(NuvoStyle::PM_SpinEditorInnerEditHeight, &option));
}

QRect NuvoSpinEditor::Private::editFieldRect() const
{
    const QRect room = spin->contentsRect();
    QRect field = room;
    // The field is at least as high as a line of the font, even if the margins leave less room,
    // and is centered on that room.
    field.setHeight(qMax(usualTextHeight(), spin->fontMetrics().height()));
    field.moveCenter(room.center());
    if (spin->buttonSymbols() != NoButtons) {
        const int spacing = supports.spacing();
        // The text ends before the nearest button on its right, which is the first of two at the
        // end but the second one with Pos_LeftRight. With that button starting at 58 and a spacing
        // of 4, the field ends at 53, so 54 to 57 stay free.
        field.setRight(buttonPlace(position != Pos_LeftRight).left() - spacing - 1);
        if (position == Pos_LeftRight)
            field.setLeft(buttonPlace(true).right() + spacing + 1);
    }
    // Mirroring comes last, because the places of the buttons used above aren't mirrored.
    return QStyle::visualRect(spin->layoutDirection(), spin->rect(), field);
}

QRect NuvoSpinEditor::styledAdjustedRect(const QRect& rect, QStyle::SubControl subControl)
{
    if (d->supports.useQtStyle())
        return rect;
    switch (subControl) {
    case QStyle::SC_SpinBoxUp:
        return d->increaseButtonRect();
    case QStyle::SC_SpinBoxDown:
        return d->decreaseButtonRect();
    case QStyle::SC_SpinBoxFrame:
        return this->rect();
    case QStyle::SC_SpinBoxEditField:
        return d->editFieldRect();
    default:
        return QRect();
    }
}

void NuvoSpinEditor::Private::placeContents()
{
    if (!contents)
        return;
    contents->setGeometry(editFieldRect());
    spin->resetLineEditWidth();
    // Qt has moved the text widget.
    contentsLayout->invalidate();
    // Without the invalidation above, the layout would consider itself up to date and leave the
    // text widget where it is.
    contentsLayout->activate();
    // The label is aligned after the layout has run, since it depends on the final position of the
    // text.
    if (suffixLabel && editor && editor->innerEdit())
        EditorFrame::alignWithText(suffixLabel, editor->innerEdit(), spin);
}

void NuvoSpinEditor::setSymbolButtonPos(SymbolButtonPos position)
{
    if (position == d->position)
        return;
    // The new position is stored first, because the metrics and the layout below read it.
    d->position = position;
    const bool isBetween = position == Pos_LeftRight;
    setAlignment(isBetween ? Qt::AlignCenter : Qt::AlignLeft | Qt::AlignVCenter);
    if (QLineEdit* const edit = lineEdit()) {
        // Between two buttons the text widget has no claim to spare width; in the other placements
        // it expands up to the buttons.
        edit->setSizePolicy(isBetween ? QSizePolicy::Preferred : QSizePolicy::Expanding,
                            QSizePolicy::Expanding);
        // This lifts a limit left over from the previous placement before the width is determined
        // again.
        edit->setMaximumWidth(QWIDGETSIZE_MAX);
    }
    resetLineEditWidth();
    d->updateMetrics();
    d->adjustSize();
}

// Changes of the theme.

void NuvoSpinEditor::setFont(const QFont& font)
{
    d->supports.setExplicitTextFont(font);
}

void NuvoSpinEditor::onSizeTypeChanged()
{
    // The theme's font is set before the metrics, since the size hint measures text with it.
    if (d->supports.needAutoUpdateFont())
        QWidget::setFont(d->supports.textFont());
    d->updateMetrics();
    d->adjustSize();
}

void NuvoSpinEditor::onThemePropertiesRefresh()
{
    if (d->supports.needAutoUpdateFont())
        QWidget::setFont(d->supports.textFont());
    if (d->editor)
        d->editor->applyThemeClass(themeClassName(), true);
    if (d->suffixLabel)
        d->suffixLabel->applyThemeClass(themeClassName());
    if (d->contentsLayout)
        d->contentsLayout->setSpacing(d->supports.spacing());
    // This comes after the field, the label and the spacing have been updated, so that the layout
    // it ends with already uses them.
    d->updateMetrics();
}

void NuvoSpinEditor::onFontScalingFactorChanged()
{
    if (d->editor)
        d->editor->getThemeSupports()->setAdaptToFontScaling(d->supports.needAdaptToFontScaling());
    if (d->supports.needAutoUpdateFont())
        QWidget::setFont(d->supports.textFont());
    d->relayout();
}

void NuvoSpinEditor::onThemeContentsMarginsChanged(const QMargins& /*margins*/)
{
    // The argument isn't needed, because the layout reads the margins from the widget itself.
    d->relayout();
    d->adjustSize();
}

void NuvoSpinEditor::onStyleDrawingMethodChanged(bool useQtStyle)
{
    updateControlStyle(useQtStyle);
}

void NuvoSpinEditor::updateControlStyle(bool /*useQtStyle*/)
{
    // The margins depend on who draws the field, so they are exchanged before the layout uses
    // them.
    d->updateContentsMargins();
    // The spin box has the frame, and the field inside must not show a second one.
    if (d->editor)
        d->editor->setFrame(false);
    d->relayout();
    d->adjustSize();
}
