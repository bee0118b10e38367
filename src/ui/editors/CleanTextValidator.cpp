/*
 * Lets another validator judge just the editable part of a text, and puts that part back with the
 * judge's changes.
 */
#include "ui/editors/CleanTextValidator.h"

CleanTextValidator::CleanTextValidator(const QValidator* judge, EditableRange editableRange)
    : m_judge(judge)
    , m_editableRange(std::move(editableRange))
{
    connect(judge, &QValidator::changed, this, &QValidator::changed);
}

QValidator::State CleanTextValidator::validate(QString& text, int& cursor) const
{
    // Without a judge, the text is accepted unchanged.
    if (!m_judge)
        return Acceptable;
    const TextRange range = m_editableRange(text);
    QString clean = text.mid(range.start, range.length);
    // With a range from 2 to 7, a cursor at 9 becomes 5, and one at 1 becomes 0.
    int cleanCursor = qBound(0, cursor - range.start, clean.size());
    const int before = cleanCursor;
    const State state = m_judge->validate(clean, cleanCursor);
    text.replace(range.start, range.length, clean);
    // The cursor is written back just if the judge moved it. Otherwise one outside the range would
    // be pulled to its edge.
    if (cleanCursor != before)
        cursor = range.start + cleanCursor;
    return state;
}

void CleanTextValidator::fixup(QString& text) const
{
    if (!m_judge)
        return;
    const TextRange range = m_editableRange(text);
    QString clean = text.mid(range.start, range.length);
    m_judge->fixup(clean);
    // The judge may change the length, so the range of the old text is what gets replaced.
    text.replace(range.start, range.length, clean);
}
