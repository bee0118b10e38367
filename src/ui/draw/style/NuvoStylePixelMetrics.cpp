/*
 * Answers the style's queries for lengths in pixels. NuvoStyle::pixelMetric() starts with a switch
 * whose cases look at the widget or the option and either return a length or break. Custom metrics
 * still open after that go through two tables, first the one that depends on the option's type and
 * then the one with fixed lengths. What is left is asked of QProxyStyle. Lengths in design pixels
 * become device pixels through scaled() just before they are returned, so the tables and constants
 * must hold unscaled numbers.
 */
#include "ui/draw/style/NuvoStyle.h"

#include "ui/draw/DesignPixels.h"
#include "ui/draw/EffectMargins.h"
#include "ui/draw/KDrawHelperTheme.h"
#include "ui/draw/VuviZiProperties.h"
#include "ui/draw/style/KStyleOptionLiteButton.h"
#include "ui/draw/style/KStyleOptionLiteComboBox.h"
#include "ui/draw/style/KStyleOptionLiteEditor.h"
#include "ui/draw/style/KStyleOptionLiteSpinBox.h"
#include "ui/draw/style/NuvoStyle_LightScrollDrawer.h"
#include "ui/draw/style/StandardWidgets.h"

#include <QDialogButtonBox>
#include <QFontDatabase>
#include <QMessageBox>
#include <QWidget>

namespace {

constexpr int IconAboveText = 2;
constexpr int OrdinaryIconWidth = 16;
constexpr int MenuIconWidth = 16;
constexpr int WideMenuIconWidth = 20;
constexpr int TreeIndentation = 16;
constexpr int ExtensionWidth = 20; // of the button for what a menu bar or tool bar has no room for
constexpr int TitleBarHeight = 24;
constexpr int DialogMargin = 24;
constexpr int DialogButtonDistance = 12;

// Metrics in design pixels, keyed by their distance from PM_CustomBase. Callers use the numbers of metrics
// that have no name in NuvoStyle.
constexpr struct
{
    // Added to PM_CustomBase this gives the number that callers pass: {25, 70} answers
    // PM_CustomBase + 25 with scaled(70).
    int metric;
    int length;
} FixedMetrics[] = {
    {2, 2},   {5, 8},   {6, 5},   {9, 8},   {10, 5},  {11, 4},  {17, 2}, {19, 32}, {20, 8},  {21, 8},
    {22, 10}, {24, 16}, {25, 70}, {26, 0},  {27, 20}, {28, 12}, {29, 4}, {30, 2},  {31, 28}, {32, 24},
    {33, 16}, {34, 1},  {35, 16}, {36, 16}, {37, 2},  {38, 2},  {39, 3}, {40, 11}, {42, 2},  {43, 4},
    {44, 4},  {46, 0},  {47, 24}, {48, 4},  {49, 8},  {50, 2},  {51, 4}, {52, 28},
};

// Metrics in design pixels for one type of option. Other options get the last value, which isn't scaled.
constexpr struct
{
    QStyle::PixelMetric metric;
    int optionType;
    // State_Small in the option's state selects small; without it usual applies.
    int small, usual;
    // Returned as it stands, so that -1 and 0 keep their value at each screen scale.
    int otherwise;
} SizedMetrics[] = {
    {NuvoStyle::PM_DefaultButtonFontPixelSize, KStyleOptionLiteButton::Type, 12, 14, -1},
    {NuvoStyle::PM_EditorBorderRadius, KStyleOptionLiteEditor::Type, 4, 6, 0},
    {NuvoStyle::PM_SpinEditorBorderRadius, KStyleOptionLiteSpinBox::Type, 4, 6, 0},
    {NuvoStyle::PM_ComboBoxBorderRadius, KStyleOptionLiteComboBox::Type, 4, 6, 0},
    {NuvoStyle::PM_ComboBoxSpacing, KStyleOptionLiteComboBox::Type, 6, 8, 0},
};

// A null option counts as the usual size.
bool isSmall(const QStyleOption* option)
{
    return option && option->state & QStyle::State_Small;
}

bool isLiteView(const QWidget* widget)
{
    // A widget that lacks the property returns an invalid QVariant, which toBool() turns into
    // false.
    return widget && widget->property(VuviZi::Prop_DelegateUseLiteStyle).toBool();
}

int pixelMetricDefaultButtonSpacing(const QStyleOption* option)
{
    // The cast gives null for a null option as well as for one of another type, so both get the
    // narrow gap of 2.
    const auto* button = qstyleoption_cast<const KStyleOptionLiteButton*>(option);
    if (!button || button->iconPosition == IconAboveText)
        return scaled(2);
    return scaled(isSmall(option) ? 4 : 6);
}

// A result of 0 means that the text sets no least width. Icon-only buttons and buttons with an
// arrow get it too, unless their icon is above the text.
int pixelMetricTextButtonMinWidth(const QStyleOption* option)
{
    const auto* button = qstyleoption_cast<const KStyleOptionLiteButton*>(option);
    if (!button)
        return 0;
    // The icon's width is compared with a scaled 16, so iconSize has to be in device pixels. At a
    // scale of 1, an icon 16 wide gives 40 and one 20 wide gives 44.
    if (button->iconPosition == IconAboveText)
        return scaled(button->iconSize.width() > scaled(OrdinaryIconWidth) ? 44 : 40);
    if (button->text.isEmpty() || button->arrowType != Qt::NoArrow)
        return 0;
    return scaled(isSmall(option) ? 52 : 72);
}

int pixelMetricDefaultButtonBorderRadius(const QStyleOption* option)
{
    // The first skin's values are stored, because buttons don't change their shape while a program runs.
    const auto radius = [](const QString& name, int fallback) {
        return scaledHint("CommonHint", name, fallback);
    };
    // Both radii are read on the first call, whatever option it has, and include the scale of that
    // moment. A later change of either is not seen here.
    static const int small = radius("zq-radius-small", 4);
    static const int middle = radius("zq-radius-middle", 6);
    if (!option || option->type != KStyleOptionLiteButton::Type)
        return scaled(5);
    return isSmall(option) ? small : middle;
}

int pixelMetricSpinEditorSymbolBtnSpacing(const QStyleOption* option)
{
    const auto* spinBox = qstyleoption_cast<const KStyleOptionLiteSpinBox*>(option);
    return spinBox && spinBox->symbolButtonPos == 0 ? scaled(2) : 0;
}

int pixelMetricSpinEditorInnerEditHeight(const QStyleOption* option)
{
    const auto* spinBox = qstyleoption_cast<const KStyleOptionLiteSpinBox*>(option);
    // Only the positions 0 to 2 have an inner editor height. Position 1 has the same 20 for both
    // sizes, while 0 and 2 distinguish 22 and 24.
    if (!spinBox || spinBox->symbolButtonPos < 0 || spinBox->symbolButtonPos > 2)
        return 0;
    if (spinBox->symbolButtonPos == 1)
        return scaled(20);
    return scaled(isSmall(option) ? 22 : 24);
}

int defaultTextHeight()
{
    // Measured once, on the first call, which needs an existing application object because the
    // font database is asked. If the font family isn't installed, a scaled 17 stands in for the
    // measured height; otherwise int() drops the fraction.
    static const int height = [] {
        const QString family = QStringLiteral("微软雅黑");
        if (!QFontDatabase().families().contains(family))
            return scaled(17);
        return int(QFontMetricsF(QFont(family, 9)).height());
    }();
    return height;
}

int menuIconColumnWidth(const QStyleOption* option)
{
    const auto* item = qstyleoption_cast<const QStyleOptionMenuItem*>(option);
    // Wide icons set the column's width themselves, less 8 scaled pixels. At a scale of 1, a
    // maxIconWidth of 28 gives 20, while 20 isn't above the limit and gives the ordinary width,
    // which also follows the interface font.
    if (item && item->maxIconWidth > NuvoStyle::dpiScaled(WideMenuIconWidth))
        return int(item->maxIconWidth - NuvoStyle::dpiScaled(8));
    return int(NuvoStyle::uiFontDpiScaled(MenuIconWidth));
}

// Returns the margin next to the text of items in Qt's own views.
int itemTextMargin()
{
    return scaledHint("Item_Of_QAbstractItemView", "textMargin");
}

int subMenuOverlap(const QWidget* menu)
{
    // The overlap is the part of the right contents margin that the effect doesn't take up: 12
    // with an effect margin of 8 gives 4. A menu without effect margins has no overlap.
    const auto margins = effectMargins(menu);
    return margins ? menu->contentsMargins().right() - margins->right() : 0;
}

} // namespace

int NuvoStyle::pixelMetric(PixelMetric metric, const QStyleOption* option, const QWidget* widget) const
{
    // PM_CustomBase is too large for a positive int, so the cases are compared as unsigned
    // numbers.
    switch (quint32(metric)) {
    case PM_MaximumDragDistance:
    case PM_ScrollBarExtent:
    case PM_ScrollBarSliderMin:
        if (NuvoStyle_LightScrollDrawer::checkStyleHint(widget))
            return NuvoStyle_LightScrollDrawer::pixelMetric(metric, option, widget);
        break;
    // Message boxes have the distances of the toolkit's dialogs.
    case PM_LayoutLeftMargin:
    case PM_LayoutTopMargin:
    case PM_LayoutRightMargin:
    case PM_LayoutBottomMargin:
        if (qobject_cast<const QMessageBox*>(widget))
            return scaled(DialogMargin);
        break;
    case PM_LayoutHorizontalSpacing:
        // The first cast fails for a null widget, so parentWidget() is only called on an existing
        // button box.
        if (qobject_cast<const QDialogButtonBox*>(widget) &&
            qobject_cast<const QMessageBox*>(widget->parentWidget()))
            return scaled(DialogButtonDistance);
        break;
    case PM_LayoutVerticalSpacing:
        if (qobject_cast<const QMessageBox*>(widget))
            return scaled(DialogButtonDistance);
        break;
    case PM_MenuHMargin:
        // Without effect margins the default QMargins gives 0.
        return effectMargins(widget).value_or(QMargins()).left();
    case PM_MenuVMargin:
        return effectMargins(widget).value_or(QMargins()).top();
    case PM_SubMenuOverlap:
        return subMenuOverlap(widget);
    case PM_FocusFrameHMargin:
    case PM_FocusFrameVMargin:
        if (isLiteView(widget))
            return -1; // the text of an item starts at its edge
        // The two focus frame metrics part here: the vertical one goes on to the base class
        // unchanged, and the horizontal one gets the text margin added below.
        if (metric == PM_FocusFrameVMargin)
            break;
        [[fallthrough]];
    case PM_HeaderMargin:
        return QProxyStyle::pixelMetric(metric, option, widget) + itemTextMargin();
    case PM_SmallIconSize: // the least height of a line editor
        return qMax(QProxyStyle::pixelMetric(metric, option, widget),
                    StandardWidgets::spinBoxTextHeight(widget));
    case PM_ToolTipLabelFrameWidth:
        return qMax(QProxyStyle::pixelMetric(metric, option, widget), scaledHint("QToolTip", "padding"));
    case PM_DefaultFrameWidth:
        return qMax(QProxyStyle::pixelMetric(metric, option, widget), scaled(1));
    case PM_TitleBarHeight: // of windows in a QMdiArea
        return qMax(QProxyStyle::pixelMetric(metric, option, widget), scaledForText(TitleBarHeight));
    case PM_TabBarTabShiftHorizontal:
    case PM_TabBarTabShiftVertical:
        if (KDrawHelper::hasThemeClass(QStringLiteral("QTabBar")))
            return 0; // a line marks the selected tab
        break;
    case PM_ToolBarExtensionExtent:
        return scaled(ExtensionWidth);
    case PM_TreeViewIndentation:
        if (isLiteView(widget))
            return scaled(TreeIndentation);
        break;
    case PM_DefaultButtonSpacing:
        return pixelMetricDefaultButtonSpacing(option);
    case PM_TextButtonMinWidth:
        return pixelMetricTextButtonMinWidth(option);
    case PM_DefaultButtonBorderRadius:
        return pixelMetricDefaultButtonBorderRadius(option);
    case PM_SpinEditorSymbolBtnSpacing:
        return pixelMetricSpinEditorSymbolBtnSpacing(option);
    case PM_SpinEditorInnerEditHeight:
        return pixelMetricSpinEditorInnerEditHeight(option);
    case PM_DefaultTextHeight:
        return defaultTextHeight();
    case PM_MenuIconWidth:
        return menuIconColumnWidth(option);
    case PM_TreeItemSpacing:
        return scaled(isSmall(option) ? 2 : 4);
    default:
        break;
    }

    if (metric >= PM_CustomBase) {
        for (const auto& entry : SizedMetrics) {
            if (entry.metric != metric)
                continue;
            // An option of another type ends the search at once, so neither the fixed table nor
            // the base class is asked. PM_EditorBorderRadius gives scaled(4) for a small editor
            // and 0 for a null option.
            if (!option || option->type != entry.optionType)
                return entry.otherwise;
            return scaled(isSmall(option) ? entry.small : entry.usual);
        }
        for (const auto& entry : FixedMetrics) {
            // Both sides are converted to int, because PM_CustomBase becomes negative there and
            // the sum must be compared with the same sign.
            if (int(PM_CustomBase) + entry.metric == int(metric))
                return scaled(entry.length);
        }
    }
    // Custom numbers found in neither table end up here too.
    return QProxyStyle::pixelMetric(metric, option, widget);
}
