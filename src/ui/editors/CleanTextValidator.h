#pragma once

#include "ui/editors/TextRange.h"

#include <QPointer>
#include <QValidator>

#include <functional>

// Applies another validator to the part of the text that the user edits.
class CleanTextValidator : public QValidator
{
public:
    using EditableRange = std::function<TextRange(const QString& text)>;

    CleanTextValidator(const QValidator* judge, EditableRange editableRange);

    const QValidator* judge() const { return m_judge; }
    State validate(QString& text, int& cursor) const override;
    void fixup(QString& text) const override;

private:
    const QPointer<const QValidator> m_judge;
    const EditableRange m_editableRange;
};
