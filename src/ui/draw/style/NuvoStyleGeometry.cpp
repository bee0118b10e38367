/*
 * Works out how large controls are and where their parts lie, without painting anything. The
 * overrides of QProxyStyle handle special cases first, then ask the base style and in general let
 * StandardWidgets adjust its answer. Menu sizes include the margins and paddings that the menu
 * item painter later takes off again, so both have to change together. Further functions split
 * spare line height into text margins and prepare popup windows.
 */
#include "ui/draw/style/NuvoStyle.h"

#include "ui/draw/DesignPixels.h"
#include "ui/draw/EffectMargins.h"
#include "ui/draw/KDrawHelperTheme.h"
#include "ui/draw/VuviZiProperties.h"
#include "ui/draw/kuiopt.h"
#include "ui/draw/style/INuvoStyleOptionDrawer.h"
#include "ui/draw/style/NuvoStyle_LightScrollDrawer.h"
#include "ui/draw/style/StandardWidgets.h"
#include "ui/skin/NuvoThemeSupports.h"

#include <QGraphicsDropShadowEffect>
#include <QStyleOption>
#include <QTreeView>
#include <QtMath>

// The sizes of controls and the positions of their parts.

namespace {

constexpr int CheckIndicatorSize = 16;
constexpr int BranchIndicatorSize = 20;
constexpr int MenuIconSize = 16;

// Only the vertical centring survives, because moveLeft replaces the horizontal position.
// designSize is scaled here, but left is used as given.
QRect centeredSquare(const QRect& rect, int designSize, int left)
{
    QRect square = kuiopt::calcCenterRect(rect, NuvoStyle::dpiScaledSize(designSize, designSize));
    square.moveLeft(left);
    return square;
}

// Works on a copy, because the option is const and the small state comes from the view's sizeType
// property. A null option gives the margins of a default one; otherwise view must not be null.
int treeItemMargin(const NuvoStyle* style, const QStyleOption* option, const QWidget* view)
{
    QStyleOption sized;
    if (option) {
        sized = *option;
        sized.state.setFlag(QStyle::State_Small,
                            view->property("sizeType").toInt() == NuvoThemeSupports::ST_Small);
    }
    return style->marginsMetric(NuvoStyle::TreeItem, &sized).left();
}

// The painter takes the vertical margin off again and draws the line in what remains. With a
// thickness of 1 and a margin of 2, the side is 1 + 2 * 2 = 5.
QSize separatorSize(const NuvoStyle* style, const QWidget* menu)
{
    const int thickness = scaledHint(menu ? menu->metaObject()->className() : "", "separator", 1);
    const int side = thickness + 2 * style->pixelMetric(NuvoStyle::PM_MenuItemVMargin);
    return QSize(side, side);
}

// Returns the size of a menu item: the platform's width and the toolkit's height.
QSize menuItemSize(const NuvoStyle* style, const QStyleOptionMenuItem* option, QSize platformSize,
                   const QWidget* menu)
{
    const QMargins margins = style->marginsMetric(NuvoStyle::MenuItem, option, menu);
    const int iconRow = margins.top() + margins.bottom() + int(NuvoStyle::uiFontDpiScaled(MenuIconSize));
    // The taller of icon and text sets the row. With margins of 4 and 4, an icon of 16, a font
    // height of 20 and a vertical margin of 2, the row is max(24, 20) + 4 = 28.
    const int row = qMax(iconRow, option->fontMetrics.height()) +
                    2 * style->pixelMetric(NuvoStyle::PM_MenuItemVMargin, option, menu);
    platformSize.rwidth() += 2 * style->pixelMetric(NuvoStyle::PM_MenuItemHPadding, option, menu);
    return QSize(platformSize.width(), qMax(platformSize.height(), row));
}

// Returns the rectangle of a thin progress bar, or of the text next to it. Vertical bars have no text.
QRect progressBarPart(const QStyleOptionProgressBar* bar, bool isText)
{
    constexpr int thickness = 8;
    const QRect rect = bar->rect;
    if (bar->orientation == Qt::Vertical)
        return isText ? QRect() : kuiopt::calcHCenterRect(rect, qMin(rect.width(), scaled(thickness)));
    constexpr int leastLength = 48;
    const int gap = scaled(6);
    int textWidth = 0;
    if (bar->textVisible && !bar->text.isEmpty()) {
        // Leaves space for three digits, so that the bar's length doesn't change.
        // A text whose width is rounded down would be elided.
        const QFontMetricsF metrics(bar->fontMetrics);
        const double widest =
            qMax(metrics.horizontalAdvance(bar->text), metrics.horizontalAdvance(QStringLiteral("100%")));
        // A long text gives way to the bar, but may keep half of the width. At scale 1, a width of
        // 200 allows max(100, 146) = 146, so a text of 33.4 gets 34 and the bar 160. A width of 80
        // allows max(40, 26) = 40, which leaves the bar 34.
        textWidth = qMin(qCeil(widest), qMax(rect.width() / 2, rect.width() - gap - scaled(leastLength)));
    }
    const QRect part =
        isText ? rect.adjusted(rect.width() - textWidth, 0, 0, 0)
               : kuiopt::calcVCenterRect(rect.adjusted(0, 0, textWidth > 0 ? -textWidth - gap : 0, 0),
                                         qMin(rect.height(), scaled(thickness)));
    return QStyle::visualRect(bar->direction, rect, part);
}

} // namespace

QRect NuvoStyle::subElementRect(SubElement element, const QStyleOption* option, const QWidget* widget) const
{
    // Fusion returns the same, but measures a text first.
    const bool isProgressBar = element >= SE_ProgressBarGroove && element <= SE_ProgressBarLabel;
    // The range test above relies on groove, contents and label being neighbours in Qt's enum.
    const auto* const bar =
        isProgressBar ? qstyleoption_cast<const QStyleOptionProgressBar*>(option) : nullptr;
    if (bar && KDrawHelper::hasThemeClass(widget))
        return progressBarPart(bar, element == SE_ProgressBarLabel);
    if (isProgressBar && option && baseStyle()->inherits("QFusionStyle"))
        return option->rect;
    const QRect rect = StandardWidgets::subElementRect(this, element, option,
                                                       QProxyStyle::subElementRect(element, option, widget));
    if (!widget || !KDrawHelper::dynamicProperty(widget, VuviZi::Prop_DelegateUseLiteStyle).toBool())
        return rect;

    const auto* tree = qobject_cast<const QTreeView*>(widget);
    // Mirrors inside rect rather than the whole item, so a part stays within the space already
    // given to it.
    const auto mirrored = [&](const QRect& part) {
        return option ? visualRect(option->direction, rect, part) : part;
    };
    switch (element) {
    case SE_ItemViewItemCheckIndicator:
        return tree ? mirrored(centeredSquare(rect, CheckIndicatorSize, rect.left())) : rect;
    case SE_TreeViewDisclosureItem:
        return mirrored(
            centeredSquare(rect, BranchIndicatorSize, rect.left() + treeItemMargin(this, option, widget)));
    case SE_ItemViewItemDecoration:
        return rect.adjusted(2, 0, -2, 0);
    // Makes room for a branch indicator that is wider than the tree's indentation. With a scaled
    // size of 20 and an indentation of 12, the text moves by 8; from 20 upwards it stays.
    case SE_ItemViewItemText:
        return tree ? rect.translated(qMax(0, scaled(BranchIndicatorSize) - tree->indentation()), 0) : rect;
    default:
        return rect;
    }
}

QRect NuvoStyle::subControlRect(ComplexControl control, const QStyleOptionComplex* option,
                                SubControl subControl, const QWidget* widget) const
{
    if (control == CC_ScrollBar && NuvoStyle_LightScrollDrawer::checkStyleHint(widget))
        return NuvoStyle_LightScrollDrawer::subControlRect(option, subControl, widget);

    const QRect rect = QProxyStyle::subControlRect(control, option, subControl, widget);
    // The const_cast is needed because dynamic_cast can't remove const. A null widget, or one
    // without the interface, gives null and leaves the rectangle to StandardWidgets.
    auto* drawer =
        control == CC_SpinBox ? dynamic_cast<INuvoStyleOptionDrawer*>(const_cast<QWidget*>(widget)) : nullptr;
    return drawer ? drawer->styledAdjustedRect(rect, subControl)
                  : StandardWidgets::subControlRect(this, control, option, subControl, widget, rect);
}

QSize NuvoStyle::sizeFromContents(ContentsType type, const QStyleOption* option, const QSize& contentsSize,
                                  const QWidget* widget) const
{
    // Qt's ContentsType has no CT_MenuIconButton, so the switch compares plain numbers.
    switch (quint32(type)) {
    case CT_ScrollBar:
        if (NuvoStyle_LightScrollDrawer::checkStyleHint(widget))
            return NuvoStyle_LightScrollDrawer::sizeFromContents(option, contentsSize, widget);
        break;
    case CT_Menu: {
        // Only the difference between opposite margins is added. Margins of 10 left and right, 8
        // above and 14 below add 0 to the width and 6 to the height.
        const QMargins margins = effectMargins(widget).value_or(QMargins());
        return contentsSize +
               QSize(qAbs(margins.right() - margins.left()), qAbs(margins.bottom() - margins.top()));
    }
    case CT_MenuItem:
    case CT_MenuIconButton: {
        const auto* item = qstyleoption_cast<const QStyleOptionMenuItem*>(option);
        if (!item)
            return QSize();
        const QSize platformSize = QProxyStyle::sizeFromContents(type, option, contentsSize, widget);
        switch (item->menuItemType) {
        case QStyleOptionMenuItem::Separator:
            return separatorSize(this, widget);
        case QStyleOptionMenuItem::Normal:
        case QStyleOptionMenuItem::DefaultItem:
        case QStyleOptionMenuItem::SubMenu:
            return menuItemSize(this, item, platformSize, widget);
        default:
            return platformSize;
        }
    }
    default:
        break;
    }
    return StandardWidgets::sizeFromContents(
        type, option, contentsSize, QProxyStyle::sizeFromContents(type, option, contentsSize, widget),
        widget);
}

QMargins NuvoStyle::calcTextMargins(int textHeight, int lineHeight, bool scale)
{
    int top = 0;
    int bottom = 0;
    calcTextMargins(textHeight, lineHeight, top, bottom, scale);
    return QMargins(0, top, 0, bottom);
}

// Rounds the line height up to an even number and halves the space left over, with an odd pixel
// going below the text. A text of 17 in a line of 21 has 22 - 17 = 5 to share: 2 above and 3
// below.
void NuvoStyle::calcTextMargins(int textHeight, int lineHeight, int& top, int& bottom, bool scale)
{
    if (scale)
        lineHeight = int(dpiScaled(lineHeight));
    const int evenLineHeight = lineHeight + (lineHeight & 1);
    const int space = qMax(0, evenLineHeight - textHeight);
    // The total is odd only if the text is taller than its line. A text of 25 in a line of 22 gets
    // 0 above and 1 below, which makes 26.
    const bool oddTotal = (space + textHeight) & 1;
    top = space / 2;
    bottom = space - top + (oddTotal ? 1 : 0);
}

// Call this before showing the popup, because setWindowFlags hides a visible widget. Negative
// numbers select the defaults, so a blur radius or alpha of 0 is used as given.
void NuvoStyle::stylizePopup(QWidget* popup, const QStyle* style, bool shadow, int blurRadius, int alpha,
                             int windowFlags, const QPoint& offset)
{
    if (!popup || !style)
        return;
    const Qt::WindowFlags flags =
        windowFlags < 0 ? Qt::Popup | Qt::FramelessWindowHint : Qt::WindowFlags(QFlag(windowFlags));
    popup->setWindowFlags(flags | Qt::NoDropShadowWindowHint);
    popup->setAttribute(Qt::WA_TranslucentBackground);
    if (!shadow)
        return;

    auto* effect = new QGraphicsDropShadowEffect(popup);
    effect->setBlurRadius(blurRadius < 0 ? style->pixelMetric(QStyle::PM_MenuPanelWidth) : blurRadius);
    effect->setColor(QColor(0, 0, 0, alpha < 0 ? 80 : alpha));
    effect->setOffset(offset);
    // The popup takes ownership of the effect and deletes the one it had before.
    popup->setGraphicsEffect(effect);
}

bool NuvoStyle::cocoaStyliaztion()
{
    return false;
}
