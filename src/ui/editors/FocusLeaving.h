#pragma once

#include <QWidget>

#include <private/qwidget_p.h>

// Removes the keyboard's focus from the widget, for example after a value has been entered. Tab still
// continues from there.
inline void leaveFocus(QWidget* widget)
{
    widget->clearFocus();
    if (widget->window()->focusWidget())
        return; // another widget has taken the focus
    for (QWidget* above = widget; above; above = above->isWindow() ? nullptr : above->parentWidget())
        QWidgetPrivate::get(above)->focus_child = widget;
}
