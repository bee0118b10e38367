/*
 * Keeps the current item and tells the program and screen readers when it changes. A choice takes
 * one path: store the index and move the check mark, end a search, bring the editor's text in
 * line, then emit signals if the item differs from the last one reported. The current and the
 * reported item are kept apart, so the first can move without a signal. The handlers for model
 * changes need _q_updateIndexBeforeChange to run before the change, as they compare rows with the
 * one it stored.
 */
#include "ui/editors/NuvoComboBoxPrivate.h"

#include "platform/krt/product.h"
#include "ui/editors/NuvoComboBoxPopup.h"
#include "ui/editors/NuvoSearchComboBox.h"

#include <QAbstractItemView>
#include <QCompleter>
#include <QScopedValueRollback>

// Current item.

int NuvoComboBox::currentIndex() const
{
    return d->current.row();
}

// Returns the item's index. In a tree, the item can be below another one.
QModelIndex NuvoComboBox::currentItem() const
{
    return d->current;
}

void NuvoComboBox::setCurrentIndex(int index)
{
    // In the classic UI the current item can't be cleared through here; -1 leaves it as it is.
    if (index == -1 && krt::product::isClassicUI())
        return;
    d->ensureModel();
    d->setCurrentIndex(d->indexOf(index));
}

void NuvoComboBox::Private::setCurrentIndex(const QModelIndex& index)
{
    makeCurrent(index);
    if (isSearching && searchBox)
        searchBox->showAllItems();
    isSearching = false;
    if (editor)
        followCurrentText();
    // The index signals go out last, so that their listeners find the search ended and the text
    // updated.
    reportCurrent();
}

void NuvoComboBox::Private::makeCurrent(const QModelIndex& index)
{
    if (index == current)
        return;
    if (marksCurrent)
        mark(current, false);
    current = index;
    if (marksCurrent)
        mark(current, true);
    box->update();
    if (QAbstractItemView* const view = box->view(); view && view->selectionModel())
        view->selectionModel()->select(popup->rowOf(current), QItemSelectionModel::ClearAndSelect);
}

void NuvoComboBox::Private::reportCurrent()
{
    if (reported == current)
        return;
    // With no current item nothing is emitted, but the reported item is cleared too: going from
    // row 2 to -1 and back reports row 2 again.
    reported = current;
    box->_q_emitCurrentIndexChanged(current);
}

kuiutil::FlagTrigger NuvoComboBox::Private::showItem()
{
    // In a nested call the flag is already set. The null pointer leaves it to the outer holder, so
    // it isn't cleared too early.
    return kuiutil::FlagTrigger(isShowingItem ? nullptr : &isShowingItem);
}

void NuvoComboBox::Private::mark(const QModelIndex& index, bool checked)
{
    if (!index.isValid())
        return;
    // Only the check mark changes.
    const QScopedValueRollback<bool> marking(isMarking, true);
    model->setData(index, checked, Qt::CheckStateRole);
}

// Also resets the completer. Otherwise, Return would restore the text that was typed before.
void NuvoComboBox::Private::setEditorText(const QString& text)
{
    editor->setText(text);
    // The program may have made the box read-only when it was notified of the text.
    if (QCompleter* const completer = editor ? editor->completer() : nullptr)
        completer->setCompletionPrefix(text);
}

void NuvoComboBox::Private::followCurrentText()
{
    const kuiutil::FlagTrigger showing = showItem();
    const QString text = textOf(current);
    // An unchanged text is left alone, which keeps the user's cursor and selection.
    if (text != editor->text())
        setEditorText(text);
    updateLineEditGeometry();
}

QString NuvoComboBox::currentText() const
{
    return d->editor ? d->editor->text() : d->textOf(d->current);
}

void NuvoComboBox::setCurrentText(const QString& text)
{
    // An editable box only takes over the text and keeps its current item. Otherwise the text must
    // match an item, or nothing happens.
    if (d->editor) {
        d->setEditorText(text);
        return;
    }
    const int row = findText(text);
    if (row >= 0)
        setCurrentIndex(row);
}

QVariant NuvoComboBox::currentData(int role) const
{
    return d->current.data(role);
}

QString NuvoComboBox::currentItemText() const
{
    return itemText(currentIndex());
}

void NuvoComboBox::setCurrentItemText(const QString& text)
{
    setItemText(currentIndex(), text);
}

void NuvoComboBox::_q_emitCurrentIndexChanged(const QModelIndex& index)
{
    if (!index.isValid())
        return;
    d->reported = index;
    const QPointer<NuvoComboBox> alive = this;
    const kuiutil::FlagTrigger showing = d->showItem();
    // Row and text are read before the first signal, as a listener may change the model and make
    // the index stale.
    const int row = index.row();
    const QString text = d->textOf(index);
    d->tellScreenReaders();
    Q_EMIT currentIndexChanged(row);
    if (alive)
        Q_EMIT currentIndexChanged(text);
    // With an editor, its textChanged signal leads to currentTextChanged, so emitting it here
    // would report the text twice.
    if (alive && !d->editor)
        Q_EMIT currentTextChanged(text);
}

void NuvoComboBox::_q_emitHighlighted(const QModelIndex& row)
{
    const QModelIndex index = d->popup ? d->popup->itemOf(row) : row;
    if (!index.isValid())
        return;
    const QPointer<NuvoComboBox> alive = this;
    const QString text = d->textOf(index);
    Q_EMIT highlighted(index.row());
    if (alive)
        Q_EMIT highlighted(text);
}

void NuvoComboBox::Private::emitActivated(const QModelIndex& index)
{
    if (!index.isValid())
        return;
    const QPointer<NuvoComboBox> alive = box;
    const kuiutil::FlagTrigger showing = showItem();
    const QString text = textOf(index);
    Q_EMIT alive->activated(index.row());
    if (alive)
        Q_EMIT alive->activated(text);
}

void NuvoComboBox::_q_itemSelected(const QModelIndex& index)
{
    const QPointer<NuvoComboBox> alive = this;
    // Choosing the current item again changes nothing, so only a text that was typed over it is
    // restored. The activated signals still follow.
    if (index != d->current || index != d->reported || d->isSearching) {
        d->setCurrentIndex(index);
    } else if (d->editor) {
        d->editor->selectAll();
        d->setEditorText(d->textOf(d->current));
    }
    if (alive)
        d->emitActivated(d->current);
}

// Reactions to changes of the model.

void NuvoComboBox::_q_updateIndexBeforeChange()
{
    d->rowBeforeChange = d->isSearching ? d->reported.row() : currentIndex();
}

// Returns whether the user is searching. Then new items don't change the text, and the end of the search
// reports the current item, also if it only has another row.
bool NuvoComboBox::Private::isSearchOn()
{
    // A reported item that moves from row 2 to 3 is forgotten here, so reportCurrent finds a
    // difference when the search ends.
    if (isSearching && reported.row() != rowBeforeChange)
        reported = QModelIndex();
    return isSearching;
}

void NuvoComboBox::_q_rowsInserted(const QModelIndex& parent, int start, int end)
{
    if (d->isInserting || parent != d->root)
        return;
    d->measureItemsAgain();
    if (d->isSearchOn())
        return;
    // New rows that make up the whole list mean that the box was empty, such as rows 0 to 2 with a
    // count of 3. The first item then becomes current.
    if (start == 0 && end + 1 == count() && !d->current.isValid()) {
        setCurrentIndex(0);
    } else if (currentIndex() != d->rowBeforeChange) {
        update();
        _q_emitCurrentIndexChanged(d->current);
    }
}

void NuvoComboBox::_q_rowsRemoved(const QModelIndex& parent, int /*start*/, int /*end*/)
{
    if (parent != d->root)
        return;
    d->measureItemsAgain();
    if (d->isSearchOn() || currentIndex() == d->rowBeforeChange)
        return;
    if (!d->current.isValid() && count() > 0) {
        // The item that moves up into the removed one's row is chosen, or else the last one: if
        // row 4 of 5 goes, min(3, 4) gives row 3.
        setCurrentIndex(qMin(count() - 1, qMax(d->rowBeforeChange, 0)));
        return;
    }
    if (d->editor)
        d->followCurrentText();
    update();
    _q_emitCurrentIndexChanged(d->current);
}

void NuvoComboBox::_q_dataChanged(const QModelIndex& topLeft, const QModelIndex& bottomRight)
{
    if (d->isInserting || d->isMarking || topLeft.parent() != d->root)
        return;
    d->measureItemsAgain();
    // Without a current item the row is -1, which lies before the changed rows.
    if (d->isSearching || currentIndex() < topLeft.row() || currentIndex() > bottomRight.row())
        return;
    update();
    if (d->editor)
        d->followCurrentText();
    else
        Q_EMIT currentTextChanged(d->textOf(d->current));
}

void NuvoComboBox::_q_modelReset()
{
    const bool keepsText = d->isSearchOn();
    if (d->editor && !keepsText) {
        const kuiutil::FlagTrigger showing = d->showItem();
        d->editor->setText(QString());
        d->updateLineEditGeometry();
    }
    d->measureItemsAgain();
    update();
    if (!keepsText && currentIndex() != d->rowBeforeChange)
        _q_emitCurrentIndexChanged(d->current);
}

void NuvoComboBox::_q_modelDestroyed()
{
    // Cleared before the width is refreshed, as the model can no longer be read.
    d->model = nullptr;
    d->refreshItemWidth();
}
