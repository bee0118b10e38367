#pragma once

#include "platform/Export.h"

#include <QPointF>
#include <QPointer>
#include <QWidget>

// Converts the positions of gestures to screen coordinates, for widgets whose content has its own
// coordinates.
class CORVANE_EXPORT IKxGestureCoordinateTransformer
{
public:
    virtual QPointF toGlobalCoordinate(double x, double y) const = 0;
    virtual QPoint toGlobalCoordinate(int x, int y) const = 0;
    QPoint toGlobalCoordinate(const QPoint& point) const { return toGlobalCoordinate(point.x(), point.y()); }
    QPointF toGlobalCoordinate(const QPointF& point) const
    {
        return toGlobalCoordinate(point.x(), point.y());
    }

protected:
    ~IKxGestureCoordinateTransformer() = default;
};

// Converts positions in a widget. If it has been deleted, returns the screen's top left corner.
class CORVANE_EXPORT KxGestureWidgetCoordinateTransformer final : public IKxGestureCoordinateTransformer
{
public:
    explicit KxGestureWidgetCoordinateTransformer(QWidget* widget);

    QWidget* widget() const { return m_widget; }
    void setWidget(QWidget* widget);

    using IKxGestureCoordinateTransformer::toGlobalCoordinate;
    QPointF toGlobalCoordinate(double x, double y) const override;
    QPoint toGlobalCoordinate(int x, int y) const override;

private:
    QPointer<QWidget> m_widget;
};
