#pragma once

#include <QWidget>

// Updates the layout of the widget's parent. Call when the widget's contents have changed.
inline void relayout(QWidget* widget)
{
    widget->adjustSize();
    widget->updateGeometry();
    widget->update();
}
