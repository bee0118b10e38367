#pragma once

#include <QDialog>

// The nearest dialog that the widget lies in, also where that is a part of another window.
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
