#include "ui/editors/NuvoTreeWidget.h"

#include "ui/controls/NuvoScrollBar.h"
#include "ui/draw/DesignPixels.h"
#include "ui/draw/VuviZiProperties.h"
#include "ui/draw/style/NuvoStyle.h"
#include "ui/draw/style/StyleMetric.h"
#include "ui/editors/AccessibleRowButton.h"
#include "ui/editors/NuvoTreeWidgetItemDelegate.h"
#include "ui/gestures/KxTapToMouseSinkFilter.h"

#include <QDropEvent>
#include <QHoverEvent>
#include <QScopedValueRollback>
#include <QTouchEvent>

#include <private/qtreeview_p.h>

namespace {

using Delegate = NuvoTreeWidgetItemDelegate;

Delegate* delegateOf(const QTreeWidget* tree)
{
    return qobject_cast<Delegate*>(tree->itemDelegate());
}

NuvoScrollBar* createScrollBar(Qt::Orientation orientation, QWidget* parent)
{
    auto* const bar = new NuvoScrollBar(orientation, parent);
    bar->setAddLineButtonVisible(false);
    bar->setSubLineButtonVisible(false);
    bar->setAutoFillBackground(false); // the tree's background is visible through the bar
    return bar;
}

} // namespace

class NuvoTreeWidget::Private
{
public:
    explicit Private(NuvoTreeWidget* tree)
        : themeSupports(tree, staticMetaObject.className(), NuvoThemeSupports::ST_Large)
    {}

    NuvoThemeSupports themeSupports;
    QPersistentModelIndex hoveredIndex;
    QPersistentModelIndex pressedIndex;
    QPersistentModelIndex lastPressedIndex; // also valid after the release
    int hoveredSubElement = Delegate::NoSubElement;
    int pressedSubElement = Delegate::NoSubElement;
    QPersistentModelIndex focusedIndex;
    int focusedSubElement = Delegate::NoSubElement;
    QAccessible::Id accessibleButton = 0;
    bool isFocusedByKeyboard = false;
    bool isRowBeingDrawn = false;
};

NuvoTreeWidget::NuvoTreeWidget(QWidget* parent)
    : QTreeWidget(parent)
    , d(std::make_unique<Private>(this))
{
    d->themeSupports.setRefreshOnSkinChange(true);
    setProperty(VuviZi::Prop_DelegateUseLiteStyle, true);
    setFrameShape(QFrame::NoFrame);
    setIndentation(styleMetric(this, QStyle::PM_TreeViewIndentation));
    setHeaderHidden(true);
    setAcceptDrops(true);
    setEditTriggers(NoEditTriggers);
    setItemDelegate(new Delegate(this));
    viewport()->setAutoFillBackground(false);
    GestureToMouseHelper(viewport(), KxTapToMouseFilter::ProcessTap | KxTapToMouseFilter::ProcessTapAndHold);
    ensurePrivateSlotsConnected();
    setVerticalScrollBar(createScrollBar(Qt::Vertical, this));
    setHorizontalScrollBar(createScrollBar(Qt::Horizontal, this));
}

NuvoTreeWidget::~NuvoTreeWidget()
{
    QAccessible::deleteAccessibleInterface(d->accessibleButton);
}

void NuvoTreeWidget::ensurePrivateSlotsConnected()
{
    const auto layOut = [this] { doItemsLayout(); };
    connect(&d->themeSupports, &NuvoThemeSupports::sizeTypeChanged, &d->themeSupports, layOut);
    connect(&d->themeSupports, &NuvoThemeSupports::themePropertiesRefresh, &d->themeSupports, layOut);
    connect(this, &QTreeWidget::clicked, this, &NuvoTreeWidget::reportClick);
}

QString NuvoTreeWidget::themeClassName() const
{
    return d->themeSupports.themeClassName();
}

void NuvoTreeWidget::setThemeClassName(const QString& name)
{
    d->themeSupports.applyThemeClass(name);
}

QString NuvoTreeWidget::itemThemeClassName() const
{
    const Delegate* const delegate = delegateOf(this);
    return delegate ? delegate->themeClassName() : QString();
}

void NuvoTreeWidget::setItemThemeClassName(const QString& name)
{
    if (Delegate* const delegate = delegateOf(this))
        delegate->setThemeClassName(name);
}

NuvoThemeSupports::SizeType NuvoTreeWidget::sizeType() const
{
    return d->themeSupports.sizeType();
}

void NuvoTreeWidget::setSizeType(NuvoThemeSupports::SizeType sizeType)
{
    if (Delegate* const delegate = delegateOf(this))
        delegate->setSizeType(sizeType);
    d->themeSupports.setSizeType(sizeType);
}

bool NuvoTreeWidget::isFocusedByKeyboard() const
{
    return d->isFocusedByKeyboard;
}

int NuvoTreeWidget::itemSpacing() const
{
    QStyleOption option;
    d->themeSupports.assignStyleOptionState(option.state);
    const NuvoStyle* const toolkitStyle = sizingStyle(style());
    return toolkitStyle->pixelMetric(NuvoStyle::PM_TreeItemSpacing, &option, this);
}

QRect NuvoTreeWidget::visualRect(const QModelIndex& index) const
{
    const QRect rect = QTreeWidget::visualRect(index);
    return rect.isEmpty() ? rect : rect.adjusted(0, 0, 0, -itemSpacing());
}

QStyleOptionViewItem NuvoTreeWidget::viewOptionsAt(const QPoint& position) const
{
    QStyleOptionViewItem option = viewOptions();
    option.widget = this;
    option.index = indexAt(position);
    option.rect = QTreeWidget::visualRect(option.index);
    if (const Delegate* const delegate = option.index.isValid() ? delegateOf(this) : nullptr)
        delegate->initStyleOption(&option, option.index);
    return option;
}

int NuvoTreeWidget::subElementAt(const QPoint& position) const
{
    const Delegate* const delegate = delegateOf(this);
    return delegate ? delegate->subElementAt(position, viewOptionsAt(position)) : Delegate::NoSubElement;
}

bool NuvoTreeWidget::hasHoveredSubElement() const
{
    return d->hoveredIndex.isValid() && d->hoveredSubElement != Delegate::NoSubElement;
}

void NuvoTreeWidget::updateViewport(const QModelIndex& index)
{
    const QRect row = visualRect(index);
    updateViewport(QRect(0, row.top(), viewport()->width(), row.height()));
}

void NuvoTreeWidget::updateViewport(const QRect& rect)
{
    viewport()->update(rect);
}

// Repaints whole rows. Rows without a branch begin farther left than QTreeView expects.
void NuvoTreeWidget::dataChanged(const QModelIndex& topLeft, const QModelIndex& bottomRight,
                                 const QVector<int>& roles)
{
    QTreeWidget::dataChanged(topLeft, bottomRight, roles);
    if (topLeft == bottomRight)
        updateViewport(topLeft);
}

void NuvoTreeWidget::trackHover(const QPoint& position)
{
    const Delegate* const delegate = delegateOf(this);
    if (!delegate)
        return;
    const QStyleOptionViewItem option = viewOptionsAt(position);
    const int element = delegate->subElementAt(position, option);
    if (option.index == d->hoveredIndex && element == d->hoveredSubElement)
        return;
    d->hoveredIndex = option.index;
    d->hoveredSubElement = element;
    updateViewport(option.index);
}

void NuvoTreeWidget::forgetHover()
{
    if (!hasHoveredSubElement())
        return;
    updateViewport(QModelIndex(d->hoveredIndex));
    d->hoveredIndex = QModelIndex();
    d->hoveredSubElement = Delegate::NoSubElement;
}

bool NuvoTreeWidget::viewportEvent(QEvent* event)
{
    switch (event->type()) {
    case QEvent::HoverEnter:
    case QEvent::HoverMove:
        trackHover(static_cast<QHoverEvent*>(event)->pos());
        break;
    case QEvent::HoverLeave:
        forgetHover();
        break;
    case QEvent::TouchBegin: {
        const auto& points = static_cast<QTouchEvent*>(event)->touchPoints();
        if (!points.isEmpty()) {
            const bool isOverItem = indexAt(points.first().pos().toPoint()).isValid();
            viewport()->setProperty("isLongPressFeedbackDisabled", !isOverItem);
        }
        break;
    }
    default:
        break;
    }
    return QTreeWidget::viewportEvent(event);
}

void NuvoTreeWidget::mousePressEvent(QMouseEvent* event)
{
    const QPersistentModelIndex index = indexAt(event->pos());
    d->lastPressedIndex = index;
    d->pressedSubElement = subElementAt(event->pos());
    d->pressedIndex = d->pressedSubElement == Delegate::NoSubElement ? QPersistentModelIndex() : index;
    if (d->pressedSubElement != Delegate::NoSubElement)
        Q_EMIT subElementPressed(d->pressedSubElement, index);

    if (std::exchange(d->isFocusedByKeyboard, false))
        updateViewport(currentIndex());
    QTreeWidget::mousePressEvent(event);
    if (index.isValid())
        updateViewport(QModelIndex(index));
}

void NuvoTreeWidget::mouseReleaseEvent(QMouseEvent* event)
{
    if (d->pressedIndex.isValid())
        updateViewport(QModelIndex(d->pressedIndex));
    d->pressedIndex = QModelIndex();

    const int element = subElementAt(event->pos());
    if (element != Delegate::NoSubElement)
        Q_EMIT subElementReleased(element, indexAt(event->pos()));
    QTreeWidget::mouseReleaseEvent(event);
}

// Reports a click. The base class does so only if the mouse was released over the row that was pressed.
void NuvoTreeWidget::reportClick(const QModelIndex& index)
{
    const int element = std::exchange(d->pressedSubElement, Delegate::NoSubElement);
    if (element != Delegate::NoSubElement)
        Q_EMIT subElementClicked(element, index);
}

void NuvoTreeWidget::mouseDoubleClickEvent(QMouseEvent* event)
{
    const int element = subElementAt(event->pos());
    const QModelIndex index = indexAt(event->pos());
    // The base class handles the second of two quick taps as a press if it is on another row.
    if (element == Delegate::NoSubElement || index != d->lastPressedIndex) {
        QTreeWidget::mouseDoubleClickEvent(event);
        return;
    }
    Q_EMIT subElementDoubleClicked(element, index);
    updateViewport(index);
    event->accept();
}

int NuvoTreeWidget::focusedSubElement(const QModelIndex& row) const
{
    const bool isThere = hasFocus() && d->focusedIndex.isValid() && d->focusedIndex == currentIndex() &&
                         row.row() == currentIndex().row() && row.parent() == currentIndex().parent();
    return isThere ? d->focusedSubElement : int(Delegate::NoSubElement);
}

// Moves the focus from the row to its buttons and on.
bool NuvoTreeWidget::focusNextPrevChild(bool next)
{
    QVector<int> places = {Delegate::NoSubElement};
    const QModelIndex row = currentIndex().siblingAtColumn(0);
    const std::pair<int, int> buttons[] = {{Delegate::SuffixButton0, Delegate::SuffixButton0Role},
                                           {Delegate::SuffixButton1, Delegate::SuffixButton1Role}};
    for (const auto& [element, role] : buttons) {
        if (delegateOf(this) && row.flags() & Qt::ItemIsEnabled && !row.data(role).value<QIcon>().isNull())
            places << element;
    }
    const int place = places.indexOf(focusedSubElement(row)) + (next ? 1 : -1);
    // Qt also calls this function to remove the focus from a widget that is being hidden or disabled. The row
    // may be hidden, too.
    const bool isShown = isVisible() && isEnabled() && !visualRect(row).isEmpty();
    const bool isInside = hasFocus() && isShown && place >= 0 && place < places.size();
    d->focusedIndex = isInside ? currentIndex() : QModelIndex();
    d->focusedSubElement = isInside ? places[place] : int(Delegate::NoSubElement);
    if (row.isValid())
        updateViewport(row);
    if (isInside)
        tellFocusedPart();
    return isInside || QTreeWidget::focusNextPrevChild(next);
}

void NuvoTreeWidget::tellFocusedPart()
{
    if (!QAccessible::isActive())
        return;
    const QModelIndex row = currentIndex();
    QAccessibleInterface* part = nullptr;
    if (const int element = focusedSubElement(row); element != Delegate::NoSubElement) {
        const QRect button = delegateOf(this)->subElementRect(Delegate::SubElement(element),
                                                              viewOptionsAt(visualRect(row).center()));
        part = new AccessibleRowButton(this, QRect(viewport()->mapToGlobal(button.topLeft()), button.size()));
        QAccessible::deleteAccessibleInterface(
            std::exchange(d->accessibleButton, QAccessible::registerAccessibleInterface(part)));
    } else {
        const auto* const view = static_cast<const QTreeViewPrivate*>(qt_widget_private(this));
        part = QAccessible::queryAccessibleInterface(this)->tableInterface()->cellAt(view->viewIndex(row),
                                                                                     row.column());
    }
    QAccessibleEvent event(part, QAccessible::Focus);
    QAccessible::updateAccessibility(&event);
}

void NuvoTreeWidget::keyPressEvent(QKeyEvent* event)
{
    const bool isPress =
        event->key() == Qt::Key_Return || event->key() == Qt::Key_Enter || event->key() == Qt::Key_Space;
    const int element = focusedSubElement(currentIndex());
    if (isPress && element != Delegate::NoSubElement) {
        const QPointer<NuvoTreeWidget> alive = this;
        const QPersistentModelIndex index = currentIndex();
        Q_EMIT subElementPressed(element, index);
        if (alive)
            Q_EMIT subElementReleased(element, index);
        if (alive)
            Q_EMIT subElementClicked(element, index);
        return;
    }
    const bool isRowKey = event->key() == Qt::Key_Up || event->key() == Qt::Key_Down;
    if (isRowKey && !std::exchange(d->isFocusedByKeyboard, true))
        updateViewport(currentIndex());
    QTreeWidget::keyPressEvent(event);
}

void NuvoTreeWidget::focusInEvent(QFocusEvent* event)
{
    if (event->reason() == Qt::TabFocusReason || event->reason() == Qt::BacktabFocusReason)
        d->isFocusedByKeyboard = true;
    QTreeWidget::focusInEvent(event); // repaints
}

// Qt takes the gap between two rows for the space below all of them. Drops there what belongs below the upper
// row, where the indicator is.
void NuvoTreeWidget::dropEvent(QDropEvent* event)
{
    const QRect row = visualRect(indexAt(event->pos()));
    if (row.isEmpty() || event->pos().y() <= row.bottom()) {
        QTreeWidget::dropEvent(event);
        return;
    }
    QDropEvent below(QPointF(event->posF().x(), row.bottom()), event->possibleActions(), event->mimeData(),
                     event->mouseButtons(), event->keyboardModifiers());
    below.setDropAction(event->dropAction());
    QTreeWidget::dropEvent(&below);
    event->setDropAction(below.dropAction()); // otherwise, the view would delete the moved row
    event->setAccepted(below.isAccepted());
}

// Draws the indicator again after the row, because the row's background covers it.
void NuvoTreeWidget::drawRow(QPainter* painter, const QStyleOptionViewItem& option,
                             const QModelIndex& index) const
{
    QStyleOptionViewItem row = option;
    row.showDecorationSelected = true;
    row.state.setFlag(QStyle::State_Sunken, d->pressedIndex.isValid() && index == d->pressedIndex);
    {
        const QScopedValueRollback<bool> drawing(d->isRowBeingDrawn, true);
        QTreeWidget::drawRow(painter, row, index);
    }
    drawBranches(painter, QRect(), index);
}

void NuvoTreeWidget::drawBranches(QPainter* painter, const QRect& rect, const QModelIndex& index) const
{
    const QRect indicator = d->isRowBeingDrawn ? QRect() : actualBranchesRect(rect, index);
    if (!indicator.isEmpty())
        QTreeWidget::drawBranches(painter, indicator, index);
}

QRect NuvoTreeWidget::actualBranchesRect(const QRect&, const QModelIndex& index) const
{
    const auto* const view =
        static_cast<const QTreeViewPrivate*>(qt_widget_private(const_cast<NuvoTreeWidget*>(this)));
    const QRect rect = view->itemDecorationRect(index);
    return rect.translated(0, -itemSpacing() / 2);
}

#include "moc_NuvoTreeWidget.cpp"
