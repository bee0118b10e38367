#pragma once

#include <QLineEdit>
#include <QVariant>

// Returns what edit has answered to an input method for field, which has the focus and contains edit. Places
// are in the coordinates of field.
inline QVariant answerOfField(const QWidget* field, const QLineEdit* edit, Qt::InputMethodQuery query,
                              const QVariant& answer)
{
    const bool isPlace = query == Qt::ImCursorRectangle || query == Qt::ImAnchorRectangle;
    return isPlace && edit ? answer.toRectF().translated(edit->mapTo(field, QPoint())) : answer;
}
