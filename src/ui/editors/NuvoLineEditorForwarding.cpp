/*
 * Passes calls on to the inner QLineEdit and gives neutral results such as null, false or -1 while
 * there is none; setters then leave the text alone. The pointer is a QPointer, which turns null
 * when the text widget is destroyed, so testing it once would not be enough. Positions and texts
 * are those of the text widget and therefore include a visible prefix and suffix. A few functions
 * do more, such as refreshing the clear button, watching the completer's list or converting
 * coordinates.
 */
#include "ui/editors/NuvoLineEditorPrivate.h"

#include "ui/editors/FieldEvents.h"

#include <QAbstractItemView>
#include <QCompleter>
#include <QMenu>

// Functions of the text widget, with default results if there is none.

QLineEdit* NuvoLineEditor::innerEdit() const
{
    return d->edit;
}

QWidget* NuvoLineEditor::_innerEditorWidget() const
{
    return d->edit;
}

// The caller owns the menu and must delete it.
QMenu* NuvoLineEditor::createStandardContextMenu()
{
    return d->edit ? d->edit->createStandardContextMenu() : nullptr;
}

QMenu* NuvoLineEditor::_createContextMenu()
{
    return createStandardContextMenu();
}

// Includes the visible prefix and suffix; cleanText() leaves them out.
QString NuvoLineEditor::_text() const
{
    return d->edit ? d->edit->text() : QString();
}

QString NuvoLineEditor::_placeholderText() const
{
    return d->edit ? d->edit->placeholderText() : QString();
}

void NuvoLineEditor::_setPlaceholderText(const QString& text)
{
    if (d->edit)
        d->edit->setPlaceholderText(text);
}

// An editor without a text widget doesn't count as read-only.
bool NuvoLineEditor::_readOnly() const
{
    return d->edit && d->edit->isReadOnly();
}

void NuvoLineEditor::_setReadOnly(bool readOnly)
{
    if (d->edit)
        d->edit->setReadOnly(readOnly);
    // The button depends on the read-only state, so its visibility is worked out again.
    d->updateClearButtonVisible();
}

void NuvoLineEditor::_selectAll()
{
    if (d->edit)
        d->edit->selectAll();
}

void NuvoLineEditor::_backspace()
{
    if (d->edit)
        d->edit->backspace();
}

void NuvoLineEditor::_clear()
{
    if (d->edit)
        d->edit->clear();
}

void NuvoLineEditor::_copy()
{
    if (d->edit)
        d->edit->copy();
}

void NuvoLineEditor::_cut()
{
    if (d->edit)
        d->edit->cut();
}

void NuvoLineEditor::_paste()
{
    if (d->edit)
        d->edit->paste();
}

void NuvoLineEditor::_undo()
{
    if (d->edit)
        d->edit->undo();
}

void NuvoLineEditor::_redo()
{
    if (d->edit)
        d->edit->redo();
}

// Gives 0 without a text widget, while cursorPosition() gives -1. _removeText() calculates with
// this value before it checks for the widget.
int NuvoLineEditor::_cursorPosition() const
{
    return d->edit ? d->edit->cursorPosition() : 0;
}

// The text widget creates the action and owns it.
QAction* NuvoLineEditor::addAction(const QIcon& icon, QLineEdit::ActionPosition position)
{
    return d->edit ? d->edit->addAction(icon, position) : nullptr;
}

// Ownership of the action doesn't pass to the text widget.
void NuvoLineEditor::addAction(QAction* action, QLineEdit::ActionPosition position)
{
    if (d->edit)
        d->edit->addAction(action, position);
}

// The fallback is the default alignment of a QLineEdit.
Qt::Alignment NuvoLineEditor::alignment() const
{
    return d->edit ? d->edit->alignment() : Qt::AlignLeft | Qt::AlignVCenter;
}

void NuvoLineEditor::setAlignment(Qt::Alignment alignment)
{
    if (d->edit)
        d->edit->setAlignment(alignment);
}

QCompleter* NuvoLineEditor::completer() const
{
    return d->edit ? d->edit->completer() : nullptr;
}

void NuvoLineEditor::setCompleter(QCompleter* completer)
{
    if (!d->edit)
        return;
    d->edit->setCompleter(completer);
    // popup() creates a list if the completer has none yet, so it can be watched at once. With a
    // null completer there is no list to remember.
    d->suggestions = completer ? completer->popup() : nullptr;
    // Setting the same completer again doesn't double the events: Qt moves an event filter that is
    // already installed.
    if (d->suggestions)
        d->suggestions->installEventFilter(this);
}

// With mark, the selection is extended along the cursor's way; otherwise it is dropped.
void NuvoLineEditor::cursorBackward(bool mark, int steps)
{
    if (d->edit)
        d->edit->cursorBackward(mark, steps);
}

void NuvoLineEditor::cursorForward(bool mark, int steps)
{
    if (d->edit)
        d->edit->cursorForward(mark, steps);
}

void NuvoLineEditor::cursorWordBackward(bool mark)
{
    if (d->edit)
        d->edit->cursorWordBackward(mark);
}

void NuvoLineEditor::cursorWordForward(bool mark)
{
    if (d->edit)
        d->edit->cursorWordForward(mark);
}

void NuvoLineEditor::home(bool mark)
{
    if (d->edit)
        d->edit->home(mark);
}

void NuvoLineEditor::end(bool mark)
{
    if (d->edit)
        d->edit->end(mark);
}

// Deletes the selection or, without one, the character to the right of the cursor.
void NuvoLineEditor::del()
{
    if (d->edit)
        d->edit->del();
}

void NuvoLineEditor::deselect()
{
    if (d->edit)
        d->edit->deselect();
}

// Replaces selected text, and is subject to the validator and the length limit.
void NuvoLineEditor::insert(const QString& text)
{
    if (d->edit)
        d->edit->insert(text);
}

// The fallback is the default style of a QLineEdit.
Qt::CursorMoveStyle NuvoLineEditor::cursorMoveStyle() const
{
    return d->edit ? d->edit->cursorMoveStyle() : Qt::LogicalMoveStyle;
}

void NuvoLineEditor::setCursorMoveStyle(Qt::CursorMoveStyle style)
{
    if (d->edit)
        d->edit->setCursorMoveStyle(style);
}

int NuvoLineEditor::cursorPosition() const
{
    return d->edit ? d->edit->cursorPosition() : -1;
}

void NuvoLineEditor::setCursorPosition(int position)
{
    if (d->edit)
        d->edit->setCursorPosition(position);
}

int NuvoLineEditor::cursorPositionAt(const QPoint& position) const
{
    // The position is in the editor's coordinates. If the text widget begins at x = 24, a point at
    // x = 30 becomes x = 6.
    return d->edit ? d->edit->cursorPositionAt(d->edit->mapFrom(this, position)) : -1;
}

// In Password mode this differs from the real text, because it holds the masking characters.
QString NuvoLineEditor::displayText() const
{
    return d->edit ? d->edit->displayText() : QString();
}

QString NuvoLineEditor::selectedText() const
{
    return d->edit ? d->edit->selectedText() : QString();
}

bool NuvoLineEditor::hasSelectedText() const
{
    return d->edit && d->edit->hasSelectedText();
}

// QLineEdit also gives -1 when nothing is selected.
int NuvoLineEditor::selectionStart() const
{
    return d->edit ? d->edit->selectionStart() : -1;
}

int NuvoLineEditor::selectionEnd() const
{
    return d->edit ? d->edit->selectionEnd() : -1;
}

int NuvoLineEditor::selectionLength() const
{
    return d->edit ? d->edit->selectionLength() : -1;
}

// A negative length selects backwards from start and leaves the cursor at the front, which
// adjustSelection() makes use of on the text widget.
void NuvoLineEditor::setSelection(int start, int length)
{
    if (d->edit)
        d->edit->setSelection(start, length);
}

bool NuvoLineEditor::hasAcceptableInput() const
{
    return d->edit && d->edit->hasAcceptableInput();
}

bool NuvoLineEditor::isModified() const
{
    return d->edit && d->edit->isModified();
}

void NuvoLineEditor::setModified(bool modified)
{
    if (d->edit)
        d->edit->setModified(modified);
}

bool NuvoLineEditor::isUndoAvailable() const
{
    return d->edit && d->edit->isUndoAvailable();
}

bool NuvoLineEditor::isRedoAvailable() const
{
    return d->edit && d->edit->isRedoAvailable();
}

bool NuvoLineEditor::dragEnabled() const
{
    return d->edit && d->edit->dragEnabled();
}

void NuvoLineEditor::setDragEnabled(bool enabled)
{
    if (d->edit)
        d->edit->setDragEnabled(enabled);
}

QString NuvoLineEditor::inputMask() const
{
    return d->edit ? d->edit->inputMask() : QString();
}

void NuvoLineEditor::setInputMask(const QString& mask)
{
    if (d->edit)
        d->edit->setInputMask(mask);
}

// The fallback NoEcho makes passwordMode() false, since that looks for Password and
// PasswordEchoOnEdit.
QLineEdit::EchoMode NuvoLineEditor::echoMode() const
{
    return d->edit ? d->edit->echoMode() : QLineEdit::NoEcho;
}

// Doesn't update the button that reveals the password; setPasswordMode() does both.
void NuvoLineEditor::setEchoMode(QLineEdit::EchoMode mode)
{
    if (d->edit)
        d->edit->setEchoMode(mode);
}

QMargins NuvoLineEditor::textMargins() const
{
    return d->edit ? d->edit->textMargins() : QMargins();
}

// The four pointers are written without a check, so they must be valid. Without a text widget they
// receive 0.
void NuvoLineEditor::getTextMargins(int* left, int* top, int* right, int* bottom) const
{
    const QMargins margins = textMargins();
    *left = margins.left();
    *top = margins.top();
    *right = margins.right();
    *bottom = margins.bottom();
}

void NuvoLineEditor::setTextMargins(const QMargins& margins)
{
    if (d->edit)
        d->edit->setTextMargins(margins);
}

void NuvoLineEditor::setTextMargins(int left, int top, int right, int bottom)
{
    if (d->edit)
        d->edit->setTextMargins(left, top, right, bottom);
}

QVariant NuvoLineEditor::inputMethodQuery(Qt::InputMethodQuery query) const
{
    // The text widget's answer isn't returned directly but goes through withHints() together with
    // this editor and the query.
    return d->edit ? withHints(this, query, d->edit->inputMethodQuery(query)) : QVariant();
}

QVariant NuvoLineEditor::inputMethodQuery(Qt::InputMethodQuery query, QVariant argument) const
{
    // Takes the same path, with the argument passed on unchanged.
    return d->edit ? withHints(this, query, d->edit->inputMethodQuery(query, argument)) : QVariant();
}
