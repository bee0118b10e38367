#pragma once

#include "platform/Export.h"

#include <QPointF>
#include <QPointer>
#include <QWidget>

// Turns the positions of gestures into ones on the screen, for widgets whose content has coordinates of its
// own.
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

// For positions in a widget. The corner of the screen when the widget is gone.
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
