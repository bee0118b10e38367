#pragma once

#include "platform/Export.h"

#include <QPoint>

class QWidget;

// Where a sink says that a gesture is: taps come in screen coordinates, movements in those of the widget that
// was touched.
class CORVANE_EXPORT KxGestureSinkCoordMappingStrategy
{
public:
    virtual ~KxGestureSinkCoordMappingStrategy();
    virtual QPoint mapTapPoint(QWidget* widget, const QPoint& point) = 0;
    virtual QPoint mapMovePoint(QWidget* widget, const QPoint& point) = 0;
};

// In the widget's own coordinates.
class CORVANE_EXPORT KxDefaultCoordMappingStrategy : public KxGestureSinkCoordMappingStrategy
{
public:
    QPoint mapTapPoint(QWidget* widget, const QPoint& point) override;
    QPoint mapMovePoint(QWidget* widget, const QPoint& point) override;
};
