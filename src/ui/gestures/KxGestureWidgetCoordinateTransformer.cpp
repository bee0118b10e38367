/*
 * Maps widget positions to the screen through a pointer that Qt clears when the widget is deleted.
 */
#include "ui/gestures/KxGestureWidgetCoordinateTransformer.h"

KxGestureWidgetCoordinateTransformer::KxGestureWidgetCoordinateTransformer(QWidget* widget)
    : m_widget(widget)
{}

void KxGestureWidgetCoordinateTransformer::setWidget(QWidget* widget)
{
    m_widget = widget;
}

QPointF KxGestureWidgetCoordinateTransformer::toGlobalCoordinate(double x, double y) const
{
    // Fractions are dropped towards zero, so 10.7 becomes 10.
    return toGlobalCoordinate(int(x), int(y));
}

QPoint KxGestureWidgetCoordinateTransformer::toGlobalCoordinate(int x, int y) const
{
    return m_widget ? m_widget->mapToGlobal(QPoint(x, y)) : QPoint();
}
