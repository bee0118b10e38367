#pragma once

#include <QWidget>

// After a change of what the widget contains.
inline void relayout(QWidget* widget)
{
    widget->adjustSize();
    widget->updateGeometry();
    widget->update();
}
