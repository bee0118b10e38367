#pragma once

#include <QLineEdit>
#include <QVariant>

// Converts the answer of edit to an input method's query into the coordinates of field, which contains edit
// and has the focus.
inline QVariant answerOfField(const QWidget* field, const QLineEdit* edit, Qt::InputMethodQuery query,
                              const QVariant& answer)
{
    const bool isPlace = query == Qt::ImCursorRectangle || query == Qt::ImAnchorRectangle;
    return isPlace && edit ? answer.toRectF().translated(edit->mapTo(field, QPoint())) : answer;
}
