#pragma once

#include <QDialog>

// Returns the nearest dialog that contains the widget, or null. The dialog may be inside another window.
inline QDialog* enclosingDialog(const QWidget* widget)
{
    while (widget && !widget->isWindow()) {
        QWidget* const parent = widget->parentWidget();
        if (auto* const dialog = qobject_cast<QDialog*>(parent))
            return dialog;
        widget = parent;
    }
    return nullptr;
}
