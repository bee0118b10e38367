#include "ui/editors/NuvoComboBoxPrivate.h"

#include "ui/editors/NuvoComboBoxListDelegate.h"
#include "ui/editors/NuvoComboBoxListModel.h"
#include "ui/editors/NuvoComboBoxPopup.h"

#include <QAbstractItemView>
#include <QAbstractProxyModel>
#include <QCompleter>
#include <QListView>
#include <QScopedValueRollback>
#include <QStandardItemModel>

// Model.

void NuvoComboBox::Private::ensureModel()
{
    if (model)
        return;
    auto* const items = new NuvoComboBoxListModel(box);
    // Qt's style would draw a check box in every row.
    items->setDisplayCheckStateIcon(!supports.useQtStyle());
    box->setModel(items);
}

// Returns the box's own model, also if it is behind a filter, which can't add items itself. Returns null for
// other models.
NuvoComboBoxListModel* NuvoComboBox::Private::ownModel() const
{
    const auto* const filter = qobject_cast<const QAbstractProxyModel*>(model);
    return qobject_cast<NuvoComboBoxListModel*>(filter ? filter->sourceModel() : model);
}

// Returns the own model's row for a row of the box.
int NuvoComboBox::Private::ownRow(int row) const
{
    const auto* const filter = qobject_cast<const QAbstractProxyModel*>(model);
    if (!filter)
        return row;
    return row < box->count() ? filter->mapToSource(indexOf(row)).row() : filter->sourceModel()->rowCount();
}

QModelIndex NuvoComboBox::Private::indexOf(int row) const
{
    return model ? model->index(row, column, root) : QModelIndex();
}

QString NuvoComboBox::Private::textOf(const QModelIndex& index) const
{
    return index.data(editor ? Qt::EditRole : Qt::DisplayRole).toString();
}

QAbstractItemModel* NuvoComboBox::model() const
{
    d->ensureModel();
    return d->model;
}

void NuvoComboBox::setModel(QAbstractItemModel* model)
{
    if (!model || model == d->model)
        return;
    QAbstractItemModel* const previous = d->model;
    d->model = model;
    connect(model, &QAbstractItemModel::dataChanged, this, &NuvoComboBox::_q_dataChanged);
    connect(model, &QAbstractItemModel::rowsAboutToBeInserted, this,
            &NuvoComboBox::_q_updateIndexBeforeChange);
    connect(model, &QAbstractItemModel::rowsAboutToBeRemoved, this,
            &NuvoComboBox::_q_updateIndexBeforeChange);
    connect(model, &QAbstractItemModel::modelAboutToBeReset, this, &NuvoComboBox::_q_updateIndexBeforeChange);
    connect(model, &QAbstractItemModel::rowsInserted, this, &NuvoComboBox::_q_rowsInserted);
    connect(model, &QAbstractItemModel::rowsRemoved, this, &NuvoComboBox::_q_rowsRemoved);
    connect(model, &QObject::destroyed, this, &NuvoComboBox::_q_modelDestroyed);
    connect(model, &QAbstractItemModel::modelReset, this, &NuvoComboBox::_q_modelReset);

    QAbstractItemView* const view = this->view();
    if (view) {
        if (view->model() != d->popup->rows())
            view->setModel(d->popup->rows());
        connect(view->selectionModel(), &QItemSelectionModel::currentChanged, this,
                &NuvoComboBox::_q_emitHighlighted, Qt::UniqueConnection);
    }
    if (QCompleter* const completer = this->completer(); completer && completer->model() == previous)
        completer->setModel(model);
    setRootModelIndex(QModelIndex());
    d->current = QModelIndex();
    update();
    if (previous) {
        previous->disconnect(this);
        if (previous->QObject::parent() == this)
            delete previous;
    }
    if (d->popup)
        d->popup->followModel();
    // The new items may be suggestions for what the user is typing.
    if (!d->isSearching || !hasFocus())
        d->setCurrentIndex(d->indexOf(d->nextEnabled(0, 1)));
    d->measureItemsAgain();
}

QModelIndex NuvoComboBox::rootModelIndex() const
{
    return d->root;
}

void NuvoComboBox::setRootModelIndex(const QModelIndex& root)
{
    if (root == d->root)
        return;
    d->root = root;
    if (QAbstractItemView* const view = this->view())
        view->setRootIndex(d->popup->rowOf(root));
    update();
}

int NuvoComboBox::modelColumn() const
{
    return d->column;
}

void NuvoComboBox::setModelColumn(int column)
{
    d->column = column;
    if (!d->popup)
        return;
    if (auto* const list = qobject_cast<QListView*>(view()))
        list->setModelColumn(column);
    if (QCompleter* const completer = this->completer())
        completer->setCompletionColumn(column);
    setCurrentIndex(currentIndex());
}

QAbstractItemView* NuvoComboBox::view() const
{
    const_cast<NuvoComboBox*>(this)->ensurePopupContainer();
    return d->popup ? d->popup->itemView() : nullptr;
}

void NuvoComboBox::setView(QAbstractItemView* view)
{
    if (!view || !d->popup || view == d->popup->itemView())
        return;
    if (view->model() != d->popup->rows())
        view->setModel(d->popup->rows());
    view->setRootIndex(d->popup->rowOf(d->root));
    d->popup->setItemView(view);
}

QAbstractItemDelegate* NuvoComboBox::itemDelegate() const
{
    const QAbstractItemView* const view = this->view();
    return view ? view->itemDelegate() : nullptr;
}

void NuvoComboBox::setItemDelegate(QAbstractItemDelegate* delegate)
{
    QAbstractItemView* const view = this->view();
    if (!delegate || !view || delegate == view->itemDelegate())
        return;
    QAbstractItemDelegate* const previous = view->itemDelegate();
    view->setItemDelegate(delegate);
    if (previous)
        previous->deleteLater();
    if (auto* const own = qobject_cast<NuvoComboBoxListDelegate*>(delegate))
        d->listDelegate = own;
}

void NuvoComboBox::setThemeName_ListItem(const QString& themeClass)
{
    if (d->listDelegate)
        d->listDelegate->setThemeName(themeClass);
}

// Items.

int NuvoComboBox::count() const
{
    return d->model ? d->model->rowCount(d->root) : 0;
}

int NuvoComboBox::maxCount() const
{
    return d->maximumCount;
}

void NuvoComboBox::setMaxCount(int count)
{
    d->maximumCount = count;
}

int NuvoComboBox::maxVisibleItems() const
{
    return d->maximumVisibleItems;
}

void NuvoComboBox::setMaxVisibleItems(int count)
{
    d->maximumVisibleItems = count;
}

void NuvoComboBox::addItem(const QString& text, const QVariant& userData,
                           const QMap<QString, QVariant>& properties)
{
    insertItem(count(), text, userData, properties);
}

void NuvoComboBox::addItem(const QIcon& icon, const QString& text, const QVariant& userData,
                           const QMap<QString, QVariant>& properties)
{
    insertItem(count(), icon, text, userData, properties);
}

void NuvoComboBox::addItems(const QStringList& texts)
{
    insertItems(count(), texts);
}

void NuvoComboBox::addSeparator()
{
    insertSeparator(count());
}

void NuvoComboBox::insertItem(int index, const QString& text, const QVariant& userData,
                              const QMap<QString, QVariant>& properties)
{
    insertItem(index, QIcon(), text, userData, properties);
}

void NuvoComboBox::insertItem(int index, const QIcon& icon, const QString& text, const QVariant& userData,
                              const QMap<QString, QVariant>& properties)
{
    if (count() >= d->maximumCount)
        return;
    d->ensureModel();
    if (!icon.isNull())
        d->hasIcons = true;
    NuvoComboBoxListModel* const model = d->ownModel();
    if (!model) {
        d->insertIntoForeignModel(qBound(0, index, count()), icon, text, userData);
        return;
    }
    KStyleOptionLiteComboBoxItem::Data item;
    item.text = text;
    item.icon = icon;
    item.userData = userData;
    item.roleMap = properties;
    item.postArrow = d->itemsHaveArrows;
    model->insert(d->ownRow(index), item);
}

void NuvoComboBox::Private::insertIntoForeignModel(int row, const QIcon& icon, const QString& text,
                                                   const QVariant& userData)
{
    {
        const QScopedValueRollback<bool> inserting(isInserting, true);
        // A new QStandardItemModel has none, and its rows would have no text.
        if (model->columnCount(root) == 0)
            model->insertColumns(0, 1, root);
        if (!model->insertRows(row, 1, root))
            return;
        const QModelIndex item = indexOf(row);
        QMap<int, QVariant> values;
        if (!text.isNull())
            values[Qt::EditRole] = text;
        if (!icon.isNull())
            values[Qt::DecorationRole] = icon;
        if (userData.isValid())
            values[Qt::UserRole] = userData;
        if (icon.isNull() && !userData.isValid())
            model->setData(item, text, Qt::EditRole);
        else
            model->setItemData(item, values);
    }
    box->_q_rowsInserted(root, row, row);
}

void NuvoComboBox::insertItems(int index, const QStringList& texts)
{
    if (texts.isEmpty())
        return;
    d->ensureModel();
    const int first = qBound(0, index, count());
    const int added = qMin(d->maximumCount - first, texts.size());
    if (added < 1)
        return;
    if (NuvoComboBoxListModel* const model = d->ownModel()) {
        QList<KStyleOptionLiteComboBoxItem::Data> items;
        items.reserve(added);
        KStyleOptionLiteComboBoxItem::Data item;
        item.postArrow = d->itemsHaveArrows;
        for (int i = 0; i < added; ++i) {
            item.text = texts.at(i);
            items.append(item);
        }
        model->insert(d->ownRow(first), items);
    } else if (auto* const standard = qobject_cast<QStandardItemModel*>(d->model)) {
        QList<QStandardItem*> items;
        for (int i = 0; i < added; ++i)
            items.append(new QStandardItem(texts.at(i)));
        standard->invisibleRootItem()->insertRows(first, items);
    } else {
        {
            const QScopedValueRollback<bool> inserting(d->isInserting, true);
            if (!d->model->insertRows(first, added, d->root))
                return;
            for (int i = 0; i < added; ++i)
                d->model->setData(d->indexOf(first + i), texts.at(i), Qt::EditRole);
        }
        _q_rowsInserted(d->root, first, first + added - 1);
    }
    if (count() > d->maximumCount)
        d->model->removeRows(d->maximumCount, count() - d->maximumCount, d->root);
}

void NuvoComboBox::insertSeparator(int index)
{
    if (NuvoComboBoxListModel* const model = d->ownModel()) {
        KStyleOptionLiteComboBoxItem::Data separator;
        separator.intValue = 1;
        model->insert(d->ownRow(index), separator);
    }
}

void NuvoComboBox::removeItem(int index)
{
    if (index < 0 || index >= count())
        return;
    d->model->removeRows(index, 1, d->root);
    for (int row = 0; d->hasIcons; ++row) {
        if (row >= count())
            d->hasIcons = false;
        else if (!itemIcon(row).isNull())
            break;
    }
}

void NuvoComboBox::clear()
{
    d->hasIcons = false;
    // Also removes items that a filter hides.
    if (NuvoComboBoxListModel* const model = d->ownModel())
        model->removeRows(0, model->rowCount());
    else if (d->model)
        d->model->removeRows(0, count(), d->root);
}

QString NuvoComboBox::itemText(int index) const
{
    return d->textOf(d->indexOf(index));
}

void NuvoComboBox::setItemText(int index, const QString& text)
{
    setItemData(index, text, Qt::EditRole);
}

QIcon NuvoComboBox::itemIcon(int index) const
{
    const QVariant icon = itemData(index, Qt::DecorationRole);
    return icon.type() == QVariant::Pixmap ? QIcon(icon.value<QPixmap>()) : icon.value<QIcon>();
}

bool NuvoComboBox::hasIcons() const
{
    return d->hasIcons;
}

void NuvoComboBox::setItemIcon(int index, const QIcon& icon)
{
    setItemData(index, icon, Qt::DecorationRole);
    if (!icon.isNull())
        d->hasIcons = true;
}

QVariant NuvoComboBox::itemData(int index, int role) const
{
    return d->indexOf(index).data(role);
}

void NuvoComboBox::setItemData(int index, const QVariant& value, int role)
{
    d->ensureModel();
    if (const QModelIndex item = d->indexOf(index); item.isValid())
        d->model->setData(item, value, role);
}

void NuvoComboBox::setItemEnable(int index, bool enabled)
{
    setItemData(index, enabled, ItemEnabledRole);
}

bool NuvoComboBox::itemDisplayPostArrow() const
{
    return d->itemsHaveArrows;
}

void NuvoComboBox::setItemDisplayPostArrow(bool display)
{
    d->itemsHaveArrows = display;
    for (int row = 0; row < count(); ++row)
        setItemData(row, display, ItemPostArrowRole);
}

bool NuvoComboBox::isCheckStateVisible() const
{
    return d->marksCurrent;
}

void NuvoComboBox::setDisplayCheckState(bool display)
{
    const bool isChanged = display != d->marksCurrent;
    d->marksCurrent = display;
    d->ensureModel();
    if (NuvoComboBoxListModel* const model = d->ownModel())
        model->setDisplayCheckStateIcon(display);
    if (auto* const delegate = qobject_cast<NuvoComboBoxListDelegate*>(itemDelegate()))
        delegate->setDisplayCheckStateIcon(display);
    if (!isChanged)
        return;
    d->mark(d->current, display);
    d->refreshItemWidth();
}

int NuvoComboBox::findText(const QString& text, Qt::MatchFlags flags) const
{
    return findData(text, Qt::DisplayRole, flags);
}

int NuvoComboBox::findData(const QVariant& value, int role, Qt::MatchFlags flags) const
{
    const QModelIndex first = d->indexOf(0);
    if (!first.isValid())
        return -1;
    const QModelIndexList hits = d->model->match(first, role, value, 1, flags);
    return hits.isEmpty() ? -1 : hits.first().row();
}
