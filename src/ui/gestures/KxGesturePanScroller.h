#pragma once

#include "platform/Export.h"

#include <QElapsedTimer>
#include <QObject>
#include <QPointF>
#include <QPointer>
#include <QTimer>

class KxGestureSinkPrivate;

// Continues a pan more and more slowly after the finger has been lifted, while the sink's filter allows it.
// Owned by the widget.
class CORVANE_EXPORT KxGesturePanScroller : public QObject
{
    Q_OBJECT

public:
    // If `sink` is null, the movement is only reported by the signal.
    explicit KxGesturePanScroller(QWidget* widget, KxGestureSinkPrivate* sink = nullptr);
    ~KxGesturePanScroller() override;

    // Starts the movement unless it is too slow. Velocities are in pixels per millisecond.
    void start(const QPointF& position, double velocityX, double velocityY);
    void stop();
    bool isRunning() const;

Q_SIGNALS:
    // Emitted for each frame if there is no filter.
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
