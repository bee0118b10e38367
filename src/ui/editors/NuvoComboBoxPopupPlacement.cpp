#include "ui/editors/NuvoComboBoxPopupPrivate.h"

#include "ui/draw/style/KStyleOptionLiteComboBox.h"
#include "ui/editors/NuvoComboBoxListDelegate.h"
#include "ui/editors/NuvoComboBoxListView.h"

#include <QApplication>
#include <QDesktopWidget>
#include <QScreen>
#include <QScrollBar>
#include <QTableView>
#include <QTreeView>

// Size and position of the popup.

namespace {

int borderWidthOf(const QString& themeClass)
{
    return KDrawHelper::getHintFromTheme(themeClass, QStringLiteral("borderWrapType"), 1) == 1
               ? scaledHint(themeClass, QStringLiteral("borderWidth"), 1)
               : 0;
}

int heightOfRows(const QAbstractItemView& view, const QModelIndex& root, int column, int maximum)
{
    const auto* const list = qobject_cast<const QListView*>(&view);
    const auto* const table = qobject_cast<const QTableView*>(&view);
    const int spacing = list ? 2 * list->spacing() : 0;
    int height = 0;
    const int rows = qMin(view.model()->rowCount(root), maximum);
    for (int row = 0; row < rows; ++row) {
        const int rowHeight = table ? table->rowHeight(row) // includes the line below the row
                                    : view.visualRect(view.model()->index(row, column, root)).height();
        if (rowHeight > 0)
            height += rowHeight + spacing;
    }
    return height;
}

// Returns the height of the rows. Rows of collapsed branches have no height but are counted.
int heightOfRows(const QTreeView& tree, const QModelIndex& parent, int maximum, int& counted)
{
    int height = 0;
    const QAbstractItemModel* const model = tree.model();
    for (int column = 0; column < model->columnCount(parent); ++column) {
        for (int row = 0; row < model->rowCount(parent); ++row) {
            if (maximum > 0 && counted >= maximum)
                return height;
            ++counted;
            const QModelIndex index = model->index(row, column, parent);
            height += tree.visualRect(index).height() + heightOfRows(tree, index, maximum, counted);
        }
    }
    return height;
}

} // namespace

int NuvoComboBoxPopup::boundToScreenPolicy() const
{
    return d->screenPolicy;
}

void NuvoComboBoxPopup::setBoundToScreenPolicy(int policy)
{
    if (policy == d->screenPolicy)
        return;
    d->screenPolicy = policy;
    updatePosition();
}

bool NuvoComboBoxPopup::needBoundToScreen() const
{
    return d->isBoundToScreen;
}

void NuvoComboBoxPopup::setBoundToScreen(bool bound)
{
    if (bound == d->isBoundToScreen)
        return;
    d->isBoundToScreen = bound;
    updatePosition();
}

int NuvoComboBoxPopup::contentHeight() const
{
    const NuvoComboBox* const box = comboBox();
    const QWidget* const shown = d->layout ? d->layout->currentWidget() : nullptr;
    if (!shown)
        return scaled(129);
    if (rowCount() < 1 || shown != d->view)
        return shown->sizeHint().height() + 2 * borderWidthOf(themeClassName());

    int height = d->view->height() - d->view->maximumViewportSize().height();
    if (d->view->horizontalScrollBar()->isVisible())
        height += d->view->horizontalScrollBar()->sizeHint().height();
    const int maximum = box->maxVisibleItems();
    const auto* const tree = qobject_cast<const QTreeView*>(d->view);
    int counted = 0;
    if (!tree)
        height += heightOfRows(*d->view, rowOf(box->rootModelIndex()), box->modelColumn(), maximum);
    else if (maximum != 0)
        height += heightOfRows(*tree, rowOf(box->rootModelIndex()), maximum, counted);
    const QMargins margins = d->supports.useQtStyle() ? d->view->contentsMargins() : contentsMargins();
    return height + margins.top() + margins.bottom();
}

// Returns the width of the widest item.
int NuvoComboBoxPopup::contentWidth() const
{
    const NuvoComboBox* const box = comboBox();
    if (rowCount() < 1 || !d->view)
        return 0;
    int width = box->widestItem();
    const auto* const list = qobject_cast<const QListView*>(d->view);
    if (list && !list->gridSize().isValid())
        width += 2 * list->spacing();
    if (const NuvoComboBoxListView* const own = d->listView()) {
        const QMargins margins = own->actualViewportMargins();
        width += margins.left() + margins.right();
    }
    if (const auto* const delegate = qobject_cast<const NuvoComboBoxListDelegate*>(d->view->itemDelegate())) {
        const QMargins margins = delegate->contentsMargins();
        width += margins.left() + margins.right();
    }
    if (!d->supports.useQtStyle())
        width += contentsMargins().left() + contentsMargins().right();
    return qMin(width, d->view->maximumWidth()) + 2 * borderWidthOf(themeClassName());
}

void NuvoComboBoxPopup::updatePosition()
{
    const NuvoComboBox* const box = comboBox();
    if (!isVisible() || !box)
        return;
    KStyleOptionLiteComboBox option;
    box->initStyleOption(option);
    const QRect anchor(box->mapToGlobal(option.rect.topLeft()), option.rect.size());

    QSize size(anchor.width(), contentHeight());
    if (sizePolicy().horizontalPolicy() == QSizePolicy::Expanding && !d->isLoading)
        size.setWidth(qMax(size.width(), contentWidth()));
    const QSize fixed = box->popupFixedSize();
    if (fixed.width() > 0 || fixed.height() > 0) {
        size = QSize(fixed.width() > 0 ? fixed.width() : size.width(),
                     fixed.height() > 0 ? fixed.height() : size.height());
    } else {
        size = size.expandedTo(box->popupMinimumSize()).boundedTo(box->popupMaximumSize());
    }

    const int gap = d->supports.useQtStyle() ? 0 : scaled(6) - borderWidthOf(themeClassName());
    QRect rect(QPoint(anchor.left(), anchor.bottom() + gap), size);
    const Qt::Alignment alignment = QStyle::visualAlignment(box->layoutDirection(), box->popupAlignment());
    if (alignment & Qt::AlignRight)
        rect.moveLeft(anchor.left() + anchor.width() - size.width());
    else if (alignment & Qt::AlignHCenter)
        rect.moveLeft(anchor.left() + (anchor.width() - size.width()) / 2);

    const QRect screen = QApplication::desktop()->availableGeometry(box);
    if (screen.isValid()) {
        const int above = anchor.top() - screen.top();
        const int below = screen.bottom() - anchor.bottom();
        if (rect.height() > below - gap) {
            if (above > below) {
                rect.setHeight(qMin(rect.height(), above - gap));
                rect.moveBottom(anchor.top() - gap);
            } else {
                rect.setHeight(below - gap);
            }
        }
        if (alignment & Qt::AlignRight || alignment & Qt::AlignHCenter)
            rect.moveRight(qMin(rect.right(), screen.right()));
        else
            rect.moveLeft(qMax(rect.left(), screen.left()));
    }
    if (d->isBoundToScreen) {
        if (d->screenPolicy == NuvoComboBox::ClipToScreen) {
            rect.setLeft(qMax(rect.left(), screen.left()));
            rect.setRight(qMin(rect.right(), screen.right()));
        } else if (d->screenPolicy == NuvoComboBox::MoveIntoScreen) {
            if (rect.left() < screen.left())
                rect.moveLeft(screen.left());
            else if (rect.right() > screen.right())
                rect.moveRight(screen.right());
        }
    }
    setFixedSize(rect.size());
    setGeometry(rect);
}
