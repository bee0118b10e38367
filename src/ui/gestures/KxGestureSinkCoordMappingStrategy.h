#pragma once

#include "platform/Export.h"

#include <QPoint>

class QWidget;

// Converts the positions of a sink's gestures. The positions of taps are in screen coordinates. Those of
// movements are relative to the touched widget.
class CORVANE_EXPORT KxGestureSinkCoordMappingStrategy
{
public:
    virtual ~KxGestureSinkCoordMappingStrategy();
    virtual QPoint mapTapPoint(QWidget* widget, const QPoint& point) = 0;
    virtual QPoint mapMovePoint(QWidget* widget, const QPoint& point) = 0;
};

// Converts positions to the widget's coordinates.
class CORVANE_EXPORT KxDefaultCoordMappingStrategy : public KxGestureSinkCoordMappingStrategy
{
public:
    QPoint mapTapPoint(QWidget* widget, const QPoint& point) override;
    QPoint mapMovePoint(QWidget* widget, const QPoint& point) override;
};
