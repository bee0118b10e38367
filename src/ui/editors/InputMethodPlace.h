#pragma once

#include <QLineEdit>
#include <QVariant>

// Returns edit's reply to an input method's query, converted to the coordinates of field, which contains edit
// and has the focus.
inline QVariant answerOfField(const QWidget* field, const QLineEdit* edit, Qt::InputMethodQuery query,
                              const QVariant& answer)
{
    const bool isPlace = query == Qt::ImCursorRectangle || query == Qt::ImAnchorRectangle;
    return isPlace && edit ? answer.toRectF().translated(edit->mapTo(field, QPoint())) : answer;
}
