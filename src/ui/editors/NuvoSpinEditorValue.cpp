/*
 * Keeps the value, its range and the displayed text in step. Typed text is validated, turned into
 * a QVariant and stored by _setValue(), or marked as pending until syncPendingValueChange()
 * handles it. In the other direction, syncEditorText() formats the value and replaces the text.
 * TextReport objects enclose such changes, so that nested ones lead to a single valueChanged()
 * signal. Comparing, parsing and formatting go through valueCompare(), validateInputText() and
 * textFromValue(), so this code doesn't depend on the number's type.
 */
#include "ui/editors/NuvoLineEditor.h"
#include "ui/editors/NuvoSpinEditorPrivate.h"

#include <utility>

NuvoSpinEditor::Private::TextReport::TextReport(Private* d)
    : d(d)
{
    // The outermost object alone records the text. Nested ones just raise the count, so the
    // comparison at the end covers the whole operation.
    if (d->openReports++ == 0)
        d->reportedText = d->shownText();
}

NuvoSpinEditor::Private::TextReport::~TextReport()
{
    if (--d->openReports > 0)
        return;
    const QString text = d->shownText();
    // The demand is cleared before the signal goes out, so a slot that changes the value again
    // starts with a clear flag.
    if (std::exchange(d->isReportDemanded, false) || text != d->reportedText)
        Q_EMIT d->spin->valueChanged(text);
}

// Value and range.

QVariant NuvoSpinEditor::_value() const
{
    return d->value;
}

QVariant NuvoSpinEditor::_minimum() const
{
    return d->minimum;
}

QVariant NuvoSpinEditor::_maximum() const
{
    return d->maximum;
}

QVariant NuvoSpinEditor::_singleStep() const
{
    return d->singleStep;
}

void NuvoSpinEditor::_setSingleStep(const QVariant& step)
{
    d->singleStep = step;
}

QVariant NuvoSpinEditor::Private::bounded(const QVariant& value) const
{
    // For a range of 0 to 99, 105 becomes 99, or 0 with wrapping. The excess is not carried over:
    // 105 doesn't become 5.
    if (spin->valueCompare(value, minimum) < 0)
        return spin->wrapping() ? maximum : minimum;
    if (spin->valueCompare(value, maximum) > 0)
        return spin->wrapping() ? minimum : maximum;
    return value;
}

void NuvoSpinEditor::_setValue(const QVariant& value, bool& changed, bool sync)
{
    // The new value must be stored before the text is synchronised, because syncEditorText()
    // formats d->value.
    const QVariant old = std::exchange(d->value, d->bounded(value));
    if (sync && d->syncPolicy & OnValueChanged && d->isInitialized)
        syncEditorText(false, true);
    // Compares with the limited value: setting 200 when the value is already at a maximum of 99
    // counts as no change, unless wrapping takes it to the minimum.
    changed = valueCompare(old, d->value) != 0;
    if (changed)
        update();
}

void NuvoSpinEditor::_setRange(const QVariant& minimum, const QVariant& maximum, bool& changed, bool sync)
{
    d->minimum = minimum;
    // A maximum below the minimum is raised to it, so 10 to 5 becomes 10 to 10.
    d->maximum = valueCompare(minimum, maximum) < 0 ? maximum : minimum;
    d->relayout();
    // Cached results were judged by the old range. The current value is then set again to bring it
    // inside the new one.
    clearValidateResultCache();
    _setValue(d->value, changed, sync);
}

QVariant NuvoSpinEditor::variantBound(const QVariant& /*minimum*/, const QVariant& /*value*/,
                                      const QVariant& /*maximum*/) const
{
    // Knows no value type and returns an invalid QVariant. stepped() and boundedValue() take their
    // results from this call.
    return QVariant();
}

QVariant NuvoSpinEditor::boundedValue() const
{
    return correctionMode() == CorrectToNearestValue ? variantBound(d->minimum, 0, d->maximum) : d->value;
}

// Does nothing here. It is called after the value has changed through typing, interpreting pending
// text or stepping.
void NuvoSpinEditor::numericValueChanged(const QVariant& /*value*/) {}

// Typed text.

QString NuvoSpinEditor::autoPackedString(const QString& text) const
{
    return d->editor ? d->editor->autoPrefix() + text + d->editor->autoSuffix() : text;
}

QString NuvoSpinEditor::autoUnpackedString(const QString& text) const
{
    if (!d->editor)
        return text;
    // Prefix and suffix are removed independently, so text in which the user has deleted one of
    // them is still handled.
    QString clean = text;
    if (clean.startsWith(d->editor->autoPrefix()))
        clean.remove(0, d->editor->autoPrefix().size());
    if (clean.endsWith(d->editor->autoSuffix()))
        clean.chop(d->editor->autoSuffix().size());
    return clean;
}

QValidator::State NuvoSpinEditor::Private::validate(QString& text, int& cursor) const
{
    if (!hasText())
        return QValidator::Invalid;
    // A cleared cache holds an empty text and the state Invalid, so empty text must not be looked
    // up in it.
    if (!text.isEmpty() && text == lastValidation.text)
        return lastValidation.state;
    if (!text.isEmpty() && text == spin->specialValueText()) {
        // The special text isn't a number. It stands for the minimum.
        lastValidation = {text, QValidator::Acceptable, minimum};
        return QValidator::Acceptable;
    }
    const QString clean = spin->autoUnpackedString(text);
    QString trimmed = clean.trimmed();
    // The text is about to get its missing prefix and lose its outer spaces, and the cursor must
    // follow. With the prefix "$", " 12" and cursor 3 become "$12" and 3 + 1 - 1 = 3, still at the
    // end.
    if (!text.startsWith(editor->autoPrefix()))
        cursor += editor->autoPrefix().size();
    cursor -= clean.size() - trimmed.size();
    QValidator::State state = QValidator::Invalid;
    const QVariant parsed = spin->validateInputText(trimmed, state);
    text = spin->autoPackedString(trimmed);
    cursor = qBound(0, cursor, text.size());
    // The rewritten text is the key, not the one passed in, so checking the result again finds it
    // here.
    lastValidation = {text, state, parsed};
    return state;
}

QValidator::State NuvoSpinEditor::validate(QString& text, int& cursor) const
{
    const QValidator::State state = d->validate(text, cursor);
    // The signal is sent for cached results too. variantFromText() calls the private method
    // directly and so stays silent.
    Q_EMIT validatedResult(state, text);
    return state;
}

void NuvoSpinEditor::clearValidateResultCache()
{
    // The cache is found by text alone. Anything else that affects validation, such as the range
    // or the special text, has to clear it when it changes.
    d->lastValidation = Private::Validation();
}

void NuvoSpinEditor::fixup(QString& text) const
{
    if (d->isInitialized && !isGroupSeparatorShown())
        text.remove(locale().groupSeparator());
}

QVariant NuvoSpinEditor::variantFromText(const QString& text) const
{
    // validate() may rewrite its argument, so it gets a copy. The value itself is taken from the
    // cache that validate() fills.
    QString copy = text;
    int cursor = d->editor ? qMax(0, d->editor->cursorPosition()) : 0;
    d->validate(copy, cursor);
    return d->lastValidation.value;
}

QVariant NuvoSpinEditor::validateByRange(const QVariant& value, QValidator::State& state, bool isNumber) const
{
    return validateByRange(d->minimum, d->maximum, value, state, isNumber);
}

QVariant NuvoSpinEditor::validateByRange(const QVariant& minimum, const QVariant& maximum,
                                         const QVariant& value, QValidator::State& state, bool isNumber) const
{
    const bool isTooSmall = valueCompare(value, minimum) < 0;
    const bool isTooLarge = valueCompare(value, maximum) > 0;
    if (isNumber && !isTooSmall && !isTooLarge) {
        state = QValidator::Acceptable;
        return value;
    }
    // More digits can only increase the distance from zero.
    const bool isPositive = valueCompareWithZero(value) >= 0;
    // In a range of 10 to 99, 5 is Intermediate because it can become 50, but 100 is Invalid. In
    // -99 to -10, -5 is Intermediate and -100 Invalid. If both bounds are equal, typing on isn't
    // given a chance.
    const bool canGetThere = isNumber && valueCompare(minimum, maximum) != 0 && !(isPositive && isTooLarge) &&
                             !(!isPositive && isTooSmall);
    state = canGetThere ? QValidator::Intermediate : QValidator::Invalid;
    // The substitute value is 10 for a range of 10 to 99, and -10 for -99 to -10.
    return valueCompareWithZero(maximum) > 0 ? minimum : maximum;
}

void NuvoSpinEditor::onEditorTextChanged(const QString& text)
{
    if (!d->editor)
        return;
    resetLineEditWidth();
    // Without keyboard tracking the text is just marked, and syncPendingValueChange() evaluates it
    // later.
    if (!keyboardTracking()) {
        d->isChangePending = true;
        return;
    }
    QString copy = text;
    int cursor = d->editor->cursorPosition();
    d->isChangePending = validate(copy, cursor) != QValidator::Acceptable;
    if (d->isChangePending)
        return;
    // While this is set, syncEditorText() returns at once, so _setValue() can't reformat the text
    // under the user's cursor.
    const kuiutil::FlagTrigger typing(&d->isTyping);
    bool changed = false;
    _setValue(variantFromText(copy), changed, true);
    if (!changed)
        return;
    // Emitted directly, as the skipped synchronisation created no TextReport that could do it.
    Q_EMIT valueChanged(d->shownText());
    numericValueChanged(d->value);
}

void NuvoSpinEditor::syncPendingValueChange(bool emitSignals)
{
    // The flag is cleared first, so a second call has nothing left to do.
    if (!std::exchange(d->isChangePending, false) || !d->hasText())
        return;
    // A permitted empty field stays empty, and the old value is kept.
    if (d->allowsEmpty && d->editor->cleanText().isEmpty())
        return;
    QString text = d->shownText();
    int cursor = d->editor->cursorPosition();
    fixup(text);
    const bool isNumber = validate(text, cursor) == QValidator::Acceptable;
    bool changed = false;
    {
        Private::TextReport report(d.get());
        _setValue(isNumber ? variantFromText(text) : boundedValue(), changed, true);
        clearValidateResultCache();
        // Typed text may already look like the formatted value. If 5 was replaced by typing 7, the
        // text is "7" before and after, and valueChanged() would be missed without this demand.
        if (changed && emitSignals)
            report.demand();
    }
    // The report's block has ended, so valueChanged() is sent before this notification.
    if (changed && emitSignals)
        numericValueChanged(d->value);
}

void NuvoSpinEditor::interpretText()
{
    // Set by force, so that the shown text is evaluated even if no change is pending.
    d->isChangePending = true;
    syncPendingValueChange(true);
    QAbstractSpinBox::interpretText();
}

// Displayed text.

QString NuvoSpinEditor::Private::shownText() const
{
    return editor ? editor->displayText() : QString();
}

QString NuvoSpinEditor::cleanText() const
{
    const QString text = d->shownText();
    // The special text is displayed without prefix and suffix, so nothing is stripped from it.
    return (text == specialValueText() ? text : autoUnpackedString(text)).trimmed();
}

void NuvoSpinEditor::syncEditorText(bool selectAll, bool force)
{
    if (!d->hasText() || d->isTyping)
        return;
    NuvoLineEditor& editor = *d->editor;
    if (d->allowsEmpty && !force && editor.cleanText().isEmpty())
        return;
    // Locals are destroyed in reverse order: the blocker goes first, and then the report compares
    // the texts and may emit valueChanged().
    const Private::TextReport report(d.get());
    const kuiutil::SignalBlocker silence(editor.innerEdit());
    const bool isSpecial = !specialValueText().isEmpty() && valueCompare(d->value, d->minimum) == 0;
    editor.setAllowAutoComplete(!isSpecial);
    const QString text = isSpecial ? specialValueText() : textFromValue(d->value);
    // Equal text isn't written again, which leaves the cursor, the selection and the Undo history
    // as they are.
    if (editor.text() != (isSpecial ? text : autoPackedString(text))) {
        // Must be read before the text is replaced. The cursor is limited afterwards: position 4
        // becomes 2 if the new text is "99".
        const int cursor = editor.cursorPosition();
        const int selectionStart = editor.selectionStart();
        const int selectionLength = editor.selectionLength();
        resetLineEditorText(text);
        if (selectionStart >= 0 && selectionLength > 0)
            editor.setSelection(selectionStart, selectionLength);
        else
            editor.setCursorPosition(qMin(cursor, editor.text().size()));
    }
    if (selectAll)
        editor.selectCleanText();
}

void NuvoSpinEditor::resetLineEditorText(const QString& text)
{
    if (!d->editor)
        return;
    if (d->recordsHistory) {
        // Insert the text as if it were typed, so that Undo restores the old one.
        if (d->editor->isAllowAutoComplete())
            d->editor->selectCleanText();
        else if (d->editor->innerEdit())
            d->editor->innerEdit()->selectAll();
        d->editor->insert(text);
        d->editor->updateAutoDisplayText();
    } else {
        d->editor->setText(text);
    }
    resetLineEditWidth();
}

// Adapts the text widget's width to its text. Qt's own minimum is wider than two digits, which would leave
// too little room for the unit.
void NuvoSpinEditor::resetLineEditWidth()
{
    constexpr int margins = 4; // on both sides of the text together
    constexpr int roomForCursor = 6;
    QLineEdit* const edit = lineEdit();
    if (!edit || !d->contents)
        return;
    const int text = fontMetrics().horizontalAdvance(edit->displayText());
    // Text 20 wide asks for 24, but at most half the contents, rounded up: contents 50 wide allow
    // 24, contents 30 wide just 15.
    edit->setMinimumWidth(qMin(text + margins, (d->contents->width() + 1) / 2));
    if (d->position == Pos_LeftRight)
        edit->setMaximumWidth(text + roomForCursor);
}

void NuvoSpinEditor::setSpecialValueText(const QString& text)
{
    QAbstractSpinBox::setSpecialValueText(text);
    // The same text may now be judged differently, as the special text is accepted as the minimum.
    clearValidateResultCache();
    d->relayout();
    if (d->syncPolicy & OnValueChanged)
        syncEditorText(false, false);
}

void NuvoSpinEditor::setGroupSeparatorShown(bool shown)
{
    QAbstractSpinBox::setGroupSeparatorShown(shown);
    clearValidateResultCache();
    if (d->syncPolicy & OnValueChanged)
        syncEditorText(false, false);
}

void NuvoSpinEditor::selectAll()
{
    if (d->editor)
        d->editor->selectAll();
}

void NuvoSpinEditor::clear()
{
    if (d->editor)
        d->editor->clear();
}

// Steps.

QAbstractSpinBox::StepEnabled NuvoSpinEditor::stepEnabled() const
{
    if (isReadOnly())
        return StepNone;
    // With wrapping, a step at one end leads to the other, so neither direction is blocked.
    if (!d->isInitialized || wrapping())
        return StepUpEnabled | StepDownEnabled;
    StepEnabled enabled = StepNone;
    enabled.setFlag(StepUpEnabled, valueCompare(d->value, d->maximum) < 0);
    enabled.setFlag(StepDownEnabled, valueCompare(d->value, d->minimum) > 0);
    return enabled;
}

// Even with wrapping, a step stops at the end of the range first.
QVariant NuvoSpinEditor::Private::stepped(int steps) const
{
    const QVariant& end = steps > 0 ? maximum : minimum;
    // With a range of 0 to 9 and steps of 4, 8 goes to 9 first, and the next step up goes to 0.
    if (spin->wrapping() && spin->valueCompare(value, end) == 0)
        return steps > 0 ? minimum : maximum;
    return spin->variantBound(minimum, spin->variantStepped(value, steps), maximum);
}

void NuvoSpinEditor::stepBy(int steps)
{
    if (!d->isInitialized || steps == 0)
        return;
    const QVariant before = d->value;
    {
        const Private::TextReport report(d.get());
        // Applies typed text first, so that a step up after typing 7 starts from 7. Its
        // notification is suppressed, and the outer report merges both text changes into one
        // signal.
        syncPendingValueChange(false);
        d->value = d->stepped(steps);
        if (d->syncPolicy & OnValueChanged)
            syncEditorText(true, true);
    }
    update();
    // Compares with the value before the typed text was applied, so typing and stepping together
    // give one notification, or none if they cancel out.
    if (valueCompare(before, d->value) != 0)
        numericValueChanged(d->value);
}
