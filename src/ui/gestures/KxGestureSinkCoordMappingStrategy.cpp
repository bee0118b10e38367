/*
 * Maps taps from the screen to the widget and leaves movements as they are: with the widget's
 * corner at (100, 50), a tap at (130, 70) becomes (30, 20).
 */
#include "ui/gestures/KxGestureSinkCoordMappingStrategy.h"

#include <QWidget>

KxGestureSinkCoordMappingStrategy::~KxGestureSinkCoordMappingStrategy() = default;

QPoint KxDefaultCoordMappingStrategy::mapTapPoint(QWidget* widget, const QPoint& point)
{
    return widget->mapFromGlobal(point);
}

QPoint KxDefaultCoordMappingStrategy::mapMovePoint(QWidget*, const QPoint& point)
{
    return point;
}
