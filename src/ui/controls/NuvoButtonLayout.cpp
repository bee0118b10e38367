/*
 * Works out how much room the button asks for and where icon, text and arrow go in the room it
 * gets. sizeHintForText() adds up the parts described by the style option. getRect() places a
 * block of that size in the button, takes off the margins and has calcNonTextRect() or
 * calcContentRect() divide it. Both directions must count the same widths and spacings, or the
 * text gets less room than it was measured for. prepareTextArea() then chooses the flags for
 * drawing the text. If the Qt style is in use, the size hint comes from QStyle instead.
 */
#include "ui/controls/NuvoButtonPrivate.h"

#include "ui/draw/ScaledSum.h"
#include "ui/draw/kuiopt.h"
#include "ui/draw/style/NuvoStyle.h"

#include <QApplication>
#include <QDialogButtonBox>

// Positions and sizes of icon, text and arrow.

using kuiopt::operator+;

namespace {

// An invalid size or one of 0 by 0 counts as not set. The callers then give the arrow the size of
// an icon.
QSize arrowSizeOf(const KStyleOptionLiteButton& option, const QSize& otherwise)
{
    return option.arrowSize.isValid() && !option.arrowSize.isNull() ? option.arrowSize : otherwise;
}

// Returns the size of text that is wrapped into more lines the longer it is.
QSize wrappedTextSize(const QFontMetrics& metrics, const QString& text, int flags, int width)
{
    constexpr int anyHeight = 2000;
    const auto measure = [&](int limit) {
        return metrics.boundingRect(QRect(0, 0, limit, anyHeight), flags, text);
    };
    // Text that takes few lines at full width is measured again in a narrower one. With a width of
    // 400 and lines of 20, text of three lines is 60 high, less than 80, and is wrapped again at
    // 200. A text 150 wide skips that step, as it is narrower than 200, but is then wrapped at
    // 100.
    QRect bounds = measure(width);
    if (bounds.height() < 4 * metrics.lineSpacing() && bounds.width() > width / 2)
        bounds = measure(width / 2);
    if (bounds.height() < 2 * metrics.lineSpacing() && bounds.width() > width / 4)
        bounds = measure(width / 4);
    return bounds.size();
}

} // namespace

QSize NuvoButton::sizeHint() const
{
    return sizeHintForText(text(), false);
}

QSize NuvoButton::sizeHintForText(const QString& text, bool textSizeOnly) const
{
    // The style and the font have to be final before anything is measured.
    ensurePolished();
    if (d->supports.useQtStyle())
        return qtStyleSizeHint();
    KStyleOptionLiteButton option;
    initStyleOption(option);

    const QMargins& margins = option.contentsMargins;
    const QSize icon = option.iconSize;
    const bool hasArrow = d->arrowType != Qt::NoArrow;
    const QSize arrow = hasArrow ? arrowSizeOf(option, icon) : QSize(0, 0);
    const int arrowWidth = hasArrow ? arrow.width() + option.arrowSpacing : 0;
    const bool hasIcon = !option.icon.isNull();
    if (option.text.isEmpty()) {
        // An arrow alone needs no room for an icon. In the other cases without text the icon size
        // is counted even if there is no icon, so an empty button doesn't collapse to its margins.
        if (hasArrow && !hasIcon)
            return arrow + margins;
        return QSize(icon.width() + arrowWidth, icon.height()) + margins;
    }

    const int flags = option.mnemonicModeEnabled ? Qt::TextShowMnemonic : 0;
    constexpr int widestText = 80;
    // The limit covers the margins too: with characters 7 wide on average and margins of 12 on
    // both sides, the text gets 80 * 7 - 24 = 536, or less if the maximum width is smaller.
    const int width = qMin(maximumWidth(), widestText * option.fontMetrics.averageCharWidth()) -
                      margins.left() - margins.right();
    QSize size = option.wordWrap ? wrappedTextSize(option.fontMetrics, text, flags | Qt::TextWordWrap, width)
                                 : d->measuredText.size(option.font, flags, text);
    // The plain text size is returned before eliding and line spacing are taken into account.
    if (textSizeOnly)
        return size;
    if (option.textElide)
        size.setWidth(qMin(size.width(), width));
    const int lineHeight = option.fontMetrics.height();
    // The space between lines may be negative.
    if (option.lineSpacing > 0 && !text.isEmpty() && lineHeight > 0)
        size.setHeight(int(lineHeight + option.lineSpacing) *
                       qMax(1, qRound(double(size.height()) / lineHeight)));

    // Text and arrow share a row, so the taller one sets its height.
    const int row = qMax(size.height(), arrow.height());
    const int sides = margins.left() + margins.right();
    // With the icon on top, the wider of icon and row counts. An icon 24 wide over a text of 50
    // and an arrow that takes 16 needs 66 plus the side margins; side by side, the three widths
    // and the spacing would add up.
    if (hasIcon && d->iconPosition == OnTextTop)
        return QSize(qMax(icon.width(), size.width() + arrowWidth) + sides,
                     scaledSum({margins.top(), icon.height(), option.spacing, row, margins.bottom()}));
    const int iconWidth = hasIcon ? icon.width() + option.spacing : 0;
    return QSize(iconWidth + size.width() + arrowWidth + sides,
                 scaledSum({margins.top(), qMax(row, icon.height()), margins.bottom()}));
}

QSize NuvoButton::minimumSizeHint() const
{
    if (!d->shrinkable || d->supports.useQtStyle())
        return sizeHint();
    // Without text there is nothing to shrink, so the icon keeps its full size.
    if (text().isEmpty())
        return iconSize() + contentsMargins();
    const int line = fontMetrics().height() + actualLineSpacing();
    // The least size is a square of one line plus the margins. The style's minimum width applies
    // only to buttons without an arrow and with a size type other than ST_Custom.
    QSize size = QSize(line, line) + contentsMargins();
    if (d->arrowType == Qt::NoArrow && sizeType() != NuvoThemeSupports::ST_Custom)
        size.setWidth(qMax(size.width(), d->metric(NuvoStyle::PM_TextButtonMinWidth)));
    return size;
}

void NuvoButton::initQtStyleOption(QStyleOptionButton& option) const
{
    option.initFrom(this);
    option.text = text();
    option.icon = icon();
    option.iconSize = iconSize();
    // The button keeps looking pressed while its menu is open, even when it is no longer held
    // down.
    if (isDown() || d->menuOpen)
        option.state |= QStyle::State_Sunken;
    if (isChecked())
        option.state |= QStyle::State_On;
    if (!d->isFlat && !isDown())
        option.state |= QStyle::State_Raised;
    const struct
    {
        bool isOn;
        QStyleOptionButton::ButtonFeature feature;
    } features[] = {{d->isFlat, QStyleOptionButton::Flat},
                    {d->menu != nullptr, QStyleOptionButton::HasMenu},
                    {autoDefault(), QStyleOptionButton::AutoDefaultButton},
                    {d->isDefault, QStyleOptionButton::DefaultButton}};
    for (const auto& [isOn, feature] : features) {
        if (isOn)
            option.features |= feature;
    }
}

QSize NuvoButton::qtStyleSizeHint() const
{
    QStyleOptionButton option;
    initQtStyleOption(option);
    // In a dialog button box whose style shows icons, room for an icon is kept even in a button
    // without one.
    const bool inBox = qobject_cast<const QDialogButtonBox*>(parentWidget()) &&
                       style()->styleHint(QStyle::SH_DialogButtonBox_ButtonsHaveIcons);
    QSize size(0, 0);
    if (!icon().isNull() || inBox)
        size = QSize(iconSize().width() + 4, iconSize().height());
    // The sample text gives a button with neither text nor icon a usable size. If there is an
    // icon, the sample isn't counted.
    const QSize text = fontMetrics().size(Qt::TextShowMnemonic, option.text.isEmpty() ? "XXXX" : option.text);
    if (!option.text.isEmpty() || size.width() == 0)
        size = QSize(size.width() + text.width(), qMax(size.height(), text.height()));
    if (d->menu)
        size.rwidth() += style()->pixelMetric(QStyle::PM_MenuButtonIndicator, &option, this);
    return style()->sizeFromContents(QStyle::CT_PushButton, &option, size, this);
}

// Moves rect without resizing it. A direction without a flag is left as it is, so callers centre
// the rectangle first and centring remains the default.
void NuvoButton::alignRect(QRect& rect, const QRect& reference, Qt::Alignment alignment)
{
    if (alignment & Qt::AlignLeft)
        rect.moveLeft(reference.left());
    else if (alignment & Qt::AlignRight)
        rect.moveRight(reference.right());
    if (alignment & Qt::AlignTop)
        rect.moveTop(reference.top());
    else if (alignment & Qt::AlignBottom)
        rect.moveBottom(reference.bottom());
}

void NuvoButton::getRect(const KStyleOptionLiteButton& option, QRect& iconRect, QRect& textRect,
                         QRect& backgroundRect, QRect& arrowRect) const
{
    // An empty rectangle tells the caller that the part isn't there.
    iconRect = textRect = arrowRect = QRect();
    backgroundRect = option.rect;
    // Text alone gets the whole area inside the margins. Its position then comes from the flags of
    // prepareTextArea(), not from a block of the size of the hint.
    if (option.icon.isNull() && option.arrowType == Qt::NoArrow && !option.text.isEmpty()) {
        textRect = option.rect.marginsRemoved(option.contentsMargins);
        return;
    }
    // In a button that is smaller than its size hint, the contents stay inside.
    QRect block = kuiopt::calcCenterRect(option.rect, sizeHint().boundedTo(option.rect.size()));
    alignRect(block, option.rect, option.alignment);
    // The size hint includes the margins, so they come off only after the block has been placed.
    // In a button 200 wide with a hint of 120 and side margins of 10, the centred block starts at
    // 40 and leaves 100 for the contents.
    block = block.marginsRemoved(option.contentsMargins);
    if (option.text.isEmpty())
        calcNonTextRect(block, option, iconRect, arrowRect);
    else
        calcContentRect(block, option, iconRect, textRect, arrowRect);
}

void NuvoButton::calcNonTextRect(const QRect& block, const KStyleOptionLiteButton& option, QRect& iconRect,
                                 QRect& arrowRect) const
{
    if (option.arrowType == Qt::NoArrow) {
        iconRect = block;
        return;
    }
    if (option.icon.isNull()) {
        arrowRect = block;
        return;
    }
    const QSize arrow = arrowSizeOf(option, iconSize());
    if (option.arrowPosition == ArrowOnLeft)
        splitRect(block, arrow, option.iconSize, option.arrowSpacing, arrowRect, iconRect);
    else
        splitRect(block, option.iconSize, arrow, option.arrowSpacing, iconRect, arrowRect);
}

void NuvoButton::calcContentRect(const QRect& block, const KStyleOptionLiteButton& option, QRect& iconRect,
                                 QRect& textRect, QRect& arrowRect) const
{
    const bool hasArrow = option.arrowType != Qt::NoArrow;
    const bool arrowFirst = option.arrowPosition == ArrowOnLeft;
    const QSize arrow = arrowSizeOf(option, option.iconSize);
    const int arrowWidth = arrow.width() + option.arrowSpacing;
    // The text gets the full height of the row, while splitRect() centres the arrow in its part.
    const auto splitTextAndArrow = [&](const QRect& row, int textWidth) {
        const QSize text(textWidth, row.height());
        if (arrowFirst)
            splitRect(row, arrow, text, option.arrowSpacing, arrowRect, textRect);
        else
            splitRect(row, text, arrow, option.arrowSpacing, textRect, arrowRect);
    };

    // From getRect(), this case is reached only with an arrow, since text alone has been dealt
    // with there.
    if (option.icon.isNull()) {
        const QRect content = option.rect.marginsRemoved(option.contentsMargins);
        QRect row = block;
        // The arrow keeps its room and the text gives way: if the text wants 80, the row has 70
        // and the arrow with its spacing takes 16, the text gets 54. In a row narrower than the
        // arrow it gets 0.
        const int textWidth = qMax(0, qMin(option.textWidth, row.width() - arrowWidth));
        row.setWidth(qMin(block.width(), arrowWidth + textWidth));
        // The row may be narrower than the block, so it is moved to the edge of the button's
        // contents. Without a left or right flag it starts where the block does, because
        // setWidth() keeps the left edge.
        if (option.alignment & Qt::AlignLeft)
            row.moveLeft(content.left());
        else if (option.alignment & Qt::AlignRight)
            row.moveRight(content.right());
        splitTextAndArrow(row, textWidth);
        return;
    }

    QRect rest = block;
    // The arrow is cut off first, which puts it at the outer edge, beyond the icon. With the icon
    // on top it belongs to the text row instead and is placed further down.
    if (hasArrow && option.iconPosition != OnTextTop) {
        QRect strip =
            arrowFirst ? kuiopt::cutRectLeft(rest, arrowWidth) : kuiopt::cutRectRight(rest, arrowWidth);
        // The strip was cut with the spacing included. Taking it off on the side of the contents
        // leaves an arrow of 12 with a spacing of 4 exactly 12 of the 16.
        if (arrowFirst)
            strip.setRight(strip.right() - option.arrowSpacing);
        else
            strip.setLeft(strip.left() + option.arrowSpacing);
        arrowRect = kuiopt::calcCenterRect(strip, arrow);
    }
    rest &= option.rect;
    switch (option.iconPosition) {
    case OnTextLeft:
        iconRect = kuiopt::cutRectLeft(rest, option.iconSize);
        textRect = rest.adjusted(option.spacing, 0, 0, 0);
        break;
    case OnTextRight:
        iconRect = kuiopt::cutRectRight(rest, option.iconSize);
        textRect = rest.adjusted(0, 0, -option.spacing, 0);
        break;
    default:
        iconRect = kuiopt::cutRectTop(rest, option.iconSize.height());
        textRect = rest.adjusted(0, option.spacing, 0, 0);
        if (hasArrow) {
            const int rowWidth = qMin(option.textWidth + arrowWidth, textRect.width());
            // Centred first, then moved if the alignment asks for it. If text and arrow together
            // want more than there is, the text is cut: 50 + 16 in a width of 60 leaves 44 for the
            // text.
            QRect row = kuiopt::calcHCenterRect(textRect, rowWidth);
            alignRect(row, textRect, option.alignment);
            splitTextAndArrow(row, qMax(0, rowWidth - arrowWidth));
        }
        break;
    }
}

// Puts two parts side by side in rect, each centred in its share. A size with no width or no
// height counts as a missing part, and an invalid rect leaves both results empty.
void NuvoButton::splitRect(const QRect& rect, const QSize& firstSize, const QSize& secondSize, int spacing,
                           QRect& firstRect, QRect& secondRect)
{
    firstRect = secondRect = QRect();
    if (!rect.isValid())
        return;
    const int first = firstSize.isEmpty() ? 0 : firstSize.width();
    const int second = secondSize.isEmpty() ? 0 : secondSize.width();
    if (first > 0 && second > 0) {
        QRect firstPart = rect;
        QRect secondPart = rect;
        const int free = rect.width() - first - second;
        if (free > 0) {
            firstPart.setWidth(first);
            // The spacing shrinks before the parts do: in a width of 100, parts of 60 and 30 leave
            // 10, so a spacing of 16 becomes 10. The + 1 is needed because right() is the last
            // column inside the rectangle.
            secondPart.setLeft(firstPart.right() + 1 + qBound(0, spacing, free));
        } else {
            // If nothing is left over, the width is shared in proportion and the spacing dropped:
            // 60 for parts of 60 and 30 gives 40 and 20.
            firstPart.setWidth(qRound(double(rect.width()) * first / (first + second)));
            secondPart.setLeft(firstPart.right() + 1);
        }
        firstRect = kuiopt::calcCenterRect(firstPart, firstSize.boundedTo(firstPart.size()));
        secondRect = kuiopt::calcCenterRect(secondPart, secondSize.boundedTo(secondPart.size()));
    } else if (first > 0) {
        firstRect = rect;
        firstRect.setRight(qMin(rect.right(), rect.left() + first));
    } else if (second > 0) {
        secondRect = rect;
        secondRect.setLeft(qMax(rect.left(), rect.right() - second + 1));
    }
}

void NuvoButton::prepareTextArea(const KStyleOptionLiteButton& option, QRect& textRect, int& flags) const
{
    // Text beside an icon stays next to it whatever the alignment of the button, unless the policy
    // says otherwise. With the icon on top, the horizontal flags passed in by the caller are kept.
    if (option.icon.isNull() || d->textAlignmentPolicy.testFlag(IgnoreIconPosition))
        flags = int(option.alignment);
    else if (option.iconPosition == OnTextLeft)
        flags = Qt::AlignLeft;
    else if (option.iconPosition == OnTextRight)
        flags = Qt::AlignRight;

    // The vertical flags are replaced in every case: top or bottom if the option asks for it,
    // otherwise centred.
    flags &= ~int(Qt::AlignVertical_Mask);
    const int vertical = int(option.alignment & (Qt::AlignTop | Qt::AlignBottom));
    flags |= vertical ? vertical : Qt::AlignVCenter;
    if (option.mnemonicModeEnabled)
        flags |=
            option.underlineShortcut ? Qt::TextShowMnemonic : Qt::TextShowMnemonic | Qt::TextHideMnemonic;
    if (option.wordWrap)
        flags |= Qt::TextWordWrap;
    alignTextRect(textRect, option.fontMetrics, option.rect);
}

void NuvoButton::alignTextRect(QRect& textRect, const QFontMetrics& metrics, const QRect& bounds)
{
    if (!textRect.isValid() || !bounds.isValid() || textRect.height() >= metrics.height())
        return;
    // Half of the missing height is added above and half below: a rectangle 10 high grows by 3 on
    // both sides for a line of 16.
    const int missing = (metrics.height() - textRect.height()) / 2;
    textRect.adjust(0, -missing, 0, missing);
    // moveTop() keeps the height, so what sticks out at the top is gained at the bottom. Only then
    // is the bottom cut, which means that in bounds lower than a line the text loses its lower
    // part.
    textRect.moveTop(qMax(textRect.top(), bounds.top()));
    textRect.setBottom(qMin(textRect.bottom(), bounds.bottom()));
}
