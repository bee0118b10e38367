#pragma once

#include "platform/Export.h"

#include <QElapsedTimer>
#include <QObject>
#include <QPointF>
#include <QPointer>
#include <QTimer>

class KxGestureSinkPrivate;

// Carries a pan on after the finger has left, slower and slower, as long as the sink's filter wants it. The
// widget owns it.
class CORVANE_EXPORT KxGesturePanScroller : public QObject
{
    Q_OBJECT

public:
    // Without a sink the movement goes to the signal only.
    explicit KxGesturePanScroller(QWidget* widget, KxGestureSinkPrivate* sink = nullptr);
    ~KxGesturePanScroller() override;

    // Velocities are in pixels a millisecond. A slow one starts nothing.
    void start(const QPointF& position, double velocityX, double velocityY);
    void stop();
    bool isRunning() const;

Q_SIGNALS:
    // Where there is no filter.
    void frameChanged(const QPointF& delta);

private Q_SLOTS:
    void timeOut();

private:
    const QPointer<KxGestureSinkPrivate> m_sink;
    QTimer m_timer;
    QElapsedTimer m_clock;
    QPointF m_startPosition;
    QPointF m_currentPosition;
    QPointF m_distance;
    double m_duration = 0;
    QPointF m_lastOffset;
    int m_smallSteps = 0;
};
