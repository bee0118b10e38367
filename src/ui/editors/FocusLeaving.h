#pragma once

#include <QWidget>

#include <private/qwidget_p.h>

// Takes the keyboard from the widget, as when a value is entered. Tab goes on from there nevertheless.
inline void leaveFocus(QWidget* widget)
{
    widget->clearFocus();
    if (widget->window()->focusWidget())
        return; // somebody else has taken it
    for (QWidget* above = widget; above; above = above->isWindow() ? nullptr : above->parentWidget())
        QWidgetPrivate::get(above)->focus_child = widget;
}
