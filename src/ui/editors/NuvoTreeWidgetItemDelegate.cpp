#include "ui/editors/NuvoTreeWidgetItemDelegate.h"

#include "core/kuiutil.h"
#include "ui/draw/DesignPixels.h"
#include "ui/draw/KDrawHelperText.h"
#include "ui/draw/style/StyleMetric.h"
#include "ui/editors/RowTexts.h"

#include <QApplication>
#include <QMouseEvent>
#include <QTreeWidget>
#include <QtMath>

// Parts of a row: sizes and positions.

namespace {

using Element = NuvoTreeWidgetItemDelegate::SubElement;
using Sizes = NuvoThemeSupports;

constexpr int DefaultSpacing = 8;
constexpr int SpacingToText = 4;
constexpr int MaximumSuffixWidth = 72;

bool isSuffixButton(Element element)
{
    return element == Element::SuffixButton0 || element == Element::SuffixButton1;
}

// Returns the style's size for the part. In spite of its name, TreeItemSuffixButtonSize is that of check
// boxes and icons.
NuvoStyle::KSizeMetric metricOf(Element element)
{
    return isSuffixButton(element) ? NuvoStyle::TreeItemButtonSize : NuvoStyle::TreeItemSuffixButtonSize;
}

QSize sizeWithoutStyle(Element element)
{
    const int side = isSuffixButton(element) ? 24 : 16;
    return Scaling::dpiScaledSize(side, side);
}

// Returns the data for the end of the row, which is stored in the first column.
QVariant suffixData(const QStyleOptionViewItem& option, int role)
{
    return option.index.column() == 0 ? option.index.data(role) : QVariant();
}

bool showsIcon(const QStyleOptionViewItem& option)
{
    return option.index.isValid() && !option.icon.isNull() && option.decorationSize.isValid() &&
           !option.decorationSize.isNull();
}

bool showsCheckBox(const QStyleOptionViewItem& option)
{
    return option.index.isValid() && option.features & QStyleOptionViewItem::HasCheckIndicator;
}

// Returns whether the row has children. In that case, the first column leaves space for the indicator.
bool hasChildren(const QStyleOptionViewItem& option)
{
    if (option.index.column() > 0)
        return false;
    return option.state & QStyle::State_Children ||
           (option.index.isValid() && option.index.model()->hasChildren(option.index));
}

QPair<int, int> pairOf(Element one, Element other)
{
    return {qMin(one, other), qMax(one, other)};
}

// Extends the rectangle to the left, within its column, because the space before the contents belongs to the
// row.
QRect withBranchArea(QRect rect, const QTreeWidget* tree, int column, Qt::LayoutDirection direction)
{
    const int columnStart = tree->columnViewportPosition(column);
    const int columnEnd = columnStart + tree->columnWidth(column) - 1;
    if (direction == Qt::RightToLeft)
        rect.setRight(qMax(rect.right(), qMin(rect.right() + tree->indentation(), columnEnd)));
    else
        rect.setLeft(qMin(rect.left(), qMax(rect.left() - tree->indentation(), columnStart)));
    return rect;
}

} // namespace

class NuvoTreeWidgetItemDelegate::Private
{
public:
    Private()
    {
        for (const Element element : {CheckBox, Icon, SuffixButton0, SuffixButton1})
            sizes.insert(element, sizeWithoutStyle(element));
        spacings.insert(pairOf(Icon, Text), scaled(SpacingToText));
        spacings.insert(pairOf(CheckBox, Text), scaled(SpacingToText));
    }

    QString themeClass;
    Sizes::SizeType sizeType = Sizes::ST_Large;
    QStyleOption sized; // tells the style which size type applies
    QHash<int, QSize> sizes;
    QSet<int> customSizes;
    QHash<QPair<int, int>, int> spacings;
};

NuvoTreeWidgetItemDelegate::NuvoTreeWidgetItemDelegate(QObject* parent)
    : QStyledItemDelegate(parent)
    , d(std::make_unique<Private>())
    , m_texts(std::make_unique<RowTexts>())
{
    d->themeClass = staticMetaObject.className();
    publishThemeClass();
    updateSubElementSizes();
}

NuvoTreeWidgetItemDelegate::~NuvoTreeWidgetItemDelegate() = default;

QWidget* NuvoTreeWidgetItemDelegate::parentWidget() const
{
    return qobject_cast<QWidget*>(parent());
}

const QStyle* NuvoTreeWidgetItemDelegate::styleOf(const QStyleOptionViewItem& option) const
{
    const QWidget* const widget = option.widget ? option.widget : parentWidget();
    return widget ? widget->style() : QApplication::style();
}

void NuvoTreeWidgetItemDelegate::tryUpdateParent() const
{
    QWidget* const widget = parentWidget();
    if (!widget || !widget->isVisible())
        return;
    const auto* const area = qobject_cast<QAbstractScrollArea*>(widget);
    (area ? area->viewport() : widget)->update();
}

QString NuvoTreeWidgetItemDelegate::themeClassName() const
{
    return d->themeClass;
}

void NuvoTreeWidgetItemDelegate::setThemeClassName(const QString& name)
{
    if (name == d->themeClass)
        return;
    d->themeClass = name;
    publishThemeClass();
    tryUpdateParent();
}

// Stores the theme class for the style, which draws the branch indicators.
void NuvoTreeWidgetItemDelegate::publishThemeClass()
{
    if (QWidget* const widget = d->themeClass.isEmpty() ? nullptr : parentWidget())
        kuiutil::setPropertyByEnum(widget, QStyle::PE_IndicatorBranch, d->themeClass);
}

NuvoThemeSupports::SizeType NuvoTreeWidgetItemDelegate::sizeType() const
{
    return d->sizeType;
}

void NuvoTreeWidgetItemDelegate::setSizeType(NuvoThemeSupports::SizeType sizeType)
{
    if (sizeType == d->sizeType)
        return;
    d->sizeType = sizeType;
    d->sized.state.setFlag(QStyle::State_Small, sizeType == Sizes::ST_Small);
    updateSubElementSizes();
}

void NuvoTreeWidgetItemDelegate::updateSubElementSizes()
{
    const NuvoStyle* const style = sizingStyle(styleOf({}));
    for (const int key : d->sizes.keys()) {
        const auto element = SubElement(key);
        if (!d->customSizes.contains(key))
            setSubElementSizePrivatly(element,
                                      style->sizeMetric(metricOf(element), &d->sized, parentWidget()));
    }
}

QSize NuvoTreeWidgetItemDelegate::subElementSize(SubElement element) const
{
    return d->sizes.value(element, QSize(0, 0));
}

void NuvoTreeWidgetItemDelegate::setSubElementSizePrivatly(SubElement element, const QSize& size)
{
    if (size == subElementSize(element))
        return;
    d->sizes.insert(element, size);
    tryUpdateParent();
}

void NuvoTreeWidgetItemDelegate::setSubElementSize(SubElement element, const QSize& size)
{
    setSubElementSizePrivatly(element, size);
    d->customSizes.insert(element);
}

void NuvoTreeWidgetItemDelegate::setSubElementSize(SubElement element, int width, int height)
{
    setSubElementSize(element, QSize(width, height));
}

int NuvoTreeWidgetItemDelegate::subElementSpacing(SubElement one, SubElement other) const
{
    return d->spacings.value(pairOf(one, other), scaled(DefaultSpacing));
}

void NuvoTreeWidgetItemDelegate::setSubElementSpacing(SubElement one, SubElement other, int spacing)
{
    if (spacing == subElementSpacing(one, other))
        return;
    d->spacings.insert(pairOf(one, other), spacing);
    tryUpdateParent();
}

QVariant NuvoTreeWidgetItemDelegate::subElementData(SubElement element,
                                                    const QStyleOptionViewItem& option) const
{
    switch (element) {
    case CheckBox:
        return int(option.checkState);
    case Icon:
        return option.icon;
    case Text:
        return option.text;
    case SuffixText:
        return suffixData(option, SuffixTextRole);
    case SuffixButton0:
        return suffixData(option, SuffixButton0Role);
    case SuffixButton1:
        return suffixData(option, SuffixButton1Role);
    default:
        return {};
    }
}

bool NuvoTreeWidgetItemDelegate::subElementVisible(SubElement element,
                                                   const QStyleOptionViewItem& option) const
{
    if (!option.index.isValid())
        return false;
    switch (element) {
    case CheckBox:
        return showsCheckBox(option) && option.icon.isNull(); // an icon replaces the check box
    case Icon:
        return showsIcon(option);
    case Text:
    case SuffixText:
        return !subElementData(element, option).toString().isEmpty();
    case SuffixButton0:
    case SuffixButton1:
        return !subElementData(element, option).value<QIcon>().isNull();
    default:
        return false;
    }
}

int NuvoTreeWidgetItemDelegate::itemSpacing(const QStyleOptionViewItem* option) const
{
    const NuvoStyle* const style = sizingStyle(styleOf(*option));
    return style->pixelMetric(NuvoStyle::PM_TreeItemSpacing, &d->sized, option->widget);
}

QMargins NuvoTreeWidgetItemDelegate::contentsMargins(const QStyleOptionViewItem& option) const
{
    return sizingStyle(styleOf(option))->marginsMetric(NuvoStyle::TreeItem, &d->sized, option.widget);
}

QRect NuvoTreeWidgetItemDelegate::leftToRightContents(const QStyleOptionViewItem& option) const
{
    if (option.rect.isEmpty())
        return QRect();
    QRect contents = option.rect - contentsMargins(option);
    const NuvoStyle* const style = sizingStyle(styleOf(option));
    if (contents.isValid() && hasChildren(option))
        contents.setLeft(contents.left() + style->sizeMetric(NuvoStyle::TreeItemElementSize).width());
    return contents;
}

QRect NuvoTreeWidgetItemDelegate::contentsRect(const QStyleOptionViewItem& option) const
{
    const QRect contents = leftToRightContents(option);
    return contents.isValid() ? QStyle::visualRect(option.direction, option.rect, contents) : contents;
}

QRect NuvoTreeWidgetItemDelegate::subElementRect(SubElement element, const QStyleOptionViewItem& option) const
{
    const QRect rect = leftToRightRect(element, option);
    return rect.isValid() ? QStyle::visualRect(option.direction, option.rect, rect) : QRect();
}

QRect NuvoTreeWidgetItemDelegate::leftToRightRect(SubElement element,
                                                  const QStyleOptionViewItem& option) const
{
    const QRect contents = leftToRightContents(option);
    if (contents.isEmpty())
        return QRect();
    if (element == Text)
        return textRect(contents, option);

    const QSize size = element == SuffixText ? measuredSize(element, option) : subElementSize(element);
    if (size.isEmpty())
        return QRect();
    QRect rect(QPoint(), QSize(qMin(size.width(), contents.width()), size.height()));
    rect.moveCenter(contents.center());

    switch (element) {
    case CheckBox:
    case Icon:
        rect.moveLeft(contents.left());
        return rect;
    case SuffixText:
        rect.moveRight(suffixEnd(contents, option));
        return rect;
    case SuffixButton0:
        rect.moveRight(subElementVisible(SuffixButton1, option)
                           ? leftToRightRect(SuffixButton1, option).left() -
                                 subElementSpacing(SuffixButton0, SuffixButton1) - 1
                           : contents.right());
        return rect;
    case SuffixButton1:
        rect.moveRight(contents.right());
        return rect;
    default:
        return QRect();
    }
}

// Returns the rectangle between the parts at the start and at the end of the row.
QRect NuvoTreeWidgetItemDelegate::textRect(const QRect& contents, const QStyleOptionViewItem& option) const
{
    QRect rect = contents;
    const auto startAfter = [&](SubElement element) {
        rect.setLeft(leftToRightRect(element, option).right() + 1 + subElementSpacing(element, Text));
    };
    if (showsIcon(option))
        startAfter(Icon);
    else if (showsCheckBox(option))
        startAfter(CheckBox);

    if (subElementVisible(SuffixText, option)) {
        rect.setRight(leftToRightRect(SuffixText, option).left() - subElementSpacing(SuffixText, Text));
        return rect;
    }
    for (const SubElement button : {SuffixButton0, SuffixButton1}) {
        if (subElementVisible(button, option)) {
            rect.setRight(leftToRightRect(button, option).left() - subElementSpacing(button, Text) - 1);
            break;
        }
    }
    return rect;
}

// Returns where the suffix text ends: at the first button, or at the end of the row.
int NuvoTreeWidgetItemDelegate::suffixEnd(const QRect& contents, const QStyleOptionViewItem& option) const
{
    for (const SubElement button : {SuffixButton0, SuffixButton1}) {
        if (subElementVisible(button, option))
            return leftToRightRect(button, option).left() - subElementSpacing(button, SuffixText) - 1;
    }
    return contents.right();
}

QSize NuvoTreeWidgetItemDelegate::measuredSize(SubElement element, const QStyleOptionViewItem& option) const
{
    if (d->sizes.contains(element))
        return subElementSize(element);
    const QFont font = suffixElementFont(element, option.font);
    const int width =
        qCeil(QFontMetricsF(font).horizontalAdvance(subElementData(element, option).toString()));
    return QSize(qMin(width, scaledForText(MaximumSuffixWidth)), KDrawHelper::getDesignTextLineHeight(font));
}

bool NuvoTreeWidgetItemDelegate::subElementHit(SubElement element, const QPoint& position,
                                               const QStyleOptionViewItem& option) const
{
    return subElementVisible(element, option) && subElementRect(element, option).contains(position);
}

int NuvoTreeWidgetItemDelegate::subElementAt(const QPoint& position, const QStyleOptionViewItem& option) const
{
    for (const SubElement element : {CheckBox, SuffixButton0, SuffixButton1}) {
        if (subElementHit(element, position, option))
            return element;
    }
    return NoSubElement;
}

void NuvoTreeWidgetItemDelegate::initStyleOption(QStyleOptionViewItem* option, const QModelIndex& index) const
{
    QStyledItemDelegate::initStyleOption(option, index);
    if (!d->themeClass.isEmpty()) {
        option->font = suffixElementFont(Text, option->font);
        option->fontMetrics = QFontMetrics(option->font);
    }
    if (const auto* const tree = qobject_cast<const QTreeWidget*>(option->widget))
        option->rect = withBranchArea(option->rect, tree, index.column(), option->direction);
    option->rect.setBottom(option->rect.bottom() - itemSpacing(option));
}

QSize NuvoTreeWidgetItemDelegate::sizeHint(const QStyleOptionViewItem& option, const QModelIndex& index) const
{
    QStyleOptionViewItem row = option;
    initStyleOption(&row, index);
    QSize size = QStyledItemDelegate::sizeHint(option, index);
    if (size.isValid() && !size.isNull()) {
        const QMargins margins = contentsMargins(row);
        size.setHeight(margins.top() + margins.bottom() + KDrawHelper::getDesignTextLineHeight(row.font));
    }
    return size + QSize(0, itemSpacing(&row));
}

QStyleOptionViewItem NuvoTreeWidgetItemDelegate::paintedOption(const QStyleOptionViewItem& option,
                                                               const QModelIndex& index) const
{
    QStyleOptionViewItem painted = option;
    painted.rect.setBottom(painted.rect.bottom() + itemSpacing(&painted));
    initStyleOption(&painted, index);
    return painted;
}

void NuvoTreeWidgetItemDelegate::updateEditorGeometry(QWidget* editor, const QStyleOptionViewItem& option,
                                                      const QModelIndex& index) const
{
    editor->setGeometry(subElementRect(Text, paintedOption(option, index)));
}

bool NuvoTreeWidgetItemDelegate::editorEvent(QEvent* event, QAbstractItemModel* model,
                                             const QStyleOptionViewItem& option, const QModelIndex& index)
{
    const QStyleOptionViewItem shown = paintedOption(option, index);
    // A check box that an icon replaces can't be checked.
    if (!subElementVisible(CheckBox, shown))
        return false;
    const auto* const mouse = dynamic_cast<const QMouseEvent*>(event);
    if (!mouse)
        return QStyledItemDelegate::editorEvent(event, model, option, index);
    constexpr Qt::ItemFlags checkable = Qt::ItemIsUserCheckable | Qt::ItemIsEnabled;
    if (mouse->button() != Qt::LeftButton || !subElementHit(CheckBox, mouse->pos(), shown) ||
        (model->flags(index) & checkable) != checkable)
        return false;
    // The base class expects the check box elsewhere. A click does the same as the space bar.
    QKeyEvent space(QEvent::KeyPress, Qt::Key_Space, Qt::NoModifier);
    return event->type() != QEvent::MouseButtonRelease ||
           QStyledItemDelegate::editorEvent(&space, model, option, index);
}

#include "moc_NuvoTreeWidgetItemDelegate.cpp"
