/*
 * Makes the box editable and leads typed text back to an item. The box keeps the keyboard focus
 * and hands focus, menu and input method events to an embedded editor, whose presence is what
 * makes the box editable. Return and the end of editing look for an item with the typed text, and
 * Return can also insert a new one according to the insert policy. A completer works on the same
 * editor, and its choices are mapped back to rows of the box's model.
 */
#include "ui/editors/NuvoComboBoxPrivate.h"

#include "ui/editors/FieldEvents.h"
#include "ui/editors/NuvoComboBoxPopup.h"
#include "ui/editors/NuvoSearchComboBox.h"

#include <QAbstractItemView>
#include <QAbstractProxyModel>
#include <QCompleter>
#include <QContextMenuEvent>

// Editable boxes.

bool NuvoComboBox::isEditable() const
{
    return d->editor != nullptr;
}

void NuvoComboBox::setEditable(bool editable)
{
    if (editable == isEditable())
        return;
    if (editable) {
        auto* const editor = new NuvoLineEditor(this, true, NuvoThemeSupports::ST_Small);
        editor->setContentsMargins(0, 0, 0, 0);
        editor->setCustomContentsMargins(QMargins());
        editor->setAlignment(Qt::AlignLeft | Qt::AlignVCenter);
        setLineEditor(editor);
    } else {
        NuvoLineEditor* const editor = d->editor;
        // The member is cleared first, so the box already counts as non-editable while the editor
        // is taken down. Deletion is deferred, because this call may come from one of the editor's
        // own signals.
        d->editor = nullptr;
        editor->disconnect(this);
        editor->hide();
        editor->deleteLater();
    }
    d->updateArrowIcon();
    update();
}

NuvoLineEditor* NuvoComboBox::lineEditor() const
{
    return d->editor;
}

// The box becomes the editor's parent and destroys the former editor. Null is ignored and doesn't
// make the box non-editable; setEditable does that.
void NuvoComboBox::setLineEditor(NuvoLineEditor* editor)
{
    if (!editor || editor == d->editor)
        return;
    // Must come before the old editor goes, since currentText reads from it, and before the
    // connections, so that taking over the text isn't reported as a change.
    editor->setText(currentText());
    delete d->editor;
    d->editor = editor;
    if (editor->parent() != this)
        editor->setParent(this);
    connect(editor, &NuvoLineEditor::returnPressed, this, &NuvoComboBox::_q_returnPressed);
    connect(editor, &NuvoLineEditor::editingFinished, this, &NuvoComboBox::_q_editingFinished);
    connect(editor, &NuvoLineEditor::textChanged, this, [this](const QString& text) {
        d->searchBox ? d->searchBox->reportText(text) : reportText(text);
    });
    // Input methods ask the focused box for the cursor, not the editor, so the box must announce
    // that it moved.
    connect(editor, &NuvoLineEditor::cursorPositionChanged, this, [this] { updateMicroFocus(); });
    connect(editor, &NuvoLineEditor::selectionChanged, this, [this] { updateMicroFocus(); });

    const QString prefix = QStringLiteral("NuvoLineEditor_Of_");
    if (!editor->applyThemeClass(prefix + themeClassName()))
        editor->applyThemeClass(prefix + "NuvoComboBox");
    editor->setFrame(false);
    editor->setAllowBackgroundPainting(false);
    editor->setCursorPosition(0);
    // A request for a menu then goes on to the box, whose contextMenuEvent hands it back to the
    // editor.
    editor->setContextMenuPolicy(Qt::NoContextMenu);
    editor->setContentsMargins(0, 0, 0, 0);
    editor->setInnerLayoutMargins(QMargins());
    editor->setAutoLocateToBegin(false);
    setFocusPolicy(Qt::WheelFocus);
    if (QLineEdit* const edit = editor->innerEdit()) {
        edit->setFocusProxy(this);
        edit->setContentsMargins(0, 0, 0, 0);
        edit->setSizePolicy(QSizePolicy::Expanding, QSizePolicy::Expanding);
    }
    // Applies the stored setting to the new editor: it gets a completer if it has none, or loses
    // the one it brought along if completion is off.
    setAutoCompletion(d->autoCompletion);
    setAttribute(Qt::WA_InputMethodEnabled);
    editor->setFont(font());
    d->updateLineEditGeometry();
    if (isVisible() && d->isTextVisible)
        editor->show();
    update();
}

void NuvoComboBox::reportText(const QString& text)
{
    const QPointer<NuvoComboBox> alive = this;
    const NuvoLineEditor* const editor = d->editor;
    Q_EMIT editTextChanged(text);
    // A listener may have destroyed the box or replaced its editor, and then this text is out of
    // date.
    if (alive && d->editor == editor)
        Q_EMIT currentTextChanged(text);
}

QLineEdit* NuvoComboBox::lineEdit() const
{
    return d->editor ? d->editor->innerEdit() : nullptr;
}

void NuvoComboBox::setLineEdit(QLineEdit* edit)
{
    if (!edit || !d->editor || !d->editor->assignInnerEdit(edit))
        return;
    // The focus proxy was set on the former edit, so the new one needs it again.
    edit->setFocusProxy(this);
    setAutoCompletion(d->autoCompletion);
}

const QValidator* NuvoComboBox::validator() const
{
    return d->editor ? d->editor->validator() : nullptr;
}

void NuvoComboBox::setValidator(const QValidator* validator)
{
    if (d->editor)
        d->editor->setValidator(validator);
}

void NuvoComboBox::clearEditText()
{
    if (d->editor)
        d->editor->clear();
}

void NuvoComboBox::setEditText(const QString& text)
{
    if (d->editor)
        d->setEditorText(text);
}

void NuvoComboBox::updateFocusPolicy()
{
    setFocusPolicy(d->editor ? Qt::WheelFocus : Qt::TabFocus);
}

void NuvoComboBox::Private::updateLineEditGeometry()
{
    if (!editor)
        return;
    const KStyleOptionLiteComboBox option = filledOption();
    QRect field = option.editRect;
    // The icon takes its own width and 4 pixels more. In a field 100 wide with an icon of 16, the
    // editor gets the 80 pixels on the right, or on the left in a right-to-left layout.
    if (supports.useQtStyle() && !box->itemIcon(current.row()).isNull())
        field = QStyle::alignedRect(box->layoutDirection(), Qt::AlignRight,
                                    QSize(field.width() - iconSize.width() - 4, field.height()), field);
    editor->setGeometry(field);
}

// Completion.

QCompleter* NuvoComboBox::completer() const
{
    return d->editor ? d->editor->completer() : nullptr;
}

void NuvoComboBox::setCompleter(QCompleter* completer)
{
    if (!d->editor)
        return;
    d->editor->setCompleter(completer);
    if (!completer)
        return;
    // The same completer can be set again, and a second connection would choose the item twice.
    connect(completer, QOverload<const QModelIndex&>::of(&QCompleter::activated), this,
            &NuvoComboBox::_q_completerActivated, Qt::UniqueConnection);
    // The focus is on the box, so the completer must serve the box and not the field inside it.
    completer->setWidget(this);
}

bool NuvoComboBox::autoCompletion() const
{
    return d->autoCompletion;
}

// Without an editor the setting is only stored, and setLineEditor applies it later. Turning it off
// also removes a completer set by setCompleter, while turning it on leaves such a completer in
// place.
void NuvoComboBox::setAutoCompletion(bool enabled)
{
    d->autoCompletion = enabled;
    if (!d->editor)
        return;
    if (!enabled) {
        d->editor->setCompleter(nullptr);
    } else if (!d->editor->completer()) {
        auto* const completer = new QCompleter(model(), d->editor);
        completer->setCaseSensitivity(d->completionSensitivity);
        completer->setCompletionMode(QCompleter::InlineCompletion);
        completer->setCompletionColumn(d->column);
        setCompleter(completer);
    }
}

Qt::CaseSensitivity NuvoComboBox::autoCompletionCaseSensitivity() const
{
    return d->completionSensitivity;
}

void NuvoComboBox::setAutoCompletionCaseSensitivity(Qt::CaseSensitivity sensitivity)
{
    d->completionSensitivity = sensitivity;
    if (QCompleter* const completer = this->completer())
        completer->setCaseSensitivity(sensitivity);
}

void NuvoComboBox::_q_completerActivated(const QModelIndex& index)
{
    QCompleter* const completer = this->completer();
    const auto* const completions =
        completer ? qobject_cast<const QAbstractProxyModel*>(completer->completionModel()) : nullptr;
    if (!index.isValid() || !completions)
        return;
    // The index counts rows of the completion list. Its row 0 may map to row 1 of a filter over
    // the box's model, and that to row 7 of the model itself.
    QModelIndex source = completions->mapToSource(index);
    const auto* const filter = qobject_cast<const QAbstractProxyModel*>(completer->model());
    if (source.model() != d->model && filter && filter->sourceModel() == d->model)
        source = filter->mapToSource(source);
    int row = source.row();
    // If the completer's model has no link to the box's, only the text can lead to an item.
    if (source.model() != d->model)
        row = findData(source.data(), Qt::DisplayRole, d->matchFlags());
    d->choose(row);
}

// Returns whether the user is choosing from the list of completions, which reports the choice itself.
bool NuvoComboBox::Private::isCompleting() const
{
    const QCompleter* const completer = box->completer();
    const QAbstractItemView* const list =
        completer && completer->completionMode() != QCompleter::InlineCompletion ? completer->popup()
                                                                                 : nullptr;
    return list && list->isVisible() && list->selectionModel() &&
           list->selectionModel()->isSelected(list->currentIndex());
}

// From text to item.

QComboBox::InsertPolicy NuvoComboBox::insertPolicy() const
{
    return d->insertPolicy;
}

void NuvoComboBox::setInsertPolicy(QComboBox::InsertPolicy policy)
{
    d->insertPolicy = policy;
}

bool NuvoComboBox::duplicatesEnabled() const
{
    return d->duplicatesEnabled;
}

void NuvoComboBox::setDuplicatesEnabled(bool enabled)
{
    d->duplicatesEnabled = enabled;
}

Qt::MatchFlags NuvoComboBox::Private::matchFlags() const
{
    const QCompleter* const completer = box->completer();
    // MatchFixedString ignores case unless told otherwise. With a case-insensitive completer,
    // "paris" finds "Paris"; in an editable box without a completer it doesn't.
    Qt::MatchFlags flags = Qt::MatchFixedString;
    if (editor && (!completer || completer->caseSensitivity() == Qt::CaseSensitive))
        flags |= Qt::MatchCaseSensitive;
    return flags;
}

bool NuvoComboBox::Private::selectMatch(const QString& text)
{
    const int row = box->findData(text, Qt::DisplayRole, matchFlags());
    if (row < 0)
        return false;
    choose(row);
    return true;
}

int NuvoComboBox::Private::rowToInsertAt(const QString& text) const
{
    const int count = box->count();
    const bool hasCurrent = count > 0 && current.isValid();
    switch (insertPolicy) {
    case QComboBox::InsertAtBottom:
        return count;
    case QComboBox::InsertAfterCurrent:
        return hasCurrent ? current.row() + 1 : 0;
    case QComboBox::InsertBeforeCurrent:
        return hasCurrent ? current.row() : 0;
    case QComboBox::InsertAlphabetically: {
        // Equal texts are passed, and the first greater one stops the scan: "Banana" goes to row 1
        // between "apple" and "Cherry". The result is alphabetical only if the items already are.
        const QString lower = text.toLower();
        int row = 0;
        while (row < count && box->itemText(row).toLower() <= lower)
            ++row;
        return row;
    }
    default:
        return 0;
    }
}

void NuvoComboBox::_q_returnPressed()
{
    // Replacing an item keeps the count, so it is allowed in a full box. Where Return inserts
    // nothing, _q_editingFinished can still choose an existing item.
    const bool replaces = d->insertPolicy == QComboBox::InsertAtCurrent;
    if (!d->editor || d->insertPolicy == QComboBox::NoInsert || d->editor->text().isEmpty() ||
        (count() >= d->maximumCount && !replaces))
        return;
    // Inline completion leaves the part it added selected. Dropping the selection keeps that part
    // as accepted text.
    d->editor->deselect();
    d->editor->end(false);
    const QString text = d->editor->text();
    if (!d->duplicatesEnabled && d->selectMatch(text))
        return;
    if (replaces && count() > 0 && d->current.isValid()) {
        setItemText(currentIndex(), text);
        return;
    }
    const int row = d->rowToInsertAt(text);
    const int before = count();
    insertItem(row, text);
    // Some models don't accept new items.
    if (count() > before)
        d->choose(row);
}

void NuvoComboBox::_q_editingFinished()
{
    if (!d->editor)
        return;
    const QString text = d->editor->text();
    // Nothing is inserted here: without a match, the typed text stays and the current item is
    // unchanged.
    if (!text.isEmpty() && text != d->textOf(d->current) && !d->isCompleting())
        d->selectMatch(text);
}

// Events for the editor. The box itself has the focus.

void NuvoComboBox::focusInEvent(QFocusEvent* event)
{
    update();
    if (d->editor) {
        d->editor->event(event);
        // A completer shared by several widgets serves the last one it was given, so the box
        // claims it again.
        if (QCompleter* const completer = this->completer())
            completer->setWidget(this);
    }
    if (d->toolTipPolicy == ToolTipPolicy(OnFocused))
        showToolTip();
}

void NuvoComboBox::focusOutEvent(QFocusEvent* event)
{
    update();
    if (d->toolTipPolicy == ToolTipPolicy(OnFocused))
        _q_resetToolTip();
    // Comes last, because the editor can finish editing on this event and thereby choose another
    // item.
    if (d->editor)
        d->editor->event(event);
}

void NuvoComboBox::contextMenuEvent(QContextMenuEvent* event)
{
    if (!d->editor)
        return;
    const Qt::ContextMenuPolicy policy = d->editor->contextMenuPolicy();
    // With NoContextMenu the editor wouldn't open its menu, so the policy is switched for this one
    // event. The editor may be destroyed while the menu is open, so the policy is restored only if
    // it still exists.
    const QPointer<NuvoLineEditor> editor = d->editor;
    editor->setContextMenuPolicy(Qt::DefaultContextMenu);
    editor->event(event);
    if (editor)
        editor->setContextMenuPolicy(policy);
}

void NuvoComboBox::inputMethodEvent(QInputMethodEvent* event)
{
    if (d->editor) {
        const QPointer<NuvoComboBox> alive = this;
        d->editor->event(event);
        // Composed text may change without the cursor's position in the text.
        if (alive)
            updateMicroFocus();
    } else if (!event->commitString().isEmpty()) {
        // Without an editor, committed text searches the items, as typed keys do.
        d->keyboardSearchString(event->commitString());
    } else {
        event->ignore();
    }
}

QVariant NuvoComboBox::inputMethodQuery(Qt::InputMethodQuery query) const
{
    if (!d->editor)
        return QWidget::inputMethodQuery(query);
    // The box is asked because it has the focus, but the text and cursor in question are the
    // editor's.
    return answerOfField(this, lineEdit(), query, d->editor->inputMethodQuery(query));
}

QVariant NuvoComboBox::inputMethodQuery(Qt::InputMethodQuery query, QVariant argument) const
{
    if (!d->editor)
        return QWidget::inputMethodQuery(query);
    return answerOfField(this, lineEdit(), query, d->editor->inputMethodQuery(query, argument));
}
