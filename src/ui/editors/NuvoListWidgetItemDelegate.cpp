/*
 * Sizes and paints the rows of a NuvoListWidget with hints and colors of the list's theme class.
 * paint() copies the option, lets initStyleOption() add the selected and pressed states and shrink
 * the rectangle by the spacing, and then draws the background and the text from that copy.
 * sizeHint() adds the same spacing and the text margins, so its sums must change together with
 * those of initStyleOption() and _drawText().
 */
#include "ui/editors/NuvoListWidgetItemDelegate.h"

#include "ui/draw/DesignPixels.h"
#include "ui/draw/KDrawHelperProperty.h"
#include "ui/draw/KDrawHelperShadow.h"
#include "ui/draw/KDrawHelperWidget.h"
#include "ui/editors/NuvoListWidget.h"
#include "ui/editors/RowTexts.h"

#include <QApplication>
#include <QPainter>

namespace {

// A result that isn't null also proves that the option's widget is a NuvoListWidget, which
// isModelPressed() relies on.
const QItemSelectionModel* selectionOf(const QStyleOptionViewItem* option)
{
    const auto* const list = qobject_cast<const NuvoListWidget*>(option->widget);
    return list ? list->selectionModel() : nullptr;
}

const QStyle* styleOf(const QStyleOptionViewItem& option)
{
    return option.widget ? option.widget->style() : QApplication::style();
}

} // namespace

NuvoListWidgetItemDelegate::NuvoListWidgetItemDelegate(QObject* parent)
    : QStyledItemDelegate(parent)
    , m_texts(std::make_unique<RowTexts>())
{}

// Defined here because RowTexts is an incomplete type in the header, and unique_ptr needs the
// whole type to delete it.
NuvoListWidgetItemDelegate::~NuvoListWidgetItemDelegate() = default;

// The property is read anew on each call, so a new theme class takes effect at the next layout or
// paint. A null option, a missing widget and an empty property all lead to the default class.
QString NuvoListWidgetItemDelegate::getApplyTheme(const QStyleOptionViewItem* option) const
{
    const QString themeClass =
        option && option->widget ? option->widget->property(ThemeClassProperty).toString() : QString();
    return themeClass.isEmpty() ? QStringLiteral("NuvoListWidget") : themeClass;
}

bool NuvoListWidgetItemDelegate::isModelSelected(QStyleOptionViewItem* option, const QModelIndex& index) const
{
    const QItemSelectionModel* const selection = selectionOf(option);
    // Without a selection model the loop ends before its first step, and the item counts as not
    // selected.
    for (QModelIndex item = index; selection && item.isValid(); item = item.parent()) {
        if (selection->isSelected(item))
            return true;
    }
    return false;
}

bool NuvoListWidgetItemDelegate::isModelPressed(QStyleOptionViewItem* option, const QModelIndex& index) const
{
    const QItemSelectionModel* const selection = selectionOf(option);
    return selection && static_cast<const NuvoListWidget*>(option->widget)->isMousePressed() &&
           selection->isSelected(index);
}

// Each call shrinks the rectangle again, so an option must pass through here just once. The base
// class also calls this method for its size hint.
void NuvoListWidgetItemDelegate::initStyleOption(QStyleOptionViewItem* option, const QModelIndex& index) const
{
    if (isModelSelected(option, index))
        option->state |= QStyle::State_Selected;
    if (isModelPressed(option, index))
        option->state |= QStyle::State_Sunken;
    QStyledItemDelegate::initStyleOption(option, index);
    // Replaces the base class's text, which is formatted for the locale, by the plain string of
    // the model.
    option->text = index.data(Qt::DisplayRole).toString();
    // Parts that aren't painted must not take space or clicks.
    option->features &= ~(QStyleOptionViewItem::HasDecoration | QStyleOptionViewItem::HasCheckIndicator);

    const int spacing = scaledHint(getApplyTheme(option), "spacing");
    // Odd spacings round up: 5 gives 3. sizeHint() rounds in the same way.
    const int half = qRound(spacing / 2.0);
    const QRect inner = option->rect.adjusted(half, spacing, 0, -half);
    // Mirrors the rectangle in right-to-left layouts, where the gap of `half` belongs on the
    // right.
    option->rect = QStyle::visualRect(option->direction, option->rect, inner);
}

void NuvoListWidgetItemDelegate::paint(QPainter* painter, const QStyleOptionViewItem& option,
                                       const QModelIndex& index) const
{
    painter->save();
    QStyleOptionViewItem item = option;
    initStyleOption(&item, index);
    _drawBackground(painter, item);
    if (!item.text.isEmpty())
        _drawText(painter, item, index.data(Qt::ForegroundRole).value<QColor>());
    painter->restore();
}

void NuvoListWidgetItemDelegate::_drawBackground(QPainter* painter, const QStyleOptionViewItem& option) const
{
    using namespace KDrawHelper;
    State state = itemViewDrawState(option);
    // A selected item must look selected also under the mouse.
    const bool isChosen = state == StateFocus || option.state & QStyle::State_Selected;
    // An enabled item that is selected or focused gets StateDown, whatever the mouse does. A
    // disabled one keeps StateDisable, even if it is selected.
    if (isChosen && state != StateDisable)
        state = StateDown;
    const QString themeClass = getApplyTheme(&option);
    drawListItemBackground(painter, themeClass, option.rect, state,
                           getHintFromTheme(themeClass, "radius", 0));
}

void NuvoListWidgetItemDelegate::_drawText(QPainter* painter, const QStyleOptionViewItem& option,
                                           const QColor& color) const
{
    const QString themeClass = getApplyTheme(&option);
    const QRect area = styleOf(option)->subElementRect(QStyle::SE_ItemViewItemText, &option, option.widget);
    const QRect inner = area.adjusted(
        scaledHint(themeClass, "text-leftMargin"), scaledHint(themeClass, "text-topMargin"),
        -scaledHint(themeClass, "text-rightMargin"), -scaledHint(themeClass, "text-bottomMargin"));
    // The margins are swapped in right-to-left layouts. In an area from x = 0 to 99 with a left
    // margin of 10 and a right one of 4, the text gets 10 to 95, or 4 to 89 when mirrored.
    const QRect rect = QStyle::visualRect(option.direction, area, inner);

    // The model's own color comes first, then the theme's. Gray replaces both for disabled items.
    QColor pen = color.isValid() ? color : KDrawHelper::getColorFromTheme(themeClass, "textColor", QColor());
    if (!(option.state & QStyle::State_Enabled))
        pen = Qt::gray;
    const QPen previous = painter->pen();
    painter->setPen(pen);
    m_texts->draw(painter, rect, option, option.font, option.text);
    painter->setPen(previous);
}

QSize NuvoListWidgetItemDelegate::sizeHint(const QStyleOptionViewItem& option, const QModelIndex& index) const
{
    const QString themeClass = getApplyTheme(&option);
    const int spacing = scaledHint(themeClass, "spacing");
    // If the model has a size hint of its own, the base class returns it. Its width is kept, but
    // its height is ignored below.
    int width = QStyledItemDelegate::sizeHint(option, index).width();
    // In a list that scrolls horizontally, items are as wide as their texts, unless they have their own
    // width.
    if (!index.data(Qt::SizeHintRole).isValid()) {
        const int besideText = qRound(spacing / 2.0) + scaledHint(themeClass, "text-leftMargin") +
                               scaledHint(themeClass, "text-rightMargin");
        // The style's width already contains this margin on both sides of the text, so just the
        // difference is added. With a spacing of 4, text margins of 8 and a frame margin of 2, 18
        // pixels are needed, 6 are included and the width grows by 12.
        const int included =
            2 * (styleOf(option)->pixelMetric(QStyle::PM_FocusFrameHMargin, &option, option.widget) + 1);
        width += qMax(0, besideText - included);
    }
    return QSize(width, spacing + scaledHint(themeClass, "height"));
}

#include "moc_NuvoListWidgetItemDelegate.cpp"
