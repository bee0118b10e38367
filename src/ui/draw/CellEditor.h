#pragma once

#include <QAbstractItemView>
#include <QAbstractSpinBox>

// Returns whether the widget is in a list, tree or table, usually as the editor of a cell.
inline bool isInCell(const QWidget* widget)
{
    const QWidget* const viewport = widget ? widget->parentWidget() : nullptr;
    const auto* const view =
        viewport ? qobject_cast<const QAbstractItemView*>(viewport->parentWidget()) : nullptr;
    return view && view->viewport() == viewport;
}

// Returns whether the widget is a number or date field without a frame, as Qt creates them for cells.
inline bool isFramelessFieldInCell(const QWidget* widget)
{
    const auto* const field = qobject_cast<const QAbstractSpinBox*>(widget);
    return field && !field->hasFrame() && isInCell(field);
}
