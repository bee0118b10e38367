#include "ui/editors/NuvoTreeWidgetItemDelegate.h"

#include "ui/draw/DesignPixels.h"
#include "ui/draw/KDrawHelperBackground.h"
#include "ui/draw/KDrawHelperBorder.h"
#include "ui/draw/KDrawHelperIndicator.h"
#include "ui/draw/KDrawHelperProperty.h"
#include "ui/draw/kuiopt.h"
#include "ui/draw/style/StyleMetric.h"
#include "ui/editors/NuvoTreeWidget.h"
#include "ui/editors/RowTexts.h"

#include <QPainter>

using namespace KDrawHelper;

namespace {

KDrawBackGroundExArgs look(int radius)
{
    KDrawBackGroundExArgs args;
    args.radius = radius;
    args.colorArgs.radius = radius;
    return args;
}

// Returns the round corners of a cell. Only the ends of the whole row are round.
int cornersOf(const QStyleOptionViewItem& option)
{
    const bool isMirrored = option.direction == Qt::RightToLeft;
    switch (option.viewItemPosition) {
    case QStyleOptionViewItem::Beginning:
        return isMirrored ? RightCorners : LeftCorners;
    case QStyleOptionViewItem::Middle:
        return 0;
    case QStyleOptionViewItem::End:
        return isMirrored ? LeftCorners : RightCorners;
    default:
        return AllCorners;
    }
}

QIcon::Mode checkBoxMode(QStyle::State state)
{
    if (!(state & QStyle::State_Enabled))
        return QIcon::Disabled;
    if (state & (QStyle::State_Sunken | QStyle::State_Selected))
        return QIcon::Selected;
    return state & QStyle::State_MouseOver ? QIcon::Active : QIcon::Normal;
}

QIcon::Mode iconMode(QStyle::State state)
{
    if (!(state & QStyle::State_Enabled))
        return QIcon::Disabled;
    return state & QStyle::State_Selected ? QIcon::Selected : QIcon::Normal;
}

QColor textColorWithoutTheme(bool isSuffix, bool isEnabled)
{
    if (isSuffix)
        return Qt::lightGray;
    return isEnabled ? Qt::black : Qt::gray;
}

} // namespace

QString NuvoTreeWidgetItemDelegate::subElementProperty(SubElement element, const QString& name) const
{
    switch (element) {
    case Branch:
        return "branch-" + name;
    case SuffixText:
        return "suffix-" + name;
    case SuffixButton0:
    case SuffixButton1:
        return "suffix-button-" + name;
    default:
        return name;
    }
}

QFont NuvoTreeWidgetItemDelegate::suffixElementFont(SubElement element, const QFont& base) const
{
    if (themeClassName().isEmpty() || (element != Text && element != SuffixText))
        return base;
    return getFontFromTheme(themeClassName(), subElementProperty(element, QStringLiteral("text")), base, true,
                            true, true);
}

int NuvoTreeWidgetItemDelegate::borderRadius(const QStyleOptionViewItem& option) const
{
    const int hint = getHintFromTheme(themeClassName(), QStringLiteral("borderRadius"), InvalidHint);
    return hint == InvalidHint
               ? styleOf(option)->pixelMetric(NuvoStyle::PM_TreeIndicatorBranchMargin, nullptr, option.widget)
               : scaled(hint);
}

// Returns whether the mouse is over the part. The option only tells this for the whole row.
bool NuvoTreeWidgetItemDelegate::isSubElementActived(SubElement element,
                                                     const QStyleOptionViewItem& option) const
{
    const QWidget* const widget = option.widget ? option.widget : parentWidget();
    const auto* const view = qobject_cast<const QAbstractScrollArea*>(widget);
    return view && view->viewport() &&
           subElementRect(element, option).contains(view->viewport()->mapFromGlobal(QCursor::pos()));
}

void NuvoTreeWidgetItemDelegate::paint(QPainter* painter, const QStyleOptionViewItem& option,
                                       const QModelIndex& index) const
{
    if (!painter)
        return;
    QStyleOptionViewItem row = option;
    initStyleOption(&row, index);
    drawBackground(painter, row);
    if (row.icon.isNull())
        drawCheckBox(painter, row);
    else
        drawIcon(painter, row);
    if (!row.text.isEmpty())
        drawSubElementText(Text, painter, row, row.text);
    drawSubElementText(SuffixText, painter, row);
    drawSuffixButton(SuffixButton0, painter, row);
    drawSuffixButton(SuffixButton1, painter, row);
}

QRect NuvoTreeWidgetItemDelegate::actualBackgroundRect(const QRect& rect) const
{
    if (rect.isEmpty())
        return rect;
    QRect row = rect;
    const auto* const view = qobject_cast<const QAbstractScrollArea*>(parentWidget());
    if (view && view->isRightToLeft())
        row.setRight(view->viewport()->width() - 1);
    else
        row.setLeft(0);
    return row;
}

void NuvoTreeWidgetItemDelegate::drawBackground(QPainter* painter, const QStyleOptionViewItem& option) const
{
    if (!painter || option.rect.isEmpty())
        return;
    const auto* const tree =
        qobject_cast<const NuvoTreeWidget*>(option.widget ? option.widget : parentWidget());
    const bool showsFocus = option.state & QStyle::State_HasFocus && tree && tree->isFocusedByKeyboard();
    QStyleOptionViewItem row = option;
    row.state &= ~QStyle::State_HasFocus;
    if (showsFocus)
        row.state &= ~QStyle::State_Selected;

    // A later column must not cover the others.
    const QRect rect = option.index.column() > 0 ? option.rect : actualBackgroundRect(option.rect);
    const int radius = borderRadius(option);
    KDrawBackGroundExArgs args = look(radius);
    args.roundFlags = args.colorArgs.roundFlags = cornersOf(option);
    args.fixedGeometry = args.roundFlags != AllCorners;
    if (args.roundFlags != AllCorners)
        args.borderMode = KDrawBackGroundExArgs::NoBorder; // it would separate the cells
    KDrawHelper::drawBackGround(painter, rect, themeClassName(), &row, args);
    if (showsFocus)
        drawFocusBorder(painter, rect, themeClassName(), &option, args.roundFlags, radius);
}

void NuvoTreeWidgetItemDelegate::drawCheckBox(QPainter* painter, const QStyleOptionViewItem& option) const
{
    const QRect rect = subElementRect(CheckBox, option);
    if (rect.isValid() && option.features & QStyleOptionViewItem::HasCheckIndicator)
        drawCheckBoxIcon(painter, rect, checkBoxMode(option.state), option.checkState,
                         option.widget ? option.widget : parentWidget(), true);
}

void NuvoTreeWidgetItemDelegate::drawIcon(QPainter* painter, const QStyleOptionViewItem& option) const
{
    option.icon.paint(painter, subElementRect(Icon, option), option.decorationAlignment,
                      iconMode(option.state), QIcon::Off);
}

void NuvoTreeWidgetItemDelegate::drawSubElementText(SubElement element, QPainter* painter,
                                                    const QStyleOptionViewItem& option) const
{
    drawSubElementText(element, painter, option, subElementData(element, option).toString());
}

void NuvoTreeWidgetItemDelegate::drawSubElementText(SubElement element, QPainter* painter,
                                                    const QStyleOptionViewItem& option,
                                                    const QString& text) const
{
    if (!painter || text.isEmpty() || (element != Text && element != SuffixText))
        return;
    const QRect rect = subElementRect(element, option);
    if (rect.isEmpty())
        return;
    const QString property = attachPropState(subElementProperty(element, QStringLiteral("text")), &option,
                                             {true, true, true, true});
    const QColor fallback =
        textColorWithoutTheme(element == SuffixText, option.state & QStyle::State_Enabled);
    // The option already has the text's font.
    const QFont font = element == Text ? option.font : suffixElementFont(element, option.font);

    painter->save();
    painter->setPen(getColorFromTheme(themeClassName(), property, fallback, true));
    m_texts->draw(painter, rect, option, font, text);
    painter->restore();
}

void NuvoTreeWidgetItemDelegate::drawSuffixButton(SubElement element, QPainter* painter,
                                                  const QStyleOptionViewItem& option) const
{
    const NuvoStyle* const style = sizingStyle(styleOf(option));
    if (!painter || !subElementVisible(element, option))
        return;
    const QRect rect = subElementRect(element, option);
    if (!rect.isValid())
        return;
    drawSubElementBackground(element, painter, option, rect);
    const QSize size = style->sizeMetric(NuvoStyle::TreeItemSuffixButtonSize, &option, option.widget);
    subElementData(element, option)
        .value<QIcon>()
        .paint(painter, kuiopt::calcCenterRect(rect, size), Qt::AlignCenter, QIcon::Normal, QIcon::Off);
    const auto* const tree =
        qobject_cast<const NuvoTreeWidget*>(option.widget ? option.widget : parentWidget());
    if (tree && tree->focusedSubElement(option.index) == element)
        drawFocusBorder(painter, rect, themeClassName(), &option, AllCorners, borderRadius(option));
}

void NuvoTreeWidgetItemDelegate::drawSubElementBackground(SubElement element, QPainter* painter,
                                                          const QStyleOptionViewItem& option,
                                                          const QRect& rect) const
{
    if (!painter || !rect.isValid() || themeClassName().isEmpty())
        return;
    // Only the button under the mouse changes its look.
    QStyleOptionViewItem part = option;
    part.state &= ~(QStyle::State_Selected | QStyle::State_HasFocus);
    if (!isSubElementActived(element, option))
        part.state &= ~(QStyle::State_Sunken | QStyle::State_MouseOver);

    KDrawBackGroundExArgs args =
        look(styleOf(option)->pixelMetric(NuvoStyle::PM_TreeIndicatorBranchMargin, nullptr, option.widget));
    args.propPrefix = subElementProperty(element, QString());
    KDrawHelper::drawBackGround(painter, rect, themeClassName(), &part, args);
}
