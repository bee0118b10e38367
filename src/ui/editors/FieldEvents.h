#pragma once

#include <QContextMenuEvent>
#include <QLineEdit>
#include <QVariant>

// Events of a text widget that the field around it answers.

// Adds the field's own hints to the text widget's answer to an input method's query.
inline QVariant withHints(const QWidget* field, Qt::InputMethodQuery query, const QVariant& answer)
{
    return query == Qt::ImHints ? QVariant(answer.toInt() | int(field->inputMethodHints())) : answer;
}

// Converts the answer of `edit` to an input method's query into the coordinates of `field`, which contains
// `edit` and has the focus, and adds the field's own hints.
inline QVariant answerOfField(const QWidget* field, const QLineEdit* edit, Qt::InputMethodQuery query,
                              const QVariant& answer)
{
    const bool isPlace = query == Qt::ImCursorRectangle || query == Qt::ImAnchorRectangle;
    if (isPlace && edit)
        return answer.toRectF().translated(edit->mapTo(field, QPoint()));
    return withHints(field, query, answer);
}

// Passes a context menu event of the text widget to `handle`, a function of the field, in the field's
// coordinates.
template<typename Handle>
bool passContextMenu(const QWidget* field, const QWidget* edit, QEvent* event, Handle handle)
{
    auto* const menu = static_cast<QContextMenuEvent*>(event);
    QContextMenuEvent passed(menu->reason(), field->mapFromGlobal(edit->mapToGlobal(menu->pos())),
                             menu->globalPos(), menu->modifiers());
    const bool isDone = handle(&passed);
    event->setAccepted(passed.isAccepted());
    return isDone;
}
