#pragma once

#include <QAbstractItemView>

// Returns whether the widget is in a list, tree or table, usually as the editor of a cell.
inline bool isInCell(const QWidget* widget)
{
    const QWidget* const viewport = widget ? widget->parentWidget() : nullptr;
    const auto* const view =
        viewport ? qobject_cast<const QAbstractItemView*>(viewport->parentWidget()) : nullptr;
    return view && view->viewport() == viewport;
}
