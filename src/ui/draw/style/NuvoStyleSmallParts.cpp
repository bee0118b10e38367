/*
 * Paints a splitter handle, a separator line and the arrow beside a tree row that has children.
 * The splitter handle gets its highlight here only in one case, hovered or pressed with touch
 * support on; otherwise StandardWidgets and then the base class draw it. The methods keep no state
 * between calls and work from the option, the widget and the theme.
 */
#include "ui/draw/style/NuvoStyle.h"

#include "core/DeviceInformation.h"
#include "core/kuiutil.h"
#include "ui/draw/DesignPixels.h"
#include "ui/draw/KDrawHelperBackground.h"
#include "ui/draw/kuiopt.h"
#include "ui/draw/style/KStyleOptionLiteSeprarator.h"
#include "ui/draw/style/StandardWidgets.h"
#include "ui/icons/KDrawHelperIcon.h"

#include <QPainter>
#include <QTreeView>

using namespace KDrawHelper;

namespace {

constexpr int BranchAreaSize = 20;
constexpr int BranchMarkSize = 16;

// In a tree view the square ends where the indentation ends: with rect.left() 0, an indentation of
// 30 and a width of 20 it starts at 10. An indentation of 12 would give -8, so qMax holds it at 0.
// A right-to-left tree puts it at the left edge, and other widgets get the whole rectangle.
QRect branchArea(const QRect& rect, const QWidget* view)
{
    const auto* tree = qobject_cast<const QTreeView*>(view);
    if (!tree)
        return rect;
    QRect area = kuiopt::calcCenterRect(rect, NuvoStyle::dpiScaledSize(BranchAreaSize, BranchAreaSize));
    area.moveLeft(tree->isRightToLeft() ? rect.left()
                                        : qMax(0, rect.left() + tree->indentation() - area.width()));
    return area;
}

} // namespace

void NuvoStyle::drawControl_Splitter(const QStyleOption* option, QPainter* painter,
                                     const QWidget* widget) const
{
    // A null option gives false here and takes the delegating branch, so the fill at the end can
    // read option->rect.
    const bool touched =
        option && corvane::isTouchSupportEnabled() && option->state & (State_MouseOver | State_Sunken);
    // Fusion itself shows that a handle is pressed.
    const bool platformAnswers =
        !baseStyle()->inherits("QWindowsStyle") || baseStyle()->inherits("QFusionStyle");
    if (!touched || platformAnswers) {
        if (!StandardWidgets::drawControl(this, CE_Splitter, option, painter, widget))
            QProxyStyle::drawControl(CE_Splitter, option, painter, widget);
        return;
    }
    painter->fillRect(option->rect, getColorFromTheme(QStringLiteral("QSplitterHandle"),
                                                      QStringLiteral("splitter-hover-highlight"),
                                                      QColor(0x1E, 0x5F, 0xC7)));
}

void NuvoStyle::drawControl_NuvoSperatorWidget(const KStyleOptionLiteSeprarator* option, QPainter* painter,
                                               const QWidget* widget) const
{
    // The default QGradient has the type NoGradient, so a theme without this entry ends up with
    // the plain grey brush.
    const QGradient gradient =
        getGradientFromTheme(getObjectThemeClassName(widget), QStringLiteral("background"), QGradient());
    const QBrush brush =
        gradient.type() == QGradient::NoGradient ? QBrush(QColor(0xDD, 0xDD, 0xDD)) : QBrush(gradient);
    const QRect inner = option->rect - option->margins;
    const int thickness = scaled(1);
    painter->fillRect(option->orientation == Qt::Vertical ? kuiopt::calcHCenterRect(inner, thickness)
                                                          : kuiopt::calcVCenterRect(inner, thickness),
                      brush);
}

void NuvoStyle::drawPrimitive_NuvoTreeIndicatorBranch(const QStyleOption* option, QPainter* painter,
                                                      const QWidget* widget) const
{
    const auto* item = qstyleoption_cast<const QStyleOptionViewItem*>(option);
    if (!item || !(item->state & State_Item) || !(item->state & State_Children))
        return;
    // The copy loses State_Selected so that the background isn't drawn as selected; the icon below
    // still reads the state of the original item.
    QStyleOptionViewItem branch = *item;
    branch.state &= ~State_Selected;
    const QRect area = branchArea(item->rect, widget);

    if (!item->showDecorationSelected) {
        QString themeClass = kuiutil::propertyByEnum(widget, PE_IndicatorBranch);
        if (themeClass.isEmpty())
            themeClass = QStringLiteral("NuvoTreeWidgetItemDelegate");
        KDrawBackGroundExArgs look;
        look.propPrefix = QStringLiteral("branch-");
        look.radius = pixelMetric(PM_TreeIndicatorBranchMargin);
        look.colorArgs.radius = look.radius;
        drawBackGround(painter, area, themeClass, &branch, look);
    }
    const bool open = item->state & State_Open;
    // Mirroring maps x to left + right + 1 - x, so an area from 0 to 19 stays in place while its
    // sides swap. The transform must be put back at the end, because nothing here calls save and
    // restore.
    const QTransform straight = painter->transform();
    // The arrow of a closed row points to where its rows will appear.
    if (!open && item->direction == Qt::RightToLeft)
        painter->setTransform(
            QTransform::fromTranslate(area.left() + area.right() + 1, 0).scale(-1, 1) * straight);
    loadIcon(open ? "branch_expand" : "branch_collapse", widget, IconDimensionSmall)
        .paint(painter, kuiopt::calcCenterRect(area, dpiScaledSize(BranchMarkSize, BranchMarkSize)),
               item->decorationAlignment, item->state & State_Enabled ? QIcon::Normal : QIcon::Disabled,
               open ? QIcon::On : QIcon::Off);
    painter->setTransform(straight);
}
