#pragma once

#include "platform/Export.h"

#include <QElapsedTimer>

// What frosted glass costs its users. It is measured and reported now and then, one in a thousand users being
// asked; the configuration centre says how many days lie between two reports, 0 for none.
class CORVANE_TEST_EXPORT DrawingTimes
{
public:
    // The program has started. Drawings are measured from now on when a report is due.
    void reportStart();
    // The program ends.
    void reportEnd();

    bool isMeasuring() const { return m_isDue; }
    // In milliseconds for 10,000 pixels.
    void add(double time);

private:
    bool m_isDue = false;
    unsigned m_count = 0;
    double m_longest = 0;
    double m_total = 0;
};

// Measures one drawing of so many pixels, as long as it lives. Null, or times that don't measure, cost
// nothing.
class CORVANE_EXPORT KScopedDrawingElapsedTimeCounter
{
public:
    KScopedDrawingElapsedTimeCounter(DrawingTimes* times, qint64 area);
    ~KScopedDrawingElapsedTimeCounter();
    Q_DISABLE_COPY(KScopedDrawingElapsedTimeCounter)

private:
    DrawingTimes* const m_times;
    const qint64 m_area;
    QElapsedTimer m_timer;
};
