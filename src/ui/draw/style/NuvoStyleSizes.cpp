/*
 * Supplies the margins and sizes of the style's own widgets. marginsMetric() and sizeMetric()
 * first treat the metrics that depend on more than the option's type and size, such as a button's
 * arrow or a spin box's button position, and then search tables for the rest. Values stay in
 * design pixels inside the helpers, in the local Margins and Size, and pass through scaled() once
 * on their way out. A helper that scaled its own parts and then returned them through scaled()
 * again would enlarge them twice.
 */
#include "ui/draw/style/NuvoStyle.h"

#include "ui/draw/style/KStyleOptionLiteButton.h"
#include "ui/draw/style/KStyleOptionLiteComboBox.h"
#include "ui/draw/style/KStyleOptionLiteEditor.h"
#include "ui/draw/style/KStyleOptionLiteSpinBox.h"
#include "ui/draw/style/KStyleOptionLiteWidget.h"

#include <QWidget>

namespace {

// Margins in design pixels: left, top, right, bottom.
struct Margins
{
    int left, top, right, bottom;
};
struct Size
{
    int width, height;
};

constexpr int IconAboveText = 2;
constexpr int OrdinaryIconWidth = 16;

// The margins of each metric. Callers use the numbers of metrics that have no name in NuvoStyle.
constexpr struct
{
    // Compared with the metric's number, so entries with a bare number and entries with a name
    // work alike.
    int metric;
    Margins margins;
} FixedMargins[] = {
    {NuvoStyle::DefaultCheckBox, {0, 2, 0, 2}},
    {NuvoStyle::DefaultRadioButton, {0, 2, 0, 2}},
    {10, {2, 2, 2, 2}},
    {NuvoStyle::WidgetContainerWindow, {20, 12, 20, 12}},
    {NuvoStyle::ContentMsgBar, {16, 8, 36, 8}},
    {NuvoStyle::ContentMsgBarButton, {12, 2, 0, 2}},
    {NuvoStyle::MenuPanel, {6, 9, 6, 9}},
    {NuvoStyle::MenuActionWidget, {8, 2, 8, 2}},
    {NuvoStyle::TextEditor, {12, 8, 12, 8}},
    {25, {8, 5, 8, 1}},
    {26, {4, 4, 4, 4}},
};

// Margins that only apply to one type of option.
constexpr struct
{
    // Unlike those in the table above, these margins need an option of the right type; otherwise
    // the caller gets empty margins.
    int metric;
    int optionType;
    Margins small, usual;
} SizedMargins[] = {
    {NuvoStyle::DefaultComboBox, KStyleOptionLiteComboBox::Type, {8, 2, 0, 2}, {12, 6, 0, 6}},
    {NuvoStyle::DefaultSwitch, KStyleOptionLiteButton::Type, {2, 2, 2, 2}, {3, 3, 3, 3}},
    {NuvoStyle::LineEditorContent, KStyleOptionLiteEditor::Type, {8, 2, 8, 2}, {12, 6, 12, 6}},
    {NuvoStyle::LineEditorInnerEditorContent, KStyleOptionLiteEditor::Type, {0, 1, 0, 1}, {0, 2, 0, 2}},
    {NuvoStyle::TagWidget, KStyleOptionLiteWidget::Type, {4, 0, 4, 0}, {6, 2, 6, 2}},
    {NuvoStyle::TagSelectorEditor, KStyleOptionLiteComboBox::Type, {1, 1, 4, 1}, {4, 3, 6, 3}},
    {NuvoStyle::TagSelectorTag, KStyleOptionLiteWidget::Type, {6, 0, 6, 0}, {6, 0, 6, 0}},
};

constexpr struct
{
    int metric;
    Size size;
} FixedSizes[] = {
    {NuvoStyle::IconSize, {16, 16}},
    {NuvoStyle::SliderHandleSize, {14, 14}},
    {NuvoStyle::DialogButtonSize, {72, 32}},
    {NuvoStyle::ResizingIndicatorSize, {12, 12}},
    {NuvoStyle::TreeItemSuffixButtonSize, {16, 16}},
    {NuvoStyle::TreeItemElementSize, {20, 20}},
};

constexpr struct
{
    int metric;
    int optionType;
    // Chosen by State_Small, as with the margins.
    Size small, usual;
} SizedSizes[] = {
    {NuvoStyle::ArrowAreaSize, KStyleOptionLiteButton::Type, {12, 12}, {16, 16}},
    {NuvoStyle::LineEditorClearButtonSize, KStyleOptionLiteEditor::Type, {20, 20}, {24, 24}},
    {NuvoStyle::LineEditorClearButtonIconSize, KStyleOptionLiteEditor::Type, {14, 14}, {16, 16}},
    {NuvoStyle::TagWidgetCloseButtonSize, KStyleOptionLiteWidget::Type, {16, 16}, {20, 20}},
    {NuvoStyle::TagWidgetCloseButtonIconSize, KStyleOptionLiteWidget::Type, {14, 14}, {16, 16}},
};

QMargins scaled(const Margins& margins)
{
    // Each side is cut to a whole number by itself: where 6 scales to 7.5, the result is 7.
    return NuvoStyle::dpiScaledMargins(margins.left, margins.top, margins.right, margins.bottom);
}

QSize scaled(const Size& size)
{
    return NuvoStyle::dpiScaledSize(size.width, size.height);
}

bool isSmall(const QStyleOption* option)
{
    return option && option->state & QStyle::State_Small;
}

bool hasWideIcon(const KStyleOptionLiteButton& button)
{
    // iconSize is in device pixels, so the limit has to be scaled before the comparison.
    return button.iconSize.width() > int(NuvoStyle::dpiScaled(OrdinaryIconWidth));
}

bool hasArrow(const KStyleOptionLiteButton& button)
{
    return button.arrowType != Qt::NoArrow;
}

// Returns whether the button's arrow is a separate part.
bool isSplit(const KStyleOptionLiteButton& button)
{
    // A button marked as split but without an arrow is laid out as an ordinary one.
    return button.splitButton && hasArrow(button);
}

Margins splitArrowMargins(const KStyleOptionLiteButton& button)
{
    return isSmall(&button) ? Margins{2, 6, 3, 6} : Margins{4, 8, 5, 8};
}

Margins splitContentMargins(const KStyleOptionLiteButton& button)
{
    // Without text, the content is an icon that needs less room at the sides and more above and
    // below.
    if (button.text.isEmpty())
        return isSmall(&button) ? Margins{6, 4, 6, 4} : Margins{10, 8, 10, 8};
    return isSmall(&button) ? Margins{6, 2, 6, 2} : Margins{16, 5, 16, 5};
}

Margins marginsMetricDefaultButton(const KStyleOptionLiteButton& button)
{
    const bool small = isSmall(&button);
    // Checked first, so that a button with its icon above the text ignores both its small state
    // and a split arrow.
    if (button.iconPosition == IconAboveText)
        return hasArrow(button) || hasWideIcon(button) ? Margins{4, 5, 4, 1} : Margins{4, 10, 4, 4};
    if (isSplit(button)) {
        const Margins content = splitContentMargins(button);
        const Margins arrow = splitArrowMargins(button);
        // The margins around both parts together: the content's at the left, the arrow's at the
        // right, and the smaller of the two above and below, so that the higher part fits. A usual
        // button with text combines {16, 5, 16, 5} and {4, 8, 5, 8} into {16, 5, 5, 5}; a small
        // one gets {6, 2, 3, 2}.
        return {content.left, qMin(arrow.top, content.top), arrow.right, qMin(arrow.bottom, content.bottom)};
    }
    if (!button.text.isEmpty()) {
        Margins margins = small ? Margins{6, 2, 6, 2} : Margins{16, 5, 16, 5};
        // The arrow stands at the right and needs less distance from the edge: 12 instead of 16,
        // or 4 instead of 6 for a small button.
        if (hasArrow(button))
            margins.right = small ? 4 : 12;
        return margins;
    }
    Margins margins = small ? Margins{4, 4, 4, 4} : Margins{8, 8, 8, 8};
    // With an icon alone, the arrow widens the left margin instead, from 8 to 10, or from 4 to 6
    // for a small button.
    if (hasArrow(button))
        margins.left = small ? 6 : 10;
    return margins;
}

// Follows the same order of choices as marginsMetricDefaultButton(), but has no case for split
// buttons and uses lower margins for the usual size, such as 3 instead of 5 above and below text.
Margins marginsMetricButtonGroupItem(const KStyleOptionLiteButton& button)
{
    const bool small = isSmall(&button);
    if (button.iconPosition == IconAboveText) {
        // The arrow goes before the wide icon, so a button with both gets the arrow's margins.
        if (hasArrow(button))
            return {4, 5, 4, 1};
        if (hasWideIcon(button))
            return {4, 6, 4, 2};
        return button.text.isEmpty() ? Margins{8, 8, 8, 8} : Margins{4, 10, 4, 6};
    }
    if (!button.text.isEmpty()) {
        Margins margins = small ? Margins{6, 2, 6, 2} : Margins{16, 3, 16, 3};
        if (hasArrow(button))
            margins.right = small ? 4 : 12;
        return margins;
    }
    Margins margins = small ? Margins{4, 4, 4, 4} : Margins{6, 6, 6, 6};
    if (hasArrow(button))
        margins.left = small ? 6 : 8;
    return margins;
}

Margins marginsMetricDefaultSpinBox(const QStyleOption* option)
{
    const auto* spinBox = qstyleoption_cast<const KStyleOptionLiteSpinBox*>(option);
    if (!spinBox)
        return {};
    // The positions 0 to 2 are the same as in the size functions below and in the pixel metrics.
    // Another position gives empty margins.
    switch (spinBox->symbolButtonPos) {
    case 0:
        return isSmall(option) ? Margins{8, 0, 0, 0} : Margins{12, 4, 0, 4};
    case 1:
        return isSmall(option) ? Margins{8, 2, 0, 2} : Margins{12, 6, 0, 6};
    case 2:
        return isSmall(option) ? Margins{4, 1, 4, 1} : Margins{4, 4, 4, 4};
    }
    return {};
}

Margins marginsMetricOfButton(NuvoStyle::KMargnsMetric metric, const QStyleOption* option)
{
    const auto* button = qstyleoption_cast<const KStyleOptionLiteButton*>(option);
    switch (metric) {
    case NuvoStyle::DefaultButton:
        return button ? marginsMetricDefaultButton(*button) : Margins{4, 4, 4, 4};
    case NuvoStyle::ButtonGroupItem:
        return button ? marginsMetricButtonGroupItem(*button) : Margins{4, 4, 4, 4};
    case NuvoStyle::SplittingButtonArrow:
        return button && isSplit(*button) ? splitArrowMargins(*button) : Margins{};
    // Only SplittingButtonContent gets here, because marginsMetric() passes on just these four
    // metrics. The content of a button that isn't split is the whole button, so it has that
    // button's margins.
    default:
        if (!button)
            return {};
        return isSplit(*button) ? splitContentMargins(*button) : marginsMetricDefaultButton(*button);
    }
}

QSize sizeMetricSpinEditorSymbolBtnSize(const QStyleOption* option)
{
    const bool small = isSmall(option);
    const auto* spinBox = qstyleoption_cast<const KStyleOptionLiteSpinBox*>(option);
    // A missing spin box becomes -1, which matches no case and leads to the 24 by 24 at the end,
    // even in the small state.
    switch (spinBox ? spinBox->symbolButtonPos : -1) {
    case 0:
        return scaled(small ? Size{24, 16} : Size{24, 24});
    case 1:
        return scaled(small ? Size{16, 11} : Size{20, 15});
    case 2:
        return scaled(small ? Size{16, 16} : Size{24, 24});
    }
    return scaled(Size{24, 24});
}

QSize sizeMetricSpinEditorSymbolBtnIconSize(const QStyleOption* option)
{
    const auto* spinBox = qstyleoption_cast<const KStyleOptionLiteSpinBox*>(option);
    if (!spinBox)
        return scaled(Size{16, 16});
    // Arrows at position 1 keep their 12 by 12 in both sizes, though their buttons shrink from 20
    // by 15 to 16 by 11.
    if (spinBox->buttonSymbols == QAbstractSpinBox::UpDownArrows && spinBox->symbolButtonPos == 1)
        return scaled(Size{12, 12});
    if (spinBox->buttonSymbols == QAbstractSpinBox::PlusMinus && spinBox->symbolButtonPos == 2)
        return scaled(isSmall(option) ? Size{12, 12} : Size{16, 16});
    return scaled(isSmall(option) ? Size{8, 8} : Size{12, 12});
}

QSize sizeMetricSplittingButtonSeparatorSize(const QStyleOption* option)
{
    const auto* button = qstyleoption_cast<const KStyleOptionLiteButton*>(option);
    // An invalid size says that there is no separator to draw.
    if (!button || !isSplit(*button))
        return QSize();
    if (button->text.isEmpty())
        return scaled(isSmall(option) ? Size{1, 14} : Size{1, 16});
    // The line is one pixel wide before scaling, and longer beside text than beside an icon alone.
    return scaled(isSmall(option) ? Size{1, 16} : Size{1, 22});
}

} // namespace

QMargins NuvoStyle::marginsMetric(KMargnsMetric metric, const QStyleOption* option,
                                  const QWidget* widget) const
{
    switch (metric) {
    case DefaultButton:
    case ButtonGroupItem:
    case SplittingButtonArrow:
    case SplittingButtonContent:
        return scaled(marginsMetricOfButton(metric, option));
    case DefaultSpinBox:
        return scaled(marginsMetricDefaultSpinBox(option));
    case MenuItem: {
        // Taken from a property of the widget and not from the option's state, so State_Small has
        // no effect on menu items.
        const bool small = widget && widget->property("menuItemSmallFlag").toBool();
        return scaled(small ? Margins{8, 4, 8, 4} : Margins{8, 8, 8, 8});
    }
    case TreeItem:
        return scaled(isSmall(option) ? Margins{2, 2, 4, 2} : Margins{4, 6, 4, 6});
    default:
        break;
    }
    // Searched before the table by type, and without a look at the option, so these margins are
    // also available with a null option.
    for (const auto& entry : FixedMargins) {
        if (entry.metric == metric)
            return scaled(entry.margins);
    }
    for (const auto& entry : SizedMargins) {
        // The type is part of the condition: a wrong or null option lets the loop run out and ends
        // in zero margins.
        if (entry.metric == metric && option && option->type == entry.optionType)
            return scaled(isSmall(option) ? entry.small : entry.usual);
    }
    return QMargins();
}

QSize NuvoStyle::sizeMetric(KSizeMetric metric, const QStyleOption* option, const QWidget*) const
{
    switch (metric) {
    case SpinEditorSymbolBtnSize:
        return sizeMetricSpinEditorSymbolBtnSize(option);
    case SpinEditorSymbolBtnIconSize:
        return sizeMetricSpinEditorSymbolBtnIconSize(option);
    case SplittingButtonSeparatorSize:
        return sizeMetricSplittingButtonSeparatorSize(option);
    case TreeItemButtonSize:
        return scaled(isSmall(option) ? Size{20, 20} : Size{24, 24});
    default:
        break;
    }
    for (const auto& entry : FixedSizes) {
        if (entry.metric == metric)
            return scaled(entry.size);
    }
    for (const auto& entry : SizedSizes) {
        if (entry.metric != metric)
            continue;
        // A known metric with an unsuitable option gives an invalid size of -1 by -1, while a
        // metric found nowhere gives a valid 0 by 0. Callers can tell the two apart with
        // isValid().
        if (!option || option->type != entry.optionType)
            return QSize();
        return scaled(isSmall(option) ? entry.small : entry.usual);
    }
    return QSize(0, 0);
}
