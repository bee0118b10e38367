/*
 * Keeps an automatic prefix and suffix in the text widget's text, but out of the clean text
 * between them. After an edit or a changed setting, updateDisplayText() composes the text anew,
 * adapts the length limit, replaces the text and moves the cursor out of the prefix and suffix.
 * The handlers at the end first correct text, cursor or selection and then emit the editor's own
 * signal, so receivers see the corrected state. Length limit, validator and automatic clearing
 * refer to the clean text, which is why roomForAffixes and lastCleanText must follow each change.
 */
#include "ui/editors/CleanTextValidator.h"
#include "ui/editors/NuvoLineEditorPrivate.h"

#include <QKeyEvent>

#include <limits>
#include <utility>

namespace {

// Stands for no limit. Adding to it would overflow, so comparisons subtract from it instead.
constexpr int Unlimited = std::numeric_limits<int>::max();

// Returns the part between prefix and suffix, as far as the text contains them. They can't overlap.
TextRange rangeBetween(const QString& text, const QString& prefix, const QString& suffix)
{
    // The suffix is looked for only behind the prefix. With the prefix "ab" and the suffix "bc",
    // the text "abc" leaves "c", which doesn't end with "bc", so the range has start 2 and length
    // 1.
    const int start = text.startsWith(prefix) ? prefix.size() : 0;
    const QStringRef rest = text.midRef(start);
    return {start, rest.size() - (rest.endsWith(suffix) ? suffix.size() : 0)};
}

// Counts the equal characters at the beginning: "abc" and "abd" give 2.
int commonStart(const QStringRef& first, const QStringRef& second)
{
    const int shorter = qMin(first.size(), second.size());
    int length = 0;
    while (length < shorter && first.at(length) == second.at(length))
        ++length;
    return length;
}

// Returns the text that was inserted by the edit after which the cursor is at the position.
QString typedText(const QString& before, const QString& text, int cursor)
{
    // The text behind the cursor is the same before and after typing, so it is cut off from both.
    // If "1299" became "12599" with the cursor at 3, then "12" and "125" are compared, and "5" was
    // typed.
    const int tail = text.size() - cursor;
    const int start = commonStart(before.leftRef(qMax(0, before.size() - tail)), text.leftRef(cursor));
    return text.mid(start, cursor - start);
}

} // namespace

// Prefix and suffix.

TextRange NuvoLineEditor::editableRange(const QString& text) const
{
    // Looks for prefix and suffix even while they are hidden, unlike cursorRange(). With a hidden
    // prefix "$", an entered "$5" still has the clean text "5".
    return rangeBetween(text, d->prefix.text, d->suffix.text);
}

QString NuvoLineEditor::cleanText() const
{
    const QString text = _text();
    // With the prefix "$" and the suffix " kg", the text "$12 kg" gives start 1 and length 2,
    // hence "12".
    const TextRange range = editableRange(text);
    return text.mid(range.start, range.length);
}

void NuvoLineEditor::selectCleanText()
{
    const TextRange range = editableRange(_text());
    setSelection(range.start, range.length);
}

bool NuvoLineEditor::Private::hasAffixes() const
{
    return !prefix.text.isEmpty() || !suffix.text.isEmpty();
}

// Where the cursor may stand: hidden affixes take up no positions. Callers must have checked the
// text widget.
TextRange NuvoLineEditor::Private::cursorRange() const
{
    return rangeBetween(edit->text(), prefix.shownText(), suffix.shownText());
}

// Returns the text with the visible prefix and suffix instead of the old ones.
QString NuvoLineEditor::Private::composed(const QString& text, const QString& oldPrefix,
                                          const QString& oldSuffix) const
{
    TextRange range = rangeBetween(text, oldPrefix, oldSuffix);
    // An affix that hasn't changed was just cut off and isn't looked for again, since that would
    // eat content: with the prefix "0", the text "005" must keep "05".
    QString content = text.mid(range.start, range.length);
    // The content may already contain them.
    range = rangeBetween(content, oldPrefix == prefix.text ? QString() : prefix.shownText(),
                         oldSuffix == suffix.text ? QString() : suffix.shownText());
    // The suffix must fit, too.
    content = content.mid(range.start, qMin(range.length, editor->_maxLength()));
    // The limit applied to the content alone. With a limit of 3, "1234" becomes "123" and the
    // suffix stays whole.
    return prefix.shownText() + content + suffix.shownText();
}

void NuvoLineEditor::Private::updateDisplayText()
{
    // The affix texts are unchanged here, though their visibility may differ, so the replacement
    // can join the last undo step.
    updateDisplayText(prefix.text, suffix.text);
}

void NuvoLineEditor::Private::updateDisplayText(const QString& oldPrefix, const QString& oldSuffix)
{
    if (!edit || !keepsAffixes)
        return;
    const QString before = edit->text();
    const QString text = composed(before, oldPrefix, oldSuffix);
    const int room = prefix.shownText().size() + suffix.shownText().size();
    // The room is compared as well, because the length limit must follow even if the text already
    // reads right.
    if (text != before || room != roomForAffixes) {
        // Kept relative to the content, so that the cursor stays at the same character. If "$"
        // becomes "EUR " in "$12", position 3 turns into 2 and then into 6.
        const int cursor = edit->cursorPosition() - rangeBetween(before, oldPrefix, oldSuffix).start;
        const kuiutil::SignalBlocker silence(edit);
        // The limit grows before a longer text goes in, which would otherwise be cut off. For the
        // same reason it shrinks only after the shorter text is in place.
        if (room > roomForAffixes)
            setRoomForAffixes(room);
        // Undo must not restore the old ones.
        const bool isUndoable = oldPrefix == prefix.text && oldSuffix == suffix.text;
        replaceText(text, cursor + prefix.shownText().size(), isUndoable);
        if (room < roomForAffixes)
            setRoomForAffixes(room);
    }
    const kuiutil::SignalBlocker silence(edit);
    // Needed even for an unchanged text, since the cursor may stand within the prefix or suffix.
    adjustCursor(edit->cursorPosition());
    lastCleanText = editor->cleanText();
}

// Enlarges the text widget's own limit, which includes prefix and suffix.
void NuvoLineEditor::Private::setRoomForAffixes(int room)
{
    // The new room is stored even if the function returns below, because _maxLength() calculates
    // with it. If the room goes from 1 to 4, a limit of 10 becomes 13.
    const int change = room - std::exchange(roomForAffixes, room);
    if (edit->maxLength() >= Unlimited - room)
        return;
    // Setting the limit can move the cursor and reset the modified flag, so both are put back.
    const int cursor = edit->cursorPosition();
    const bool isModified = edit->isModified();
    edit->setMaxLength(edit->maxLength() + change);
    edit->setCursorPosition(cursor);
    edit->setModified(isModified);
}

void NuvoLineEditor::Private::replaceText(const QString& text, int cursor, bool isUndoable)
{
    const bool isModified = edit->isModified();
    // setText() deletes the undo history, so it is the second choice: for changes that must not be
    // undone, and when the last edit can't be replaced.
    if (!isUndoable || !replaceLastEdit(text))
        edit->setText(text);
    // The text widget may have shortened the text, so the cursor is bounded by what it really
    // holds.
    edit->setCursorPosition(qBound(0, cursor, edit->text().size()));
    edit->setModified(isModified);
}

// Replaces the last edit by undoing it and inserting the text, so that the history never contains a text that
// breaks a rule.
bool NuvoLineEditor::Private::replaceLastEdit(const QString& text)
{
    if (!edit->isUndoAvailable() || edit->echoMode() != QLineEdit::Normal)
        return false;
    if (edit->text() == text)
        return true;
    int start = 0;
    int end = 0;
    {
        const kuiutil::SignalBlocker silence(edit);
        edit->undo();
        const QString before = edit->text();
        // Finds the part that differs from the text before the edit, so that a single insertion is
        // enough. From "a12b" to "a5b", start and end are 1: "12" is selected and "5" replaces it.
        start = commonStart(before.midRef(0), text.midRef(0));
        // Subtracting start keeps the two equal parts from overlapping. From "aa" to "aaa", start
        // is 2, end stays 0 and one "a" is inserted.
        while (end < qMin(before.size(), text.size()) - start &&
               before.at(before.size() - 1 - end) == text.at(text.size() - 1 - end))
            ++end;
        edit->setSelection(start, before.size() - start - end);
    }
    // If undoing alone led to the wanted text, nothing is inserted that would report the change,
    // so the signal is sent by hand.
    if (edit->text() == text)
        Q_EMIT edit->textChanged(text);
    else
        edit->insert(text.mid(start, text.size() - start - end));
    return edit->text() == text; // a validator may have rejected the text
}

void NuvoLineEditor::_setText(const QString& text)
{
    if (!d->edit)
        return;
    // The given text may come with or without prefix and suffix: with the prefix "$", both "12"
    // and "$12" end up as "$12".
    d->edit->setText(d->keepsAffixes ? d->composed(text, d->prefix.text, d->suffix.text) : text);
    d->updateDisplayText();
}

void NuvoLineEditor::_removeText(const QVector<TextRange>& ranges)
{
    QString text = _text();
    int cursor = _cursorPosition();
    // Goes from the last range to the first, so that the earlier positions stay valid. The ranges
    // must be in ascending order and must not overlap.
    for (int i = ranges.size() - 1; i >= 0; --i) {
        const TextRange& range = ranges.at(i);
        text.remove(range.start, range.length);
        // Moves the cursor by as many removed characters as stood before it. For the range from 2
        // with length 2, position 5 becomes 3, position 3 becomes 2 and position 1 stays.
        cursor -= qBound(0, cursor - range.start, range.length);
    }
    if (d->edit)
        d->replaceText(text, cursor);
}

int NuvoLineEditor::_maxLength() const
{
    if (!d->edit)
        return Unlimited;
    // The counterpart of setRoomForAffixes(): a limit of 13 with room for 3 is reported as 10, and
    // an unlimited one, which was never enlarged, as it is.
    return d->edit->maxLength() >= Unlimited - d->roomForAffixes ? d->edit->maxLength()
                                                                 : d->edit->maxLength() - d->roomForAffixes;
}

void NuvoLineEditor::_setMaxLength(int length)
{
    if (!d->edit || length < 1)
        return;
    // Shorten the text here: the text widget would cut off the suffix.
    const TextRange range = editableRange(_text());
    // Removes the end of the content only. With start 1, length 5 and a new limit of 3, it removes
    // 2 characters from position 4.
    if (range.length > length)
        _removeText({{range.start + length, range.length - length}});
    const int cursor = d->edit->cursorPosition();
    d->edit->setMaxLength(length < Unlimited - d->roomForAffixes ? length + d->roomForAffixes : Unlimited);
    d->edit->setCursorPosition(cursor);
}

const QValidator* NuvoLineEditor::validator() const
{
    // The caller gets back the validator it has set, not the wrapper around it. Another one set
    // directly on the text widget is returned as it is.
    if (d->validator && d->edit && d->edit->validator() == d->validator.get())
        return d->validator->judge();
    return d->edit ? d->edit->validator() : nullptr;
}

void NuvoLineEditor::setValidator(const QValidator* validator)
{
    if (!d->edit)
        return;
    std::unique_ptr<CleanTextValidator> clean;
    // The wrapper receives editableRange() as a function, so that it can ask for the current range
    // at each check.
    if (validator)
        clean = std::make_unique<CleanTextValidator>(
            validator, [this](const QString& text) { return editableRange(text); });
    // The text widget gets the new wrapper before the old one is deleted by the assignment, so it
    // never holds a dangling pointer. A null validator removes the check.
    d->edit->setValidator(clean.get());
    d->validator = std::move(clean);
}

// Settings.

void NuvoLineEditor::Private::setAffixText(Affix& affix, const QString& text)
{
    if (text == affix.text)
        return;
    // Copied before the assignment, because affix refers to one of these two members. The old
    // texts are needed to find them in the current text.
    const QString oldPrefix = prefix.text;
    const QString oldSuffix = suffix.text;
    affix.text = text;
    updateDisplayText(oldPrefix, oldSuffix);
}

void NuvoLineEditor::Private::setAffixVisible(Affix& affix, bool visible)
{
    if (affix.isShown == visible && affix.isWanted == visible)
        return;
    // isWanted is the lasting wish, isShown the state of the moment; showAffixes() changes just
    // the latter.
    affix.isShown = affix.isWanted = visible;
    updateDisplayText();
}

QString NuvoLineEditor::autoPrefix() const
{
    return d->prefix.text;
}

void NuvoLineEditor::setAutoPrefix(const QString& prefix)
{
    d->setAffixText(d->prefix, prefix);
}

QString NuvoLineEditor::autoSuffix() const
{
    return d->suffix.text;
}

void NuvoLineEditor::setAutoSuffix(const QString& suffix)
{
    d->setAffixText(d->suffix, suffix);
}

// Tells the state of the moment, which is false while the focus hides a wanted prefix.
bool NuvoLineEditor::isAutoPrefixVisible() const
{
    return d->prefix.isShown;
}

void NuvoLineEditor::setAutoPrefixVisible(bool visible)
{
    d->setAffixVisible(d->prefix, visible);
}

bool NuvoLineEditor::isAutoSuffixVisible() const
{
    return d->suffix.isShown;
}

void NuvoLineEditor::setAutoSuffixVisible(bool visible)
{
    d->setAffixVisible(d->suffix, visible);
}

bool NuvoLineEditor::isAllowPrefixHideWhenFocus() const
{
    return d->prefix.hidesWhenFocused;
}

void NuvoLineEditor::setAllowPrefixHideWhenFocus(bool allow)
{
    d->prefix.hidesWhenFocused = allow;
}

bool NuvoLineEditor::isAllowSuffixHideWhenFocus() const
{
    return d->suffix.hidesWhenFocused;
}

void NuvoLineEditor::setAllowSuffixHideWhenFocus(bool allow)
{
    d->suffix.hidesWhenFocused = allow;
}

bool NuvoLineEditor::isAllowAutoComplete() const
{
    return d->keepsAffixes;
}

// Sets just the flag; the text stays as it is until the next update.
void NuvoLineEditor::setAllowAutoComplete(bool allow)
{
    d->keepsAffixes = allow;
}

void NuvoLineEditor::updateAutoDisplayText(bool /*update*/)
{
    d->updateDisplayText();
}

int NuvoLineEditor::autoClearTimeout() const
{
    return d->clearTimeout;
}

void NuvoLineEditor::setAutoClearTimeout(int seconds)
{
    // Smaller values are ignored and keep the previous timeout.
    if (seconds >= 1)
        d->clearTimeout = seconds;
}

// Editing.

void NuvoLineEditor::Private::showAffixes(bool isFocused)
{
    bool isChanged = false;
    for (Affix* const affix : {&suffix, &prefix}) {
        const bool isShown = affix->isWanted && !isFocused;
        // Affixes that don't react to the focus keep their state.
        if (affix->hidesWhenFocused && affix->isShown != isShown) {
            affix->isShown = isShown;
            isChanged = true;
        }
    }
    // One update covers both affixes, so the text is composed just once.
    if (isChanged)
        updateDisplayText();
}

void NuvoLineEditor::Private::adjustCursor(int position)
{
    // A selection is left alone, because setting the cursor would drop it; adjustSelection() takes
    // care of it.
    if (!edit || !keepsAffixes || !hasAffixes() || position < 0 || edit->hasSelectedText())
        return;
    const TextRange range = cursorRange();
    // In "$12 kg" with the prefix "$" and the suffix " kg", positions 1 to 3 are allowed: 0
    // becomes 1 and 6 becomes 3.
    const int allowed = qBound(range.start, position, range.end());
    if (allowed == position)
        return;
    const kuiutil::SignalBlocker silence(edit);
    edit->setCursorPosition(allowed);
}

void NuvoLineEditor::Private::adjustSelection()
{
    // Remembered for clearAfterPause(), which doesn't clear if a selection was recorded.
    selectionLength = edit ? edit->selectionLength() : 0;
    if (!edit || !keepsAffixes || !hasAffixes() || selectionLength == 0)
        return;
    const TextRange range = cursorRange();
    const int start = qBound(range.start, edit->selectionStart(), range.end());
    const int end = qBound(range.start, edit->selectionEnd(), range.end());
    if (start == edit->selectionStart() && end == edit->selectionEnd())
        return;
    selectionLength = end - start;
    // The cursor must stay at the same end of the selection, or extending it by keyboard would go
    // wrong. A negative length puts the cursor in front.
    const bool isCursorInFront = edit->cursorPosition() == edit->selectionStart();
    const kuiutil::SignalBlocker silence(edit);
    if (isCursorInFront)
        edit->setSelection(end, start - end);
    else
        edit->setSelection(start, end - start);
}

// Returns the range that the key would delete, which is empty for other keys.
TextRange NuvoLineEditor::Private::rangeToDelete(const QKeyEvent* event)
{
    // Lets the text widget select what the key would delete, reads that range and then restores
    // the cursor. There must be no selection before, since it would be lost.
    const int cursor = edit->cursorPosition();
    const kuiutil::SignalBlocker silence(edit);
    // The word and line shortcuts are tested before plain Backspace, because a combination such as
    // Ctrl+Backspace has the same key.
    if (event->matches(QKeySequence::DeleteStartOfWord))
        edit->cursorWordBackward(true);
    else if (event->matches(QKeySequence::DeleteEndOfWord))
        edit->cursorWordForward(true);
    else if (event->matches(QKeySequence::DeleteEndOfLine))
        edit->end(true);
    else if (event->matches(QKeySequence::DeleteCompleteLine))
        edit->selectAll();
    else if (event->matches(QKeySequence::Delete))
        edit->cursorForward(true);
    else if (event->key() == Qt::Key_Backspace)
        edit->cursorBackward(true);
    const TextRange range = {edit->selectionStart(), edit->selectionLength()};
    edit->deselect();
    edit->setCursorPosition(cursor);
    return range;
}

bool NuvoLineEditor::Private::deleteWithinRange(const QKeyEvent* event)
{
    if (!edit || !keepsAffixes || !hasAffixes() || edit->isReadOnly() || edit->hasSelectedText())
        return false;
    const TextRange allowed = cursorRange();
    const TextRange wanted = rangeToDelete(event);
    // A deletion that lies within the allowed range is left to the normal handling.
    if (wanted.length == 0 || (wanted.start >= allowed.start && wanted.end() <= allowed.end()))
        return false;
    const int start = qMax(wanted.start, allowed.start);
    const int end = qMin(wanted.end(), allowed.end());
    // The two ranges may have nothing in common, as with Backspace directly behind the prefix.
    // Then nothing is deleted, but the key still counts as handled.
    if (start < end) {
        edit->setSelection(start, end - start);
        edit->del();
    }
    return true;
}

void NuvoLineEditor::Private::clearAfterPause()
{
    if (clearTimeout < 1)
        return;
    constexpr qint64 second = 1000;
    // The first edit has no valid time before it, so it never clears.
    if (edit && lastEdit.isValid() && lastEdit.elapsed() > clearTimeout * second && selectionLength == 0) {
        const int cursor = edit->cursorPosition() - editor->editableRange(edit->text()).start;
        // lastCleanText still holds the content before this edit. If "12" became "125" after the
        // pause, just "5" remains.
        const QString typed = typedText(lastCleanText, editor->cleanText(), cursor);
        const kuiutil::SignalBlocker silence(edit);
        replaceText(typed, typed.size());
    }
    // Restarted after each edit, so the timeout measures the pause between two edits and not the
    // total time.
    lastEdit.start();
}

void NuvoLineEditor::onTextEdited(const QString& /*text*/)
{
    // After Redo, the text widget may have a selection that begins before the text. Typing would replace it.
    if (d->edit && d->edit->hasSelectedText() && d->edit->selectionStart() < 0) {
        const kuiutil::SignalBlocker silence(d->edit);
        d->edit->deselect();
    }
    // Clearing comes first, because it leaves the typed text without affixes; the update then adds
    // them, and the signal carries the final text.
    d->clearAfterPause();
    d->updateDisplayText();
    Q_EMIT textEdited(_text());
}

void NuvoLineEditor::onContentTextChanged(const QString& /*text*/)
{
    // Prefix and suffix were added after the reported change.
    NuvoAbstractEditor::onContentTextChanged(_text());
    if (d->edit && d->hasAffixes() && !d->edit->text().isEmpty())
        d->adjustCursor(d->edit->cursorPosition());
    // Later edits are compared with this text, so it must also follow changes made by program
    // code.
    d->lastCleanText = cleanText();
    d->updateClearButtonVisible();
    d->selectionLength = 0;
    Q_EMIT textChanged(_text());
}

void NuvoLineEditor::onCursorPosChanged(int oldPosition, int newPosition)
{
    d->adjustCursor(newPosition);
    // Reports the corrected position and not newPosition: in "$12" with the prefix "$", a move to
    // 0 is reported as 1.
    Q_EMIT cursorPositionChanged(oldPosition, cursorPosition());
}

void NuvoLineEditor::onSelectionChanged()
{
    // Runs before the signal, so that receivers read a selection without prefix and suffix.
    d->adjustSelection();
    Q_EMIT selectionChanged();
}
