/*
 * Works out how large a combo box wants to be, how wide the items of its list are, and where its
 * icon, text and arrow lie. Both size hints are cached in the private object, where an invalid
 * QSize means that the hint has to be computed again. Code that clears a hint also calls
 * updateGeometry(), so that the surrounding layout asks for the new one. The width of the widest
 * item has a cache of its own, with a flag. Rectangles are derived from the box's current size,
 * margins and spacing, starting with the arrow and the icon, between which the text gets the rest.
 */
#include "ui/editors/NuvoComboBoxPrivate.h"

#include "platform/krt/product.h"
#include "ui/draw/KDrawHelperText.h"
#include "ui/draw/ScaledSum.h"
#include "ui/draw/Scaling.h"
#include "ui/draw/style/StyleMetric.h"
#include "ui/editors/NuvoComboBoxListModel.h"

#include <cmath>

// Sizes of the box and positions of its parts.

KStyleOptionLiteComboBox NuvoComboBox::Private::option() const
{
    KStyleOptionLiteComboBox option;
    if (krt::product::isClassicUI())
        option.type = QStyleOption::SO_ComboBox;
    supports.assignStyleOptionState(option.state);
    return option;
}

KStyleOptionLiteComboBox NuvoComboBox::Private::filledOption() const
{
    KStyleOptionLiteComboBox option;
    if (krt::product::isClassicUI())
        option.type = QStyleOption::SO_ComboBox;
    box->initStyleOption(option);
    return option;
}

// Size hints.

void NuvoComboBox::Private::measureItemsAgain()
{
    // With AdjustToContentsOnFirstShow, the hint that was measured first stays, even if the items
    // change.
    if (sizeAdjustPolicy == QComboBox::AdjustToContents) {
        sizeHint = QSize();
        box->updateGeometry();
    }
    refreshItemWidth();
}

void NuvoComboBox::Private::invalidateAllSizeHints()
{
    sizeHint = QSize();
    minimumSizeHint = QSize();
    box->updateGeometry();
}

QSize NuvoComboBox::sizeHint() const
{
    if (!d->sizeHint.isValid())
        d->sizeHint = d->computeSizeHint(false);
    return d->sizeHint;
}

QSize NuvoComboBox::minimumSizeHint() const
{
    if (d->minimumSizeHint.isValid())
        return d->minimumSizeHint;
    // A box that isn't shrinkable gets its minimum from its contents, like sizeHint().
    if (!d->isShrinkable || d->supports.useQtStyle()) {
        d->minimumSizeHint = d->computeSizeHint(true);
        return d->minimumSizeHint;
    }
    // A shrinkable box keeps a text area as wide as a line is high. With a line of 20, a spacing
    // of 8, an arrow background of 28 and icons of 16, the width is 20 + 36 + 24 = 80.
    const int line = KDrawHelper::getDesignTextLineHeight(font());
    int width = line;
    if (d->isArrowVisible)
        width += d->spacing + actualArrowBackgroundSize().width();
    if (d->hasIcons)
        width += d->spacing + actualIconSize().width();
    const QMargins margins = contentsMargins();
    d->minimumSizeHint = QSize(width, scaledSum({line, margins.top(), margins.bottom()}));
    return d->minimumSizeHint;
}

QSize NuvoComboBox::Private::computeSizeHint(bool isMinimum) const
{
    const bool usesQtStyle = supports.useQtStyle();
    const QFontMetrics metrics = box->fontMetrics();
    const QSize icon = box->actualIconSize();
    const int count = box->count();
    const bool hasMarks = !usesQtStyle && marksCurrent;
    // For the minimum, a minimum contents length replaces the measuring of items. The two policies
    // that fit the contents are measured alike and differ in when the cached hint is dropped.
    const bool fitsItems = (!isMinimum || minimumContentsLength == 0) &&
                           (sizeAdjustPolicy == QComboBox::AdjustToContents ||
                            sizeAdjustPolicy == QComboBox::AdjustToContentsOnFirstShow);
    bool hasIcon = sizeAdjustPolicy == QComboBox::AdjustToMinimumContentsLengthWithIcon || hasMarks;
    int width = 0;
    if (fitsItems && (count == 0 || box->property("_q_use7xsize").toBool())) {
        width = 7 * metrics.horizontalAdvance(QLatin1Char('x'));
    } else {
        // If the texts don't count, the loop is only looking for an icon and ends at the first
        // one.
        for (int row = 0; row < count && (fitsItems || !hasIcon); ++row) {
            const bool takesIcon = hasMarks || !box->itemIcon(row).isNull();
            hasIcon |= takesIcon;
            if (fitsItems)
                width = qMax(width, metrics.boundingRect(box->itemText(row)).width() +
                                        (takesIcon ? icon.width() + spacing : 0));
        }
    }
    // This is a lower bound, not a replacement. Ten characters of 9 pixels with an icon of 16 and
    // a spacing of 8 need 114, so items that need 100 are widened and items that need 130 stay.
    if (minimumContentsLength > 0)
        width = qMax(width, minimumContentsLength * metrics.horizontalAdvance(QLatin1Char('X')) +
                                (hasIcon ? icon.width() + spacing : 0));

    const QMargins margins = box->contentsMargins();
    int height =
        scaledSum({KDrawHelper::getDesignTextLineHeight(box->font()), margins.top(), margins.bottom()});
    if (usesQtStyle) {
        // A font height of 15.2 is rounded up to 16 and gives 18. Fonts lower than 14 count as 14,
        // so the result is at least 16.
        height = qMax(int(std::ceil(QFontMetricsF(box->font()).height())), 14) + 2;
        if (hasIcon)
            height = qMax(height, icon.height() + 2);
    }
    KStyleOptionLiteComboBox option;
    box->initStyleOption(option);
    option.type = KStyleOptionLiteComboBox::Type;
    const QSize size =
        box->style()->sizeFromContents(QStyle::CT_ComboBox, &option, QSize(width, height), box);
    if (usesQtStyle)
        return size;
    // The field's clear button needs as much room as the arrow.
    const bool hasButton = isArrowVisible || (editor && editor->isClearButtonEnabled());
    // The button's width is added after the style's calculation, together with the gap between it
    // and the text.
    const int button = hasButton ? box->actualArrowBackgroundSize().width() + spacing : 0;
    // Only the width comes from the style here; the height remains one line of text plus the
    // margins.
    return QSize(size.width() + button, height);
}

bool NuvoComboBox::shrinkable() const
{
    return d->isShrinkable;
}

void NuvoComboBox::setShrinkable(bool shrinkable)
{
    if (shrinkable == d->isShrinkable)
        return;
    d->isShrinkable = shrinkable;
    d->minimumSizeHint = QSize();
    updateGeometry();
}

QComboBox::SizeAdjustPolicy NuvoComboBox::sizeAdjustPolicy() const
{
    return d->sizeAdjustPolicy;
}

void NuvoComboBox::setSizeAdjustPolicy(QComboBox::SizeAdjustPolicy policy)
{
    if (policy == d->sizeAdjustPolicy)
        return;
    d->sizeAdjustPolicy = policy;
    d->sizeHint = QSize();
    updateGeometry();
}

int NuvoComboBox::minimumContentsLength() const
{
    return d->minimumContentsLength;
}

void NuvoComboBox::setMinimumContentsLength(int characters)
{
    // A negative length is ignored and the previous one stays.
    if (characters == d->minimumContentsLength || characters < 0)
        return;
    d->minimumContentsLength = characters;
    // With this policy, a hint that has already been measured is kept. The new length counts when
    // the hint is next computed.
    if (d->sizeAdjustPolicy == QComboBox::AdjustToContentsOnFirstShow)
        return;
    d->sizeHint = QSize();
    updateGeometry();
}

// List.

int NuvoComboBox::maximumItemWidthHint() const
{
    const QFontMetrics metrics = fontMetrics();
    // If there are icons or marks, each row reserves the icon's width, even a row without an icon
    // of its own.
    const int iconWidth = d->hasIcons || d->marksCurrent ? actualIconSize().width() : 0;
    const int arrowWidth = scaled(8) + scaled(16);
    int widest = 0;
    for (int row = 0, rows = count(); row < rows; ++row) {
        const QModelIndex item = d->indexOf(row);
        const QString text = d->textOf(item);
        int width = iconWidth;
        // The spacing is only needed between an icon and a text. At a scale of 1, an icon of 16, a
        // spacing of 8, a text of 60 and an arrow make 16 + 8 + 60 + 24 = 108.
        if (!text.isEmpty())
            width += (width > 0 ? d->spacing : 0) + metrics.horizontalAdvance(text);
        if (item.data(ItemPostArrowRole).toBool())
            width += arrowWidth;
        widest = qMax(widest, width);
    }
    return widest;
}

void NuvoComboBox::Private::refreshItemWidth()
{
    // An open popup is repositioned at once. Otherwise the items aren't measured until itemWidth()
    // is called.
    isWidestItemKnown = false;
    if (isPopupVisible())
        updatePopupPosition();
}

int NuvoComboBox::Private::itemWidth()
{
    // The flag is needed because 0 is a valid result, namely that of an empty list.
    if (!isWidestItemKnown) {
        widestItem = box->maximumItemWidthHint();
        isWidestItemKnown = true;
    }
    return widestItem;
}

int NuvoComboBox::widestItem() const
{
    return d->itemWidth();
}

// Arrow and corners.

int NuvoComboBox::Private::borderWidth() const
{
    return scaledHint(box->themeClassName(), QStringLiteral("borderWidth"), 1);
}

QSize NuvoComboBox::Private::themeArrowBackgroundSize() const
{
    const auto length = [this](const char* property) {
        const int value = KDrawHelper::getHintFromTheme(box->themeClassName(), QLatin1String(property), -1);
        // The -1 is passed on unscaled, so that a missing value makes the whole QSize invalid and
        // actualArrowBackgroundSize() can tell.
        return value == -1 ? -1 : scaled(value);
    };
    return QSize(length("arrow-background-width"), length("arrow-background-height"));
}

QSize NuvoComboBox::arrowBackgroundSize() const
{
    // A width or height set for this box takes precedence over the theme's, each independently of
    // the other.
    QSize size = d->themeArrowBackgroundSize();
    if (!d->hasThemeArrowWidth)
        size.setWidth(d->arrowBackgroundWidth);
    if (!d->hasThemeArrowHeight)
        size.setHeight(d->arrowBackgroundHeight);
    return size;
}

QSize NuvoComboBox::actualArrowBackgroundSize() const
{
    const QSize size = arrowBackgroundSize();
    // One missing dimension is enough to have both calculated.
    if (size.isValid())
        return size;
    const int border = d->borderWidth();
    const int padding = scaled(sizeType() == NuvoThemeSupports::ST_Small ? 4 : 8);
    const int height = this->height() - 2 * border;
    // The background lies inside the frame, so the border counts as part of the padding. In a box
    // 32 high with a border of 1, a padding of 8 and an arrow of 16, the height is 30 and the
    // width 16 + 2 * 7 = 30. A wider arrow doesn't make the background wider than it is high.
    return QSize(qMin(actualArrowSize().width() + 2 * (padding - border), height), height);
}

int NuvoComboBox::actualBorderRadius() const
{
    const int radius =
        KDrawHelper::getHintFromTheme(themeClassName(), "borderRadius", KDrawHelper::InvalidHint);
    if (radius != KDrawHelper::InvalidHint)
        return scaled(radius);
    const NuvoStyle* const style = sizingStyle(this->style());
    const KStyleOptionLiteComboBox option = d->option();
    return style->pixelMetric(NuvoStyle::PM_ComboBoxBorderRadius, &option, this);
}

// The given radius is ignored, so that the focus border has the same corners as the box.
int NuvoComboBox::styledAdjustedFocusBorderRadius(int /*radius*/) const
{
    return actualBorderRadius();
}

QRect NuvoComboBox::Private::mirrored(const QRect& rect) const
{
    // Changes nothing from left to right. From right to left, a rectangle 20 wide at 10 in a box
    // 200 wide moves to 170.
    return QStyle::visualRect(box->layoutDirection(), box->rect(), rect);
}

// Returns the rectangle for a layout from left to right, as all functions in this file do.
QRect NuvoComboBox::Private::iconRect() const
{
    // An empty rectangle tells subControlRect() to start the text at the left margin.
    if (!isIconVisible || box->itemIcon(current.row()).isNull())
        return QRect();
    const QRect contents = box->rect().marginsRemoved(box->contentsMargins());
    const QSize size = box->actualIconSize();
    return QRect(QPoint(contents.left(), contents.top() + (contents.height() - size.height()) / 2), size);
}

QRect NuvoComboBox::Private::subControlRect(QStyle::SubControl control) const
{
    const QRect whole = box->rect();
    if (control == QStyle::SC_ComboBoxFrame)
        return whole;
    QRect arrow;
    if (isArrowVisible) {
        const QSize size = box->actualArrowBackgroundSize();
        const int border = frame ? borderWidth() : 0;
        // QRect::right() is the last pixel inside, hence the + 1. With a width of 200, a border of
        // 1 and an arrow of 30, the arrow starts at 199 - 1 - 30 + 1 = 169 and ends at 198, which
        // leaves pixel 199 to the border.
        arrow = QRect(QPoint(whole.right() - border - size.width() + 1,
                             whole.top() + (whole.height() - size.height()) / 2),
                      size);
    }
    if (control == QStyle::SC_ComboBoxArrow)
        return arrow;
    if (control != QStyle::SC_ComboBoxEditField)
        return QRect();

    QRect field = whole.marginsRemoved(box->contentsMargins());
    if (const QRect icon = iconRect(); !icon.isEmpty())
        field.setLeft(icon.right() + spacing + 1);
    if (!arrow.isEmpty()) {
        // In a box that can't be edited, the text extends to the arrow's icon.
        const int free = editor ? 0 : (arrow.width() - box->actualArrowSize().width()) / 2;
        // For an arrow background of 30 at 169 with an icon of 16, free is 7 and the field ends at
        // 167. That leaves 8 pixels before the icon at 176. With an editor, the field ends at 160,
        // before the background.
        field.setRight(arrow.left() + free - spacing - 1);
    }
    return field;
}

QRect NuvoComboBox::arrowRect() const
{
    return d->filledOption().arrowRect;
}

// Settings that depend on size type and theme.

QMargins NuvoComboBox::Private::presetContentsMargins() const
{
    if (supports.useQtStyle())
        return Scaling::dpiScaledMargins(0, 1, 0, 2);
    const NuvoStyle* const style = sizingStyle(box->style());
    const KStyleOptionLiteComboBox option = this->option();
    QMargins margins =
        supports.presetContentsMargins(style->marginsMetric(NuvoStyle::DefaultComboBox, &option, box));
    // Without an arrow, the field and its button would be on the frame.
    if (!isArrowVisible)
        margins.setRight(margins.left());
    return margins;
}

void NuvoComboBox::Private::updateContentsMargins()
{
    if (supports.needUsingDefaultContentsMargins() && supports.needAutoUpdateContentsMargins())
        box->QWidget::setContentsMargins(presetContentsMargins());
}

void NuvoComboBox::Private::updateFont()
{
    if (!supports.needAutoUpdateFont())
        return;
    box->QWidget::setFont(supports.textFont());
    // Both hints contain the height of a text line, so neither outlives a change of font.
    invalidateAllSizeHints();
}

void NuvoComboBox::Private::updateSpacing()
{
    if (!supports.needUsingDefaultSpacing())
        return;
    const NuvoStyle* const style = sizingStyle(box->style());
    const KStyleOptionLiteComboBox option = this->option();
    // The style's value replaces the gap used between icon, text and arrow, so the box is
    // repainted.
    spacing = style->pixelMetric(NuvoStyle::PM_ComboBoxSpacing, &option, box);
    box->update();
}
